using System.Runtime.CompilerServices;

namespace Scripting.Native;

/// <summary>
/// The re-entrant lock of one environment, biased towards the thread that made it. That thread enters thousands of times a
/// frame and pays a counter, no interlocked instruction; any other thread pays for both with a barrier across the process.
/// </summary>
sealed class EnvironmentLock
{
    readonly Thread home = Thread.CurrentThread;
    readonly object gate = new(); // held by the one guest that is inside or next
    readonly AutoResetEvent homeLeft = new(false);
    volatile int homeDepth;
    volatile bool guestWaits; // from before the guest looks at homeDepth until it has left
    int guestDepth; // above 0 only while the guest is inside
    int away; // how often those have entered who are in StepOut
    bool inFrame; // the outermost entry of the home thread is a frame, not a call

    /// <summary>How often the calling thread, which must hold the lock, has entered; those who stepped out count.</summary>
    public int Depth => homeDepth + guestDepth + away - (inFrame ? 1 : 0);

    /// <summary>
    /// Lets others in while the calling thread waits for them, if it is inside at all. They work on top of its Lua stack: it comes back
    /// when all who have stepped out since then are back, too.
    /// </summary>
    public void StepOut(Action wait)
    {
        int depth = Thread.CurrentThread == home ? homeDepth : Monitor.IsEntered(gate) ? guestDepth : 0;
        if (depth == 0)
        {
            wait();
            return;
        }
        int level = away += depth;
        Leave();
        try { wait(); }
        finally
        {
            for (Return(); away != level; Return())
            {
                Leave();
                Thread.Sleep(1);
            }
            away -= depth;
        }

        void Leave() { for (int i = 0; i < depth; i++) Exit(); }
        void Return() { for (int i = 0; i < depth; i++) Enter(); }
    }

    /// <summary>Keeps others out until <see cref="EndFrame"/>. Only the home thread has frames.</summary>
    public void BeginFrame()
    {
        if (Thread.CurrentThread != home || inFrame) return;
        Enter();
        inFrame = true;
    }

    public void EndFrame()
    {
        if (Thread.CurrentThread != home || !inFrame) return;
        inFrame = false;
        Exit();
    }

    /// <summary>Ends the frame for as long as its thread waits for somebody, unless that happens inside of a call.</summary>
    /// <returns>Whether <see cref="ResumeFrame"/> has to follow.</returns>
    public bool SuspendFrame()
    {
        if (Thread.CurrentThread != home || !inFrame || homeDepth != 1) return false;
        EndFrame();
        return true;
    }

    /// <summary>
    /// Whoever has come in meanwhile may need something that the frame's thread holds: then the rest of the frame does without the lock.
    /// </summary>
    public void ResumeFrame()
    {
        homeDepth = 1;
        inFrame = !guestWaits;
        if (!inFrame) LeaveHome();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Enter()
    {
        // The store to homeDepth may still wait in this processor's buffer when guestWaits is read. The guest's barrier
        // settles it: either the guest sees the new depth, or this thread sees that a guest waits.
        if (Thread.CurrentThread == home && (++homeDepth > 1 || !guestWaits)) return;
        EnterSlowly();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Exit()
    {
        if (guestDepth > 0) ExitAsGuest(); // whoever leaves holds the lock, so this tells who he is
        else if (--homeDepth == 0 && guestWaits) homeLeft.Set();
    }

    void LeaveHome()
    {
        homeDepth = 0;
        homeLeft.Set();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void EnterSlowly()
    {
        if (Thread.CurrentThread == home)
        {
            LeaveHome();
            lock (gate) homeDepth = 1;
            return;
        }
        Monitor.Enter(gate);
        if (guestDepth == 0)
        {
            guestWaits = true;
            Interlocked.MemoryBarrierProcessWide();
            for (SpinWait wait = new(); homeDepth > 0; wait.SpinOnce(-1)) // a call is short, but a frame isn't
                if (wait.NextSpinWillYield) homeLeft.WaitOne();
        }
        guestDepth++;
    }

    void ExitAsGuest()
    {
        if (--guestDepth == 0) guestWaits = false;
        Monitor.Exit(gate);
    }
}
