/*
 * Sorts the skin rows into one SkinGroup for each game and passes lookups and changes on to it.
 * Init must run first: without a group, the current skin reads as 0, a list is empty and UseSkin
 * does nothing.
 */
namespace VelkorEnter;

/// <summary>What the rider and his stick look like.</summary>
public class SkinMgr : Singleton<SkinMgr>
{
    /// <summary>A stick that rides alone.</summary>
    public const int HidesRider = 3003;

    public readonly Dictionary<GameType, SkinGroup> skinDic = [];
    /// <summary>A skin's thousands tell its game.</summary>
    public readonly int skinIDValue = 1000;

    public void Init()
    {
        foreach (GameType type in Enum.GetValues<GameType>()) skinDic[type] = new(type);
        // Whole division picks the game: 3003 / 1000 gives 3. A row whose number matches no game
        // is passed over.
        foreach (RefSkin row in RefSkin.cacheMap.Values) skinDic.GetValueOrDefault((GameType)(row.SkinId / skinIDValue))?.AddData(row);
    }

    public void InitMsg() { }
    public void ClearMsg() { }
    public void Clear() => skinDic.Clear();

    public int GetCurUseSkin(GameType gameType, SkinType skinType) => GetSkinGroup(gameType, skinType)?.GetUseSkin(skinType) ?? 0;
    public SkinGroup? GetSkinGroup(GameType gameType, SkinType skinType) => skinDic.GetValueOrDefault(gameType);
    public List<SkinInfo> GetSkinList(GameType gameType, SkinType skinType) =>
        GetSkinGroup(gameType, skinType)?.skinDic.GetValueOrDefault(skinType) ?? [];
    public void UseSkin(GameType gameType, SkinType skinType, int skinID) => GetSkinGroup(gameType, skinType)?.SetUseSkin(skinType, skinID);
}
