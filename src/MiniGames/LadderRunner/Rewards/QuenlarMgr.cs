namespace VelkorEnter;

public enum QuenlarUpgrade { Stick, Offline }

/// <summary>What the player has made better for good.</summary>
public class QuenlarMgr : Singleton<QuenlarMgr>
{
    public readonly GameType gameType = GameType.Quenlar;
    public readonly Dictionary<QuenlarUpgrade, int> valueDic = [];

    public void Init() { }
    public void InitMsg() { }
    public void Clear() { }
    public void ClearMsg() { }

    string Key(QuenlarUpgrade kind) => $"{gameType}_{kind}_Upgrade";

    /// <summary>A run begins with one cube more than the level of the stick.</summary>
    public int GetLv(QuenlarUpgrade kind)
    {
        if (!valueDic.TryGetValue(kind, out int lv)) valueDic[kind] = lv = LocalSave.GetInt(Key(kind), 1);
        return lv;
    }

    /// <param name="value">By how much the standing stick grows; the level always grows by one.</param>
    public void AddLv(QuenlarUpgrade kind, int value)
    {
        int lv = valueDic[kind] = GetLv(kind) + 1;
        LocalSave.SetInt(Key(kind), lv);
        Send.SendMsg(SendType.QuenlarUpgradeMsg, kind, value);
    }

    public void Upgrade(QuenlarUpgrade kind, bool free)
    {
        SoundMgr.Instance.PlaySound("cost");
        if (!free) CurrencyMgr.Instance.MinCoin(gameType, GetCost(kind));
        AddLv(kind, 1);
    }

    /// <summary>Of the next level. Prices that double leave every whole number behind soon.</summary>
    public BigNumber GetCost(QuenlarUpgrade kind)
    {
        int lv = GetLv(kind);
        return new(kind == QuenlarUpgrade.Stick ? 2000d * lv - 1000 : 750 * Math.Pow(2, lv - 1));
    }

    public bool IsMax(QuenlarUpgrade kind) => false;
    public bool CanUpgrade(QuenlarUpgrade kind) => CurrencyMgr.Instance.GetCoin(gameType) >= GetCost(kind);
}
