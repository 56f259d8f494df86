namespace DovrikEnter;

/// <summary>Knows which level is played, and builds it.</summary>
public class LevelMgr : Singleton<LevelMgr>
{
    public const string LEVEL = "LEVEL", LOG_LEVEL = "LogLevel";

    const int Repeated = 8; // levels that don't come again after the last one

    public int MaxLevel = 31;
    /// <summary>The level object in play, by its number; after the last one they begin again with a later one.</summary>
    public int m_level;
    /// <summary>The level that the player sees, which goes on counting.</summary>
    public int m_logLevel;
    public SceneObject? LevelGO;

    public List<EnemyCreate> EnemyPointList { get; } = [];
    public Transform? PlayerPointTR { get; private set; }

    public int Level
    {
        get => m_level;
        set
        {
            int last = Math.Max(MaxLevel, 1);
            if (last <= Repeated) value = value > last ? (value - 1) % last + 1 : value; // too few to leave out the first ones
            while (value > last) value = value % last + Repeated;
            m_level = value == 0 ? last : Math.Max(value, 1);
            LocalSave.SetInt(LEVEL, m_level);
        }
    }

    public int LogLevel
    {
        get => m_logLevel;
        set
        {
            m_logLevel = value;
            LocalSave.SetInt(LOG_LEVEL, value);
        }
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.AddLevel, OnAddLevel), (SendType.RestartGame, OnRestartGame), (SendType.ClearComplete, OnOnClearComplete),
    ];

    public void Init()
    {
        Send.RegisterMsg(Heard);
        EnemyPointList.Clear();
        MaxLevel = DovrikEnter.Instance.maxLevel;
        Level = DovrikEnter.Instance.levelID;
        m_logLevel = Math.Max(DovrikEnter.Instance.levelID, 0);
        CreateLevel();
    }

    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear() => ClearMsg();

    public void CreateLevel()
    {
        CreateLevelGO();
        Send.SendMsg(SendType.LevelCreateComplete, m_level, m_logLevel);
    }

    public void CreateLevelGO()
    {
        EngineObject.DestroyNow(LevelGO);
        (LevelGO, PlayerPointTR) = (null, null);
        EnemyPointList.Clear();
        if (ObjectPool.Instance.Get("Level", $"Level_{m_level}", false) is not { Alive: true } pooled) return;
        LevelGO = EngineObject.Copy(pooled, ObjectPool.Instance.PoolTrans);
        ObjectPool.Instance.Recycle(pooled, true);
        if (LevelGO.Transform.Find("EnemyRoot") is not { Alive: true } enemies)
        {
            Log.Error("EnemyRoot is null!");
            return;
        }
        EnemyPointList.AddRange(enemies.GetAllInChildren<EnemyCreate>(true));
        PlayerPointTR = LevelGO.Transform.Find("PlayerRoot");
        if (PlayerPointTR == null) Log.Error("PlayerRoot is null!");
    }

    void OnAddLevel(object[] _objs)
    {
        Level = m_level + 1;
        LogLevel = m_logLevel + 1;
    }

    void OnRestartGame(object[] _objs) { }

    void OnOnClearComplete(object[] _objs)
    {
        BattleMgr.Instance.state = BattleState.Wait; // one could have begun while the old level was being cleared
        CreateLevel();
        if (GameStateMgr.Instance.curState == GameState.Main) GameStateMgr.Instance.SwitchState(GameState.None);
        GameStateMgr.Instance.SwitchState(GameState.Main);
    }
}
