/*
 * Holds one gold amount bound to a save key, and sends GoldChange after it was added to or paid
 * from. Init must run first, as the amount before it has no key.
 */
namespace DovrikEnter;

/// <summary>The player's gold, which is kept.</summary>
public class CurrencyMgr : Singleton<CurrencyMgr>
{
    public const string CURRENT_NAME = "CURRENT_NAME";

    BigNumber m_currentGold = new(0);

    public BigNumber CurrentGold => m_currentGold;

    public void Init() => m_currentGold = new(CURRENT_NAME, 0);
    public void InitMsg() { }
    public void Clear() { }
    public void ClearMsg() { }

    public void AddGold(BigNumber amount)
    {
        // Zero and negative amounts change nothing and send no message.
        if (!amount.IsBiggerAndNotEquals(new BigNumber(0))) return;
        m_currentGold.Add(amount);
        GoldChange();
    }

    /// <summary>False if there isn't as much.</summary>
    public bool MinusGold(BigNumber amount)
    {
        if (!IsCanMinusGold(amount)) return false;
        m_currentGold.Minus(amount);
        GoldChange();
        return true;
    }

    /// <summary>
    /// Equal amounts can be paid: with 50 gold, 50 passes and 51 doesn't.
    /// </summary>
    public bool IsCanMinusGold(BigNumber amount) => !amount.IsBiggerAndNotEquals(m_currentGold);
    public void GoldChange() => Send.SendMsg(SendType.GoldChange);
}
