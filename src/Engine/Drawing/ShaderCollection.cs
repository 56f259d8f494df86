namespace Engine;

/// <summary>Forms of shaders that are worth compiling before something is drawn with them.</summary>
public sealed class ShaderCollection : DataAsset
{
    [Authored]
    public sealed class Form
    {
        public Shader? shader;
        public string[] keywords = [];
    }

    public List<Form> forms = [];

    public void WarmUp()
    {
        foreach (Form form in forms)
            if (form.shader != null) form.shader.WarmUp(form.keywords);
    }
}
