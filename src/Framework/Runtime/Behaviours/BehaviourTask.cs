using Scripting.Replacement;

namespace Ostra.Base;

public enum TaskStatus { Ready, Running, Succeeded, Failed }

/// <summary>The step of a behaviour tree that is at work; its calls say how it ends.</summary>
[Replaceable(false)]
public class BehaviourTask
{
    public static BehaviourTask Current { get; set; } = new();

    public TaskStatus Status { get; private set; }

    /// <summary>Called by whoever runs the tree, before the step.</summary>
    public void Start() => Status = TaskStatus.Running;
    public void Succeed() => Status = TaskStatus.Succeeded;
    public void Fail() => Status = TaskStatus.Failed;
}
