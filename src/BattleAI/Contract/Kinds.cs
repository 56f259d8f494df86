namespace BattleInterface;

public enum EnEventSourceType { UNKNOW, ENTITY, CARD, SYSTEM, MAX }

/// <summary>Max is the number of kinds.</summary>
public enum EnCounterType { Min, MonsterID4, Max }

public enum SkillResultStatus
{
    SRS_OK, SRS_TOO_FAR, SRS_ABNORMAL, SRS_MISS, SRS_TARGET_NOEXIST, SRS_TARGET_INVALID, SRS_POSITON_INVALID, SRS_ATTACKER_NOEXIST,
}

public enum FindPathResult { enFound, enNotFound, enPartical, enError }

public enum EnBuffAddType { EntitySkill = 1, CardSkill = 2 }

[Flags]
public enum EntityClass { Creature = 1, Building = 2, Base = 4, Decorate = 8 }

public enum EnEntityState { ALIVE, DEAD, MAX }

/// <summary>The AI listens to EntityDie and Damage only.</summary>
public enum BattleEventType
{
    None, CreateEntity, UseCard, EntityDie, Damage, Cure, BattleOver, EventType_AddBuff, UseSkill, Move, DamagePre, CardUseUp, FlagDead,
    EntityPosChange, PlayerGameOver, EntityFakeDie, EntityFakeBorn, DamageSrc, SpeedModify, SuckDamage, DamagePrePre, BattleSpeedUp,
    EntityMurder,
}

/// <summary>The properties of an entity, all of them whole numbers.</summary>
public enum ENTITYPROP
{
    /// <summary>The id of its monster row.</summary>
    prop_id,
    prop_model,
    /// <summary>Its bits of <see cref="EntityClass"/>.</summary>
    prop_class,
    prop_special_class,
    /// <summary>1 for what moves on the ground, 2 for what flies.</summary>
    prop_move,
    prop_hp, prop_max_hp, prop_max_hp_base, prop_attack, prop_attack_base, prop_build_attack, prop_build_attack_base, prop_speed,
    prop_speed_base,
    /// <summary>How far it looks for a new target, in map units.</summary>
    prop_eyeshot,
    prop_attack_speed, prop_attack_speed_base,
    /// <summary>How long after its AI was created it begins to think, in the unit of GetTimePerFrame.</summary>
    prop_born,
    prop_life, prop_can_choose, prop_population, prop_collisionRadius, prop_starttime, prop_visibility,
    /// <summary>The sid of the entity that called it into the battle; 0 for none.</summary>
    prop_callsid,
    prop_defenseType, prop_filterType, prop_barrierType, prop_barrierWidth, prop_barrierHeight,
    /// <summary>How many there are.</summary>
    prop_max,
}
