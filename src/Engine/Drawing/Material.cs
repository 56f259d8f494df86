namespace Engine;

/// <summary>
/// How something is drawn: a shader and values for it. Blending, depth, culling and stencil are values too
/// ("_SrcBlend", "_ZWrite", "_Stencil" and others), so that code and content can change them on any material.
/// </summary>
public sealed class Material : PropertySet
{
    readonly HashSet<string> keywords = [];
    Dictionary<string, string>? tags;
    Shader shader;
    int? queue;

    public Material(Shader shader) => this.shader = shader;

    public Material(Material source)
    {
        shader = source.shader;
        Name = source.Name;
        CopyPropertiesFrom(source);
    }

    public Shader Shader
    {
        get => shader;
        set { shader = value; Version++; }
    }

    /// <summary>
    /// What is drawn first among equal sorting orders; the shader's own unless it was set. From 2501 on things are drawn from far to near.
    /// </summary>
    public int Queue { get => queue ?? shader.Queue; set => queue = value; }

    /// <summary>The tint, "_Color".</summary>
    public Color Color { get => GetColor("_Color"); set => SetColor("_Color", value); }

    /// <summary>"_MainTex".</summary>
    public Texture? MainTexture { get => GetTexture("_MainTex"); set => SetTexture("_MainTex", value); }

    /// <summary>Whether the shader declares a property or this material was given it.</summary>
    public bool HasProperty(string name) => TryGet(IdOf(name), out _, out _);

    public IReadOnlyCollection<string> Keywords => keywords;
    public bool HasKeyword(string keyword) => keywords.Contains(keyword);
    public void EnableKeyword(string keyword) { if (keywords.Add(keyword)) Version++; }
    public void DisableKeyword(string keyword) { if (keywords.Remove(keyword)) Version++; }

    /// <summary>The material's own tag, or else the shader's.</summary>
    public string GetTag(string name, string otherwise = "") =>
        tags is not null && tags.TryGetValue(name, out string? own) || shader.Source.Tags.TryGetValue(name, out own) ? own : otherwise;

    public void SetTag(string name, string value) => (tags ??= [])[name] = value;

    /// <summary>Makes this material equal to another, but for its shader and name.</summary>
    public void CopyPropertiesFrom(Material source)
    {
        CopyFrom(source);
        keywords.Clear();
        keywords.UnionWith(source.keywords);
        tags = source.tags is null ? null : new(source.tags);
        queue = source.queue;
    }

    internal override bool TryGet(int id, out Vector4 vector, out object? o) =>
        TryGetOwn(id, out vector, out o) || shader.Source.Defaults.TryGetOwn(id, out vector, out o);

    // ---- what drawing asks again and again, worked out once after each change ----

    static readonly int mainTiling = IdOf("_MainTex_ST"), mainTexture = IdOf("_MainTex");
    int derivedFrom;

    /// <summary>Dies with the renderer that copied it for itself.</summary>
    internal bool OwnedByRenderer { get; init; }

    internal RenderState State { get { Derive(); return field; } private set; }
    internal int KeywordMask { get { Derive(); return field; } private set; }
    internal Texture? OwnTexture { get { Derive(); return field; } private set; }

    /// <summary>Whether the main texture may be one that many pictures share.</summary>
    internal bool Shares { get { Derive(); return field; } private set; }

    void Derive()
    {
        if (derivedFrom == Version) return;
        derivedFrom = Version;
        State = new(this);
        KeywordMask = shader.KeywordMask(keywords);
        OwnTexture = TryGet(mainTexture, out _, out object? o) ? o as Texture : null;
        Shares = !shader.Source.NamesMainTexture
            && (!TryGetOwn(mainTiling, out Vector4 tiling, out _) || tiling == new Vector4(1, 1, 0, 0));
    }

    /// <summary>Whether both draw alike, so that a batch can go on from one to the other.</summary>
    internal bool DrawsLike(Material other) =>
        ReferenceEquals(this, other) || ReferenceEquals(shader, other.shader) && KeywordMask == other.KeywordMask && SameAs(other);
}
