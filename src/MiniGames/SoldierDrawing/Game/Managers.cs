/*
 * Keeps the battle's shared state in singletons with an Init and Clear pair: the level and its
 * camera, the enemies with their boss, and the soldiers. LevelMgr also listens for Replay between
 * its Init and Clear, and answers by switching the game to Main. The other managers have empty
 * bodies, so calling them changes nothing.
 */
namespace TraxenEnter;

// What the launcher starts and clears beside the template's own. Strokes, soldiers and their enemies come with the game.

public class PlayFxProxy : Singleton<PlayFxProxy>
{
    public void Init() { }
    public void Clear() { }
}

/// <summary>Who is stepped in each frame of a battle.</summary>
public interface IFighter
{
    void m_Update();
}

/// <summary>The level in play.</summary>
public class LevelInfo
{
    public SceneObject? ItemGO;
    public bool IsSucceed, IsOver;
}

public class LevelMgr : Singleton<LevelMgr>
{
    public LevelInfo? curLevelInfo;

    /// <summary>Shows the level in play.</summary>
    public Camera? camera;

    public void Init() => Send.RegisterMsg(SendType.Replay, Replay);

    /// <summary>
    /// Drops the camera and level, then takes back what Init registered; otherwise a Replay message
    /// would still switch the state after clearing.
    /// </summary>
    public void Clear()
    {
        (camera, curLevelInfo) = (null, null);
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
    public void m_Update() { }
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
    public void m_Update() { }
}

public class EnemyMgr : Singleton<EnemyMgr>
{
    /// <summary>
    /// Entries may be null, so whoever steps the fighters has to check each one. Clear empties this
    /// same list, so a reference held elsewhere stays valid.
    /// </summary>
    public readonly List<IFighter?> itemList = [];
    public IFighter? bossItem;

    public void Init() { }

    public void Clear()
    {
        itemList.Clear();
        bossItem = null;
    }
}

public class SoldierMgr : Singleton<SoldierMgr>
{
    public readonly List<IFighter?> itemList = [];

    public void Init() { }
    public void Clear() => itemList.Clear();
}

public class HouseMgr : Singleton<HouseMgr>
{
    public void Init() { }
    public void Clear() { }
}
