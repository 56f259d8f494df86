using BattleCommon;
using datatools.DataCenterLite;

namespace BattleInterface;

/// <summary>A place on the battle's map.</summary>
public struct Vector2(int x, int y) : IEquatable<Vector2>
{
    public static Vector2 ZERO = new(0, 0);

    public int x = x, y = y;

    public static bool operator ==(Vector2 a, Vector2 b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(Vector2 a, Vector2 b) => !(a == b);

    public readonly bool Equals(Vector2 other) => this == other;
    public override readonly bool Equals(object? other) => other is Vector2 place && this == place;
    public override readonly int GetHashCode() => x ^ y;
    public override readonly string ToString() => $"({x}, {y})";
}

/// <summary>What an entity was created from.</summary>
public class CreateEntityContext
{
    /// <summary>The id of its monster row.</summary>
    public uint EntityID;
    public Vector2 Position;
    public uint Angle, CampID, MasterID, FieldNo;
}

public struct SkillParameters
{
    public uint AttackerID;
    public uint[] Victims;
    public Vector2[] points;
}

public struct SkillResult
{
    public SkillResultStatus status;
    public int CD;
    /// <summary>How long the caster stays stiff after the cast, in the unit of GetTimePerFrame.</summary>
    public int StiffTime;
}

public class SkillProp
{
    /// <summary>The bits of <see cref="ExternalHelper.GetSkillTargetType"/> that a target may have.</summary>
    public int SearchType;
    /// <summary>In map units.</summary>
    public Fixed64 AttackRange;
    /// <summary>How many monsters a cast calls.</summary>
    public int MonsterNumber;
}

public abstract class ReportContext;

/// <summary>Somebody says something.</summary>
public class PopoTalkReportContext : ReportContext
{
    public uint PopoID, MasterID;
}

/// <summary>What a battle event tells.</summary>
public abstract class EventContext
{
    public abstract BattleEventType EventType { get; }
}

public class EntityDieEventContext : EventContext
{
    public uint MurdererSid;

    public override BattleEventType EventType => BattleEventType.EntityDie;
}

public class TimerInfo_;

/// <summary>A row of the monster table. Rows of one group are the same monster at several levels.</summary>
[Authored]
public class cfg_Monster : IDataObj
{
    public int id;
    public string name = "";
    public int groupId, groupLevel;
    /// <summary>The ids of its skills, in the order of its slots.</summary>
    public uint[] skill = [];
    /// <summary>The tree that it thinks with; empty for none.</summary>
    public string btreeName = "";
}
