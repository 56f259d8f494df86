/*
 * Names the messages that go through Send; the numbers run on from 1, so GoldChange is 6, and a
 * name put in the middle shifts those after it.
 */
namespace VelkorEnter;

public enum SendType
{
    TimeUpdate = 1, LoadingProgress, SignChane, GradeChange, ExpChange, GoldChange, ScoreChange, RoleChange, SignDayChange, TryUnLockItem,
    UnLockItemSuccess, UseItemChange, TaskComplete, TaskValueChange,
    StartBattle, TotalReset, CtrlDown, CtrlDrag, CtrlUp, UseSkinChange, SelectGame, SetCameraPos, SetRotCamera, ResetBattle, CollectCoin,
    LangChange, LevelProgress, OpenChest, NewChestKey, ShowChestClose, CloseChest, AddChestKey, TryOpenChest, CheatCompleteChest,
    AddLevelRewardGold, CollectLevelReward, LevelComplete, QuenlarUpgradeMsg,
}
