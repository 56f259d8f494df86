/*
 * Gives this game's windows their mask and their opening and closing. Windows derive from
 * BaseWindowWrapper, which finds the instance through WindowMgr. BaseWindow hands scaling and
 * fading to Play, but sets a Position window in its place at once.
 */
namespace DovrikEnter;

public class WindowMgr : WindowMgr<WindowMgr, DovrikEnter>;

/// <summary>Windows of this game are open at once; only then they grow or fade to their full size.</summary>
public abstract class BaseWindow : GameWindow<DovrikEnter>
{
    public const float ANIMATION_TIME = 0.5f;

    protected SceneObject? mask;

    protected override void AddMask()
    {
        // The mask is made once and kept; later calls only bring it to the front again.
        if (mask == null) mask = Part("WindowMask", "Mask", Transform);
        if (mask is { Alive: true } made) made.Transform.MoveToFront();
    }

    protected override void Reset() { }

    protected override void PlayOpen(OpenAnimType type, float seconds)
    {
        OnOpen();
        // Jumps to defaultPos, and to openPos on closing, so Play below gets None for this type.
        if (type is OpenAnimType.Position) Transform.LocalPosition = windowInfo.defaultPos;
        Play(type is OpenAnimType.Position ? OpenAnimType.None : type, 1, ANIMATION_TIME, InitBtn);
    }

    protected override void PlayClose(OpenAnimType type, float seconds)
    {
        if (type is OpenAnimType.Scale or OpenAnimType.Alpha) OnClose();
        Play(type is OpenAnimType.Position ? OpenAnimType.None : type, 0, ANIMATION_TIME, OnClose);
        if (type is OpenAnimType.Position) Transform.LocalPosition = windowInfo.openPos;
    }
}

public abstract class BaseWindowWrapper<T> : BaseWindow where T : BaseWindowWrapper<T>
{
    /// <summary>
    /// Static in a generic class, so each window type has a field of its own.
    /// </summary>
    static T? instance_;
    public static T? Instance => WindowMgr.Instance.Of(ref instance_);
}
