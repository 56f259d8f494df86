using System.Numerics;
using Ostra.Base;

namespace Ostra.Game;

/// <summary>Where one can go on a board. Its cells are objects called "x_y".</summary>
public class GameManager : Component
{
    /// <summary>By x and y; 0 where one can go.</summary>
    [Runtime] public int[,]? mazeArray;
    public int gridWidth, gridHeight;

    /// <summary>Opens every cell.</summary>
    public void InitMazeArray() => mazeArray = new int[gridWidth, gridHeight];

    public void SetReachable(int x, int y, int canReach)
    {
        mazeArray![x, y] = canReach;
        if (FindCell(x, y) is { Alive: true } cell) cell.IsWall = canReach;
    }

    internal static MapGrid? FindCell(int x, int y)
    {
        if (SceneObject.Find($"{x}_{y}") is { Alive: true } o && o.Get<MapGrid>() is { Alive: true } cell) return cell;
        Log.Error($"the board has no cell {x}_{y}");
        return null;
    }
}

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

/// <summary>Marks a level on a map.</summary>
public class HookLevel : Component
{
    public delegate void OnTouchHander(int id);

    [Runtime] public OnTouchHander? onTouchLevel;
    public int mLevel;
    [Runtime] public SpriteRenderer? m_Renderer;
    public Transform? m_ScaleTransform;
    [Runtime] public Transform? m_Selected;

    public int level { get => mLevel; set => mLevel = value; }

    protected override void OnCreated()
    {
        if (m_ScaleTransform) m_Renderer = m_ScaleTransform.Get<SpriteRenderer>();
        m_Selected = null;
    }

    protected override void OnDisabled() => Marker.GiveBack(ref m_Selected);

    public void SetColor(Color c)
    {
        if (m_Renderer) m_Renderer.Color = c;
    }

    public void OnTouched() => onTouchLevel?.Invoke(mLevel);
}

static class Marker
{
    public static void GiveBack(ref Transform? marker)
    {
        if (marker) GameObjectPool.Release(marker.SceneObject);
        marker = null;
    }
}
