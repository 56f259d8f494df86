/*
 * Holds the state of the chest rewards: the keys, the progress bar, the count of opened chests and
 * a level's own gold. AddRewardProgress fills the bar and, once it is full, gives three keys.
 * TryOpenChest, reached by message, takes a key, counts the chest and sends OpenChest for the
 * window to show. Keys, progress and the first-open flag are written to LocalSave by their
 * setters; the opened count and the doubling are held in memory only. Init loads the saved values
 * before it subscribes.
 */
namespace VelkorEnter;

public enum LevelRewardType { Gold, Skin }

/// <summary>What levels bring besides coins: keys for chests, and a bar that fills from win to win.</summary>
public class LevelRewardMgr : Singleton<LevelRewardMgr>
{
    public const int IMAGE_COUNT = 5, MINI_GOLD = 18, MAX_GOLD = 25, MINI_PROGRESS = 11, MAX_PROGRESS = 11, MINI_CHEST_GOLD = 8,
        MAX_CHEST_GOLD = 45, SHOW_CHEST_NUM = 100, DEFAULT_KEY_COUNT = 3, CHEST_COUNT = 9;
    const string FirstOpenKey = "IS_FIRST_OPEN_CHEST", ProgressKey = "REWARD_PROGRESS", KeysKey = "CHEST_KEYS";

    bool m_isDouble, m_hasRewardSkin, m_isFirstOpenChest = true;
    int rewardGold, beforeRewardProgress, m_keyCount, m_openChstCount, m_watchADCount, m_rewardProgress;
    string imgName = "";
    readonly SkinInfo? m_curSkinInfo = null;

    public bool IsDouble => m_isDouble;
    public int RewardGold => rewardGold;
    public int BeforeRewardProgress => beforeRewardProgress;
    public string ImgName => imgName;
    public int OpenChestCount => m_openChstCount;
    public int WatchADCount => m_watchADCount;
    public bool HasRewardSkin => m_hasRewardSkin;
    public SkinInfo? CurSkinInfo => m_curSkinInfo;

    /// <summary>Who leaves before he opened his chests finds the keys again.</summary>
    public int KeyCount
    {
        get => m_keyCount;
        // Keeps the count from going below zero and saves it, so changes must go through the
        // property and not the field.
        set
        {
            m_keyCount = Math.Max(value, 0);
            LocalSave.SetInt(KeysKey, m_keyCount);
        }
    }

    public bool IsFirstOpenChest
    {
        get => m_isFirstOpenChest;
        set
        {
            m_isFirstOpenChest = value;
            LocalSave.SetBool(FirstOpenKey, value);
        }
    }

    public int RewardProgress
    {
        get => m_rewardProgress;
        // Stops at 100: from 99, a gain of 11 gives 100, not 110.
        set
        {
            m_rewardProgress = Math.Min(value, SHOW_CHEST_NUM);
            LocalSave.SetInt(ProgressKey, m_rewardProgress);
        }
    }

    public void Init()
    {
        (m_isFirstOpenChest, m_rewardProgress) = (LocalSave.GetBool(FirstOpenKey, true), LocalSave.GetInt(ProgressKey));
        // Set on the field, since the value has just come from the save.
        m_keyCount = LocalSave.GetInt(KeysKey);
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.CheatCompleteChest, OnCheatCompleteChest), (SendType.AddLevelRewardGold, OnAddLevelRewardGold),
        (SendType.CollectLevelReward, OnCollectLevelReward), (SendType.LevelComplete, OnLevelComplete),
        (SendType.TryOpenChest, OnTryOpenChest), (SendType.AddChestKey, OnAddChestKey), (SendType.CloseChest, OnCloseChest),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear() => ClearMsg();

    void OnCheatCompleteChest(object[] _objs) { }
    void OnAddLevelRewardGold(object[] _objs) { }
    void OnCollectLevelReward(object[] _objs) { }
    void OnLevelComplete(object[] _objs) { }
    void OnCloseChest(object[] _objs) { }
    /// <summary>
    /// The arguments come boxed, so the sender must pass two ints and a LayoutRect in this order; a
    /// wrong type makes the cast throw.
    /// </summary>
    void OnTryOpenChest(object[] _objs) => TryOpenChest((int)_objs[0], (int)_objs[1], (LayoutRect)_objs[2]);

