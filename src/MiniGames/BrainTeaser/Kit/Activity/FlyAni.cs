namespace ryxTessolin.RovoveRidor02.Scripts.Activity;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>
/// Small things burst out of one place, rest for a moment, and fly to a target, where each reports and goes. Then all return to the pool.
/// </summary>
public class FlyAni(Vector3 targetPos, bool isLocal)
{
    public List<Transform> anis = [];
    /// <summary>Units in a second.</summary>
    public float Speed;
    public float BurstTime = 0.3f, StopTime = 0.15f;
    /// <summary>Hears the number of each thing that has arrived.</summary>
    public Action<int>? ReachBack;

    readonly List<Vector3> moveDir = [], burstDir = [];
    readonly HashSet<int> arrived = [];
    float timer;
    bool ended;

    Vector3 this[int i]
    {
        get => isLocal ? anis[i].LocalPosition : anis[i].Position;
        set
        {
            if (isLocal) anis[i].LocalPosition = value;
            else anis[i].Position = value;
        }
    }

    public void Init()
    {
        moveDir.Clear();
        for (int i = 0; i < anis.Count; i++) moveDir.Add(anis[i] ? Utilities.Direction(targetPos - this[i]) : default);
    }

    public void Burst()
    {
        burstDir.Clear();
        for (int i = 0; i < moveDir.Count; i++) burstDir.Add(Utilities.RotateZ(moveDir[i], 360f * i / moveDir.Count));
        MonoMgr.Instance.AddUpdate(UpdateBurst);
    }

    public void UpdateBurst()
    {
        if (timer < BurstTime)
            for (int i = 0; i < anis.Count; i++)
                if (anis[i]) this[i] += burstDir[i] * (Speed * 0.66f * Clock.Delta);
        timer += Clock.Delta;
        if (timer < BurstTime + StopTime) return;
        MonoMgr.Instance.RemoveUpdate(UpdateBurst);
        Fly();
    }

    public void Fly()
    {
        arrived.Clear();
        Init();
        MonoMgr.Instance.AddUpdate(UpdateFly);
    }

    public void UpdateFly()
    {
        for (int i = 0; i < anis.Count && !ended; i++)
        {
            if (arrived.Contains(i)) continue;
            if (anis[i] is not { Alive: true, SceneObject.Active: true }) // somebody took it away: the others don't wait for it
            {
                arrived.Add(i);
                continue;
            }
            Vector3 next = this[i] + moveDir[i] * (Speed * 1.5f * Clock.Delta);
            if (Vector3.Dot(targetPos - next, moveDir[i]) > 0)
            {
                this[i] = next;
                continue;
            }
            this[i] = targetPos;
            ReachBack?.Invoke(i);
            Reached(i);
        }
        if (!ended && arrived.Count >= anis.Count) Recover();
    }

    public void Reached(int index)
    {
        arrived.Add(index);
        if (anis[index]) anis[index].SceneObject.Active = false;
    }

    /// <summary>It flies no further.</summary>
    public void Stop()
    {
        ended = true;
        if (MonoMgr.Existing is not { } frames) return;
        frames.RemoveUpdate(UpdateBurst);
        frames.RemoveUpdate(UpdateFly);
    }

    /// <summary>Ends it, and gives its things back to the pool, once.</summary>
    public void Recover()
    {
        Stop();
        Transform[] all = [.. anis];
        anis.Clear();
        foreach (Transform thing in all)
            if (thing) Pool.Existing?.Push(thing.SceneObject);
    }
}
