using Scripting.Replacement;

namespace Ostra.Base;

public enum TaskStatus { Ready, Running, Succeeded, Failed }

/// <summary>The step of a behaviour tree that is at work; its calls say how it ends.</summary>
[Replaceable(false)]
public class BehaviourTask
{
    public static BehaviourTask Current { get; set; } = new();

    public TaskStatus Status { get; private set; }

    public void Succeed() => Status = TaskStatus.Succeeded;
    public void Fail() => Status = TaskStatus.Failed;
}

/// <summary>Tasks for trying out behaviour trees: 2 lets the current one succeed, 3 fail.</summary>
[Replaceable(false)]
public class Test : Component
{
    public bool L(string m, int a1)
    {
        LVoid(m, a1);
        return BehaviourTask.Current.Status == TaskStatus.Succeeded;
    }

    public void LVoid(string m, int a1)
    {
        if (a1 == 3) BehaviourTask.Current.Fail();
        else if (a1 == 2) BehaviourTask.Current.Succeed();
        this.Print(m, a1, BehaviourTask.Current.Status);
    }
}
