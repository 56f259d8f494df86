using System.Numerics;

namespace Ostra.Script;

/// <summary>Keeps elements of the user interface over objects of the world: name tags, health bars. One is enough for all.</summary>
public class PosASyn : Component
{
    readonly record struct Job(int Id, Transform Object, Camera Camera, Canvas? Canvas, Transform Element, Vector2 Offset);

    public static PosASyn? instance;

    readonly List<Job> updates = [];
    int lastId;

    protected override void OnCreated()
    {
        if (instance) Log.Warning($"More than one PosAsyn:{Name}:{instance.Name}");
        else instance = this;
    }

    /// <returns>A number for <see cref="RemoveId"/>. The job also ends when one of the objects is gone.</returns>
    public int SyncPosUI(Transform go, Camera goCam, Canvas? cv, Transform tT, Vector2 offset = default)
    {
        updates.Add(new(++lastId, go, goCam, cv, tT, offset));
        return lastId;
    }

    public void RemoveId(int id) => updates.RemoveAll(job => job.Id == id);

    protected override void OnLateUpdate()
    {
        for (int i = updates.Count - 1; i >= 0; i--)
        {
            Job job = updates[i];
            if (job.Object && job.Element && job.Element.Parent is not LayoutRect) continue; // it left its canvas, and may come back
            if (!Utility.SyncPosUI(job.Object, job.Camera, job.Canvas, job.Element, job.Offset)) updates.RemoveAt(i);
        }
    }
}
