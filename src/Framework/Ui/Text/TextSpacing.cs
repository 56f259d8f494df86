using System.Numerics;

namespace Ostra.UI;

/// <summary>Puts a gap between the characters of the text beside it; what its alignment holds in place stays there.</summary>
public class TextSpacing : MeshEffect
{
    public enum HorizontalAligmentType { Left, Center, Right }

    readonly List<int> drawn = [];

    /// <summary>In units of the text.</summary>
    [Authored] public float Spacing { get; set => Change(ref field, value); } = 1;

    public override void ModifyMesh(Geometry mesh)
    {
        if (!ActiveAndEnabled || mesh.Empty) return;
        if (Get<Text>() is not { Alive: true } text)
        {
            Log.Error("Missing Text component");
            return;
        }
        HorizontalAligmentType alignment = (HorizontalAligmentType)((int)text.Alignment % 3);
        TextGenerator generator = text.Generator;
        TextGenerator.FindDrawn(generator.Text, text.RichText, drawn);
        Span<Vertex> vertices = mesh.Vertices;
        int next = 0; // among the drawn characters
        foreach (TextLine line in generator.Lines)
        {
            int first = next;
            while (next < drawn.Count && drawn[next] < line.End) next++;
            if (next == first) continue;
            int[] order = Order(generator.Characters[line.Start..(drawn[next - 1] + 1)], out int count);
            // A single line counts one character more than it has: so far it moves to the left, and screens are laid out for it.
            float start = (generator.Lines.Length == 1 ? count : count - 1) * (int)alignment / 2f;
            for (int i = first; i < next && i * 4 + 3 < vertices.Length; i++)
            {
                Vector3 move = new(Spacing * (order[drawn[i] - line.Start] - start), 0, 0);
                foreach (ref Vertex v in vertices.Slice(i * 4, 4)) v.Position += move;
            }
        }
    }

    /// <summary>The place of each character on its line, from the left; tags and marks have none of their own.</summary>
    static int[] Order(ReadOnlySpan<TextCharacter> line, out int count)
    {
        float[] places = new float[line.Length];
        int[] characters = new int[line.Length], order = new int[line.Length];
        count = 0;
        for (int i = 0; i < line.Length; i++)
            if (line[i].Width > 0) (places[count], characters[count++]) = (line[i].X, i);
        Array.Sort(places, characters, 0, count);
        for (int i = 0; i < count; i++) order[characters[i]] = i;
        for (int i = 1; i < line.Length; i++)
            if (line[i].Width == 0) order[i] = order[i - 1];
        return order;
    }
}
