/*
 * Brings the game up and takes it down. OnStart leads to Begin, which shows the loading state,
 * waits for the tables and then calls InitLogic. Inits, Clears and LastClears hand the managers'
 * steps to the base class.
 */
namespace VelkorEnter;

public class Launch : Launch<Launch>
{
    protected override string Version => "0.1.0";

    protected override void AddServices()
    {
        IsWaiting = true; // for its tables
        SceneObject.GetOrAdd<CoDelegator>();
        SceneObject.GetOrAdd<SoundMgr>();
    }

    protected override IEnumerable<Action> Inits =>
    [
        ObjectPool.Instance.Init, BattleMgr.Instance.Init, GradeMgr.Instance.Init, CurrencyMgr.Instance.Init, SettingsMgr.Instance.Init,
        SkinMgr.Instance.Init, LevelRewardMgr.Instance.Init, QuenlarMgr.Instance.Init, BattleCtrl.Instance.Init,
    ];

    /// <summary>
    /// Settle stands first, while the managers still hold their entries; the pool stands last,
    /// since its Clear destroys all that hangs under its root.
    /// </summary>
    protected override IEnumerable<Action> Clears =>
    [
        GainCoinCtrl.Instance.Settle,
        BattleMgr.Instance.Clear, GradeMgr.Instance.Clear, CurrencyMgr.Instance.Clear, SettingsMgr.Instance.Clear, SkinMgr.Instance.Clear,
        LevelRewardMgr.Instance.ClearMsg, QuenlarMgr.Instance.Clear, BattleCtrl.Instance.Clear, RoadCtrl.Instance.Clear,
        PlayerCtrl.Instance.Clear, GainCoinCtrl.Instance.Clear, ObjectPool.Instance.Clear,
    ];

    protected override IEnumerable<Action> LastClears => [WindowMgr.Instance.Clear, GameStateMgr.Instance.Clear];

    protected override void OnStart() => CoDelegator.Coroutine(Begin());

    IEnumerator Begin()
    {
        GameStateMgr.Instance.SwitchState(GameState.Loading);
        // The logic may read the tables, so it begins only once this load has ended.
        yield return CoDelegator.Coroutine(RefDataMgr.Instance.Init());
        InitLogic();
    }

    protected override void ShowFirst()
    {
        SoundMgr.Instance.PlayMusic("music");
        BattleCtrl.Instance.SetGameType((int)GameType.Quenlar);
    }

    protected override void OnUpdate()
    {
        // Frames that pass during loading are skipped.
        if (isInit) ObjectPool.Instance.OnUpdate();
    }

    protected override void OnFixedUpdate()
    {
        if (isInit) BattleCtrl.Instance.OnFixedUpdate();
    }
}
