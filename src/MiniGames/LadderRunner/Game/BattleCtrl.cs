/*
 * Carries a run from its preparation to its result. SetGameType readies road and player,
 * StartBattle opens the run, and OnFixedUpdate drives the player. GameOver or GiveUp then settles
 * it, whichever comes first, and settled turns away later results. After GameOver a routine waits
 * one second before TellEnd changes the state and informs the host; TellWin can bring that
 * forward, while Restart and BackToSelect cancel it. Init registers the reset message and Clear
 * takes it back.
 */
namespace VelkorEnter;

/// <summary>Leads from run to run and reports how each ended.</summary>
public class BattleCtrl : Singleton<BattleCtrl>
{
    public GameType curGameType;
    public bool battleStart, battleSuccess, adEnable;
    public float rewardMul = 1;
    public int getCoin;
    /// <summary>
    /// The pending report of a finished run. While it is running, the host hasn't been told yet.
    /// </summary>
    Routine? CoDelay;
    bool settled = true; // the run has its result, or none has begun

    public void Init()
    {
        InitCtrl();
        InitMsg();
    }

    public void InitCtrl()
    {
        RoadCtrl.Instance.Init();
        PlayerCtrl.Instance.Init();
        GainCoinCtrl.Instance.Init();
    }

    public void InitMsg() => Send.RegisterMsg(SendType.ResetBattle, ResetBattle);
    public void ClearMsg() => Send.UnregisterMsg(SendType.ResetBattle, ResetBattle);

    public void Clear()
    {
        StopDelay();
        (battleStart, battleSuccess, settled, curGameType) = (false, false, true, GameType.None);
        ClearMsg();
    }

    void StopDelay()
    {
        CoDelay?.Stop();
        CoDelay = null;
    }

    void ResetBattle(object[] _objs) => Reset();
    public void Reset() => Send.SendMsg(SendType.TotalReset);

    public void SetGameType(int type)
    {
        curGameType = (GameType)type;
        RoadCtrl.Instance.InitRoad();
        Send.SendMsg(SendType.SelectGame);
        PlayerCtrl.Instance.InitPlayer();
        // Without a game type the player goes to the selection, otherwise to the main state.
        GameStateMgr.Instance.SwitchState(curGameType == GameType.None ? GameState.Select : GameState.Main);
        WindowMgr.Instance.OpenWindow<TopWindow>();
    }

    public void StartBattle()
    {
        (battleStart, settled, rewardMul, getCoin) = (true, false, 1, 0);
        // The counters are fresh before the message goes out, so listeners don't see those of the
        // last run.
        Send.SendMsg(SendType.StartBattle);
    }

    /// <summary>In each physics step.</summary>
    public void OnFixedUpdate()
    {
        if (battleStart) PlayerCtrl.Instance.m_Update();
        SettingsMgr.Instance.OnFixedUpdate();
    }

    public void GetCoin()
    {
        // The coin counts for the run's reward and is also paid out at once, which GameOver has to
        // allow for.
        getCoin++;
        CurrencyMgr.Instance.AddCoin(curGameType, 1);
    }

    public void ShowEffect(Vector3 pos, string path, float time, Transform? parent)
    {
        if (ObjectPool.Instance.GetObjAuto(path) is not { Alive: true } effect) return;
        effect.Transform.Position = pos;
        if (parent is { Alive: true } holder) effect.Transform.SetParent(holder);
        effect.Active = true;
        ObjectPool.Instance.AddDelay(effect, time);
    }

    /// <summary>The run has ended; the reward is what was collected, <paramref name="mul"/> times.</summary>
    public void GameOver(bool success, float mul)
    {
        if (settled) return;
        settled = true;
        rewardMul = Math.Max(mul, 1);
        // GetCoin has already paid the coins once, so just the surplus is added: 20 coins at 3
        // times bring 40 more. A multiplier below 1 was raised to 1 and adds nothing; fractions
        // are cut off.
        CurrencyMgr.Instance.AddCoin(curGameType, (int)((rewardMul - 1) * getCoin));
        battleSuccess = success;
        if (success)
        {
            // This looks at the level just won, so it has to come before LevelUp: winning level 5
            // or 10 sends the chest key message.
            if (GradeMgr.Instance.GetLv(curGameType) % 5 == 0) Send.SendMsg(SendType.AddChestKey, false);
            LevelUp();
        }
        CoDelay = CoDelegator.Coroutine(DelayEnd());
    }

    public void LevelUp() => GradeMgr.Instance.AddLv(curGameType, 1);

    IEnumerator DelayEnd()
    {
        yield return Wait.Seconds(1);
        TellEnd();
    }

    /// <summary>
    /// Clearing the routine first makes a later TellWin return false, so the host isn't told twice.
    /// </summary>
    void TellEnd()
    {
        StopDelay();
        GameStateMgr.Instance.SwitchState(GameState.GameOver);
        if (battleSuccess) VelkorEnter.Instance.Finish();
        else VelkorEnter.Instance.Fail();
    }

    /// <summary>Tells the host of a won run, if it doesn't know yet.</summary>
    public bool TellWin()
    {
        if (!battleSuccess || CoDelay is not { Running: true }) return false;
        TellEnd();
        return true;
    }

    /// <summary>The player gave up: the rider stops, and nothing that he would still touch counts.</summary>
    public void GiveUp()
    {
        if (settled) return;
        // A GameOver that arrives afterwards returns at its first check, without coins, level or
        // report.
        settled = true;
        PlayerCtrl.Instance.Halt();
    }

    public void Restart()
    {
        // A report still waiting would otherwise switch the new run to its end screen.
        StopDelay();
        Reset();
        SetGameType((int)curGameType);
    }

    public void BackToSelect()
    {
        StopDelay();
        Reset();
        GameStateMgr.Instance.SwitchState(GameState.Select);
    }
}
