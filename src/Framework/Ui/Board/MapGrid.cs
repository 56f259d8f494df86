using System.Numerics;
using Ostra.Base;

namespace Ostra.Game;

/// <summary>A cell of a board, with the events that wait there.</summary>
public class MapGrid : Component
{
    public delegate void OnTouchHander(Transform trans, int eventSID);

    /// <summary>An event on the cell: a walk ends before it.</summary>
    public int eventSid;
    /// <summary>Events that begin when somebody comes: a walk ends here.</summary>
    public int[] autoEventSid = new int[10];
    public int eventID;
    public int isWall;
    [Runtime] public OnTouchHander? onTouchItem;
    [Runtime] public Vector3 m_LocalScale;
    [Runtime] public SpriteRenderer? m_Renderer;
    [Runtime] public Transform? m_ScaleTransform;
    /// <summary>A marker from the pool that stands here; it goes back with the cell.</summary>
    [Runtime] public Transform? m_Selected;

    public int ESid { get => eventSid; set => eventSid = value; }
    public int[] AutoSid { get => autoEventSid; set => autoEventSid = value; }
    public int eID { get => eventID; set => eventID = value; }
    public int IsWall { get => isWall; set => isWall = value; }

    protected override void OnCreated()
    {
        (m_ScaleTransform, m_Renderer, m_LocalScale) = (Transform, Get<SpriteRenderer>(), Transform.LocalScale);
        m_Selected = null;
    }

    protected override void OnDisabled() => Marker.GiveBack(ref m_Selected);

    public void SetColor(Color c)
    {
        if (m_Renderer) m_Renderer.Color = c;
    }

    public void OnTouched() => onTouchItem?.Invoke(Transform, eventSid);
}
