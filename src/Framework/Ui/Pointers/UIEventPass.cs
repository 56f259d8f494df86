namespace Ostra.UI;

/// <summary>Hands a click on its object on to everything else under the pointer.</summary>
public class UIEventPass : Component, IPointerClick
{
    /// <summary>An event is being handed on, and doesn't come back here.</summary>
    [Runtime] public bool hasPassedEvent;

    public void OnPointerClick(PointerEvent e) => PassEvent(e, PointerCalls.Click);

    /// <param name="function">One of <see cref="PointerCalls"/>, say.</param>
    public void PassEvent<T>(PointerEvent data, Action<T, PointerEvent> function) where T : class
    {
        if (hasPassedEvent) return;
        hasPassedEvent = true;
        try
        {
            List<RayHit> hits = [];
            World.Current.Pointers.CastAll(data, hits);
            foreach (RayHit hit in hits)
                if (hit.Object != data.Hit.Object) Engine.Pointers.Call(hit.Object, data, function);
        }
        finally { hasPassedEvent = false; }
    }
}
