namespace Ulvane;

/// <summary>The layer that a window lies on.</summary>
public enum WindowType { Normal, Modal, Tips, System }

/// <summary>How a window comes and goes.</summary>
public enum OpenAnimType { None, Position, Scale, Alpha, ScaleAndAlpha, Custom }

/// <summary>What content says of a window; each game's <c>WindowInfo</c> adds how it moves.</summary>
public abstract class WindowSettings : Component
{
    public WindowType windowType;
    public float animTime = 0.3f;
    /// <summary>A click beside the content closes the window.</summary>
    public bool closeOnEmpty;
    /// <summary>Everything behind the open window is dimmed.</summary>
    public bool mask;
    /// <summary>Where the window slides in from, and where it stands.</summary>
    public Vector3 defaultPos, openPos;
    /// <summary>Of the windows of one group only one is open at a time; 0 is no group.</summary>
    public int group;

    public abstract OpenAnimType Opening { get; }
    public abstract OpenAnimType Closing { get; }
}
