namespace BattleTrees;

/// <summary>Who thinks with the trees of the workspace that was the current one when they were made.</summary>
public class Agent
{
    readonly Workspace workspace = Workspace.Current ?? throw new InvalidOperationException("There is no workspace for a new agent.");

    public Agent() => workspace.Add(this);

    /// <summary>The current tree; none before one was loaded.</summary>
    public TreeTask? Task { get; private set; }

    /// <summary>What it is about, by the name that the tree has for it.</summary>
    public string? Doing => Task?.Doing;

    /// <summary>Takes the place of the tree before it. False if there is no such tree.</summary>
    public bool LoadTree(string name)
    {
        if (workspace.Find(name) is not { } tree) return false;
        Task = MakeTask(tree);
        return true;
    }

    protected virtual TreeTask MakeTask(Tree tree) => new(tree, this);

    public TreeStatus Tick()
    {
        if (Task is null) return TreeStatus.Invalid;
        Task.Time = workspace.IntTime;
        return Task.Tick();
    }

    public void FireEvent(string name, int value = 0) => Task?.Fire(name, value);

    /// <summary>For trees that are being written: a line in the log.</summary>
    public void LogMessage(string text) => Log.Info(text);

    public virtual void Destroy()
    {
        workspace.Remove(this);
        Task = null;
    }
}
