/*
 * Starts the game, names the managers' Init and Clear actions for the base class, and steps the
 * battle. OnStart goes to the Loading state before it calls InitBasic and InitLogic, and ShowFirst
 * goes on to Main. OnUpdate then moves strokes, guide, boss, enemies and soldiers, in that order,
 * while a battle runs.
 */
namespace TraxenEnter;

public class Launch : Launch<Launch>
{
    protected override string Version => "0.1.3";

    bool slept;

    protected override void AddServices()
    {
        SceneObject.GetOrAdd<CoDelegator>();
        SceneObject.GetOrAdd<SoundMgr>();
        // Remembers whether sleep was allowed before it is forbidden. If the screen never slept
        // anyway, slept is false and LetSleep leaves the setting alone.
        slept = !Screen.NeverSleeps;
        Screen.NeverSleeps = true;
    }

    protected override IEnumerable<Action> Inits =>
    [
        GameObjectPool.Instance.Init, BattleMgr.Instance.Init, PlayFxProxy.Instance.Init, LevelMgr.Instance.Init,
        DrawRangeContrl.Instance.Init, CameraCtrl.Instance.Init, GuideMgr.Instance.Init, PointMgr.Instance.Init, StrokePaint.Instance.Init,
        EnemyMgr.Instance.Init, SoldierMgr.Instance.Init, HouseMgr.Instance.Init, CurrencyMgr.Instance.Init, ScoreMgr.Instance.Init,
    ];

    protected override IEnumerable<Action> Clears =>
    [
        GameObjectPool.Instance.Clear, BattleMgr.Instance.Clear, PlayFxProxy.Instance.Clear, LevelMgr.Instance.Clear,
        PlayerMgr.Instance.Clear, DrawRangeContrl.Instance.Clear, CameraCtrl.Instance.Clear, GuideMgr.Instance.Clear,
        PointMgr.Instance.Clear, StrokePaint.Instance.Clear, EnemyMgr.Instance.Clear, SoldierMgr.Instance.Clear, HouseMgr.Instance.Clear,
        CurrencyMgr.Instance.Clear,
    ];

    protected override IEnumerable<Action> LastClears => [WindowMgr.Instance.Clear, LetSleep];

    void LetSleep()
    {
        if (slept) Screen.NeverSleeps = false;
    }

    protected override void OnStart()
    {
        GameStateMgr.Instance.SwitchState(GameState.Loading);
        RefDataMgr.Instance.InitBasic();
        InitLogic();
    }

    protected override void OnUpdate()
    {
        // A finished level stops the stepping; a null curLevelInfo doesn't match the pattern, so
        // it doesn't stop it.
        if (!isInit || GameStateMgr.Instance.curState != GameState.Battle || LevelMgr.Instance.curLevelInfo is { IsOver: true }) return;
        StrokePaint.Instance.m_Update();
        GuideMgr.Instance.m_Update();
        EnemyMgr.Instance.BossItem?.m_Update();
        StepAll(EnemyMgr.Instance.ItemList);
        StepAll(SoldierMgr.Instance.ItemList);
    }

    /// <summary>Those who fight may fall, and others may join them, while they are stepped.</summary>
    static void StepAll(IReadOnlyList<IFighter?> fighters)
    {
        // Count is read again on each turn, so a fighter who joins at the end is still stepped in
        // this pass. A foreach over a List would throw once the list changed. Null entries are
        // passed over.
        for (int i = 0; i < fighters.Count; i++) fighters[i]?.m_Update();
    }

    protected override void ShowFirst() => GameStateMgr.Instance.SwitchState(GameState.Main);
}
