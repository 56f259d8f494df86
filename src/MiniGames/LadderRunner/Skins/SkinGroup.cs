namespace VelkorEnter;

/// <summary>The skins of one kind of game: which there are, which the player has, and which he wears.</summary>
public class SkinGroup(GameType gameType)
{
    public const string USE_SKIN_KEY = "_UseSkin", BUY_COUNT_KEY = "_BuyCount";

    public readonly GameType gameType = gameType;
    public readonly Dictionary<SkinType, List<SkinInfo>> skinDic = [];

    string Key(SkinType type, string what) => $"{(int)gameType}_{type}{what}";

    /// <summary>A free stick is the player's from the beginning.</summary>
    public void AddData(RefSkin row)
    {
        if (!skinDic.TryGetValue(row.SkinType, out List<SkinInfo>? list)) skinDic[row.SkinType] = list = [];
        SkinInfo skin = new(gameType, row);
        list.Add(skin);
        if (row is not { UnLockType: UnLockType.None, SkinType: SkinType.Item } || skin.IsUnlock) return;
        skin.Unlock();
        SetUseSkin(row.SkinType, row.SkinId);
    }

    /// <summary>Puts a skin on, and the one that belongs to it.</summary>
    public void SetUseSkin(SkinType type, int skinID)
    {
        LocalSave.SetInt(Key(type, USE_SKIN_KEY), skinID);
        foreach (SkinInfo skin in skinDic.GetValueOrDefault(type, []))
            if (skin.refSkin.SkinId == skinID && skin.refSkin.OtherID != 0 && RefSkin.GetRef(skin.refSkin.OtherID) is { } other)
                LocalSave.SetInt(Key(other.SkinType, USE_SKIN_KEY), other.SkinId);
        Send.SendMsg(SendType.UseSkinChange, gameType, type, skinID);
    }

    public int GetUseSkin(SkinType type) => LocalSave.GetInt(Key(type, USE_SKIN_KEY));
    public int GetBuyCount(SkinType type) => LocalSave.GetInt(Key(type, BUY_COUNT_KEY));
    public void AddBuyCount(SkinType type) => LocalSave.SetInt(Key(type, BUY_COUNT_KEY), GetBuyCount(type) + 1);

    public void Unlock(SkinType type, int skinID)
    {
        if (skinDic.GetValueOrDefault(type)?.Find(each => each.refSkin.SkinId == skinID) is not { } skin) return;
        skin.Unlock();
        SetUseSkin(type, skinID);
    }

    /// <summary>Each skin costs more than the last one, whichever it will be.</summary>
    public int GetCost(SkinType type) => 2000 + 2000 * GetBuyCount(type);

    List<SkinInfo> Locked(SkinType type) => skinDic.GetValueOrDefault(type, []).FindAll(skin => !skin.IsUnlock);

    /// <summary>All but the free one are bought, or there is none left to buy.</summary>
    public bool IsMax(SkinType type) => GetBuyCount(type) >= skinDic.GetValueOrDefault(type, []).Count - 1 || Locked(type).Count == 0;

    public bool CanBuy(SkinType type) => CurrencyMgr.Instance.GetCoin(gameType) >= new BigNumber(GetCost(type)) && !IsMax(type);

    /// <summary>Buys one of the skins that the player lacks, and puts it on.</summary>
    /// <returns>Which one it became; 0 if he has all, and then he pays nothing.</returns>
    public int RandomBuy(SkinType type)
    {
        List<SkinInfo> locked = Locked(type);
        if (locked.Count == 0) return 0;
        CurrencyMgr.Instance.MinCoin(gameType, new BigNumber(GetCost(type)));
        AddBuyCount(type);
        int id = locked[RandomSource.Shared.Range(0, locked.Count)].refSkin.SkinId;
        Unlock(type, id);
        return id;
    }
}
