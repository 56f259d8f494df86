/*
 * Connects scripts to the static delegates of BattleEvent and passes on rounds, weapon power and
 * role properties. The delegates are shared, so a handler hears the battles of all players,
 * whichever one it was registered through. Registering twice means being called twice. Taking a
 * handler away needs the same method on the same object; a new lambda with the same body removes
 * nothing.
 */
namespace Ostra.Battle;

// How scripts listen to battles, and what episodes and the field tell them.
public partial class BattlePlayer
{
    /// <summary>
    /// Told before the tasks are collected, so what a handler registers now is still loaded. If it
    /// starts another load, the present one ends.
    /// </summary>
    public void RegisterLoadingBeginHandler(BattleEvent.LoadingEventHandler h) => BattleEvent.OnLoadingBegin += h;
    public void UnRegisterLoadingBeginHandler(BattleEvent.LoadingEventHandler h) => BattleEvent.OnLoadingBegin -= h;
    public void RegisterLoadingCompleteHandler(BattleEvent.LoadingEventHandler h) => BattleEvent.OnLoadingCompleted += h;
    public void UnRegisterLoadingCompleteHandler(BattleEvent.LoadingEventHandler h) => BattleEvent.OnLoadingCompleted -= h;
    /// <summary>
    /// Goes from 0 to 1 / total after the first task, then to done / total: 0, 0.25 and on to 1
    /// with 4 tasks, skipping steps when several arrive together. Without tasks it is 0, then 1.
    /// </summary>
    public void RegisterLoadingProgressChangedHandler(BattleEvent.LoadingProgressEventHandler h) =>
        BattleEvent.OnLoadingProgressChanged += h;
    public void UnRegisterLoadingProgressChangedHandler(BattleEvent.LoadingProgressEventHandler h) =>
        BattleEvent.OnLoadingProgressChanged -= h;
    /// <summary>
    /// Gets "BattleBegin", "BattleEnd" or "BattleSkip". When a player that has played is closed,
    /// Close empties this delegate for all players, so handlers must register again.
    /// </summary>
    public void RegisterBattleEventHandler(BattleEvent.BattleEventHandler h) => BattleEvent.OnBattleEvent += h;
    public void UnRegisterBattleEventHandler(BattleEvent.BattleEventHandler h) => BattleEvent.OnBattleEvent -= h;
    public void RegisterRoundEventHandler(BattleEvent.RoundEventHandler h) => BattleEvent.OnRoundBegin += h;
    public void UnRegisterRoundEventHandler(BattleEvent.RoundEventHandler h) => BattleEvent.OnRoundBegin -= h;
    public void RegisterWeaponPowerEventHandler(BattleEvent.WeaponPowerEventHandler h) => BattleEvent.OnWeaponPowerChange += h;
    public void UnRegisterWeaponPowerEventHandler(BattleEvent.WeaponPowerEventHandler h) => BattleEvent.OnWeaponPowerChange -= h;
    public void RegisterRequireBubbleTextHandler(BattleEvent.RequireBubbleTextHandler h) => BattleEvent.OnRequireBubbleText += h;
    public void UnRegisterRequireBubbleTextHandler(BattleEvent.RequireBubbleTextHandler h) => BattleEvent.OnRequireBubbleText -= h;
    public void RegisterClickNodeHandlerr(BattleEvent.ClickNodeHandler h) => BattleEvent.OnClickNodeHandler += h; // scripts spell it so
    public void UnRegisterClickNodeHandler(BattleEvent.ClickNodeHandler h) => BattleEvent.OnClickNodeHandler -= h;
    /// <summary>
    /// Despite the name, it listens to changes of the boss's health.
    /// </summary>
    public void RegisterOnHitHandler(BattleEvent.BattleBossHpChangeInfo h) => BattleEvent.OnBattleBossHpChange += h;
    public void UnRegisterOnHitHandler(BattleEvent.BattleBossHpChangeInfo h) => BattleEvent.OnBattleBossHpChange -= h;
    public void RegisterOnHpChangedHandler(BattleEvent.BattleHpChangeInfo h) => BattleEvent.OnBattleHpChange += h;
    public void UnRegisterOnHpChangedHandler(BattleEvent.BattleHpChangeInfo h) => BattleEvent.OnBattleHpChange -= h;
    public void RegisterOnRoleDeadHandler(BattleEvent.BattleRoleDeadInfo h) => BattleEvent.OnRoleDeadInfo += h;
    public void UnRegisterOnRoleDeadHandler(BattleEvent.BattleRoleDeadInfo h) => BattleEvent.OnRoleDeadInfo -= h;
    /// <summary>
    /// The text is the timeline's parameter with role id and first targets: "a" from role 5 against
    /// 7 and 8 arrives as "a#5#7,8".
    /// </summary>
    public void RegisterOnLuaCallbackHandler(BattleEvent.BattleLuaCallBack h) => BattleEvent.OnBattleLuaCallBack += h;
    public void UnRegisterOnLuaCallbackHandler(BattleEvent.BattleLuaCallBack h) => BattleEvent.OnBattleLuaCallBack -= h;
    public void RegisterRolePropChangedHandler(BattleEvent.BattleRolePropChangedHandler h) => BattleEvent.OnBattleRolePropChanged += h;
    public void UnRegisterRolePropChangedHandler(BattleEvent.BattleRolePropChangedHandler h) => BattleEvent.OnBattleRolePropChanged -= h;
    public void RegisterRoleLoadedHandler(BattleEvent.BattleRoleLoaded h) => BattleEvent.OnBattleRoleLoaded += h;
    public void UnRegisterRoleLoadedHandler(BattleEvent.BattleRoleLoaded h) => BattleEvent.OnBattleRoleLoaded -= h;

    public void FireRoundStart(int round)
    {
        // Set before telling, so a handler that reads CurrentRound finds the new round.
        CurrentRound = round;
        BattleEvent.Tell(BattleEvent.OnRoundBegin, tell => tell(round));
    }

    /// <summary>
    /// Value and id travel as one text: 30 and 7 give "30#7".
    /// </summary>
    public void FireWeaponPowerChanged(int value, uint sid) =>
        BattleEvent.Tell(BattleEvent.OnWeaponPowerChange, tell => tell($"{value}#{sid}"));

    public void RolePropChanged(uint caster, double propId, double prop1, double prop2, double prop3) =>
        BattleEvent.Tell(BattleEvent.OnBattleRolePropChanged, tell => tell(caster, propId, prop1, prop2, prop3));
}
