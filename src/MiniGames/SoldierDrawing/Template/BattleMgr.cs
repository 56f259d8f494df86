/*
 * Switches the main camera's object off in Init and on again in Clear, and starts a battle by
 * sending CreatePoint and then CreateEnemy. PlayerMgr has only empty methods.
 */
namespace TraxenEnter;

/// <summary>Hides the host's camera while the game shows its own.</summary>
public class BattleMgr : Singleton<BattleMgr>
{
    public BattleState state;
    public SceneObject? cameraGO;

    public void Init()
    {
        if (Camera.Main is not { Alive: true } camera) return;
        cameraGO = camera.SceneObject;
        cameraGO.Active = false;
    }

    public void InitMsg() { }

    public void Clear()
    {
        // The object may have been destroyed meanwhile, or Init may have found no camera, so only
        // a live one is switched on.
        if (cameraGO is { Alive: true } hidden) hidden.Active = true;
        cameraGO = null;
    }

    public void ClearMsg() { }

    public void StartBattle()
    {
        PlayerMgr.Instance.StartBattle();
        state = BattleState.Game;
        Send.SendMsg(SendType.CreatePoint);
        Send.SendMsg(SendType.CreateEnemy);
    }
}

public class PlayerMgr : Singleton<PlayerMgr>
{
    public void Init() { }
    public void InitMsg() { }
    public void Clear() { }
    public void ClearMsg() { }
    public void StartBattle() { }
    public void OnUpdate() { }
}
