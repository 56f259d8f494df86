namespace Ostra.Battle;

/// <summary>
/// The root of a battle's field: its camera, its managers, and the way by which the player reaches all of them. Its parts are told in the
/// order in which they were made; one that fails keeps the later ones from hearing.
/// </summary>
public class BattleComponentHub : Component
{
    public Camera? battleCamera;
    public BattleInput? input;
    public BattleActorManager? actorManager;
    public BattleFloatTextManager? textManager;
    public BattleHudManager? hudManager;
    public BattleTalkingBubbleManager? bubbleManager;
    public BattleJumpoutManager? jumpoutManager;
    public BattleFxManager? fxManager;
    public BattleWeaponManager? weaponManager;
    [Runtime] public BattlePlayer? player;
    [Runtime] public List<BattleComponent> components = [];
    [Runtime] public List<CanvasScaler> scalers = [];

    public void LayoutLoaded() { foreach (BattleComponent c in components) c.LayoutLoaded(); }
    public void NotifyBattleBegin() { foreach (BattleComponent c in components) c.NotifyBattleBegin(); }
    public void NotifyBattleEnd() { foreach (BattleComponent c in components) c.NotifyBattleEnd(); }
    public void NotifyDead(Role role) { foreach (BattleComponent c in components) c.NotifyDead(role); }
    public void NotifyRevive(Role role) { foreach (BattleComponent c in components) c.NotifyRevive(role); }
    public void Reset() { foreach (BattleComponent c in components) c.Reset(); }

    public void IniatilaizeAfterLoad() // scripts spell it so
    {
        foreach (BattleComponent c in components) c.InitializeAfterLoad();
    }

    public void Clear()
    {
        StopAllRoutines();
        foreach (BattleComponent c in components) c.Clear();
    }
}
