namespace Ostra.Battle;

// The hub tells its parts in the order in which they were made; one that fails keeps the later ones from hearing. It also fits the field to
// the screen: on a taller one the two sides stand farther apart.
public partial class BattleComponentHub
{
    const float designAspect = 0.5625f, designSize = 6.4f, canvasUnits = 100;

    public Camera? battleCamera;
    public BattleInput? input;
    public BattleActorManager? actorManager;
    public BattleHudManager? hudManager;
    public BattleJumpoutManager? jumpoutManager;
    public BattleWeaponManager? weaponManager;
    [Runtime] public BattlePlayer? player;
    [Runtime] public ScreenMatch screenMatchMode;

    readonly Dictionary<Transform, float> heights = []; // of rows, as they were authored
    Vector2 fittedTo;
    bool unsettled; // skills that move heroes put their bars back to where they were before the screen changed

    // ---- what happens to the battle ----

    public void LayoutLoaded() { foreach (BattleComponent c in components) c.LayoutLoaded(); }
    public void NotifyBattleBegin() { foreach (BattleComponent c in components) c.NotifyBattleBegin(); }
    public void NotifyBattleEnd() { foreach (BattleComponent c in components) c.NotifyBattleEnd(); }
    public void NotifyDead(Role role) { foreach (BattleComponent c in components) c.NotifyDead(role); }
    public void NotifyRevive(Role role) { foreach (BattleComponent c in components) c.NotifyRevive(role); }
    public void Reset() { foreach (BattleComponent c in components) c.Reset(); }

    public void IniatilaizeAfterLoad() // scripts spell it so
    {
        foreach (BattleComponent c in components) c.InitializeAfterLoad();
        FitCamera();
    }

    public void Clear()
    {
        StopAllRoutines();
        foreach (BattleComponent c in components) c.Clear();
    }

    // ---- the screen ----

    bool SkillsPlay => player != null && player.roles.Values.Any(static role => role.IsPlayingSkill());
    static float Aspect => Screen.Size.X / MathF.Max(1, Screen.Size.Y);

    protected override void OnStart()
    {
        if (Transform.Find("CanvasBuff") is { Alive: true } buffs && buffs.Get<CanvasScaler>() is { Alive: true } own) scalers.Add(own);
        if (Transform.Find("CanvasTalkingBubble") is { Alive: true } bubbles) bubbles.SceneObject.GetOrAdd<CanvasRayCaster>();
        if (hudManager == null) Log.Error("请正确设置 BattleHudManager");
    }

    // A field comes out of the pool as the last battle left it, and the window may have changed since.
    protected override void OnEnabled() => fittedTo = default;

    protected override void OnUpdate()
    {
        bool changed = fittedTo != Screen.Size;
        if (!changed && (!unsettled || SkillsPlay)) return;
        unsettled = changed && SkillsPlay;
        fittedTo = Screen.Size;
        UpdateScaler();
        FitCamera();
        if (hudManager == null) return;
        float offsetY = hudManager.MatchingScreen();
        MaskMatchingScreen(offsetY);
        ActorNodeMatchingScreen(offsetY);
        if (actorManager != null) actorManager.CaptureCells();
    }

    public void UpdateScaler()
    {
        screenMatchMode = Aspect > designAspect ? ScreenMatch.Expand : ScreenMatch.WidthOrHeight;
        foreach (CanvasScaler scaler in scalers) scaler.ScreenMatch = screenMatchMode;
    }

    /// <summary>How much larger the field is seen than as a whole.</summary>
    public float Zoom { get; set { field = value; FitCamera(); } } = 1;

    /// <summary>A narrower screen sees more height, so that the rows always fill its width. The scenery grows to cover all of it.</summary>
    void FitCamera()
    {
        float narrower = designAspect / Aspect;
        if (battleCamera != null) battleCamera.OrthographicSize = designSize * MathF.Max(1, narrower) / Zoom;
        if (Transform.Find("Background") is { Alive: true } scenery) scenery.LocalScale = new(MathF.Max(narrower, 1 / narrower));
    }

    public void MaskMatchingScreen(float offsetY) => MatchingScreen("Mask", offsetY);
    public void ActorNodeMatchingScreen(float offsetY) => MatchingScreen("Node", offsetY);

    void MatchingScreen(string group, float offsetY)
    {
        if (Transform.Find(group) is { Alive: true } root) MatchingScreen(root, offsetY);
        else Log.Error($"未能找到 {group} 节点");
    }

    /// <summary>Moves the rows below an object away from the field's middle, from where they were authored.</summary>
    /// <param name="offsetY">In units of the canvases.</param>
    public void MatchingScreen(Transform root, float offsetY)
    {
        float away = offsetY / canvasUnits, notch = BattleHudManager.HasNotch ? 0.5f : 0;
        foreach (Transform row in root.Children)
        {
            Vector3 place = row.LocalPosition;
            if (!heights.TryGetValue(row, out float y)) heights[row] = y = place.Y;
            row.LocalPosition = place with { Y = y > 0 ? y + away - notch : y - away };
        }
    }
}
