namespace Ostra.Script;

/// <summary>
/// The objects that one phase calls. Removals take effect when the next pass begins; the object registered last is called first,
/// and one registered during a pass waits for the next.
/// </summary>
sealed class PhaseList(int phase)
{
    readonly List<BaseObject> objects = []; // the head of the list is its end, so that registering is cheap
    int removals;

    public int Count => objects.Count;

    /// <summary>The place of the head. A pass counts down from here.</summary>
    public int Head => objects.Count - 1;
    public BaseObject this[int index] => objects[index];

    public void Insert(BaseObject obj) => objects.Add(obj);

    public void Remove(BaseObject obj)
    {
        obj.removals[phase]++;
        removals++;
    }

    /// <summary>For each wish, the object's entry nearest to the head goes.</summary>
    public void ApplyRemovals()
    {
        if (removals == 0) return;
        int to = objects.Count;
        for (int i = objects.Count - 1; i >= 0; i--)
        {
            BaseObject o = objects[i];
            if (o.removals[phase] > 0) o.removals[phase]--;
            else objects[--to] = o;
        }
        objects.RemoveRange(0, to);
        removals = 0;
    }

    public void Clear() => objects.Clear();
}
