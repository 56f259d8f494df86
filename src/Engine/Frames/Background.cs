using System.ComponentModel;
using System.Runtime.ExceptionServices;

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

    /// <summary>
    /// The same for what .NET calls outside of our own threads: the end of a stream's work, a timer, a task's continuation. The calling
    /// thread is the one whose errors still end the program. Once in a process.
    /// </summary>
    public static void CatchAll()
    {
        Thread main = Thread.CurrentThread;
        ExceptionHandling.SetUnhandledExceptionHandler(e =>
        {
            if (Thread.CurrentThread == main) return false;
            Log.Exception(e);
            return true;
        });
    }

    public static void Run(Action work)
    {
        try { work(); }
        catch (Exception e) { Log.Exception(e); }
    }
}
