using System.Collections;

namespace Ostra.Base;

/// <summary>Work in steps: each <see cref="IEnumerator.MoveNext"/> is one, and false ends it. What a step yields means nothing.</summary>
public interface IRunnableTask
{
    IEnumerator OnExcute();
}

public interface IRunnableTaskExecutor
{
    void AddTask(IRunnableTask task);
    void SetMaxConcurrent(int v);
}

/// <summary>
/// Steps the registered tasks once a frame, so many at most; the next frame goes on behind the last one stepped. One of it
/// lives as long as the program, on an object of its own. It also tells scripts the frame's number and time.
/// </summary>
public class RunableTaskExecutor : Component, IRunnableTaskExecutor
{
    static RunableTaskExecutor? _instance;
    static bool _initialized;

    public LinkedList<IEnumerator> ieContainer = new();
    public int mConcurrentCount = 10;
    LinkedListNode<IEnumerator>? curNode;

    /// <summary>None only while it is being made.</summary>
    public static RunableTaskExecutor instance
    {
        get
        {
            Initialize();
            return _instance!;
        }
    }

    public static void Initialize()
    {
        if (_initialized) return;
        _initialized = true;
        SceneObject? holder = SceneObject.Find(nameof(RunableTaskExecutor));
        if (!holder) holder = new(nameof(RunableTaskExecutor));
        RunableTaskExecutor? executor = holder!.Get<RunableTaskExecutor>();
        _instance = executor ? executor : holder.Add<RunableTaskExecutor>();
        holder.KeepAcrossScenes();
    }

    protected override void OnCreated()
    {
        Initialize();
        CHttp.Instance.Create(this);
    }

    protected override void OnDestroyed()
    {
        if (_instance != this) return;
        _instance = null;
        _initialized = false;
        CHttp.Instance.Release();
    }

    public void AddTask(IRunnableTask task) => ieContainer.AddLast(task.OnExcute());
    public void SetMaxConcurrent(int v) => mConcurrentCount = v;

    protected override void OnUpdate() => Update();

    /// <summary>One frame's steps; scripts may call it, too.</summary>
    public void Update()
    {
        StringEx.frameCount = Clock.Frame;
        StringEx.realtimeSinceStartup = Clock.RealTime;
        for (int steps = Math.Min(mConcurrentCount, ieContainer.Count); steps > 0; steps--)
        {
            curNode ??= ieContainer.First;
            if (curNode is null) return;
            bool goesOn = false;
            try
            {
                goesOn = curNode.Value.MoveNext();
            }
            catch (Exception e)
            {
                Log.Error(e.ToString());
            }
            LinkedListNode<IEnumerator>? next = curNode.Next; // only now: the step may have registered a task
            if (!goesOn) ieContainer.Remove(curNode);
            curNode = next;
        }
    }
}
