/*
 * Holds one goal at most, towards which Update moves the unit frame by frame until GoTowards
 * reports arrival; a new goal replaces the old.
 */
using BattleInterface;

namespace Armies;

/// <summary>Straight ways: nothing stands in them but others, who give way.</summary>
sealed class Walk(Unit unit, Map map) : IMovePart
{
    Vector2? goal;

    public bool MoveToPos(Vector2 ptDestPos, out FindPathResult enResult)
    {
        // A goal off the map is drawn to its edge and reported as partial: x = -30 becomes 0.
        Vector2 inside = new(Math.Clamp(ptDestPos.x, 0, map.Width), Math.Clamp(ptDestPos.y, 0, map.Height));
        goal = inside;
        enResult = inside == ptDestPos ? FindPathResult.enFound : FindPathResult.enPartical;
        return true;
    }

    public Vector2 GetPoint(int nPointIdx) => goal ?? unit.Position;
    public int GetPointCount() => goal is null ? 0 : 1;
    public void StopMove() => goal = null;

    public void Update()
    {
        if (goal is { } place && unit.GoTowards(place)) goal = null;
    }
}
