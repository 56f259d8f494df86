namespace BattleInterface;

public static class ExternalHelper
{
    public static IEntity? GetEntity(IBattleField? oBattleField, uint uiEntitySerial) =>
        oBattleField?.GetEntityManager()?.GetEntity(uiEntitySerial);

    /// <summary>
    /// What a target is to a caster, in bits: 0x1000 itself, 0x2000 a friend, 0x4000 an enemy; 1 a creature, 2 a building, 4 a decoration;
    /// 0x100 moves on the ground, 0x200 flies. A skill may have any target without a bit that it doesn't search.
    /// </summary>
    public static int GetSkillTargetType(IEntity oMaster, IEntity oTarget)
    {
        int type = 0;
        if (oMaster.GetCreateEntityContext() is { } own && oTarget.GetCreateEntityContext() is { } other)
            type = oMaster == oTarget ? 0x1000 : own.CampID == other.CampID ? 0x2000 : 0x4000;
        type |= oTarget.IsCreature() ? 1 : oTarget.IsBuilding() ? 2 : oTarget.IsDecorate() ? 4 : 0;
        return type | oTarget.GetPropValue((int)ENTITYPROP.prop_move) switch { 1 => 0x100, 2 => 0x200, _ => 0 };
    }
}
