/*
 * Ties windows to this game and gives them a mask. ShowMask makes the mask once, puts it behind
 * the window and shows it; OnClose only hides it, so the next opening can use it again.
 */
namespace VelkorEnter;

public class WindowMgr : WindowMgr<WindowMgr, VelkorEnter>
{
    /// <summary>
    /// The cast requires each window that is left to derive from BaseWindow.
    /// </summary>
    protected override void Leave(GameWindow window) => ((BaseWindow)window).Clear();
    protected override bool ClosesWithGroup(GameWindow window) => window.windowInfo.windowType != WindowType.Tips;
}

public abstract class BaseWindow : GameWindow<VelkorEnter>
{
    protected SceneObject? mask;

    public virtual void Clear() => ClearMsg();

    protected override void ShowMask()
    {
        if (mask == null) mask = Part("Prefab/WindowMask", "Mask", Transform.Parent!);
        if (mask is not { Alive: true } shown) return;
        PutBehind(shown.Transform);
        shown.Active = true;
    }

    public override void OnClose()
    {
        if (mask is { Alive: true } shown) shown.Active = false;
        base.OnClose();
    }
}

public abstract class BaseWindowWrapper<T> : BaseWindow where T : BaseWindowWrapper<T>
{
    static T? instance_;
    public static T? Instance => WindowMgr.Instance.Of(ref instance_);
}
