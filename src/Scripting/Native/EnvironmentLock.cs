using System.Runtime.CompilerServices;

namespace Scripting.Native;

/// <summary>
/// The re-entrant lock of one environment, biased towards the thread that made it. That thread enters thousands of times a
/// frame and pays a counter, no interlocked instruction; any other thread pays for both with a barrier across the process.
/// Each guest works on a Lua stack of its own, so that those who let others in while they wait come back in any order.
/// </summary>
sealed class EnvironmentLock
{
    readonly Lua lua;
    readonly Thread home = Thread.CurrentThread;
    readonly object gate = new(); // held by the one guest that is inside or next
    readonly AutoResetEvent homeLeft = new(false);
    readonly nint nursery; // a stack on which nothing runs: new ones are made there
    readonly Stack<nint> stacks = []; // for the next guests
    volatile int homeDepth;
    volatile bool guestWaits; // from before the guest looks at homeDepth until it has left
    int guestDepth; // above 0 only while the guest is inside
    int away; // how many threads are in StepOut
    int alone; // whoever is inside stays
    bool inFrame; // the outermost entry of the home thread is a frame, not a call

    // While a guest is inside:
    nint guestStack, homeState;
    SynchronizationContext? guestContext; // the thread's own

    /// <summary>The environment has a state, which new stacks take after.</summary>
    public EnvironmentLock(Lua lua)
    {
        this.lua = lua;
        nursery = NewStack(lua.State);
    }

    /// <summary>How often the calling thread has entered, frames aside.</summary>
    public int Depth => Entered - (inFrame && Thread.CurrentThread == home ? 1 : 0);

    int Entered => Thread.CurrentThread == home ? homeDepth : guestDepth > 0 && Monitor.IsEntered(gate) ? guestDepth : 0;

    /// <summary>Whether calls go on besides the one that asks.</summary>
    public bool InUse => Depth > 1 || away > 0;

    /// <summary>Whether the calling thread keeps others out, and needn't.</summary>
    public bool CanStepOut => Entered > 0 && alone == 0;

    /// <summary>Lets others in while the calling thread, which is inside, waits for something.</summary>
    public void StepOut(Action wait)
    {
        bool isGuest = guestDepth > 0, frame = inFrame;
        int depth = Entered;
        nint state = lua.State, stack = guestStack;
        SynchronizationContext? context = guestContext;
        ((object?, Exception?) raised, string trace) = (lua.LastRaised, lua.LastStack);
        away++;
        if (isGuest) LeaveAsGuest();
        else
        {
            inFrame = false;
            LeaveHome();
        }
        try { wait(); }
        finally
        {
            if (isGuest)
            {
                ComeIn(stack);
                (guestDepth, guestContext) = (depth, context);
            }
            else
            {
                Enter();
                (homeDepth, inFrame) = (depth, frame);
            }
            (lua.State, lua.LastRaised, lua.LastStack) = (state, raised, trace);
            if (--away == 0 && lua.IsClosed) Task.Run(lua.Dispose); // which had to wait for this
        }
    }

    /// <summary>
    /// Until the result is disposed, the waits of the calling thread, which is inside, let nobody in: what it changes is whole only then.
    /// </summary>
    public Solitude StayAlone() => new(this);

    public readonly ref struct Solitude
    {
        readonly EnvironmentLock of;

        internal Solitude(EnvironmentLock of)
        {
            this.of = of;
            of.alone++;
        }

        public void Dispose() => of.alone--;
    }

    /// <summary>Keeps others out until <see cref="EndFrame"/>. Only the home thread has frames.</summary>
    public void BeginFrame()
    {
        if (Thread.CurrentThread != home || inFrame) return;
        Enter();
        inFrame = true;
        if (lua.State == 0) EndFrame(); // closed by another thread just now: nobody else would end it
    }

    public void EndFrame()
    {
        if (Thread.CurrentThread != home || !inFrame) return;
        inFrame = false;
        Exit();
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
        if (Thread.CurrentThread == home) LeaveHome();
        else if (Entered > 0)
        {
            guestDepth++;
            return;
        }
        ComeIn(0);
    }

    /// <summary>
    /// Whoever has to wait for long lets go of older environments, and keeps the younger ones: nobody waits for somebody who waits for him.
    /// </summary>
    /// <param name="stack">The one that the guest stands on already; 0 for any, or for none if the environment is closed.</param>
    void ComeIn(nint stack)
    {
        if (!TryComeIn(stack, PoliteWaits.Patience)) lua.WaitWithoutOlder(() => TryComeIn(stack, Timeout.Infinite));
    }

    bool TryComeIn(nint stack, int patience)
    {
        SynchronizationContext? context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null); // what is in hand stays there
        bool isFree = Monitor.TryEnter(gate, patience);
        if (isFree && Thread.CurrentThread == home)
        {
            homeDepth = 1;
            Monitor.Exit(gate);
        }
        else if (isFree && (isFree = HasHomeLeft(patience)))
        {
            guestDepth = 1;
            homeState = lua.State;
            guestStack = stack != 0 || lua.IsClosed ? stack : stacks.TryPop(out nint free) ? free : NewStack(nursery);
            if (guestStack != 0) lua.State = guestStack;
            (guestContext, context) = (context, PoliteWaits.Instance);
        }
        SynchronizationContext.SetSynchronizationContext(context);
        return isFree;
    }

    /// <summary>Keeps the home thread out, or lets go of the gate.</summary>
    bool HasHomeLeft(int patience)
    {
        guestWaits = true;
        Interlocked.MemoryBarrierProcessWide();
        for (SpinWait wait = new(); homeDepth > 0; wait.SpinOnce(-1)) // a call is short, but a frame isn't
        {
            if (!wait.NextSpinWillYield || homeLeft.WaitOne(patience)) continue;
            guestWaits = false;
            Monitor.Exit(gate);
            return false;
        }
        return true;
    }

    /// <summary>Lives as long as the environment.</summary>
    nint NewStack(nint L)
    {
        using Solitude alone = StayAlone(); // should it collect garbage, scripts run that have no stack yet to come back to
        nint made = Api.lua_newthread(L);
        Api.luaL_ref(L, Api.Registry);
        return made;
    }

    void ExitAsGuest()
    {
        if (guestDepth > 1)
        {
            guestDepth--;
            return;
        }
        stacks.Push(guestStack);
        LeaveAsGuest();
    }

    void LeaveAsGuest()
    {
        SynchronizationContext.SetSynchronizationContext(guestContext);
        if (lua.State != 0) lua.State = homeState; // else it has closed the environment, or found it so
        guestDepth = 0;
        guestWaits = false;
        Monitor.Exit(gate);
    }
}
