namespace Ostra.Script;

/// <summary>
/// The objects that one phase calls. Removals take effect when the next pass begins; the object registered last is called first,
/// and one registered during a pass waits for the next.
/// </summary>
sealed class PhaseList(int phase)
{
    BaseObject[] objects = new BaseObject[16]; // the head of the list is its end, so that registering is cheap
    int count, removals;

    public int Count => count;

    /// <summary>The place of the head. A pass counts down from here.</summary>
    public int Head => count - 1;
    public BaseObject this[int index] => objects[index];

    public void Insert(BaseObject obj)
    {
        if (count == objects.Length) Array.Resize(ref objects, count * 2);
        objects[count++] = obj;
        obj.entries[phase]++;
    }

    /// <summary>Without effect for an object that isn't listed.</summary>
    public void Remove(BaseObject obj)
    {
        if (obj.removals[phase] == obj.entries[phase]) return;
        obj.removals[phase]++;
        removals++;
    }

    /// <summary>For each wish, the object's entry nearest to the head goes.</summary>
    public void ApplyRemovals()
    {
        if (removals == 0) return;
        int to = count;
        for (int i = count - 1; i >= 0; i--)
        {
            BaseObject o = objects[i];
            if (o.removals[phase] == 0)
            {
                objects[--to] = o;
                continue;
            }
            o.removals[phase]--;
            o.entries[phase]--;
        }
        objects.AsSpan(to, count - to).CopyTo(objects);
        objects.AsSpan(count - to, to).Clear();
        count -= to;
        removals = 0;
    }

    public void Clear()
    {
        foreach (BaseObject o in objects.AsSpan(0, count)) o.entries[phase] = o.removals[phase] = 0;
        objects.AsSpan(0, count).Clear();
        count = removals = 0;
    }
}
