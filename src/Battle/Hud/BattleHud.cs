namespace Ostra.Battle;

/// <summary>The bars of one hero.</summary>
public class BattleHud : Component
{
    [Runtime] public BattleHudManager? manager;
    [Runtime] public BattleHudData? data;

    public void SetData(BattleHudData? data) => throw new NotImplementedException();
    public virtual void AnimateHp(int deltaHp, uint from, uint caster, int dmg) => throw new NotImplementedException();
    public virtual void AnimateMp(int deltaMp) => throw new NotImplementedException();
    public virtual void AnimateSp(int deltaSp) => throw new NotImplementedException();
    public void ModifyHp(uint caster, double hp) => throw new NotImplementedException();
    public void ModifyMaxHp(uint caster, double maxhp) => throw new NotImplementedException();
    public void AddBuff(Role role, int buffID, string? icon) => throw new NotImplementedException();
    public void RemoveBuff(uint roleID, int buffID) => throw new NotImplementedException();
    public void SetAlpha(float alpha) => throw new NotImplementedException();
    public virtual void SetScale(Vector3 scale) => throw new NotImplementedException();
}
