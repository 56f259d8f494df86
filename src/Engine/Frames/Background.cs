using System.ComponentModel;

namespace Engine;

/// <summary>
/// Work outside the main thread. An error that left a thread, or a timer's call, would end the process: here it ends that work, and the log
/// tells of it.
/// </summary>
[Browsable(false)]
public static class Background
{
    public static Thread Start(string name, Action work, ThreadPriority priority = ThreadPriority.Normal)
    {
        Thread thread = new(() => Run(work)) { IsBackground = true, Name = name, Priority = priority };
        thread.Start();
        return thread;
    }

    public static void Run(Action work)
    {
        try { work(); }
        catch (Exception e) { Log.Exception(e); }
    }
}
