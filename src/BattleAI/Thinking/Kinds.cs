/// <summary>How the last cast ended.</summary>
public enum EnSkillResult { OK, TooFar, TargetInvalid, Fail }

/// <summary>Whom an entity would rather attack. Values can't be joined.</summary>
public enum EnAttackPriority { NONE, ENTITY = 1, BUILDING = 2, FLY = 4, FLOOR = 8, NEAREST = 16, FAREST = 32 }
