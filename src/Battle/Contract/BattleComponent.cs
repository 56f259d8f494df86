namespace Ostra.Battle;

/// <summary>A part of a battle's field that hears what happens to the battle. It belongs to the nearest hub above it.</summary>
public abstract class BattleComponent : Component
{
    [Runtime] public BattleComponentHub? hub;

    protected override void OnCreated()
    {
        hub = GetInParents<BattleComponentHub>();
        if (hub != null) hub.components.Add(this);
    }

    public virtual void InitializeAfterLoad() { }
    public virtual void Clear() { }
    public virtual void UpdateScaler(int mode) { }
    public virtual void Reset() { }
    public virtual void LayoutLoaded() { }
    public virtual void NotifyDead(Role role) { }
    public virtual void NotifyRevive(Role role) { }
    public virtual void NotifyBattleBegin() { }
    public virtual void NotifyBattleEnd() { }
}
