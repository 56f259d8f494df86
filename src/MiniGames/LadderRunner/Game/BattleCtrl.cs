namespace VelkorEnter;

/// <summary>Leads from run to run and reports how each ended.</summary>
public class BattleCtrl : Singleton<BattleCtrl>
{
    public GameType curGameType;
    public bool battleStart, battleSuccess;
    public float rewardMul = 1;
    public int getCoin;
    Routine? CoDelay;

    public void Init()
    {
        RoadCtrl.Instance.Init();
        PlayerCtrl.Instance.Init();
        GainCoinCtrl.Instance.Init();
        Send.RegisterMsg(SendType.ResetBattle, ResetBattle);
    }

    public void Clear()
    {
        CoDelay?.Stop();
        (CoDelay, battleStart, battleSuccess) = (null, false, false);
        Send.UnregisterMsg(SendType.ResetBattle, ResetBattle);
    }

    void ResetBattle(object[] _objs) => Reset();
    public void Reset() => Send.SendMsg(SendType.TotalReset);

    public void SetGameType(int type)
    {
        curGameType = (GameType)type;
        Send.SendMsg(SendType.SelectGame);
        GameStateMgr.Instance.SwitchState(curGameType == GameType.None ? GameState.Select : GameState.Main);
        WindowMgr.Instance.OpenWindow<TopWindow>();
    }

    public void StartBattle()
    {
        (battleStart, rewardMul, getCoin) = (true, 1, 0);
        Send.SendMsg(SendType.StartBattle);
    }

    /// <summary>In each physics step.</summary>
    public void OnFixedUpdate() => SettingsMgr.Instance.OnFixedUpdate();

    public void GetCoin()
    {
        getCoin++;
        CurrencyMgr.Instance.AddCoin(curGameType, 1);
    }

    /// <summary>The run has ended; the reward is what was collected, <paramref name="mul"/> times.</summary>
    public void GameOver(bool success, float mul)
    {
        rewardMul = Math.Max(mul, 1);
        CurrencyMgr.Instance.AddCoin(curGameType, (int)((rewardMul - 1) * getCoin));
        battleSuccess = success;
        if (success)
        {
            if (GradeMgr.Instance.GetLv(curGameType) % 5 == 0) Send.SendMsg(SendType.AddChestKey, false);
            GradeMgr.Instance.AddLv(curGameType, 1);
        }
        CoDelay = CoDelegator.Coroutine(DelayEnd(success));
    }

    static IEnumerator DelayEnd(bool isSuccess)
    {
        yield return Wait.Seconds(1);
        GameStateMgr.Instance.SwitchState(GameState.GameOver);
        if (isSuccess) VelkorEnter.Instance.Finish();
        else VelkorEnter.Instance.Fail();
    }

    public void Restart()
    {
        Reset();
        SetGameType((int)curGameType);
        GameStateMgr.Instance.SwitchState(GameState.Main);
    }

    public void BackToSelect()
    {
        Reset();
        GameStateMgr.Instance.SwitchState(GameState.Select);
    }
}
