/*
 * Names the messages that the game's parts send each other through Send. The numbers start at 1
 * and rise by one in the written order, so a name put in the middle shifts those after it. What a
 * message carries isn't declared here: sender and handlers have to agree on the order and types of
 * the objects.
 */
namespace TraxenEnter;

public enum SendType
{
    TimeUpdate = 1, LoadingProgress, SignChane, GradeChange, ExpChange, GoldChange, ScoreChange, RoleChange, SignDayChange, TryUnLockItem,
    UnLockItemSuccess, UseItemChange, TaskComplete, TaskValueChange,
    DestroyPlayer, CreatePlayer, LevelUp, Replay, LevelOver, CreateSoldier, AddSoldierCreatePos, ClearCreateSoldierPos, ClearLine,
    CreatePoint, SetOnPoint, RefreshPoint, ClearPoint, ClearCreatePos, CreateEnemy, EnemyDown, SoldierCountChange, EnemyCountChange,
    SoldierDown, CreateOver, EnemyBeatBack, BeHarmed, KingHPChange, HitDoor, DoorBroke, CreateTruncation, ReDrawLine, DoorExplored,
    ClearEnemy, ClearSoldier, CreateFinalSoldierOver, EnemyClear, ClearLineImmediately, KingExplored, CameraMove, HideUI, AddLinePoint,
    FirstGuide, AddGold, HandMove, GuideReplay, ClearHand, ClearLittleLine, SoldierSearchDoor, ToDouble, ToHalve, Plus, NextPhase,
    ChangeSoldierState, AskState, ReplayAsk, Subtract, ToNextPhase, CreateBoss, CreatePlusBoss, BossDown, HitBoss, MoveOver, SmashFloor,
    ClearOneSoldier, ShowKingHP, BigJumpOver, SecondGuide, ShowAttackDoorFX, GuideOver,
}
