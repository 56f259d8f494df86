/*
 * Passes its own frame update on to plain functions, for MonoMgr, which makes it.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>Calls functions in every frame.</summary>
public class MonoController : Component
{
    public event Action? UpdateAction;

    protected override void OnStart() => SceneObject.Layer = Math.Max(World.Current.Drawing.Layers.Number("L12"), 0);

    /// <summary>
    /// A function removed during this call may still run once more in it.
    /// </summary>
    protected override void OnUpdate() => UpdateAction?.Invoke();

    public void AddUpdate(Action function) => UpdateAction += function;
    public void RemoveUpdate(Action function) => UpdateAction -= function;
}
