/*
 * Scales and shifts an element once, when it is created, by the screen's width divided by its
 * height.
 */
namespace TraxenEnter;

/// <summary>Gives an element another size and place on screens of another shape.</summary>
public class Adapt : Component
{
    public float ipadScale = 0.6f, iphoneXScale = 0.9f, baseScale = 1;
    public Vector3 iphoneXOffsetPos, ipadOffsetPos;
    public LayoutRect? rt;

    protected override void OnCreated()
    {
        if (rt == null) rt = Layout;
        if (rt is not { Alive: true } element) return;
        // 3:4 gives 0.75 and the ipad values, 9:16 gives 0.56 and no shift, 9:19.5 gives 0.46 and
        // the iphoneX values.
        float shape = Screen.Size.X / Screen.Size.Y;
        element.LocalScale = new(shape > 0.7f ? ipadScale : shape > 0.5f ? baseScale : iphoneXScale);
        element.LocalPosition += shape > 0.7f ? ipadOffsetPos : shape > 0.5f ? Vector3.Zero : iphoneXOffsetPos;
    }
}
