using Scripting.Replacement;

namespace Ostra.Base;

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
