namespace Ulvane;

/// <summary>Makes a game's windows when they are first needed, and opens and closes them by class or name.</summary>
public abstract class WindowMgr<T, TCopy> : Singleton<T>, IWindows where T : new() where TCopy : ICopy
{
    /// <summary>By name; null for one that can't be made.</summary>
    protected readonly Dictionary<string, GameWindow?> allList = [];
    /// <summary>In the order in which they were opened.</summary>
    protected readonly List<string> openList = [];

    public void Init() { }

    /// <summary>Forgets the windows of this opening, after they stopped listening. They are destroyed with the game's root.</summary>
    public virtual void Clear()
    {
        foreach (GameWindow? window in allList.Values.ToArray())
            if (window) Leave(window);
        allList.Clear();
        openList.Clear();
    }

    protected virtual void Leave(GameWindow window)
    {
        if (window.hasOpen) window.ClearMsg();
    }

    public void OpenWindow<TWindow>() where TWindow : GameWindow => OpenWindow(typeof(TWindow).Name);

    public void OpenWindow(string winName)
    {
        if (Existing(winName) is not { Alive: true } window || window.hasOpen) return;
        if (window.windowInfo.group != 0) CloseGroupWindow(window.windowInfo.group);
        openList.Add(winName);
        window.Transform.MoveToEnd();
        window.DoOpen();
    }

    public void CloseWindow<TWindow>() where TWindow : GameWindow => CloseWindow(typeof(TWindow).Name);

    public void CloseWindow(string winName)
    {
        if (Existing(winName) is not { Alive: true, hasOpen: true } window) return;
        openList.Remove(winName);
        window.DoClose(true);
    }

    public void CloseGroupWindow(int group)
    {
        foreach (string name in openList.ToArray())
            if (allList.GetValueOrDefault(name) is { Alive: true } window && window.windowInfo.group == group && ClosesWithGroup(window))
                window.CloseWindow();
    }

    protected virtual bool ClosesWithGroup(GameWindow window) => true;

    GameWindow? Existing(string name)
    {
        GameWindow? window = GetWindow(name);
        if (window == null) Log.Error($"open window fail window is null {name}");
        return window;
    }

    public GameWindow? GetWindow(string name)
    {
        if (allList.TryGetValue(name, out GameWindow? known) && (ReferenceEquals(known, null) || known)) return known;
        GameWindow? made = InstantiateWin(name);
        if (made != null || TCopy.Assets.AreThere) allList[name] = made; // one that is missing now may come with the game's root
        return made;
    }

    GameWindow? InstantiateWin(string winName)
    {
        if (TCopy.Assets.Load_UI(winName) is not { Alive: true } template)
        {
            Log.Error($"无法获得窗口{winName}资源！");
            return null;
        }
        SceneObject made = EngineObject.Copy(template);
        made.Active = true; // its creation must not wait until it is shown
        (made.Name, made.Active) = ("Win_" + winName, false);
        if (made.Get<GameWindow>() is not { Alive: true } window)
        {
            Log.Error($"预制上没有挂对应的脚本:{winName}");
            EngineObject.DestroyNow(made);
            return null;
        }
        WinSetParent(window);
        return window;
    }

    void WinSetParent(GameWindow window)
    {
        if (TCopy.Root is { Alive: true } root) root.SortWindow(window.Transform, window.windowInfo.windowType);
        else Log.Error($"{window.WindowName} has no layer to lie on: the game has no UIRootTwoD");
    }

    /// <summary>A window by its class, made but not opened, for <c>BaseWindowWrapper</c>.</summary>
    public TWindow? Of<TWindow>(ref TWindow? kept) where TWindow : GameWindow =>
        kept is { Alive: true } ? kept : kept = GetWindow(typeof(TWindow).Name) as TWindow;
}
