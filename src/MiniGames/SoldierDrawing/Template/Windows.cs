/*
 * Lends masks to open windows and gives each window class access to its instance.
 * BaseWindow.ShowMask borrows a mask from WindowMgr, which reuses a free one or copies the prefab,
 * and OnClose returns it. State tells whether a mask is lent, so SetData and ClearData have to
 * come in pairs.
 */
namespace TraxenEnter;

public enum UIMaskState { None, Use }

/// <summary>A mask that windows borrow while they are open.</summary>
public class MaskItemView(SceneObject _itemGO)
{
    public SceneObject ItemGO { get; } = _itemGO;
    public UIMaskState State { get; private set; }

    public void SetData(Transform winTR)
    {
        (ItemGO.Layer, ItemGO.Name) = (winTR.SceneObject.Layer, "Mask");
        // Put beside the window under the same parent, not inside it.
        ItemGO.Transform.SetParent(winTR.Parent, false);
        State = UIMaskState.Use;
        ItemGO.Active = true;
    }

    public void ClearData()
    {
        State = UIMaskState.None;
        // The object may be gone before its window closes; then only the state is reset.
        if (ItemGO) ItemGO.Active = false;
    }
}

public class WindowMgr : WindowMgr<WindowMgr, TraxenEnter>
{
    readonly List<MaskItemView> maskItemViewList = [];

    protected override void Leave(GameWindow window) => window.CloseWindow();

    public override void Clear()
    {
        base.Clear();
        maskItemViewList.Clear();
    }

    public MaskItemView? GetMaskView(Transform winTR)
    {
        // Passes over a free mask whose object no longer exists.
        MaskItemView? view = maskItemViewList.Find(each => each.State == UIMaskState.None && each.ItemGO);
        if (view is null)
        {
            // Without a copy there is no mask, and ShowMask leaves the window without one.
            if (EngineObject.Copy(LocalAssetMgr.Instance.Load_UIPrefab("WindowMask")) is not { Alive: true } made) return null;
            maskItemViewList.Add(view = new(made));
        }
        view.SetData(winTR);
        return view;
    }
}

public abstract class BaseWindow : GameWindow<TraxenEnter>
{
    protected MaskItemView? mask;

    protected override void ShowMask()
    {
        // Borrows only when the window has none, so a repeated call doesn't take a second mask.
        mask ??= WindowMgr.Instance.GetMaskView(Transform);
        if (mask is { } lent) PutBehind(lent.ItemGO.Transform);
    }

    public override void OnClose()
    {
        mask?.ClearData();
        // Let go, since the next window may borrow the same mask.
        mask = null;
        base.OnClose();
    }
}

public abstract class BaseWindowWrapper<T> : BaseWindow where T : BaseWindowWrapper<T>
{
    /// <summary>
    /// A static field of a generic class exists once for each T, so every window class has its own.
    /// </summary>
    static T? instance_;
    public static T? Instance => WindowMgr.Instance.Of(ref instance_);
}
