namespace Ulvane;

/// <summary>Starts a game's managers when its root has come, and clears them when it goes.</summary>
public abstract class Launch<T> : SingletonComponent<T> where T : Launch<T>
{
    bool started, over;

    public bool isInit { get; private set; }

    /// <summary>Its managers can't start before more has come than the root.</summary>
    public bool IsWaiting { get; protected set; }

    protected virtual string? Version => null;

    /// <summary>What <c>Init</c> of the managers does, and what undoes it. The second half also runs if one of the first failed.</summary>
    protected abstract IEnumerable<Action> Inits { get; }
    protected abstract IEnumerable<Action> Clears { get; }

    /// <summary>Undoes what happens before the managers start: windows, the game's state.</summary>
    protected abstract IEnumerable<Action> LastClears { get; }

    protected abstract void AddServices();
    protected abstract void ShowFirst();

    protected override void OnCreated()
    {
        Log.Info(" Launch Awake Begin......");
        if (Version is { } version) Log.Info($" Ulvane Version:{version}");
        AddServices();
    }

    protected void InitLogic()
    {
        if (over) return; // the game was closed while its tables came
        IsWaiting = false;
        started = true;
        foreach (Action init in Inits) init();
        ShowFirst();
        isInit = true;
    }

    public void Clear()
    {
        if (over) return;
        (isInit, over) = (false, true);
        StopAllRoutines();
        foreach (Action clear in started ? Clears.Concat(LastClears) : LastClears)
            try { clear(); }
            catch (Exception e) { Log.Exception(e, this); } // the others are cleared all the same
    }
}
