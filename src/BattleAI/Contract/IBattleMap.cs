namespace BattleInterface;

/// <returns>True to refuse the entity. Filters of the AI also note what they like best: they have to be asked.</returns>
public delegate bool EntityFilterDelegate(IEntity? oEntity);

/// <summary>
/// Every search asks the filter once for each unit in range, also after one was found. A filter may search the map itself.
/// </summary>
public interface IBattleMap
{
    void GetUnitsByCircle(Vector2 ptCenter, int nRadius, ref List<IMapUnit> lsMapUnits, EntityFilterDelegate oDelegate);
    /// <summary>Finds a free place between two distances from the centre.</summary>
    bool GetNearestSuitablePos(Vector2 ptCenter, int nMaxDist, int nMinDist, int nFlag, out Vector2 ptPos);
    /// <summary>Units are offered from the nearest to the farthest.</summary>
    IMapUnit? GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate oDelegate);
    bool GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate oDelegate, List<IMapUnit> listResult, int nFindNum);
    /// <summary>Units have moved: the next search has to see where they are now.</summary>
    void InvalidateKdTree();
}

public interface IMapUnit
{
    Vector2 GetPosition();
    IBattleMap? GetBattleMap();
    IEntity? GetEntity();
}
