/*
 * Opens panels and remembers which are open. The shorter Create calls fill in defaults and end in
 * the one that takes a parent transform, which loads the template and passes it to Open; there the
 * mask and the panel are copied, connected and initialized. InitCanvas must run before panels are
 * opened, as it finds the canvases they are placed on. The fields panel and panels hold the newest
 * panel and the list of opened ones.
 */
namespace Olmeth;

public enum PanelMaskMode
{
    None,
    /// <summary>What lies behind the panel is dark and can't be touched.</summary>
    Block,
    /// <summary>A touch there closes the panel.</summary>
    ClickDisappear,
}

public enum UIResult { None, OK, Cancel, Yes, No }

public interface IUIManager
{
    void InitCanvas();
    Canvas? MainCanvas { get; }
    Transform? MainCanvasTransform { get; }
    Canvas? AlertCanvas { get; }
    Transform? AlertCanvasTransform { get; }
    IUIPanelBehaviour? Create(string path);
    /// <summary>
    /// Opens a panel. The host may bring it later: then nothing is returned, and <paramref name="openCallback"/> finds it by
    /// <see cref="GetPanel"/>.
    /// </summary>
    IUIPanelBehaviour? Create(string path, object? param, PanelMaskMode maskMode, Action<object?>? closedCallback);
    IUIPanelBehaviour? Create(string path, object? param, PanelMaskMode maskMode, Canvas? canvas, Action<object?>? closedCallback);
    IUIPanelBehaviour? Create(string path, object? param, PanelMaskMode maskMode, Canvas? canvas, Action<object?>? closedCallback,
        Action<object?>? openCallback);
    /// <summary>
    /// Looked up by path, and separate from the list that GetAllPanelList returns.
    /// </summary>
    Dictionary<string, IUIObject> GetAllPanel();
    List<IUIPanelBehaviour> GetAllPanelList();
    int GetPanelCount();
    /// <summary>The one that was asked for last, if it has come.</summary>
    IUIPanelBehaviour? GetPanel();
}

/// <summary>Opens panels by the path of their template, on the game's canvas or on one above everything.</summary>
public class UIManager : IUIManager
{
    const float MaskSeconds = 0.2f;

    public static UIManager Instance { get; } = new();

    readonly List<IUIPanelBehaviour> panels = [];
    readonly Dictionary<string, IUIObject> dic = [];
    /// <summary>
    /// Emptied by each Create and set by Open, so it stays null while a template is still on its
    /// way.
    /// </summary>
    IUIPanelBehaviour? panel;
    SceneObject? maskTemplate;

    public Canvas? MainCanvas { get; set; }
    public Canvas? AlertCanvas { get; set; }
    public Transform? MainCanvasTransform => MainCanvas != null ? MainCanvas.Transform : null;
    public Transform? AlertCanvasTransform => AlertCanvas != null ? AlertCanvas.Transform : null;

    public void InitCanvas()
    {
        // The alert canvas is made once and then reused, with its camera cleared on later calls.
        // The main canvas is looked up by name each time, because it belongs to the scene.
        if (AlertCanvas == null)
        {
            SceneObject alert = new("AlertCanvas");
            alert.Add<CanvasManager>();
            AlertCanvas = alert.Get<Canvas>()!;
            AlertCanvas.Mode = CanvasMode.Overlay;
        }
        else AlertCanvas.Get<CanvasManager>()!.SetCamera(null);
        // If none is found, MainCanvas keeps its earlier value and only a warning is logged.
        if (SceneObject.Find("UICanvas") is { Alive: true } main && main.Get<Canvas>() is { Alive: true } canvas) MainCanvas = canvas;
        else Log.Warning("this scene must contains 'UICanvas");
    }

    public IUIPanelBehaviour? Create(string path) => Create(path, null, PanelMaskMode.None, null);

    /// <summary>
    /// The main canvas is read when the call is made, so a template that arrives late still goes to
    /// the canvas of that moment.
    /// </summary>
    public IUIPanelBehaviour? Create(string path, object? param, PanelMaskMode maskMode, Action<object?>? closedCallback) =>
        Create(path, param, maskMode, MainCanvas, closedCallback);

