using System.Numerics;

namespace Ostra.UI;

/// <summary>Stays where it is; a picture of it is dragged instead.</summary>
public class DraggableImage : Draggable
{
    [Runtime] public SceneObject? m_goReplace;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Destroy(m_goReplace);
    }

    public override void AfterBeginDrag(PointerEvent e)
    {
        if (m_goReplace || GetInParents<Canvas>() is not { Alive: true } canvas) return;
        m_goReplace = new(Name + "_drag_replace", canvas.Transform, layout: true);
        Image picture = m_goReplace.Add<Image>();
        if (Get<Image>() is { Alive: true } own)
        {
            (picture.Sprite, picture.PreserveAspect) = (own.Sprite, true);
            picture.Layout.Size = own.Layout.Size;
        }
        m_goReplace.Add<ElementGroup>().Blocks = false;
    }

    public override void AfterDrag(PointerEvent e)
    {
        if (m_goReplace && Under(e) is { } place) m_goReplace.Transform.Position = place;
    }

    public override void AfterEndDrag(PointerEvent e)
    {
        Destroy(m_goReplace);
        m_goReplace = null;
        SceneObject.Active = true; // scripts may hide it meanwhile
        curDraggable = null;
    }

    public override void AfterDrop(Draggable dropObj, PointerEvent e) { }
}
