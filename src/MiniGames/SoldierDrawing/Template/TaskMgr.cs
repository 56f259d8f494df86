/*
 * Follows counters and completes the tasks whose mark they reach. TaskMgr.TaskValueChange saves a
 * counter and sends a message; OnTaskValueChange then refreshes the tasks of that type. Refresh
 * sets CurValue, whose setter calls CompleteTask when the mark is reached, and that sends
 * TaskComplete, which ShopMgr hears.
 */
namespace TraxenEnter;

/// <summary>A task is done when the counter of its kind has reached its mark, and stays done.</summary>
public class TaskInfo
{
    public const string TASK_COMPLETE = "TaskComplete";

    public readonly RefTask refTask;
    public TaskState taskState;
    int m_curValue;

    public TaskInfo(RefTask _refTask)
    {
        refTask = _refTask;
        Refresh();
    }

    public int CurValue
    {
        get => m_curValue;
        set
        {
            m_curValue = value;
            // Only a task in Doing completes, so further growth of the counter doesn't announce it
            // again.
            if (taskState == TaskState.Doing && value >= refTask.Condition) CompleteTask();
        }
    }

    public void Refresh()
    {
        // Has to be set before CurValue, whose setter looks at it.
        taskState = LocalSave.GetBool(TASK_COMPLETE + refTask.TaskId) ? TaskState.Complete : TaskState.Doing;
        CurValue = LocalSave.GetInt(refTask.TaskType);
    }

    public void CompleteTask()
    {
        LocalSave.SetBool(TASK_COMPLETE + refTask.TaskId, true);
        // Needs the flag saved above: Refresh reads it as Complete before it sets CurValue.
        // Otherwise the setter would find the task in Doing and call CompleteTask again without
        // end.
        Refresh();
        Send.SendMsg(SendType.TaskComplete, refTask.TaskId);
    }
}

public class TaskMgr : Singleton<TaskMgr>
{
    public readonly List<TaskInfo> taskInfoList = [];

    public void Init()
    {
        InitList();
        Send.RegisterMsg(SendType.TaskValueChange, OnTaskValueChange);
    }

    public void InitList()
    {
        taskInfoList.Clear();
        // A task whose saved counter already suffices completes in its constructor and sends
        // TaskComplete from here, so listeners have to be registered by then.
        foreach (RefTask record in RefTask.cacheMap.Values) taskInfoList.Add(new(record));
    }

    public void Clear() => Send.UnregisterMsg(SendType.TaskValueChange, OnTaskValueChange);

    void OnTaskValueChange(object[] _objs)
    {
        TaskType changed = (TaskType)Convert.ToInt32(_objs[0]);
        // Walks a copy, since a completed task sends a message whose listeners may change the
        // list.
        foreach (TaskInfo task in taskInfoList.ToArray())
            if (task.refTask.TaskType == changed) task.Refresh();
    }

    public void TaskValueChange(TaskType taskType, int value)
    {
        LocalSave.SetInt(taskType, value);
        Send.SendMsg(SendType.TaskValueChange, taskType);
    }

    public bool TaskHasComplete(int taskId)
    {
        if (GetTaskInfo(taskId) is { } task) return task.taskState == TaskState.Complete;
        Log.Error($"taskinfo is null:{taskId}");
        return false;
    }

    public TaskInfo? GetTaskInfo(int taskId) => taskInfoList.Find(task => task.refTask.TaskId == taskId);
}