    public IUIPanelBehaviour? Create(string path, object? param, PanelMaskMode maskMode, Canvas? canvas, Action<object?>? closedCallback) =>
        Create(path, param, maskMode, canvas, closedCallback, null);

    /// <summary>
    /// A missing canvas is passed on as a null parent, and the load callback then logs it and opens
    /// nothing.
    /// </summary>
    public IUIPanelBehaviour? Create(string path, object? param, PanelMaskMode maskMode, Canvas? canvas, Action<object?>? closedCallback,
        Action<object?>? openCallback) =>
        Create(path, param, maskMode, canvas != null ? canvas.Transform : null, closedCallback, openCallback);

    public IUIPanelBehaviour? Create(string path, object? param, PanelMaskMode maskMode, Transform? parent, Action<object?>? closedCallback,
        Action<object?>? openCallback)
    {
        // Cleared first, so that the return value can't be a panel from an earlier call. If the
        // template is there at once, Open has set the field by the time it is returned; otherwise
        // the caller gets null.
        panel = null;
        HostAssets.Load(path, asset =>
        {
            // Asked when the template arrives and not before, since the canvas may have been
            // destroyed in the meantime.
            if (parent == null) Log.Warning($"{path} has no canvas to be opened on"); // or no more
            else if (asset is not SceneObject template) Log.Error($"There is no panel '{path}'");
            else Open(template, param, maskMode, parent, closedCallback, openCallback);
        });
        return panel;
    }

    void Open(SceneObject template, object? param, PanelMaskMode maskMode, Transform parent, Action<object?>? closedCallback,
        Action<object?>? openCallback)
    {
        // Copied before the panel and under the same parent, so that it lies behind it. With the
        // mode None there is no mask.
        SceneObject? mask = maskMode == PanelMaskMode.None ? null : EngineObject.Copy(MaskTemplate, parent);
        SceneObject made = EngineObject.Copy(template, parent);
        // A template without a panel behaviour of its own gets the plain one. The field is set
        // before Init runs, so callbacks can already reach this panel through GetPanel.
        IUIPanelBehaviour opened = panel = made.Get<IUIPanelBehaviour>() ?? made.Add<UIPanelBehaviour>();
        if (mask != null)
        {
            // Both modes with a mask darken what is behind, but only ClickDisappear lets a touch
            // on it close the panel.
            opened.InitMask(mask, maskMode == PanelMaskMode.ClickDisappear);
            opened.FadeInMask(MaskSeconds);
        }
        // Both callbacks must be in place before Init, which may already open or close the panel
        // for good.
        opened.InitOpenCallback(openCallback);
        opened.InitClosedCallback(closedCallback);
        panels.Add(opened); // first: it may close itself
        opened.Init(param);
    }

    SceneObject MaskTemplate
    {
        get
        {
            // Built at first use and kept, so later masks are copies of one template.
            if (maskTemplate != null) return maskTemplate;
            maskTemplate = SceneObject.CreateTemplate("Mask", layout: true);
            (maskTemplate.Layout!.AnchorMin, maskTemplate.Layout.AnchorMax) = (Vector2.Zero, Vector2.One);
            // With anchors from corner to corner, a size difference of zero makes the mask exactly
            // as large as its parent.
            maskTemplate.Layout.SizeDelta = default;
            maskTemplate.Add<Image>().Color = new(0.1f, 0.08f, 0.14f, 0.7f);
            maskTemplate.Add<UIMask>();
            return maskTemplate;
        }
    }

    public Dictionary<string, IUIObject> GetAllPanel() => dic;
    /// <summary>
    /// This is the list itself and not a copy, so it changes under a caller who opens or closes
    /// panels while going through it.
    /// </summary>
    public List<IUIPanelBehaviour> GetAllPanelList() => panels;
    public int GetPanelCount() => dic.Count;
    public IUIPanelBehaviour? GetPanel() => panel;

    public void Release(string path) => dic.Remove(path);

    /// <summary>The game ends: what is open goes at once, and nobody is told.</summary>
    public void CloseAll()
    {
        // Goes through a copy, because destroying a panel may change the list. Panels that are
        // already dead are passed over.
        foreach (IUIPanelBehaviour open in panels.ToArray())
            if (open is Component { Alive: true } c) EngineObject.DestroyNow(c.SceneObject);
        panels.Clear();
        panel = null;
    }
}
