using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Shows a text, laid out by a <see cref="TextGenerator"/> in its rectangle.</summary>
public class Text : Graphic, ILayoutSize
{
    readonly TextGenerator generator = new(), measure = new();
    int atlasVersion;
    float madeFor; // the sharpness

    /// <summary>Written small because a member can't bear the name of its class.</summary>
    [Authored] public string text { get; set => Change(ref field, value ?? ""); } = "";

    /// <summary>None for the standard one.</summary>
    [Authored] public Font? Font { get; set => Change(ref field, value); }
    [Authored] public float FontSize { get; set => Change(ref field, value); } = 28;
    [Authored] public FontStyle Style { get; set => Change(ref field, value); }
    [Authored] public TextAlignment Alignment { get; set => Change(ref field, value); }
    [Authored] public float LineSpacing { get; set => Change(ref field, value); } = 1;
    [Authored] public bool RichText { get; set => Change(ref field, value); } = true;
    /// <summary>Whether lines break at the width of the rectangle.</summary>
    [Authored] public bool Wrap { get; set => Change(ref field, value); } = true;
    /// <summary>Whether lines are shown that find no room in the height of the rectangle.</summary>
    [Authored] public bool Overflow { get; set => Change(ref field, value); }
    /// <summary>Chooses the largest size from <see cref="MinSize"/> to <see cref="MaxSize"/> that fits.</summary>
    [Authored] public bool BestFit { get; set => Change(ref field, value); }
    [Authored] public float MinSize { get; set => Change(ref field, value); } = 10;
    [Authored] public float MaxSize { get; set => Change(ref field, value); } = 40;

    public override Texture? MainTexture => World.Current.Glyphs.Texture;

    /// <summary>Brought up to date with the mesh.</summary>
    public TextGenerator Generator => generator;

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        measuredWidth = measuredHeight = default;
        SetVerticesDirty();
        SetLayoutDirty();
    }

    /// <summary>The settings for a rectangle of another size than its own, or for other texts in the same look.</summary>
    public TextSettings GetSettings(Vector2 size) => new()
    {
        Font = Font, FontSize = FontSize, Style = Style, Color = Color, Alignment = Alignment, LineSpacing = LineSpacing,
        RichText = RichText, Wrap = Wrap, Overflow = Overflow, BestFit = BestFit, MinSize = MinSize, MaxSize = MaxSize,
        Size = size, Pivot = Layout.Pivot, Sharpness = Sharpness,
    };

    Canvas? root;
    int rootVersion = -1; // of the tree in which that was found

    float Sharpness
    {
        get
        {
            int now = World.Current.Canvases.TreeVersion;
            if (rootVersion != now) (root, rootVersion) = (Canvas != null ? Canvas.Root : null, now);
            return root != null ? root.ScaleFactor : 1;
        }
    }

    private protected override bool MeshOutdated => atlasVersion != World.Current.Glyphs.Version || madeFor != Sharpness;

    /// <summary>What is drawn and measured, for types that write it in another way.</summary>
    protected virtual string Shown => text;

    protected override void OnPopulateMesh(Geometry mesh)
    {
        generator.Generate(Shown, GetSettings(Layout.Size));
        (atlasVersion, madeFor) = (World.Current.Glyphs.Version, Sharpness);
        ReadOnlySpan<Vertex> vertices = generator.Vertices[..^4];
        vertices.CopyTo(mesh.Extend(vertices.Length));
    }

    // ---- sharpness ----

    int lastPlace, fittedPlace = -1;
    Vector2 shift; // of the whole mesh, less than a pixel

    /// <summary>
    /// Letters are sharp where their pixels are the screen's. A text at rest is moved there; one in motion moves smoothly.
    /// </summary>
    private protected override void FitPixels(bool newMesh)
    {
        _ = Transform.ToWorld;
        int place = Transform.Version;
        bool atRest = place == lastPlace && !Transform.InMotion || newMesh;
        lastPlace = place;
        if (newMesh) shift = default;
        if (!atRest || place == fittedPlace && !newMesh || Canvas is not { Alive: true, Root: { Mode: not CanvasMode.World } root }) return;
        fittedPlace = place;

        Matrix4x4 onCanvas = Transform.ToWorld * root.Transform.ToLocal;
        Vector2 wanted = default;
        if (MathF.Abs(onCanvas.M11 - 1) + MathF.Abs(onCanvas.M22 - 1) + MathF.Abs(onCanvas.M12) < 1e-3f) // neither turned nor scaled
        {
            Vector2 pixel = (new Vector2(onCanvas.M41, onCanvas.M42) - root.Layout.LocalRect.Min) * root.ScaleFactor;
            wanted = (new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y)) - pixel) / root.ScaleFactor;
        }
        Vector3 move = new(wanted - shift, 0);
        shift = wanted;
        foreach (ref Vertex v in Mesh.Vertices) v.Position += move;
    }

    // ---- layout ----

    /// <summary>The width of the longest line if none is broken.</summary>
    public float PreferredWidth
    {
        get
        {
            string shown = Shown;
            if (measuredWidth.Text != shown) measuredWidth = (shown, 0, measure.GetPreferredWidth(shown, GetSettings(default)));
            return measuredWidth.Length;
        }
    }

    /// <summary>The height of the whole text at the rectangle's width.</summary>
    public float PreferredHeight
    {
        get
        {
            string shown = Shown;
            float width = Layout.Size.X;
            if (measuredHeight.Text != shown || measuredHeight.At != width)
                measuredHeight = (shown, width, measure.GetPreferredHeight(shown, GetSettings(Layout.Size)));
            return measuredHeight.Length;
        }
    }

    // A group asks all its texts several times when one of them changed.
    (string? Text, float At, float Length) measuredWidth, measuredHeight;

    LayoutLengths ILayoutSize.GetLengths(int axis) => new(0, axis == 0 ? PreferredWidth : PreferredHeight);
}
