namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

public abstract class BaseManager
{
    /// <summary>The game's root. Whatever managers make hangs below it, and goes with it.</summary>
    public static SceneObject? Root { get; set; }

    protected static Transform? Home => Root is { Alive: true } root ? root.Transform : null;

    /// <summary>Where what belongs to no picture lies.</summary>
    protected static int QuietLayer => Math.Max(World.Current.Drawing.Layers.Number("L12"), 0);
}

/// <summary>One of a kind, made when it is first asked for.</summary>
public abstract class BaseManager<T> : BaseManager where T : BaseManager<T>, new()
{
    protected static T? _Instance;

    public static T Instance
    {
        get => _Instance ??= new();
        set => _Instance = value;
    }

    /// <summary>For whoever must not make one, as when the game ends.</summary>
    public static T? Existing => _Instance;

    /// <summary>The next question makes a new one.</summary>
    public static void Forget() => _Instance = null;
}
