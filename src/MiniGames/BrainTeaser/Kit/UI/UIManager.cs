/*
 * Follows panels from request to removal in two dictionaries: a name stands in coming while its
 * template loads, and in panels once Arrive has made the panel. Open and LoadAsync both go through
 * Ask, which starts one load per Arrival; the loaded template passes WhenReady, which holds it
 * back until the canvas exists, and ends in Arrive. Show, Hide and Close act on finished panels,
 * the latter two also on requests under way. Clear ends the manager for good by setting ended,
 * which late callbacks check before they make anything.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>
/// The panels, by name, on three layers of one canvas. Canvas and panels come from the host, at once or later: whoever is asked for
/// meanwhile comes once, as the latest wish was, and not at all if it was hidden or closed before it came.
/// </summary>
public class UIManager : BaseManager<UIManager>
{
    /// <summary>
    /// What is wanted of one panel under way. Requests for the same name share it until the panel
    /// arrives or the entry is dropped from coming.
    /// </summary>
    sealed class Arrival
    {
        public Action<BasePanel?>? Loaded; // by those who only want it to be there
        public Action<BasePanel>? Opening;
        public bool AtOnce; // it isn't hidden and refreshed first
    }

    readonly Dictionary<string, BasePanel> panels = [];
    readonly Dictionary<string, Arrival> coming = [];
    readonly List<Action> waiting = []; // for the canvas
    Transform? bot, mid, top;
    Camera? _UICamera;
    SceneObject? obj, cameraOwner;
    bool ended;

    public UIManager() => ResMgr.Instance.LoadAsync<SceneObject>("UI/MainUI", template =>
    {
        if (ended || Make(template, "MainUI") is not { Alive: true } canvas) return;
        obj = canvas;
        (bot, mid, top) = (canvas.Transform.Find("Bot"), canvas.Transform.Find("Mid"), canvas.Transform.Find("Top"));
        // Copied first, because a call may lead to Clear, which empties the list during the loop.
        // The remaining calls still run then, so each has to check ended itself.
        Action[] calls = [.. waiting];
        waiting.Clear();
        foreach (Action call in calls) call();
        if (!ended) ResMgr.Instance.LoadAsync<SceneObject>("UI/UICamera", SetCamera);
    });

    static SceneObject? Make(SceneObject? template, string name)
    {
        if (template is not { Alive: true })
        {
            Log.Error($"There is no object template 'UI/{name}'");
            return null;
        }
        SceneObject made = EngineObject.Copy(template, Home);
        made.Name = name;
        return made;
    }

    void SetCamera(SceneObject? template)
    {
        if (ended || Make(template, "UICamera") is not { Alive: true } owner) return;
        cameraOwner = owner;
        _UICamera = owner.GetInChildren<Camera>();
        if (obj is not { Alive: true } home || home.Get<Canvas>() is not { Alive: true } canvas) return;
        canvas.Camera = _UICamera;
        canvas.Mode = CanvasMode.Camera;
    }

    /// <summary>
    /// Runs the call at once if the canvas is there; otherwise the constructor's callback runs it
    /// later, in the order of asking.
    /// </summary>
    void WhenReady(Action call)
    {
        if (obj is { Alive: true }) call();
        else waiting.Add(call);
    }

    public Camera? UICamera => _UICamera;

    public Transform? GetLayer(UILayer layer) => layer switch
    {
        UILayer.bot => bot,
        UILayer.mid => mid,
        UILayer.top => top,
        _ => null,
    };

    // ---- panels that come ----

    void Ask<T>(string name, UILayer layer, Action<BasePanel?>? loaded, Action<BasePanel>? opening, bool atOnce) where T : BasePanel
    {
        bool asked = coming.TryGetValue(name, out Arrival? arrival);
        // Entered before the load starts, because the answer may come at once and Arrive looks for
        // the entry.
        arrival ??= coming[name] = new();
        arrival.Loaded += loaded;
        // Loaded callbacks add up, but a later opening replaces the earlier one: Open with info A
        // and then with B, while the panel is under way, opens it once, with B.
        if (opening is not null) (arrival.Opening, arrival.AtOnce) = (opening, atOnce);
        if (!asked)
            ResMgr.Instance.LoadAsync<SceneObject>("UI/" + name, template => WhenReady(() => Arrive<T>(name, layer, arrival, template)));
    }

    void Arrive<T>(string name, UILayer layer, Arrival arrival, SceneObject? template) where T : BasePanel
    {
        // A request is known by its Arrival object, not just by its name. After Open, Close and
        // Open again two loads can be under way; the first one finds the second's Arrival here and
        // stops.
        if (ended || !ReferenceEquals(coming.GetValueOrDefault(name), arrival)) return; // nobody wants it any more
        coming.Remove(name);
        SceneObject? made = template is { Alive: true } ? EngineObject.Copy(template, GetLayer(layer)) : null;
        if (made is not { Alive: true } || made.Get<T>() is not { Alive: true } panel)
        {
            Log.Error($"There is no panel '{name}'");
            // There may be a copy that lacks a T; it must not stay on the layer.
            EngineObject.DestroyNow(made);
            arrival.Loaded?.Invoke(null);
            return;
        }
        // Whoever waits in Loaded gets the panel hidden and refreshed, even if it is also to be
        // opened at once.
        bool shown = arrival is { AtOnce: true, Loaded: null };
        made.Active = shown;
        made.Name = name;
        made.Transform.LocalScale = Vector3.One;
        if (made.Layout is { Alive: true } place) (place.OffsetMin, place.OffsetMax) = (default, default);
        // Entered before InitComponents and the callbacks, so that these can already find the
        // panel by its name.
        panels[name] = panel;
        panel.InitComponents();
        if (!shown) panel.ReFresh();
        arrival.Loaded?.Invoke(panel);
        // A Loaded callback may have closed the panel or put another in its place; then this one
        // must not be opened.
        if (arrival.Opening is null || !panel.Alive || !ReferenceEquals(panels.GetValueOrDefault(name), panel)) return;
        made.Active = true;
        arrival.Opening(panel);
    }

    /// <summary>Loads a panel without opening it.</summary>
    /// <param name="callback">Gets none if there is no such panel.</param>
    public void LoadAsync<T>(string name, UILayer layer, Action<T?>? callback = null) where T : BasePanel =>
        Ask<T>(name, layer, panel => callback?.Invoke(panel as T), null, false);

    /// <summary>Opens a new one; the one that is there is closed.</summary>
    public void Open<T>(string name, UILayer layer, object? info = null) where T : BasePanel => Open<T>(name, layer, info, false);

    /// <summary>As <see cref="Open{T}(string,UILayer,object?)"/>, but it isn't hidden and refreshed before.</summary>
    public void OpenImmediately<T>(string name, UILayer layer, object? info = null) where T : BasePanel => Open<T>(name, layer, info, true);

    void Open<T>(string name, UILayer layer, object? info, bool atOnce) where T : BasePanel
    {
        // Closes only a finished panel. One under way keeps its load, and Ask merely swaps what
        // happens on arrival.
        if (panels.ContainsKey(name)) Close(name);
        Ask<T>(name, layer, null, panel => panel.Open(info), atOnce);
    }

    /// <summary>Shows the one that is there, or opens one.</summary>
    public void OpenSafe<T>(string name, UILayer layer, object? info = null) where T : BasePanel
    {
        if (!Show(name)) Open<T>(name, layer, info, false);
    }

    public void OpenSafeImmediately<T>(string name, UILayer layer, object? info = null) where T : BasePanel
    {
        if (!Show(name)) Open<T>(name, layer, info, true);
    }

    /// <summary>It is to be opened as soon as it is here.</summary>
    public bool IsAwaited(string name) => coming.GetValueOrDefault(name) is { Opening: not null };

    // ---- panels that are there ----

    public bool Show(string name)
    {
        if (!panels.TryGetValue(name, out BasePanel? panel)) return false;
        panel.SceneObject.Active = true;
        panel.Show();
        return true;
    }

    public void Hide(string name)
    {
        if (panels.TryGetValue(name, out BasePanel? panel))
        {
            panel.SceneObject.Active = false;
            panel.Hide();
        }
        else if (coming.TryGetValue(name, out Arrival? arrival))
        {
            arrival.Opening = null;
            // LoadAsync fills Loaded even when it was given no callback, so a panel that was also
            // to be preloaded still comes, but stays hidden. One that was only to be opened is
            // dropped.
            if (arrival.Loaded is null) coming.Remove(name);
        }
    }

    public void Close(string name, object? info = null)
    {
        // Taken out first, so that code run by the closing no longer finds it. For a panel under
        // way, dropping the entry cancels the request, and its Loaded callbacks aren't called, not
        // even with null.
        if (panels.Remove(name, out BasePanel? panel)) panel.Close(info);
        else coming.Remove(name);
    }

    public void Close(IEnumerable<string> names)
    {
        foreach (string name in names) Close(name);
    }

    public bool ReFresh(string name)
    {
        if (!panels.TryGetValue(name, out BasePanel? panel)) return false;
        panel.ReFresh();
        return true;
    }

    public bool AutoFresh(string name, bool on)
    {
        if (!panels.TryGetValue(name, out BasePanel? panel)) return false;
        panel.AutoReFresh(on);
        return true;
    }

    public void ReFreshAll()
    {
        // Loops over a copy, because a refresh may open or close panels and so change the
        // dictionary.
        foreach (BasePanel panel in panels.Values.ToArray()) panel.ReFresh();
    }

    /// <summary>
    /// Null means that no such panel is there; one of another class makes the cast throw.
    /// </summary>
    public T? GetPanel<T>(string name) where T : BasePanel => panels.TryGetValue(name, out BasePanel? panel) ? (T)panel : null;

    /// <summary>From now on the event "ReFreshUI" refreshes all panels.</summary>
    public void Init()
    {
        // Removed first, so that a repeated Init doesn't refresh everything twice per event.
        EventManager.Instance.RemoveListener("ReFreshUI", ReFreshAll);
        EventManager.Instance.AddListener("ReFreshUI", ReFreshAll);
    }

    // ---- other things on the layers ----

    public void Create(string name, UILayer layer, Action<SceneObject?>? callback)
    {
        if (!Enum.IsDefined(layer)) return;
        WhenReady(() =>
        {
            // The layer is looked up only here, since it is null until the canvas has come.
            if (!ended) Pool.Instance.Get("UI/", name, true, GetLayer(layer), callback);
        });
    }

    public void Destory(SceneObject widget) => Pool.Instance.Push(widget);

    public void Clear()
    {
        // Set before all else, so that loads still under way make nothing when they come back. The
        // panels' own Close isn't called.
        ended = true;
        EventManager.Instance.RemoveListener("ReFreshUI", ReFreshAll);
        panels.Clear();
        coming.Clear();
        waiting.Clear();
        _UICamera = null;
        EngineObject.DestroyNow(obj);
        EngineObject.DestroyNow(cameraOwner);
        // Another manager that has taken the place meanwhile keeps it.
        if (ReferenceEquals(_Instance, this)) _Instance = null;
    }
}
