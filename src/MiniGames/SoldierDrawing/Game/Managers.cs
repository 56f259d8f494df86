namespace TraxenEnter;

// What the launcher starts and clears beside the template's own. Strokes, soldiers and their enemies come with the game.

public class PlayFxProxy : Singleton<PlayFxProxy>
{
    public void Init() { }
    public void Clear() { }
}

public class LevelMgr : Singleton<LevelMgr>
{
    /// <summary>Shows the level in play.</summary>
    public Camera? camera;

    public void Init() => Send.RegisterMsg(SendType.Replay, Replay);

    public void Clear()
    {
        camera = null;
        Send.UnregisterMsg(SendType.Replay, Replay);
    }

    static void Replay(object[] _objs) => GameStateMgr.Instance.SwitchState(GameState.Main);
}

public class DrawRangeContrl : Singleton<DrawRangeContrl>
{
    public void Init() { }
    public void Clear() { }
}

public class CameraCtrl : Singleton<CameraCtrl>
{
    public void Init() { }
    public void Clear() { }
}

public class GuideMgr : Singleton<GuideMgr>
{
    public void Init() { }
    public void Clear() { }
}

public class PointMgr : Singleton<PointMgr>
{
    public void Init() { }
    public void Clear() { }
}

public class StrokePaint : Singleton<StrokePaint>
{
    public void Init() { }
    public void Clear() { }
}

public class EnemyMgr : Singleton<EnemyMgr>
{
    public void Init() { }
    public void Clear() { }
}

public class SoldierMgr : Singleton<SoldierMgr>
{
    public void Init() { }
    public void Clear() { }
}

public class HouseMgr : Singleton<HouseMgr>
{
    public void Init() { }
    public void Clear() { }
}
