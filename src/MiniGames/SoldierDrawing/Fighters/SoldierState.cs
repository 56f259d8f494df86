namespace TraxenEnter;

public enum SoldierState
{
    /// <summary>Stands on the line; only then gates and coins count.</summary>
    None,
    SearchEnemy, SearchDoor, Attack, SearchBoss, Dead, WaitToSearchDoor, Rob, MoveToNextPhase, BigJump, HitFly,
}
