/*
 * Delivers commands to scene objects that implement INotify. NotifyController sends an object with
 * a chain point to ChainController and one without to ObserverController. SendCmd delivers its
 * command at once, ahead of those already posted, and then empties the queue that PostCmd fills;
 * DispatchCmd only empties the queue. Chain points must be set up before objects that name them
 * are added, since an unknown name is logged and the object joins no chain.
 */
namespace Morvane;

public interface INotifyController : IChainOperation, ICommandOperation
{
    void Add(SceneObject o);
    void Remove(SceneObject o);
}

/// <summary>
/// Shows each command to those who hear commands, before it does its own work: first the receivers of the chain points, in the order of
/// these, then the other ones.
/// </summary>
public class NotifyController : INotifyController
{
    readonly ObserverController observerController = new();
    readonly ChainController chainController = new();
    readonly Queue<ICommand> cmdQue = new(128);
    bool IsDispatching;

    public void InitChainPoints(IReadOnlyList<string>? names) => chainController.InitChainPoints(names);

    public void Add(SceneObject o)
    {
        if (o is not INotify) return;
        if (o.m_chainpoint is not null) chainController.Add(o);
        else observerController.Add(o);
    }

    public void Remove(SceneObject o)
    {
        if (o is not INotify) return;
        if (o.m_chainpoint is not null) chainController.Remove(o);
        // Removal from a chain has just cleared m_chainpoint, so this test sees such objects too;
        // the index keeps out those that are not among the observers.
        if (o.m_chainpoint is null && o.m_innerObserverIndex != -1) observerController.Remove(o);
    }

    public void SendCmd(ICommand command)
    {
        Deliver(command);
        DispatchCmd();
    }

    public void PostCmd(ICommand command) => cmdQue.Enqueue(command);

    public void DispatchCmd()
    {
        // A receiver that sends or dispatches while the queue is being emptied gets here. If A's
        // receiver posts B and then dispatches, B waits until A is done, and the outer loop takes
        // it.
        if (IsDispatching) return;
        IsDispatching = true;
        try
        {
            while (cmdQue.TryDequeue(out ICommand? command)) Deliver(command);
        }
        finally { IsDispatching = false; }
    }

    void Deliver(ICommand command)
    {
        chainController.ChainNotify(command);
        observerController.ObserverNotify(command);
        command.Excute();
    }
}

public class ObserverController
{
    readonly ObserverContainer observerContainer = new();

    public void Add(SceneObject o) => observerContainer.Add(o);

    public void Remove(SceneObject o)
    {
        observerContainer.Remove(o);
        // SceneObject ignores a new registration until this is -1 again.
        o.m_innerObserverIndex = -1;
    }

    public void ObserverNotify(ICommand command)
    {
        foreach (SceneObject o in observerContainer) ((INotify)o).OnNotify(command);
    }
}

public class ChainController
{
    readonly List<ChainContainer> mainList = [];
    readonly Dictionary<string, ChainContainer> chainDic = [];

    /// <summary>Further points come after those that there are.</summary>
    public void InitChainPoints(IReadOnlyList<string>? names)
    {
        foreach (string name in names ?? [])
        {
            ChainContainer point = new();
            // Comes before the list, so a name given twice throws without leaving a second point
            // in the order.
            chainDic.Add(name, point);
            mainList.Add(point);
        }
    }

    public void Add(SceneObject o)
    {
        if (o.m_chainpoint is not { } name) return;
        if (chainDic.TryGetValue(name, out ChainContainer? point)) point.Add(o);
        else MorvaneFrameworkLog.Error("添加节点错误 : 没有找到Chain挂载点");
    }

    public void Remove(SceneObject o)
    {
        if (o.m_chainpoint is not { } name) return;
        if (o.m_node is not null && chainDic.TryGetValue(name, out ChainContainer? point))
        {
            // Clearing both fields afterwards lets the object register again, which
            // ChangeChainPoint relies on.
            point.Remove(o);
            (o.m_chainpoint, o.m_node) = (null, null);
        }
        else MorvaneFrameworkLog.Error("删除节点错误 : 没有找到Chain挂载点");
    }

    public void ChainNotify(ICommand command)
    {
        // Going by index allows a receiver to add chain points meanwhile; an enumerator of the
        // list would throw.
        for (int i = 0; i < mainList.Count; i++)
            foreach (SceneObject o in mainList[i]) ((INotify)o).OnNotify(command);
    }
}
