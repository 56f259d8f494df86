/*
 * Starts, updates and clears the game's managers through the hooks of the launcher base. OnStart
 * runs InitLogic, and both update methods do nothing until isInit is set. After that, the state in
 * BattleMgr decides which managers get their turn.
 */
namespace DovrikEnter;

public class Launch : Launch<Launch>
{
    protected override void AddServices()
    {
        SceneObject.GetOrAdd<CoDelegator>();
        SceneObject.GetOrAdd<SoundMgr>();
    }

    /// <summary>
    /// ObjectPool comes first, since its Init makes the root under which the others' pooled objects
    /// are put.
    /// </summary>
    protected override IEnumerable<Action> Inits =>
    [
        ObjectPool.Instance.Init, LevelMgr.Instance.Init, BattleMgr.Instance.Init, CameraMgr.Instance.Init, CurrencyMgr.Instance.Init,
        EnemyMgr.Instance.Init, PlayerMgr.Instance.Init, BulletMgr.Instance.Init,
    ];

    protected override IEnumerable<Action> Clears =>
    [
        ObjectPool.Instance.Clear, LevelMgr.Instance.ClearMsg, BattleMgr.Instance.Clear, CameraMgr.Instance.Clear,
        CurrencyMgr.Instance.Clear, EnemyMgr.Instance.Clear, PlayerMgr.Instance.Clear, BulletMgr.Instance.Clear,
    ];

    protected override IEnumerable<Action> LastClears => [WindowMgr.Instance.Clear, GameStateMgr.Instance.Clear];

    protected override void OnStart() => InitLogic();

    protected override void OnUpdate()
    {
        if (!isInit) return;
        PlayerMgr.Instance.OnUpdate();
        // The player is updated in every state, but enemies, bullets and camera only in Game, so
        // they stand still in Wait, Pause and GameOver.
        if (BattleMgr.Instance.state != BattleState.Game) return;
        EnemyMgr.Instance.OnUpdate();
        BulletMgr.Instance.OnUpdate();
        CameraMgr.Instance.OnUpdate();
        BattleMgr.Instance.OnUpdate();
    }

    protected override void OnFixedUpdate()
    {
        // Physics steps go on in GameOver too, unlike the updates above; Wait and Pause stop them.
        if (!isInit || BattleMgr.Instance.state is not (BattleState.Game or BattleState.GameOver)) return;
        PlayerMgr.Instance.OnFixedUpdate();
        EnemyMgr.Instance.OnFixedUpdate();
    }

    protected override void ShowFirst() => GameStateMgr.Instance.SwitchState(GameState.Main);
}
