using System.Numerics;

namespace Ostra.Game;

/// <summary>A piece that finds its way over a board.</summary>
public class PathFindingPlayer : Component
{
    /// <param name="positions">Where the cells of the whole way are, start and end included; empty if there is none.</param>
    /// <param name="realPositions">The cells up to the first event.</param>
    public delegate void PathHandle(int index, List<Vector3> positions, List<Vector2> realPositions);

    public GameManager? Game;
    [Runtime] public PathHandle? pathHandle;
    /// <summary>The piece's number, told with each way.</summary>
    public int index;

    public int iType { get => index; set => index = value; }

    public void GetPathRoute(Vector2 srcPos, Vector2 desPos)
    {
        List<Point> cells = [];
        Point? end = new Maze(Game!.mazeArray!).FindPath(Cell(srcPos), Cell(desPos), true);
        for (Point? p = end; p != null; p = p.ParentPoint) cells.Add(p);
        cells.Reverse();

        List<Vector3> positions = [];
        foreach (Point p in cells)
            if (GameManager.FindCell(p.X, p.Y) is { Alive: true } cell) positions.Add(cell.Transform.Position);
        pathHandle?.Invoke(index, positions, CheckEvents(cells));

        static Point Cell(Vector2 place) => new((int)MathF.Round(place.X), (int)MathF.Round(place.Y));
    }

    List<Vector2> CheckEvents(List<Point> cells)
    {
        List<Vector2> free = [];
        foreach (Point p in cells)
        {
            MapGrid? cell = GameManager.FindCell(p.X, p.Y);
            if (!cell || free.Count > 0 && cell.eventSid != 0) break;
            free.Add(new(p.X, p.Y));
            if (Array.Exists(cell.autoEventSid, static id => id != 0)) break;
        }
        return free;
    }
}

/// <summary>Questions of scripts to the world of solid things.</summary>
public static class PhysicsUtility
{
    const float Reach = 100000;

    public static bool Raycast(Vector3 origin, Vector3 direction, float maxDistance, int layerMask, out Hit3D hitInfo) =>
        World.Current.Physics3D.RayCast(origin, direction, out hitInfo, maxDistance, layerMask);

    /// <returns>-1 if nothing is there.</returns>
    public static double RaycastDist(Vector3 origin, Vector3 direction, float maxDistance, int layerMask) =>
        Raycast(origin, direction, maxDistance, layerMask, out Hit3D hit) ? hit.Distance : -1;

    public static bool Linecast(Vector3 start, Vector3 end, int layerMask) =>
        World.Current.Physics3D.LineCast(start, end, out _, layerMask);

    /// <summary>What lies under a point of the screen; the origin if nothing does.</summary>
    /// <param name="layer">-1 for the ground, "Terrain".</param>
    public static Vector3 ScreenPosToWorldPos(float screenPosX, float screenPosY, int layer)
    {
        if (Camera.Main is not { Alive: true } camera) return default;
        if (layer == -1) layer = World.Current.Drawing.Layers.Number("Terrain");
        if (layer < 0) return default;
        Ray ray = camera.ScreenToRay(new(screenPosX, screenPosY));
        return Raycast(ray.Origin, ray.Direction, Reach, 1 << layer, out Hit3D hit) ? hit.Point : default;
    }
}
