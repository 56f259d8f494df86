using System.Numerics;

namespace Ostra.UI;

/// <summary>A text that can end in "..." where it finds no more room.</summary>
public class UIText : Text
{
    public bool ellipsis;

    TextGenerator? textGenerator;
    TextSettings textSettings;
    readonly List<Vertex> ellipsisStream = [];
    readonly List<int> drawn = [];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        RefreshUnderLineSetting();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ellipsisStream.Clear();
    }

    public void RefreshUnderLineSetting()
    {
        textGenerator ??= new();
        textSettings = GetSettings(Layout!.Size);
    }

    protected override void OnPopulateMesh(Geometry mesh)
    {
        if (ellipsis)
        {
            RefreshUnderLineSetting();
            textGenerator!.Generate("...", textSettings with { BestFit = false, FontSize = BestFit ? Generator.FontSize : FontSize });
        }
        base.OnPopulateMesh(mesh);
        if (!ellipsis || Shown.Length == 0) return;
        TextGenerator.FindDrawn(Shown, RichText, drawn);
        int kept = CountFitting(mesh.Vertices);
        if (kept == drawn.Count) return;

        // The dots stand where the first character stood that gave way.
        TextCharacter cut = Generator.Characters[kept == 0 ? 0 : drawn[kept]], dots = textGenerator!.Characters[0];
        Vector2 offset = new(cut.Caret - dots.X, cut.Top - dots.Top);
        if (cut.Caret > cut.X + cut.Width / 2) offset.X -= textGenerator.Characters[^1].X - dots.X; // it runs to the left
        ellipsisStream.Clear();
        ellipsisStream.AddRange(textGenerator.Vertices);
        Vertex[] rest = mesh.Vertices[..(kept * 4)].ToArray();
        mesh.Clear();
        rest.CopyTo(mesh.Extend(rest.Length));
        PopulateMesh(ellipsisStream, mesh, offset);
    }

    /// <summary>How many characters stay: one that is cut takes the one before it away as well, to make room.</summary>
    int CountFitting(ReadOnlySpan<Vertex> vertices)
    {
        float over = FontSize * 0.1f; // letters reach a little over their places, and their pictures have clear edges
        Rect area = Rect.FromCorners(Layout!.LocalRect.Min - new Vector2(over), Layout.LocalRect.Max + new Vector2(over));
        int count = vertices.Length / 4;
        for (int i = count - 1; i >= 0; i--)
        {
            if (!Inside(vertices[i * 4])) continue;
            if (!Inside(vertices[i * 4 + 3]) || !Inside(vertices[i * 4 + 2])) return Math.Max(i - 1, 0);
            return i == drawn.Count - 1 ? drawn.Count : i;
        }
        return 0;

        bool Inside(in Vertex v) => area.Contains(new Vector2(v.Position.X, v.Position.Y));
    }

    /// <summary>Adds vertices of a generator, all but its last four, which stand where its text ends.</summary>
    public void PopulateMesh(List<Vertex> vertices, Geometry mesh, Vector2 offset)
    {
        for (int i = 0; i + 7 < vertices.Count; i += 4) mesh.AddQuad(Moved(i), Moved(i + 1), Moved(i + 2), Moved(i + 3));

        Vertex Moved(int i) => vertices[i] with { Position = vertices[i].Position + new Vector3(offset, 0) };
    }
}
