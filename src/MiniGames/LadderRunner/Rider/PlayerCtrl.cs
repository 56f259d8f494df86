/*
 * Keeps one rider per game type in playerDic and passes finger moves and the start of a run to the
 * one of curGameType. Init makes the root object and registers the messages; InitPlayer then picks
 * the rider, builds him if there is none, and places him; m_Update steps him. Clear undoes Init.
 * Without a living rider in play, moves and steps are dropped.
 */
namespace VelkorEnter;

/// <summary>Leads the finger's moves and the run's messages to the rider.</summary>
public class PlayerCtrl : Singleton<PlayerCtrl>
{
    public GameType curGameType;
    public readonly Dictionary<GameType, PlayerProxy> playerDic = [];
    public Vector2 firstPos;
    public Transform? playerCtrlTR;

    public PlayerProxy? Current => playerDic.GetValueOrDefault(curGameType) is { Alive: true } player ? player : null;

    public void Init()
    {
        playerCtrlTR = new SceneObject("PlayerCtrl").Transform;
        InitMsg();
    }

    public void Clear()
    {
        playerDic.Clear();
        // The riders' holders hang below this root, so they go with it.
        if (playerCtrlTR is { Alive: true } root) EngineObject.DestroyNow(root.SceneObject);
        playerCtrlTR = null;
        ClearMsg();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.TotalReset, TotalReset), (SendType.StartBattle, StartBattle), (SendType.CtrlDown, CtrlDown),
        (SendType.CtrlDrag, CtrlDrag), (SendType.CtrlUp, CtrlUp), (SendType.UseSkinChange, UseSkinChange),
        (SendType.QuenlarUpgradeMsg, QuenlarUpgradeMsg),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    /// <summary>Puts the rider of the game in play at the beginning of its road.</summary>
    public void InitPlayer()
    {
        curGameType = BattleCtrl.Instance.curGameType;
        if (curGameType != GameType.None && Current == null) GetPlayer();
        foreach ((GameType type, PlayerProxy player) in playerDic)
        {
            player.SceneObject.Active = type == curGameType;
            if (type != curGameType || RoadCtrl.Instance.GetRoad(type) is not { Alive: true, roadList.Count: > 0 } road) continue;
            // The order matters: SetRoad puts curDis at 0, Reset moves it to startDis, and Spawn
            // places the rider by the piece and that distance.
            player.SetRoad(road);
            player.Reset();
            player.Spawn();
        }
    }

    public void GetPlayer()
    {
        SceneObject holder = new(curGameType.ToString());
        holder.Transform.SetParent(playerCtrlTR, false);
        SceneObject? template = LocalAssetMgr.Instance.Load_Prefab(curGameType + "/Player");
        // If the copy fails nothing is stored, so Current stays null and the next InitPlayer tries
        // again.
        if (EngineObject.Copy(template, holder.Transform) is not { Alive: true } made) return;
        PlayerProxy player = made.GetOrAdd<QuenlarPlayer>();
        player.Init();
        playerDic[curGameType] = player;
    }

    /// <summary>In each physics step of a run.</summary>
    public void m_Update()
    {
        if (Current is { Alive: true } player) player.m_Update();
    }

    /// <summary>Who has given up rides no further.</summary>
    public void Halt()
    {
        // Dead must stay: it is what keeps SetModelPos from moving a fallen rider.
        if (Current is { Alive: true } player && player.playerState != PlayerState.Dead) player.SwitchState(PlayerState.Idle);
    }

    void TotalReset(object[] _objs)
    {
        foreach (PlayerProxy player in playerDic.Values)
        {
            player.Reset();
            player.SceneObject.Active = false;
        }
    }

    void StartBattle(object[] _objs)
    {
        if (Current is { Alive: true } player) player.SwitchState(PlayerState.Move);
    }

    void CtrlDown(object[] _objs) => firstPos = (Vector2)_objs[0];

    void CtrlDrag(object[] _objs)
    {
        Vector2 now = (Vector2)_objs[0];
        // Each drag counts from the one before, because firstPos moves along: 54 of 1080 pixels
        // give 0.05.
        float dir = (now.X - firstPos.X) / Screen.Size.X;
        firstPos = now;
        if (Current is { Alive: true } player) player.Ctrl(dir);
    }

    void CtrlUp(object[] _objs) { }

    void UseSkinChange(object[] _objs)
    {
        // Goes to the rider of the game named in the message, even if another game is in play.
        if (playerDic.TryGetValue((GameType)_objs[0], out PlayerProxy? player)) player.ChangeSkin();
    }

    void QuenlarUpgradeMsg(object[] _objs)
    {
        // The second value is how many cubes each leg gains.
        if ((QuenlarUpgrade)_objs[0] == QuenlarUpgrade.Stick && playerDic.GetValueOrDefault(GameType.Quenlar) is QuenlarPlayer player)
            player.AddStick((int)_objs[1]);
    }
}
