using System.Numerics;

namespace Ostra.UI;

/// <summary>Stays where it is; a picture of it is dragged instead.</summary>
public class DraggableImage : Draggable
{
    [Runtime] public SceneObject? m_goReplace;

    /// <summary>Scripts may hide it while its picture is dragged; when all around it is hidden, its window has closed.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (Transform.Parent is { Alive: true } home && !home.SceneObject.ActiveInHierarchy) CancelDragging(this);
    }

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
        PutBack();
        curDraggable = null;
    }

    protected override void PutBack()
    {
        Destroy(m_goReplace);
        m_goReplace = null;
        parentToReturnTo = null; // a zone that accepted it
        SceneObject.Active = true; // scripts may hide it meanwhile
    }

    public override void AfterDrop(Draggable dropObj, PointerEvent e) { }
}
