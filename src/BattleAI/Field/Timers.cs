/*
 * Calls each handler that is due when Run gets the battle's time; new delays count from the last
 * time it got.
 */
using BattleInterface;

namespace Armies;

/// <summary>Calls handlers after some milliseconds of the battle.</summary>
sealed class Timers : ITimerManager_
{
    record struct Entry(ITimerHandler_? Handler, long Due, int Interval, int Left);

    readonly List<Entry> entries = [];
    readonly TimerInfo_ info = new();
    long now;

    public bool AddTimer(ITimerHandler_ handler, int timerId, int interval, int callCount, string desc)
    {
        entries.Add(new(handler, now + interval, interval, callCount));
        return true;
    }

    public bool RemoveTimer(ITimerHandler_ handler)
    {
        bool found = false;
        for (int i = 0; i < entries.Count; i++)
        {
            if (entries[i].Handler != handler) continue;
            entries[i] = default; // taken out by Run, which may be at work
            found = true;
        }
        return found;
    }

    public void Run(long time)
    {
        now = time;
        // What a handler adds meanwhile waits for the next run.
        for (int i = 0, count = entries.Count; i < count; i++)
        {
            Entry entry = entries[i];
            if (entry.Handler is null || entry.Due > time) continue;
            // Stored before the call, so that a handler can remove its own timer. The next delay
            // counts from this frame: 120 ms in frames of 50 end at 150, then at 300. A count of 0
            // goes on to -1 and so repeats.
            entries[i] = entry.Left == 1 ? default : entry with { Due = time + entry.Interval, Left = entry.Left - 1 };
            entry.Handler.OnTimer(info);
        }
        entries.RemoveAll(static entry => entry.Handler is null);
    }
}
