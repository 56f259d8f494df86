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
    volatile int homeDepth;
    volatile bool guestWaits; // from before the guest looks at homeDepth until it has left
    int guestDepth; // above 0 only while the guest is inside
    int away; // how often those have entered who are in StepOut

    /// <summary>How often the calling thread, which must hold the lock, has entered; those who stepped out count.</summary>
    public int Depth => homeDepth + guestDepth + away;

    public bool IsDeep => (homeDepth | guestDepth) > 15;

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
        if (guestDepth == 0) homeDepth--; // whoever leaves holds the lock, so this tells who he is
        else ExitAsGuest();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void EnterSlowly()
    {
        if (Thread.CurrentThread == home)
        {
            homeDepth = 0; // lets the guest in
            lock (gate) homeDepth = 1;
            return;
        }
        Monitor.Enter(gate);
        if (guestDepth == 0)
        {
            guestWaits = true;
            Interlocked.MemoryBarrierProcessWide();
            SpinWait wait = new();
            while (homeDepth > 0) wait.SpinOnce();
        }
        guestDepth++;
    }

    void ExitAsGuest()
    {
        if (--guestDepth == 0) guestWaits = false;
        Monitor.Exit(gate);
    }
}
