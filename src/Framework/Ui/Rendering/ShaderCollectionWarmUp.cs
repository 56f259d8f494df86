namespace Ostra.Render;

/// <summary>Compiles shaders before they are needed, and serves them by name from then on.</summary>
public class ShaderCollectionWarmUp : Component
{
    public static ShaderCollectionWarmUp? instance;

    public ShaderCollection?[] m_ShaderVariantCollections = [];
    /// <summary>Kept for scripts.</summary>
    public string[] m_ExtraShaderNames = [];
    public List<Shader?> m_Shaders = [];

    protected override void OnStart()
    {
        instance = this;
        Warmup(null);
    }

    public void Warmup(Action? callback)
    {
        foreach (ShaderCollection? collection in m_ShaderVariantCollections)
            if (collection != null) collection.WarmUp();
        callback?.Invoke();
    }

    /// <summary>The shader that the component holds, or else any that the engine knows by this name.</summary>
    public static Shader? Find(string shader)
    {
        if (instance != null)
            foreach (Shader? held in instance.m_Shaders)
                if (held != null && held.Name == shader) return held;
        return Shader.Find(shader);
    }
}
