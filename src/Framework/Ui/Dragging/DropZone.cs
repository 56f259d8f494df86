using System.Numerics;

namespace Ostra.UI;

/// <summary>A place that items can be dropped into, if the scripts accept them.</summary>
public class DropZone : Component, IDrop
{
    /// <summary>Gets what the item stands for.</summary>
    [Runtime] public Draggable.OnAcceptEventHandler? onAccept;

    protected override void OnDestroyed() => onAccept = null;

    public void OnDrop(PointerEvent e)
    {
        if (Enabled && Draggable.Dropped(e) is { Alive: true } item && onAccept?.Invoke(item.getUserData?.Invoke()) == true)
            (item.parentToReturnTo, item.siblingIndex) = (Transform, 0); // it comes when its drag ends
    }
}
