/*
 * Keeps gold in one saved integer and coins in one BigNumber for each GameType but None. Init
 * reads the gold and makes the coin entries, so it must come before other use; Clear drops the
 * entries.
 */
namespace VelkorEnter;

/// <summary>The coins of one kind of game, which the player keeps.</summary>
public class GameTypeCoin(GameType type)
{
    public const string COIN_KEY = "_Coin";

    public readonly GameType gameType = type;
    /// <summary>
    /// The key joins the enum's number to the suffix, as in 1_Coin, so renumbering GameType would
    /// change the keys.
    /// </summary>
    public readonly BigNumber Coin = new((int)type + COIN_KEY, 0);

    public void AddCoin(BigNumber amount) => Coin.Add(amount);
    public void MinCoin(BigNumber amount) => Coin.Minus(amount);
}

public class CurrencyMgr : Singleton<CurrencyMgr>
{
    public const string GOLD = "Gold";

    int m_gold;
    readonly Dictionary<GameType, GameTypeCoin> coinDic = [];

    public void Init()
    {
        m_gold = LocalSave.GetInt(GOLD);
        foreach (GameType type in Enum.GetValues<GameType>())
            if (type != GameType.None) coinDic[type] = new(type);
    }

    public void Clear() => coinDic.Clear();

    public int Gold
    {
        get => m_gold;
        set
        {
            int change = value - m_gold;
            m_gold = value;
            LocalSave.SetInt(GOLD, value);
            // Carries the change and the new total, as 50 and 150 for a rise from 100; the coin
            // methods send the same message without values.
            Send.SendMsg(SendType.GoldChange, change, value);
        }
    }

    public void AddCoin(GameType type, int amount) => AddCoin(type, new BigNumber(amount));

    public void AddCoin(GameType type, BigNumber amount)
    {
        // A type without an entry is skipped, yet the message still goes out.
        coinDic.GetValueOrDefault(type)?.AddCoin(amount);
        Send.SendMsg(SendType.GoldChange);
    }

    public void MinCoin(GameType type, BigNumber amount)
    {
        coinDic.GetValueOrDefault(type)?.MinCoin(amount);
        Send.SendMsg(SendType.GoldChange);
    }

    /// <summary>A copy of the balance.</summary>
    public BigNumber GetCoin(GameType type) => coinDic.TryGetValue(type, out GameTypeCoin? coins) ? new(coins.Coin) : new(0);
}
