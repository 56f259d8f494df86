using AIService;
using BattleInterface;

namespace Armies;

/// <summary>A blow, or something in the air, that hasn't reached its target yet.</summary>
public sealed class Cast : ISkillInstance
{
    public Skill Skill { get; internal set; } = null!;
    public Unit Caster { get; internal set; } = null!;
    public Unit Target { get; internal set; } = null!;
    /// <summary>From where something flies, and the times of the battle at which it starts and arrives.</summary>
    public Vector2 From { get; internal set; }
    public long Start { get; internal set; }
    public long End { get; internal set; }
}

/// <summary>Uses a unit's skills.</summary>
sealed class Fighting(Unit unit, Field field) : ISkillPart
{
    readonly long[] ready = new long[unit.Row.skill.Length]; // when each can be used again

    public bool CanUseSkill(uint uiSkillID) => Array.IndexOf(unit.Row.skill, uiSkillID) is >= 0 and var slot && ready[slot] <= field.Time;

    public ISkillInstance? UseSkill(uint uiSkillID, ref SkillParameters inParam, ref SkillResult outResult)
    {
        outResult = default;
        int slot = Array.IndexOf(unit.Row.skill, uiSkillID);
        Unit? target = field.Unit(inParam.Victims[0]);
        outResult.status = slot < 0 || field.Rules.Skill(uiSkillID) is null ? SkillResultStatus.SRS_ABNORMAL
            : target is null ? SkillResultStatus.SRS_TARGET_NOEXIST
            : target.Dead ? SkillResultStatus.SRS_TARGET_INVALID
            : SkillResultStatus.SRS_OK;
        if (outResult.status != SkillResultStatus.SRS_OK) return null;

        Skill skill = field.Rules.Skill(uiSkillID)!;
        unit.Target = target;
        double distance = CAIActionMisc.CalcDistance(unit.Position, target!.Position);
        if (distance > skill.range + target.Row.radius)
        {
            outResult.status = SkillResultStatus.SRS_TOO_FAR;
            return null;
        }
        ready[slot] = field.Time + skill.pause;
        (outResult.CD, outResult.StiffTime) = (skill.pause, skill.stiffness);
        unit.CastAt = field.Frame;
        unit.LooksLeft = target.Position.x < unit.Position.x;
        if (skill.calls > 0) Call(skill);
        return field.Begin(skill, unit, target, skill.swing + (skill.flight > 0 ? (long)(distance * 1000 / skill.flight) : 0));
    }

    /// <summary>Brings monsters of the caster's own level, if there are any. They know who called them, and are counted.</summary>
    void Call(Skill skill)
    {
        Monster? row = field.Rules.Monster(skill.calls);
        if (row is not null && field.Rules.Monster_1(row.groupId, unit.Row.groupLevel) is Monster same) row = same;
        for (int i = 0; i < skill.number && row is not null; i++)
        {
            if (!unit.GetBattleMap().GetNearestSuitablePos(unit.Position, 160, 60, 3, out Vector2 place)) place = unit.Position;
            IEntity monster = field.CreateEntity(new()
                { EntityID = (uint)row.id, Position = place, CampID = unit.Camp, MasterID = unit.GetMasterID() })!;
            monster.SetPropValue((int)ENTITYPROP.prop_callsid, (int)unit.Sid);
            unit.AI?.AddCallMonster(unit.Sid, monster.GetSID(), 1);
        }
    }
}
