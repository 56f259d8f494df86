using BattleCommon;

namespace BattleInterface;

public interface IEntity
{
    uint GetSID();
    /// <summary>Its AI (1), buffs (2), skills (3) or movement (4).</summary>
    IEntityPart? GetPart(int nID);
    void SetPropValue(int nType, int nValue);
    /// <param name="nType">An <see cref="ENTITYPROP"/>.</param>
    int GetPropValue(int nType);
    IMapUnit? GetMapUnit();
    IBattleField GetBattleField();
    cfg_Monster? GetMonsterScheme();
    /// <summary>Monsters that an entity calls get its master id.</summary>
    uint GetMasterID();
    CreateEntityContext? GetCreateEntityContext();
    EnEntityState GetEntityState();
    bool IsCreature();
    bool IsBuilding();
    bool IsBase();
    int GetCollisionRadius();
    uint GetCampID();
    bool IsDecorate();
    /// <summary>True for what must not be chosen as a target.</summary>
    bool IsFilter();
}

public interface IFrame;
public interface IEntityPart : IFrame;

public interface IMovePart : IEntityPart
{
    bool MoveToPos(Vector2 ptDestPos, out FindPathResult enResult);
    Vector2 GetPoint(int nPointIdx);
    int GetPointCount();
    /// <summary>Empties the path, too: who still has one to a place isn't sent there again.</summary>
    void StopMove();
}

public interface ISkillPart : IEntityPart
{
    bool CanUseSkill(uint uiSkillID);
    ISkillInstance? UseSkill(uint uiSkillID, ref SkillParameters inParam, ref SkillResult outResult);
}

public interface IBuffPart : IEntityPart
{
    bool CanAdd(uint unBuffID, uint unBuffLevel, uint unUidAdd);
    bool Add(uint unBuffID, uint unBuffLevel, uint unUidAdd, EnBuffAddType addType, uint unTime, double fAttenuator);
    bool Remove(uint unBuffID, uint unBuffLevel, uint unUidRemove, EnBuffParamFlag enParamFlag);
    bool IsExist(uint unBuffID, uint unBuffLevel, uint unUidAdd);
}

public interface IAIPart : IEntityPart
{
    void FireAIEvent(string strEventName, int nParam1);
    void SetTargetPriority(uint uiTargetSid, int nValue);
    int GetTargetPriority(uint uiTargetSid);
    void RemoveTargetPriority(uint uiTargetSid);
    int GetPriorityDictCount();
    bool IsPriorityRecordExist(uint uiEntitySid);
    int GetCallMonsterNum(uint uiCallOwnerSid);
}

public interface IAIService
{
    void AddCounterObserver(EnCounterType enCounterType, IEntity oEntity);
    void RemoveCounterObserver(IEntity oEntity);
    void UpdateCounter(EnCounterType enCounterType, int nValue);
}

public interface ICounterManager;
