namespace Engine;

/// <summary>
/// The components that one per-frame hook is called on, in the order in which they were enabled. The list may change while it runs:
/// who leaves is not called any more, who joins is called from the next pass on.
/// </summary>
abstract class HookList
{
    Component?[] items = new Component?[64];
    Component?[] passing = []; // what the present pass walks; items grows into a new array
    int count, holes, next;
    Component? leaver; // took itself out in the midst of its call

    private protected abstract ref int Slot(Component c);
    private protected abstract void Run(ReadOnlySpan<Component?> items, ref int next);

    public void Add(Component c)
    {
        ref int slot = ref Slot(c);
        if (slot >= 0) return;
        if (count == items.Length) Array.Resize(ref items, count * 2);
        slot = count;
        items[count++] = c;
    }

    public void Remove(Component c)
    {
        ref int slot = ref Slot(c);
        if (slot < 0) return;
        items[slot] = null;
        if (slot < passing.Length) passing[slot] = null;
        if (slot == next - 1) leaver = c;
        slot = -1;
        holes++;
    }

    public void RunAll()
    {
        if (holes > 0) Close();
        int end = count;
        passing = items;
        next = 0;
        while (next < end)
        {
            // One guarded region serves the whole pass; after an error it goes on behind the component that failed.
            try { Run(passing.AsSpan(0, end), ref next); }
            catch (Exception e) { Log.Exception(e, passing[next - 1] ?? leaver); }
        }
        leaver = null;
    }

    void Close()
    {
        int to = 0;
        for (int i = 0; i < count; i++)
            if (items[i] is { } c)
            {
                Slot(c) = to;
                items[to++] = c;
            }
        Array.Clear(items, to, count - to);
        count = to;
        holes = 0;
    }
}

sealed class FixedUpdates : HookList
{
    private protected override ref int Slot(Component c) => ref c.fixedSlot;
    private protected override void Run(ReadOnlySpan<Component?> items, ref int next)
    {
        while (next < items.Length) items[next++]?.OnFixedUpdate();
    }
}

sealed class Updates : HookList
{
    private protected override ref int Slot(Component c) => ref c.updateSlot;
    private protected override void Run(ReadOnlySpan<Component?> items, ref int next)
    {
        while (next < items.Length) items[next++]?.OnUpdate();
    }
}

sealed class LateUpdates : HookList
{
    private protected override ref int Slot(Component c) => ref c.lateSlot;
    private protected override void Run(ReadOnlySpan<Component?> items, ref int next)
    {
        while (next < items.Length) items[next++]?.OnLateUpdate();
    }
}
