/*
 * Keeps the battle state that decides which managers the launcher updates, and the level number
 * shown to the player. StartBattle sets the state to Game; a RestartGame message and Clear both
 * set it back to Wait. The camera, enemy, player and bullet managers have empty bodies here, so
 * the launcher can call them without effect.
 */
namespace DovrikEnter;

public enum BattleState { Wait, Game, Pause, GameOver }

// What the launcher starts and clears beside the template's own. The fighters and their levels come with the game.

public class BattleMgr : Singleton<BattleMgr>
{
    public BattleState state;

    public void Init() => Send.RegisterMsg(SendType.RestartGame, Restart);

    public void Clear()
    {
        state = BattleState.Wait;
        // Takes off the same handler that Init registered, so a later message no longer reaches
        // this manager.
        Send.UnregisterMsg(SendType.RestartGame, Restart);
    }

    public void StartBattle() => state = BattleState.Game;
    public void OnUpdate() { }

    void Restart(object[] _objs)
    {
        state = BattleState.Wait;
        // Only switches from another state, because GameStateMgr treats a switch to the current
        // one as an error.
        if (GameStateMgr.Instance.curState != GameState.Main) GameStateMgr.Instance.SwitchState(GameState.Main);
    }
}

public class LevelMgr : Singleton<LevelMgr>
{
    public int m_logLevel;

    /// <summary>The level that the player sees.</summary>
    public int LogLevel => m_logLevel;

    public void Init() => m_logLevel = DovrikEnter.Instance.levelID;
    public void ClearMsg() { }
}

public class CameraMgr : Singleton<CameraMgr>
{
    public void Init() { }
    public void Clear() { }
    public void OnUpdate() { }
    public void OnFixedUpdate() { }
}

public class EnemyMgr : Singleton<EnemyMgr>
{
    public void Init() { }
    public void Clear() { }
    public void OnUpdate() { }
    public void OnFixedUpdate() { }
}

public class PlayerMgr : Singleton<PlayerMgr>
{
    public void Init() { }
    public void Clear() { }
    public void OnUpdate() { }
    public void OnFixedUpdate() { }
}

public class BulletMgr : Singleton<BulletMgr>
{
    public void Init() { }
    public void Clear() { }
    public void OnUpdate() { }
}
