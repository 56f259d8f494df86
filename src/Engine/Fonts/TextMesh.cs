/*
 * Turns a text into geometry in the object's own space and submits it with the glyph atlas as
 * texture. The authored properties only mark the mesh as changed, so setting several of them costs
 * one rebuild. Refresh does that rebuild through the generator, and also when the atlas has a new
 * version, since the old texture coordinates may then be wrong. The late update, the bounds and
 * the drawing all call it before they rely on the geometry.
 */
namespace Engine;

/// <summary>Shows a text in the world. It stands around the object's position as its alignment says, and has no rectangle.</summary>
public sealed class TextMesh : Renderer
{
    readonly TextGenerator generator = new();
    readonly Geometry geometry = new();
    int atlasVersion = -1;
    bool changed = true;

    [Authored] public string Text { get; set => Change(ref field, value ?? ""); } = "";
    /// <summary>None for the standard one.</summary>
    [Authored] public Font? Font { get; set => Change(ref field, value); }
    /// <summary>In units of the world.</summary>
    [Authored] public float FontSize { get; set => Change(ref field, value); } = 1;
    [Authored] public FontStyle Style { get; set => Change(ref field, value); }
    [Authored] public Color Color { get; set => Change(ref field, value); } = Color.White;
    [Authored] public TextAlignment Alignment { get; set => Change(ref field, value); }
    [Authored] public float LineSpacing { get; set => Change(ref field, value); } = 1;
    [Authored] public bool RichText { get; set => Change(ref field, value); } = true;
    /// <summary>How finely letters are drawn: their height in pixels of the texture.</summary>
    [Authored] public float Pixels { get; set => Change(ref field, value); } = 64;

    void Change<T>(ref T field, T value)
    {
        // Setting an equal value keeps the geometry, so a script may assign the same text in every
        // frame without a rebuild.
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        changed = true;
    }

    void Refresh()
    {
        GlyphAtlas atlas = World.Current.Glyphs;
        if (!changed && atlasVersion == atlas.Version) return;
        changed = false;
        // Size stays zero, so the alignment alone shifts the text around the origin. With 64
        // pixels and a font size of 2, Sharpness is 32 pixels a unit.
        generator.Generate(Text, new TextSettings
        {
            Font = Font, FontSize = FontSize, Style = Style, Color = Color, Alignment = Alignment, LineSpacing = LineSpacing,
                RichText = RichText,
            Wrap = false, Overflow = true, Sharpness = Pixels / MathF.Max(FontSize, 1e-6f),
        });
        // Read after generating, because new glyphs can raise the version; an earlier value would
        // cause another rebuild.
        atlasVersion = atlas.Version;
        geometry.Clear();
        // The last four vertices only mark where the next character would start, and are there
        // even for an empty text.
        ReadOnlySpan<Vertex> vertices = generator.Vertices[..^4];
        vertices.CopyTo(geometry.Extend(vertices.Length));
    }

    /// <summary>Before any canvas is drawn, because new letters may move the old ones.</summary>
    protected internal override void OnLateUpdate() => Refresh();

    public override Bounds LocalBounds
    {
        get
        {
            Refresh();
            // Without vertices the corners would keep their inverted start values.
            if (geometry.Empty) return default;
            Vector3 min = new(float.MaxValue), max = new(float.MinValue);
            foreach (Vertex v in geometry.Vertices) (min, max) = (Vector3.Min(min, v.Position), Vector3.Max(max, v.Position));
            Bounds bounds = Engine.Bounds.FromCorners(min, max);
            // The letters lie flat at z = 0, so the box is given some depth.
            bounds.Extents.Z = 0.1f;
            return bounds;
        }
    }

    protected override void Draw(DrawList list)
    {
        Refresh();
        if (geometry.Empty) return;
        ref DrawItem item = ref AddItem(list, Transform.Position);
        (item.Texture, item.Geometry) = (World.Current.Glyphs.Texture, geometry);
    }
}
