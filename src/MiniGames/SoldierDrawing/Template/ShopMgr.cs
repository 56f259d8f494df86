/*
 * Keeps the shop's items, checks what unlocks them and remembers which one is in use. ShopMgr.Init
 * builds an item for each RefShop record, then listens for TryUnLockItem, which an item sends when
 * the player asks, and for TaskComplete. Both ways lead to ShopItemInfo.UnLock, which saves the
 * flag, refreshes the state and announces it. LocalSave holds the lasting truth; itemState is a
 * copy that Refresh renews.
 */
namespace TraxenEnter;

/// <summary>One thing of the shop: locked until the player has enough gold or has done a task.</summary>
public class ShopItemInfo
{
    /// <summary>
    /// Prefixes, to which the ItemId is added: item 7 is saved as unlocked under "UnLockItemId7".
    /// </summary>
    public const string UNLOCK_KEY = "UnLockItemId", NEW_ITEM_KEY = "NewItemId";

    public readonly RefShop refShop;
    public ShopItemState itemState;

    public ShopItemInfo(RefShop _refShop)
    {
        refShop = _refShop;
        Refresh();
    }

    public void Refresh()
    {
        itemState = LocalSave.GetBool(UNLOCK_KEY + refShop.ItemId) ? ShopItemState.CanUse : ShopItemState.Lock;
        // Comes second so that it wins: the item in use is InUse even without a saved unlock flag.
        if (ShopMgr.Instance.UseItemId == refShop.ItemId) itemState = ShopItemState.InUse;
    }

    /// <summary>
    /// Counts only an item that is unlocked but not in use, and whose saved flag is missing or
    /// still true.
    /// </summary>
    public bool HasNewItem() => itemState == ShopItemState.CanUse && FindItem();

    /// <summary>Whether the player hasn't seen it yet.</summary>
    public bool FindItem() => LocalSave.GetBool(NEW_ITEM_KEY + refShop.ItemId, true);

    /// <summary>
    /// Compares only and spends nothing, so GetProgress can call it just to choose a colour.
    /// </summary>
    public bool CanUnLock() => refShop.UnLockType switch
    {
        UnLockType.None => true,
        UnLockType.Gold => CurrencyMgr.Instance.Gold >= refShop.Param,
        UnLockType.Task => TaskMgr.Instance.TaskHasComplete(refShop.Param),
        _ => Undefined(false),
    };

    /// <summary>
    /// Generic so that it can stand in for a bool or a text in the switches: it logs the unknown
    /// type and returns what the caller gave.
    /// </summary>
    T Undefined<T>(T otherwise)
    {
        Log.Error($"not define type:{refShop.UnLockType}");
        return otherwise;
    }

    public UnLockItemResult TryUnLockItem()
    {
        if (itemState != ShopItemState.Lock) return UnLockItemResult.Unlocked;
        if (!CanUnLock()) return UnLockItemResult.Fail;
        // Only asks: ShopMgr.OnUnLockItem finds the item by this id, checks CanUnLock again and
        // then unlocks it. So ShopMgr has to be registered, and Success means that the request was
        // sent.
        Send.SendMsg(SendType.TryUnLockItem, refShop.ItemId);
        return UnLockItemResult.Success;
    }

    public void UnLock()
    {
        LocalSave.SetBool(UNLOCK_KEY + refShop.ItemId, true);
        Refresh();
        Send.SendMsg(SendType.UnLockItemSuccess, itemState);
    }

    /// <summary>
    /// For Gold and Task, Desc is a format: "Collect {0}" with a Param of 500 gives "Collect 500".
    /// A task shows its Condition, since Param is only its id; if the task's record is missing, the
    /// place stays empty.
    /// </summary>
    public string GetDesc() => refShop.UnLockType switch
    {
        UnLockType.None => refShop.Desc,
        UnLockType.Gold => string.Format(refShop.Desc, refShop.Param),
        UnLockType.Task => string.Format(refShop.Desc, RefTask.GetRef(refShop.Param)?.Condition),
        _ => Undefined(""),
    };

    /// <summary>What the player has of what it needs: green when that is enough.</summary>
    public string GetProgress()
    {
        bool can = CanUnLock();
        switch (refShop.UnLockType)
        {
            case UnLockType.None: return "";
            case UnLockType.Gold: return Show(CurrencyMgr.Instance.Gold, refShop.Param);
            case UnLockType.Task:
                if (TaskMgr.Instance.GetTaskInfo(refShop.Param) is { } task) return Show(task.CurValue, task.refTask.Condition);
                Log.Error($"taskinfo is null:{refShop.Param}");
                return "";
            default: return Undefined("");
        }

        // With 120 gold of 500, 120 is written in red, followed by /500; from 500 on the first
        // number is green.
        string Show(int current, int target) => $"<color=#{(can ? "00FF00" : "FF0000")}>{current}</color>/{target}";
    }
}

/// <summary>Things to unlock, one of them in use. Its table has to be there when it starts, and it has to start before the tasks.</summary>
public class ShopMgr : Singleton<ShopMgr>
{
    public const string USE_ITEM_ID = "UseItemID";

    public readonly List<ShopItemInfo> itemInfoList = [];

    public int UseItemId
    {
        get => LocalSave.GetInt(USE_ITEM_ID);
        set
        {
            // Saved before it is announced, so a listener that reads UseItemId gets the new value.
            LocalSave.SetInt(USE_ITEM_ID, value);
            Send.SendMsg(SendType.UseItemChange, value);
        }
    }

    (SendType, BroadcastCallBack)[] Heard => [(SendType.TryUnLockItem, OnUnLockItem), (SendType.TaskComplete, OnTaskComplete)];

    public void Init()
    {
        // The list is built before messages are heard, so that a handler finds its items.
        InitList();
        Send.RegisterMsg(Heard);
    }

    public void InitList()
    {
        itemInfoList.Clear();
        foreach (RefShop record in RefShop.cacheMap.Values) itemInfoList.Add(new(record));
    }

    /// <summary>
    /// Heard makes new delegates each time, but they equal the registered ones, having the same
    /// target and method.
    /// </summary>
    public void Clear() => Send.UnregisterMsg(Heard);

    void OnUnLockItem(object[] _objs) => TryUnLockItem(Convert.ToInt32(_objs[0]));

    public void TryUnLockItem(int itemId)
    {
        ShopItemInfo? item = GetItemInfo(itemId);
        if (item is null) Log.Error($"iteminfo is null:{itemId}");
        else if (item.CanUnLock()) item.UnLock();
        else Log.Error($"Condition is Fail:{itemId}");
    }

    public ShopItemInfo? GetItemInfo(int itemId) => itemInfoList.Find(item => item.refShop.ItemId == itemId);

    void OnTaskComplete(object[] _objs)
    {
        int task = Convert.ToInt32(_objs[0]);
        // Walks a copy, because UnLock sends a message and a listener may rebuild the list.
        // CanUnLock isn't asked: the finished task is itself the condition.
        foreach (ShopItemInfo item in itemInfoList.ToArray())
            if (item.refShop.UnLockType == UnLockType.Task && item.refShop.Param == task) item.UnLock();
    }

    public bool HasNewItem() => itemInfoList.Exists(item => item.HasNewItem());
}
