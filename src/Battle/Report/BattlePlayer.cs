namespace Ostra.Battle;

/// <summary>
/// Shows a battle that is already decided. Scripts describe it call by call (BattlePlayer.Building), load it and play it
/// (BattlePlayer.Playing), and hear of it through <see cref="BattleEvent"/>.
/// </summary>
public partial class BattlePlayer : Component
{
    public delegate void InternalEventHandler(string? param, Episode ep);

    public const int LoadingAtOnce = 600;

    /// <summary>All that were made and not closed, the oldest first.</summary>
    public static List<BattlePlayer> activeList = [];
    /// <summary>The newest; none after any was closed.</summary>
    public static BattlePlayer? Instance;

    [Runtime] public Director? eventDirector;
    [Runtime] public BattleEvent battleEvent = new();
    [Runtime] public Dictionary<string, InternalEventHandler> internalHandlers = [];
    [Runtime] public List<Episode> postlude = [];
    [Runtime] public Dictionary<uint, Role> weapons = [];
    /// <summary>For the scripts' own use.</summary>
    [Runtime] public List<Episode> resetEpisodes = [];
    [Runtime] public List<Episode> prelude = [];
    [Runtime] public List<Episode> episodes = [];
    [Runtime] public List<LoadingTask> loadingTask = [];
    [Runtime] public Factory factory = new();
    [Runtime] public BattleLayoutLoader layoutLoader = new();
    [Runtime] public BattleBackgroundLoader backgroundLoader = new();
    [Runtime] public Routine? PlayCoroutin;
    public BattleLayoutDirectory? layoutDirectory;
    public BattleBackgroundDirectory? backgroundDirectory;
    /// <summary>The interface drawn below the health bars.</summary>
    public Canvas? UICanvas;
    /// <summary>Covers the battle until it begins.</summary>
    public SceneObject? mask;
    [Runtime] public DimPlaneRenderer? dimPlaneRenderer;
    [Runtime] public int CurrentRound;
    /// <summary>What the next calls that append something append it to.</summary>
    [Runtime] public Episode? currentAction;
    [Runtime] public Episode? playingAction;
    [Runtime] public bool canPlayNext;
    [Runtime] public LoadingTask?[] concurrent = new LoadingTask?[LoadingAtOnce];

    public Episode? CurrentAction { get => currentAction; set => currentAction = value; }

    protected override void OnCreated()
    {
        Instance = this;
        activeList.Add(this);
        if (UICanvas == null && SceneObject.Find("UIRoot/CanvasBelowHUD") is { Alive: true } below) UICanvas = below.Get<Canvas>();
        eventDirector = Get<Director>();
        (layoutLoader.player, backgroundLoader.player) = (this, this);
        Role.Init();
        InitializeInternalHandler();
        InitializeDimPlane();
    }

    public void InitializeDimPlane()
    {
        if (Transform.Find("DimPlane") is not { Alive: true } plane)
        {
            Log.Error("BattlePlayer 在子节点中未找到 DimPlane 节点，请手动创建");
            return;
        }
        plane.SceneObject.Active = false;
        dimPlaneRenderer = plane.Get<DimPlaneRenderer>();
        if (dimPlaneRenderer == null) Log.Error("子节点 DimPlane 未找到 DimPlaneRenderer 组件");
    }

    protected override void OnLateUpdate()
    {
        foreach (Role role in roles.Values) role.LateUpdate();
    }

    /// <summary>What is pooled goes back before it is lost with this object.</summary>
    protected override void OnDestroyed()
    {
        ClearBattle();
        if (activeList.Contains(this)) Close();
    }
}
