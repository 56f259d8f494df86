/*
 * Puts windows under the canvas of their type and keeps one living root for each T. WindowMgr
 * calls SortWindow when it has made a window; UIRootTwoD settles at creation which root stays.
 */
namespace Ulvane;

/// <summary>Holds the four layers of a game's windows.</summary>
public abstract class UIRoot : Component
{
    public Transform? normalCanvas, modalCanvas, tipCanvas, systemCanvas;

    public void SortWindow(Transform winTransform, WindowType winType)
    {
        Transform? layer = winType switch
        {
            WindowType.Normal => normalCanvas,
            WindowType.Modal => modalCanvas,
            WindowType.Tips => tipCanvas,
            WindowType.System => systemCanvas,
            _ => null,
        };
        // A type without a case, or a canvas that isn't set, leaves the window under its present
        // parent.
        if (layer) winTransform.SetParent(layer, false);
    }
}

public abstract class UIRootTwoD<T> : UIRoot where T : UIRootTwoD<T>
{
    static T? instance;

    /// <summary>The living root, if there is one.</summary>
    public static T? Instance => instance is { Alive: true } ? instance : null;

    protected override void OnCreated()
    {
        // A destroyed root counts as none, so the root of a later opening can take its place.
        if (instance is not { Alive: true })
        {
            instance = (T)this;
            return;
        }
        Log.Info(" UIRoot2D Already Awaked !!! ");
        DestroyNow(SceneObject);
    }
}
