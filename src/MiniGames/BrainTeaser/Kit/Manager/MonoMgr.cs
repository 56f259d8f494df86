using System.Collections;

namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>Frames and routines for what isn't a component.</summary>
public class MonoMgr : BaseManager<MonoMgr>
{
    readonly SceneObject obj;
    readonly MonoController controller;

    public MonoMgr()
    {
        obj = new("MonoManager", Home);
        controller = obj.Add<MonoController>();
    }

    /// <summary>A function is called once a frame, however often it is added.</summary>
    public void AddUpdate(Action function)
    {
        controller.RemoveUpdate(function);
        controller.AddUpdate(function);
    }

    public void RemoveUpdate(Action function) => controller.RemoveUpdate(function);
    public Routine StartCoroutine(IEnumerator routine) => controller.StartRoutine(routine);

    public void Clear()
    {
        EngineObject.DestroyNow(obj);
        if (ReferenceEquals(_Instance, this)) _Instance = null;
    }
}
