/*
 * Names the states and kinds that the game's classes share. No value has a number of its own, so a
 * new one in the middle shifts those behind it.
 */
namespace TraxenEnter;

public enum GameState { None, Loading, Main, Battle, GameOver }
public enum BattleState { Wait, Game, Pause, WaitRevive, GameOver }

public enum UnLockType { None, Gold, Task }
public enum RewardType { Coin, Item }
public enum TaskType { Nothing, SignInDay, GradeNum, BestScore, GameTimes, ReliveTimes }
public enum TaskState { Doing, Complete }
public enum SignState { CanSign, Signed, SignLock }
public enum ShopItemState { InUse, CanUse, Lock }
public enum UnLockItemResult { Unlocked, Fail, Success }
