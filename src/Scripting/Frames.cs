using Scripting.Native;

namespace Scripting;

/// <summary>
/// Scripts of other threads run between the frames of the thread that makes this: whatever they change is at rest then. Should that thread
/// itself have to wait for long, for a lock or a job, it lets them in, because it may wait for one of them.
/// </summary>
public sealed class Frames
{
    public Frames() => SynchronizationContext.SetSynchronizationContext(PoliteWaits.Instance);

    public void Begin()
    {
        foreach (Lua lua in Lua.Open) lua.Gate.BeginFrame();
    }

    public void End()
    {
        foreach (Lua lua in Lua.Open) lua.Gate.EndFrame();
    }
}
