using Ostra.Base;
using Scripting.Replacement;

namespace BattleTrees;

/// <summary>
/// A line of a tree with all that belongs to it. All who think with the tree share it: what one of them has to remember lies in
/// a numbered cell of the <see cref="TreeTask"/>. Cell -1 remembers nothing: for lines that end at once.
/// </summary>
abstract class Node
{
    public abstract TreeStatus Run(TreeTask task);
}

/// <summary>Runs its lines in order until one fails, or, as a choice, until one works out. It goes on at a line that still runs.</summary>
[Replaceable(false)]
sealed class Group(bool choice, Node[] lines, int cell) : Node
{
    readonly TreeStatus last = choice ? TreeStatus.Success : TreeStatus.Failure;

    public override TreeStatus Run(TreeTask task)
    {
        for (int i = cell < 0 ? 0 : (int)task.Cells[cell]; i < lines.Length; i++)
        {
            TreeStatus status = lines[i].Run(task);
            if (status != TreeStatus.Running && status != last) continue;
            if (cell >= 0) task.Cells[cell] = status == TreeStatus.Running ? i : 0;
            return status;
        }
        if (cell >= 0) task.Cells[cell] = 0;
        return choice ? TreeStatus.Failure : TreeStatus.Success;
    }
}

/// <summary>Tells what its agent is about, unless a name inside it tells more.</summary>
[Replaceable(false)]
sealed class Named(string name, Node line) : Node
{
    public override TreeStatus Run(TreeTask task)
    {
        string? before = task.Doing;
        task.Doing = null;
        TreeStatus status = line.Run(task);
        if (status == TreeStatus.Failure) task.Doing = before;
        else task.Doing ??= name;
        return status;
    }
}

/// <summary>Is passed over as soon as it has worked out.</summary>
[Replaceable(false)]
sealed class Once(Node line, int cell) : Node
{
    public override TreeStatus Run(TreeTask task)
    {
        if (task.Cells[cell] != 0) return TreeStatus.Success;
        TreeStatus status = line.Run(task);
        if (status == TreeStatus.Success) task.Cells[cell] = 1;
        return status;
    }
}

[Replaceable(false)]
sealed class Not(Node line) : Node
{
    public override TreeStatus Run(TreeTask task) => line.Run(task) switch
    {
        TreeStatus.Success => TreeStatus.Failure,
        TreeStatus.Failure => TreeStatus.Success,
        TreeStatus status => status,
    };
}

[Replaceable(false)]
sealed class Wait(int time, int cell) : Node
{
    public override TreeStatus Run(TreeTask task)
    {
        ref long end = ref task.Cells[cell];
        if (end == 0) end = task.Time + time;
        if (task.Time < end) return TreeStatus.Running;
        end = 0;
        return TreeStatus.Success;
    }
}

/// <param name="eventValue">The places that the value of the event takes.</param>
[Replaceable(false)]
sealed class Call(Word word, Value[] values, int[] eventValue) : Node
{
    readonly CompiledCall call = word.Call;

    /// <summary>While the method runs, its <see cref="BehaviourTask"/> is the current one, and can say that it failed.</summary>
    public double Ask(TreeTask task, out bool failed)
    {
        foreach (int i in eventValue) values[i].Number = task.EventValue;
        BehaviourTask before = BehaviourTask.Current, own = task.Step;
        own.Start();
        BehaviourTask.Current = own;
        task.Begin(word.Key);
        double result = call(task.Agent, values);
        task.End(word.Key);
        BehaviourTask.Current = before;
        failed = own.Status == Ostra.Base.TaskStatus.Failed;
        return result;
    }

    public override TreeStatus Run(TreeTask task)
    {
        double result = Ask(task, out bool failed);
        if (word.Result == typeof(void)) return failed ? TreeStatus.Failure : TreeStatus.Success;
        if (word.Result == typeof(bool)) return result != 0 ? TreeStatus.Success : TreeStatus.Failure;
        return (TreeStatus)(int)result;
    }
}

enum Relation { Equal, Different, Less, More, AtMost, AtLeast }

/// <param name="left">None for the value of the event.</param>
[Replaceable(false)]
sealed class Comparison(Call? left, Relation relation, double right) : Node
{
    public override TreeStatus Run(TreeTask task)
    {
        double value = left is null ? task.EventValue : left.Ask(task, out _);
        bool holds = relation switch
        {
            Relation.Equal => value == right,
            Relation.Different => value != right,
            Relation.Less => value < right,
            Relation.More => value > right,
            Relation.AtMost => value <= right,
            _ => value >= right,
        };
        return holds ? TreeStatus.Success : TreeStatus.Failure;
    }
}
