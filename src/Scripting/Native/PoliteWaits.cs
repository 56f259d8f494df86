namespace Scripting.Native;

/// <summary>
/// Nobody waits for long with Lua in his hands, for whom he waits for may need it. The runtime asks this in place of every wait of a thread
/// that has it as its context: for locks, events, tasks and threads. It doesn't tell of <see cref="Thread.Sleep(int)"/>, nor of sockets,
/// pipes and files: what takes long there goes through <see cref="Lua.Wait(Action)"/>. Nor does it tell of a type that another thread is
/// just making ready: static constructors call no scripts off the main thread. A lock that was waited for is taken only after the wait has
/// returned, with Lua in hand: so it stays shut until the frame ends that goes on.
/// </summary>
sealed class PoliteWaits : SynchronizationContext
{
    public const int Patience = 20; // milliseconds
    const int TimedOut = 258; // what a wait gives that ended without its wish

    public static readonly PoliteWaits Instance = new();

    PoliteWaits() => SetWaitNotificationRequired();

    public override int Wait(nint[] waitHandles, bool waitAll, int millisecondsTimeout)
    {
        bool isLong = millisecondsTimeout is Timeout.Infinite or > Patience;
        int result = WaitHelper(waitHandles, waitAll, isLong ? Patience : millisecondsTimeout);
        return isLong && result == TimedOut ? WaitOutside(waitHandles, waitAll, millisecondsTimeout) : result;
    }

    static int WaitOutside(nint[] waitHandles, bool waitAll, int millisecondsTimeout)
    {
        int left = millisecondsTimeout == Timeout.Infinite ? Timeout.Infinite : millisecondsTimeout - Patience, result = TimedOut;
        Lua.Wait(() => result = WaitHelper(waitHandles, waitAll, left));
        return result;
    }
}
