namespace TraxenEnter;

/// <summary>Builds the scenery once and a level whenever one begins, and tells the host how it ended.</summary>
public class LevelMgr : Singleton<LevelMgr>
{
    public const string LEVEL = "LEVEL", LOG_LEVEL = "LogLevel";
    public const int MAX_LEVEL = 3;
    const float WALLS_STAY = 2.5f;

    readonly Dictionary<int, SceneObject> levelPrefabDic = [];
    int m_level, m_log_level;

    public LevelInfo? curLevelInfo;
    public LevelInfo? CurLevelInfo => curLevelInfo;
    public Transform? EnvTF;
    public WallProxy? wallProxy;

    /// <summary>Shows the level in play.</summary>
    public Camera? camera;

    /// <summary>Which landscape. Those who know all of them begin with the first again.</summary>
    public int Level
    {
        get => m_level;
        set
        {
            m_level = value is >= 1 and <= MAX_LEVEL ? value : 1;
            LocalSave.SetInt(LEVEL, m_level);
        }
    }

    /// <summary>The level's number as the host counts.</summary>
    public int LogLevel
    {
        get => m_log_level;
        set
        {
            m_log_level = Math.Max(value, 1);
            LocalSave.SetInt(LOG_LEVEL, m_log_level);
        }
    }

    /// <summary>Whether hits still count.</summary>
    public bool IsOver => curLevelInfo is not { IsOver: false };

    /// <summary>The boss has fallen, and nobody is left who could stop the soldiers on their way through the door.</summary>
    public bool IsWon => !IsOver && DrawRangeContrl.Instance is { IsFinal: true, IsBoss: false } && EnemyMgr.Instance.BossItem is null
        && (SoldierMgr.Instance.ItemList.Count > 0 || EnemyMgr.Instance.DoorItem is null || TraxenEnter.Instance.gameData == 112);

    public void Init()
    {
        InitMsg();
        if (LocalAssetMgr.Instance.Load_Prefab("Env") is not { Alive: true } scenery) return;
        SceneObject env = GameObjectPool.Instance.CreateObject("Env", scenery, default, Quaternion.Identity);
        (camera, EnvTF) = (Util.GetChildControl<Camera>(env, "Camera"), env.Transform);
        for (int i = 1; i <= MAX_LEVEL; i++)
            if (LocalAssetMgr.Instance.Load_Prefab("Level" + i) is { Alive: true } template)
            {
                template.Active = false; // so that a copy begins when all is in place
                levelPrefabDic[i] = template;
            }
        Level = LogLevel = TraxenEnter.Instance.levelID;
        LoadLevel();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.LevelUp, OnLevelUp), (SendType.Replay, OnReplay), (SendType.LevelOver, OnLevelOver), (SendType.DoorBroke, OnDoorBroke),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear()
    {
        LevelTime.End();
        (wallProxy, curLevelInfo, camera, EnvTF) = (null, null, null, null);
        levelPrefabDic.Clear();
        ClearMsg();
    }

    public void LoadLevel()
    {
        if (EnvTF is not { Alive: true } scenery || !levelPrefabDic.TryGetValue(Level, out SceneObject? template)) return;
        LevelTime.End();
        if (curLevelInfo is { } last) GameObjectPool.Instance.NormalDestroy(last.ItemGO);
        Send.SendMsg(SendType.ClearSoldier);
        Send.SendMsg(SendType.ClearEnemy);
        Send.SendMsg(SendType.ClearPoint);
        Send.SendMsg(SendType.ClearCreatePos);
        Send.SendMsg(SendType.ClearHand);

        SceneObject level = EngineObject.Copy(template)!;
        curLevelInfo = new(level, scenery);
        wallProxy = level.Get<WallProxy>();
        level.Active = true;
        Send.SendMsg(SendType.DestroyPlayer);
        Send.SendMsg(SendType.CreatePlayer);
        EnemyMgr.Instance.Refresh();
        SoldierMgr.Instance.Refresh();
        StrokePaint.Instance.Refresh();
        DrawRangeContrl.Instance.Refresh();
        CameraCtrl.Instance.Refresh();
        PointMgr.Instance.Refresh();
        CurrencyMgr.Instance.Refresh();
        GameStateMgr.Instance.SwitchState(GameState.Main);
    }

    public void OnLevelUp(object[] _objs)
    {
        Level++;
        LogLevel++;
        LoadLevel();
    }

    public void OnReplay(object[] _objs) => LoadLevel();

    public void OnLevelOver(object[] _objs)
    {
        LevelInfo? over = curLevelInfo;
        foreach (FighterView fighter in EnemyMgr.Instance.ItemList.Concat<FighterView>(SoldierMgr.Instance.ItemList)) fighter.Rest();
        if (over is { IsSucceed: true }) TraxenEnter.Instance.Finish();
        else TraxenEnter.Instance.Fail();
        // the host may have begun again or closed the game inside the result
        if (over == curLevelInfo) GameStateMgr.Instance.SwitchState(GameState.GameOver);
    }

    public void OnDoorBroke(object[] _objs)
    {
        if (wallProxy is { Alive: true } walls) LevelTime.After(WALLS_STAY, walls.Hide);
    }
}
