namespace Engine;

/// <summary>
/// The written form of a <see cref="Material"/>:
/// <code>&lt;Material shader="Lit"&gt;&lt;color name="_Color" value="#f80"/&gt;&lt;texture name="_MainTex"
/// value="art/wood.png"/&gt;&lt;/Material&gt;</code>
/// </summary>
public sealed class MaterialSource : AssetSource<Material>
{
    /// <summary>A file of the content, or one of the engine's own by its name.</summary>
    public Shader? shader;

    /// <summary>-1 for the shader's own.</summary>
    public int queue = -1;
    public List<string> keywords = [];
    public List<Number> numbers = [];
    public List<Tint> colors = [];
    public List<Numbers> vectors = [];
    public List<Picture> textures = [];
    public List<Tag> tags = [];

    [Authored] public struct Number { public string name; public float value; }
    [Authored] public struct Tint { public string name; public Color value; }
    [Authored] public struct Numbers { public string name; public Vector4 value; }
    [Authored] public struct Tag { public string name, value; }

    [Authored]
    public sealed class Picture
    {
        public string name = "_MainTex";
        public Texture? value;
        /// <summary>How often it repeats, and where it starts.</summary>
        public Vector2 tiling = Vector2.One, offset;
    }

    protected override Material Make()
    {
        Material m = new(shader != null ? shader : Shader.Find("Sprite")!);
        if (queue >= 0) m.Queue = queue;
        foreach (string keyword in keywords) m.EnableKeyword(keyword);
        foreach (Number n in numbers) m.SetFloat(n.name, n.value);
        foreach (Tint c in colors) m.SetColor(c.name, c.value);
        foreach (Numbers v in vectors) m.SetVector(v.name, v.value);
        foreach (Tag t in tags) m.SetTag(t.name, t.value);
        foreach (Picture p in textures)
        {
            m.SetTexture(p.name, p.value);
            if (p.tiling != Vector2.One || p.offset != default) m.SetTiling(p.name, p.tiling, p.offset);
        }
        return m;
    }
}
