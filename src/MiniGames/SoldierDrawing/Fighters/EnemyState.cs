/*
 * Names the states an enemy can be in, None to Dead.
 */
namespace TraxenEnter;

public enum EnemyState { None, SearchSoldier, SearchKing, Attack, Dead }
