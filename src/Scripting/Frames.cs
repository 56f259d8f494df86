namespace Scripting;

/// <summary>
/// Scripts of other threads run between the frames of the thread that makes this: whatever they change is at rest then. Should that thread
/// itself have to wait for long in a frame, for a lock or a job, it lets them in, because it may wait for one of them.
/// </summary>
public sealed class Frames : SynchronizationContext
{
    const int Patience = 20, TimedOut = 258; // milliseconds; what a wait gives that ended without its wish

    public Frames()
    {
        SetWaitNotificationRequired();
        SetSynchronizationContext(this);
    }

    public void Begin()
    {
        foreach (Lua lua in Lua.Open) lua.Gate.BeginFrame();
    }

    public void End()
    {
        foreach (Lua lua in Lua.Open) lua.Gate.EndFrame();
    }

    /// <summary>The runtime calls this in place of every wait of the thread.</summary>
    public override int Wait(nint[] waitHandles, bool waitAll, int millisecondsTimeout)
    {
        bool endless = millisecondsTimeout == Timeout.Infinite;
        if (!endless && millisecondsTimeout <= Patience) return WaitHelper(waitHandles, waitAll, millisecondsTimeout);
        int result = WaitHelper(waitHandles, waitAll, Patience);
        if (result != TimedOut) return result;

        Lua[] left = [.. Lua.Open.Where(static lua => lua.Gate.SuspendFrame())];
        try { return WaitHelper(waitHandles, waitAll, endless ? Timeout.Infinite : millisecondsTimeout - Patience); }
        finally { Array.ForEach(left, static lua => lua.Gate.ResumeFrame()); }
    }
}
