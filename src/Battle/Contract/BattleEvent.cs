namespace Ostra.Battle;

/// <summary>
/// What happens in battles, told to the scripts. All players share these lists of handlers, and they outlive any one battle.
/// </summary>
public partial class BattleEvent
{
    public delegate void LoadingEventHandler();
    public delegate void LoadingProgressEventHandler(float progress);
    public delegate void BattleEventHandler(string eventName);
    public delegate void RoundEventHandler(int round);
    /// <param name="value">The weapon's power, "#" and the weapon's id.</param>
    public delegate void WeaponPowerEventHandler(string value);
    public delegate string? RequireBubbleTextHandler(int bubbleId);
    public delegate void BattleCutsceneHandler(int langID);
    public delegate void BattleSuspendHandler(int heroSID);
    public delegate void ShowTalkingBubble(int soundID);
    public delegate void BattleBossHpChangeInfo(int deltaHp, double hp, double maxHp);
    public delegate void BattleHpChangeInfo(int deltaHp, uint from, uint caster);
    public delegate void BattleRoleDeadInfo(uint roleID);
    public delegate void BattleLuaCallBack(string param);
    public delegate void BattleRolePropChangedHandler(uint caster, double propId, double prop1, double prop2, double prop3);
    public delegate void BattleRoleLoaded(Role role);

    public static LoadingEventHandler? OnLoadingBegin;
    public static LoadingEventHandler? OnLoadingCompleted;
    public static LoadingProgressEventHandler? OnLoadingProgressChanged;
    public static BattleEventHandler? OnBattleBegin;
    public static BattleEventHandler? OnBattleEnd;
    public static BattleEventHandler? OnBattleSkip;
    /// <summary>"BattleBegin", "BattleEnd" or "BattleSkip".</summary>
    public static BattleEventHandler? OnBattleEvent;
    public static RoundEventHandler? OnRoundBegin;
    public static RoundEventHandler? OnRoundEnd;
    public static WeaponPowerEventHandler? OnWeaponPowerChange;
    public static RequireBubbleTextHandler? OnRequireBubbleText;
    public static BattleCutsceneHandler? OnBattleDialog;
    public static BattleCutsceneHandler? OnBattleNarration;
    public static BattleSuspendHandler? OnBattleSuspend;
    public static BattleSuspendHandler? OnClickBattleSuspend;
    public static ShowTalkingBubble? OnBubbleShow;
    public static BattleBossHpChangeInfo? OnBattleBossHpChange;
    public static BattleHpChangeInfo? OnBattleHpChange;
    public static BattleRoleDeadInfo? OnRoleDeadInfo;
    public static BattleLuaCallBack? OnBattleLuaCallBack;
    public static BattleRolePropChangedHandler? OnBattleRolePropChanged;
    public static BattleRoleLoaded? OnBattleRoleLoaded;

    /// <summary>The way out to all who listen: an error of one is logged, and the others and the battle go on.</summary>
    public static void Tell<T>(T? listeners, Action<T> tell) where T : Delegate
    {
        foreach (T listener in Delegate.EnumerateInvocationList(listeners)) Nesting.Guard(listener.Target as EngineObject, listener, tell);
    }
}
