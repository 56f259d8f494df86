namespace VelkorEnter;

/// <summary>Makes an element larger or smaller on screens of another shape.</summary>
public class Adapt : Component
{
    public float ipadScale = 0.8f, iphoneXScale = 1, baseScale = 1;
    public LayoutRect? rt;
    public Vector3 scale;

    protected override void OnCreated()
    {
        if (rt == null) rt = Layout;
        if (rt is not { Alive: true } element) return;
        float shape = Screen.Size.X / Screen.Size.Y;
        scale = element.LocalScale;
        element.LocalScale = scale * (shape > 0.7f ? ipadScale : shape > 0.5f ? baseScale : iphoneXScale);
    }
}
