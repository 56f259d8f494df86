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