    /// <summary>Keys don't add up: there are three again.</summary>
    void OnAddChestKey(object[] _objs)
    {
        // The flag also sets m_isDouble, which then holds for the chest payouts until the next
        // AddChestKey message or AddRewardProgress.
        bool doubled = (bool)_objs[0];
        (KeyCount, m_isDouble) = (DEFAULT_KEY_COUNT, doubled);
        if (doubled) m_watchADCount++;
        Send.SendMsg(SendType.NewChestKey);
    }

    /// <summary>Nine closed chests again.</summary>
    public void ResetLevelReward() => (m_hasRewardSkin, m_openChstCount, m_watchADCount) = (false, 0, 0);

    public bool IsMaxWatchAD() => m_watchADCount < 3;

    // ---- a level's own reward ----

    public void GetRewardGold() => rewardGold = RandomSource.Shared.Range(MINI_GOLD, MAX_GOLD);
    public void AddRewardGold(int mul) => rewardGold *= mul;

    public void AddRewardProgress()
    {
        (m_isDouble, beforeRewardProgress) = (false, m_rewardProgress);
        // Both bounds are 11, so each call adds 11: from an empty bar nine make 99, and the tenth
        // fills it at 100. The value before the gain is already kept, for GetBeforeRewardFill.
        RewardProgress = m_rewardProgress + ToolMgr.Instance.RangeWithMax(MINI_PROGRESS, MAX_PROGRESS);
        if (IsShowChest()) KeyCount = DEFAULT_KEY_COUNT;
    }

    /// <summary>
    /// The cast makes this a fraction: 55 gives 0.55, where whole-number division would give 0.
    /// </summary>
    public float GetBeforeRewardFill() => beforeRewardProgress / (float)SHOW_CHEST_NUM;
    public float GetRewardFill() => m_rewardProgress / (float)SHOW_CHEST_NUM;
    public string GetImageName() => imgName = "Success" + RandomSource.Shared.Range(1, IMAGE_COUNT + 1);

    // ---- chests ----

    public bool IsShowChest() => m_rewardProgress >= SHOW_CHEST_NUM;
    public bool IsKeyEnough() => m_keyCount > 0;
    public bool IsOpenAllChest() => m_openChstCount >= CHEST_COUNT;
    public bool IsGetSkin() => false;
    /// <summary>
    /// Drawn afresh at each call, so the caller must keep the result, as ChestItemView does in
    /// goldNum.
    /// </summary>
    public int GetChestGold() => RandomSource.Shared.Range(MINI_CHEST_GOLD, MAX_CHEST_GOLD);

    public bool RandomOpenChest(int percent)
    {
        // With 30, draws from 0 to 29 succeed; with 0, none does. A failed draw leaves an earlier
        // success standing.
        if (RandomSource.Shared.Range(0, 100) >= percent) return false;
        return m_hasRewardSkin = true;
    }

    /// <summary>A key opens a chest. The last one also empties the bar.</summary>
    public void TryOpenChest(int id, int goldNum, LayoutRect rt)
    {
        if (m_keyCount <= 0) return;
        KeyCount--;
        // With the last key gone the bar must be emptied, or IsShowChest would stay true.
        if (m_keyCount == 0)
        {
            RewardProgress = 0;
            Send.SendMsg(SendType.ShowChestClose);
        }
        // Counted before OpenChest goes out, because the window's RefreshKey then asks
        // IsOpenAllChest, and the ninth chest must already be in.
        m_openChstCount++;
        LevelRewardGold(id, goldNum, rt);
    }

    /// <summary>
    /// The key count sent is what is left after this chest: 2 for the first of three.
    /// </summary>
    public void LevelRewardGold(int id, int goldNum, LayoutRect rt) =>
        Send.SendMsg(SendType.OpenChest, id, m_keyCount, LevelRewardType.Gold);

    public void LevelRewardSkin(int id)
    {
        m_hasRewardSkin = true;
        Send.SendMsg(SendType.OpenChest, id, m_keyCount, LevelRewardType.Skin);
    }
}
