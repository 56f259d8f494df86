/*
 * Describes the records of the shop, sign-in and task tables. LoadByLine fills a record's fields
 * from one line's named texts, and GetRef looks a record up by its key in the class's cacheMap.
 * ShopMgr, SignMgr and TaskMgr build their lists from the maps' Values, so the maps have to be
 * filled before those lists are made.
 */
namespace TraxenEnter;

/// <summary>This game loads no tables by itself.</summary>
public class RefDataMgr : BaseRefDataMgr<RefDataMgr, TraxenEnter, D2TableMgr>;

public class RefShop : RefBase
{
    /// <summary>
    /// Ordered, so the shop's list, built from Values, keeps the order of the records.
    /// </summary>
    public static readonly OrderedDictionary<int, RefShop> cacheMap = [];

    public int ItemId;
    /// <summary>
    /// Decides how Param is read: as an amount of gold for Gold, as a TaskId for Task, and not at
    /// all for None.
    /// </summary>
    public UnLockType UnLockType;
    /// <summary>The gold that the item needs, or the task.</summary>
    public int Param;
    public string Desc = "";

    /// <summary>
    /// Has to name the same column that LoadByLine reads into ItemId.
    /// </summary>
    public override string GetFirstKeyName() => "ItemId";

    public override void LoadByLine(Dictionary<string, string> _value, int _line)
    {
        base.LoadByLine(_value, _line);
        ItemId = GetInt("ItemId");
        UnLockType = (UnLockType)GetEnum("UnLockType", typeof(UnLockType));
        Param = GetInt("Param");
        Desc = GetString("Desc");
    }

    public static RefShop? GetRef(int itemID) => Find(cacheMap, itemID);
}

public class RefSign : RefBase
{
    public static readonly OrderedDictionary<int, RefSign> cacheMap = [];

    /// <summary>
    /// Day is compared with the number of days signed so far, not with a date: day 4 follows three
    /// sign-ins, however far apart.
    /// </summary>
    public int Day, RewardNum;
    public RewardType RewardType;

    public override string GetFirstKeyName() => "Day";

    public override void LoadByLine(Dictionary<string, string> _value, int _line)
    {
        base.LoadByLine(_value, _line);
        Day = GetInt("Day");
        RewardType = (RewardType)GetEnum("RewardType", typeof(RewardType));
        RewardNum = GetInt("RewardNum");
    }

    public static RefSign? GetRef(int day) => Find(cacheMap, day);
}

public class RefTask : RefBase
{
    public static readonly OrderedDictionary<int, RefTask> cacheMap = [];

    public int TaskId;
    /// <summary>
    /// Also the key of the saved counter, so tasks of one type share one number and differ only in
    /// Condition.
    /// </summary>
    public TaskType TaskType;
    /// <summary>What its kind's counter must reach.</summary>
    public int Condition;

    public override string GetFirstKeyName() => "TaskId";

    public override void LoadByLine(Dictionary<string, string> _value, int _line)
    {
        base.LoadByLine(_value, _line);
        TaskId = GetInt("TaskId");
        TaskType = (TaskType)GetEnum("TaskType", typeof(TaskType));
        Condition = GetInt("Condition");
    }

    public static RefTask? GetRef(int taskId) => Find(cacheMap, taskId);
}
