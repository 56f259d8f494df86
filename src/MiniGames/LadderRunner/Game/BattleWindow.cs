namespace VelkorEnter;

/// <summary>During a run.</summary>
public class BattleWindow : BaseWindowWrapper<BattleWindow>
{
    /// <summary>For buttons: as if the rider had touched that many coins.</summary>
    public void Collect(int coins)
    {
        BattleCtrl.Instance.getCoin += coins;
        CurrencyMgr.Instance.AddCoin(BattleCtrl.Instance.curGameType, coins);
    }

    public void End(bool success)
    {
        if (hasOpen && BattleCtrl.Instance.battleStart) BattleCtrl.Instance.GameOver(success, 1);
        BattleCtrl.Instance.battleStart = false; // once
    }
}
