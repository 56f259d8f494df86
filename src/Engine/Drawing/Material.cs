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

    /// <summary>What is drawn first among equal sorting orders; the shader's own unless it was set. From 2501 on things are drawn from far to near.</summary>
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
        tags is not null && tags.TryGetValue(name, out string? own) || shader.Tags.TryGetValue(name, out own) ? own : otherwise;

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

    private protected override bool TryGet(int id, out Vector4 vector, out object? o) =>
        TryGetOwn(id, out vector, out o) || shader.Defaults.TryGetOwn(id, out vector, out o);
}
