using Ostra.Base;
using Scripting.Replacement;

namespace BattleTrees;

/// <summary>A tree as it was read.</summary>
/// <param name="Events">What it does when something happens, by the event's name.</param>
/// <param name="Cells">How many things its lines remember.</param>
public sealed class Tree
{
    internal Tree(string name, Node root, Dictionary<string, Node> events, int cells) =>
        (Name, Root, Events, Cells) = (name, root, events, cells);

    public string Name { get; }
    internal Node Root { get; }
    internal Dictionary<string, Node> Events { get; }
    internal int Cells { get; }
}

/// <summary>Somebody who thinks with a tree: how far they are in it, and what they are about.</summary>
[Replaceable(false)]
public class TreeTask(Tree tree, object agent)
{
    internal readonly long[] Cells = new long[tree.Cells];
    internal readonly BehaviourTask Step = new();
    internal int EventValue;

    public Tree Tree => tree;
    public object Agent => agent;

    /// <summary>The name of the innermost part of the tree that worked out last; none before the first one did.</summary>
    public string? Doing { get; internal set; }

    /// <summary>By which the tree's waits are measured.</summary>
    public long Time { get; set; }

    public TreeStatus Tick() => tree.Root.Run(this);

    /// <summary>Runs at once what the tree has for this event, if anything.</summary>
    public void Fire(string name, int value = 0)
    {
        if (!tree.Events.TryGetValue(name, out Node? lines)) return;
        int before = EventValue; // an event may lead to another one of the same agent
        EventValue = value;
        lines.Run(this);
        EventValue = before;
    }

    /// <summary>Begins the tree anew.</summary>
    public void Reset()
    {
        Array.Clear(Cells);
        Doing = null;
    }

    /// <summary>Called around each call of a method, with "Class.Method".</summary>
    protected internal virtual void Begin(string method) { }
    protected internal virtual void End(string method) { }
}
