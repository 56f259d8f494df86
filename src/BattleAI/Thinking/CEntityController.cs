using AIService;
using BattleCommon;
using BattleInterface;
using BattleTrees;

/// <summary>
/// The agent of an entity: all that its tree can ask and do. A slot is the place of a skill in the entity's row. The target is that of the
/// skill that one was last searched for.
/// </summary>
public class CEntityController : Agent
{
    /// <summary>Hears that a tree set a parameter.</summary>
    /// <param name="nValue">What it was set to, or what was added.</param>
    public delegate void CustomParamHandleDelegate(string strParam, int nValue);

    /// <summary>The methods that trees know, beside their parts' own.</summary>
    internal static readonly Vocabulary Words = new(typeof(CEntityController),
        nameof(AddBuff), nameof(CallMonster), nameof(CanUseSkill), nameof(CheckTargetClass), nameof(GetAroundEntityCount),
        nameof(GetCurFrameNo), nameof(GetCustomParam), nameof(GetNumProp), nameof(GetPercentHP), nameof(GetRandom), nameof(GetSkillResult),
        nameof(GetTargetDistance), nameof(IsBuffExist), nameof(IsReachCallMonsterLimit), nameof(MoveToEnemyBase), nameof(PopoTalk),
        nameof(RemoveBuff), nameof(SearchTarget), nameof(SetCustomParam), nameof(SetNumProp), nameof(UpdateCounter), nameof(UseSkill),
        nameof(LogMessage));

    readonly CAIActionSkill m_oSkillAction = new();
    IEntity? m_oMaster;
    readonly Dictionary<string, int> m_dictParam = [];
    readonly Dictionary<string, CustomParamHandleDelegate> m_dictParamHandler = [];

    IBattleField? Field => m_oMaster?.GetBattleField();
    IEntity? Target => CAIActionMisc.GetEntity(Field, m_oSkillAction.GetTargetSerial());

    // ---- for the AI part ----

    public bool Create(IEntity? oEntity, uint[] skills)
    {
        m_oMaster = oEntity;
        return oEntity is not null && m_oSkillAction.Create(oEntity, skills);
    }

    /// <summary>Forgets all that the tree did, so that the same entity can begin anew.</summary>
    public void Restore()
    {
        m_dictParam.Clear();
        m_oSkillAction.Restore();
        m_dictParamHandler.Clear();
    }

    public override void Destroy()
    {
        Restore();
        base.Destroy();
    }

    public void AddCustomParamHandler(string strParam, CustomParamHandleDelegate oDelegate) => m_dictParamHandler[strParam] = oDelegate;

    public void ForceSwitchTarget(IEntity oTarget) => m_oSkillAction.ForceSwitchTarget(oTarget);

    protected override TreeTask MakeTask(Tree tree) => new MeasuredTask(tree, this);

    /// <summary>Tells the profiler of each method that the tree calls.</summary>
    sealed class MeasuredTask(Tree tree, CEntityController agent) : TreeTask(tree, agent)
    {
        readonly int battle = (int)(agent.Field?.GetFieldID() ?? 0);

        protected internal override void Begin(string method) => Profiler.Instance.Start(method, 0, battle);
        protected internal override void End(string method) => Profiler.Instance.End(method, 0, battle);
    }

    // ---- for trees: skills and targets ----

    public bool SearchTarget(int nSkillIdx, EnAttackPriority enPriority)
    {
        uint skill = 0;
        return m_oSkillAction.GetSkillID(nSkillIdx, ref skill) && m_oSkillAction.SearchTarget(skill, enPriority);
    }

    public bool CanUseSkill(int nSkillIdx)
    {
        uint skill = 0;
        return m_oSkillAction.GetSkillID(nSkillIdx, ref skill) && m_oSkillAction.CanUseSkill(skill);
    }

    public TreeStatus UseSkill(int nSkillIdx)
    {
        uint skill = 0;
        return m_oSkillAction.GetSkillID(nSkillIdx, ref skill) ? m_oSkillAction.UseSkill(skill) : TreeStatus.Failure;
    }

    public EnSkillResult GetSkillResult() => m_oSkillAction.GetSkillResult();

    public bool IsReachCallMonsterLimit(int nSkillIdx, bool bOpen, int nLimitNum)
    {
        uint skill = 0;
        return m_oSkillAction.GetSkillID(nSkillIdx, ref skill) && m_oSkillAction.IsReachCallMonsterLimit(skill, bOpen, nLimitNum);
    }

    public bool CheckTargetClass(EntityClass enEntityClass) => CAIActionMisc.CheckTargetClass(Target, enEntityClass);
    public int GetTargetDistance() => CAIActionMisc.GetEntityDistance(m_oMaster, Target);

    // ---- buffs ----

    public bool AddBuff(bool bTargetFlag, uint uiBuffID, uint uiBuffLv) =>
        CAIActionMisc.AddBuff(bTargetFlag ? Target : m_oMaster, uiBuffID, uiBuffLv, m_oMaster?.GetSID() ?? 0);

    public bool RemoveBuff(bool bTargetFlag, uint uiBuffID, uint uiBuffLv, EnBuffParamFlag enParamFlag) =>
        CAIActionMisc.RemoveBuff(bTargetFlag ? Target : m_oMaster, uiBuffID, uiBuffLv, enParamFlag);

    public bool IsBuffExist(uint uiBuffID, uint uiBuffLv, bool bTargetFlag, EnBuffParamFlag enParamFlag) =>
        CAIActionMisc.IsBuffExist(bTargetFlag ? Target : m_oMaster, uiBuffID, uiBuffLv);

    // ---- the entity and its battle ----

    public int GetNumProp(ENTITYPROP enPropID) => m_oMaster?.GetPropValue((int)enPropID) ?? 0;

    public bool SetNumProp(ENTITYPROP enPropID, int nValue)
    {
        m_oMaster?.SetPropValue((int)enPropID, nValue);
        return m_oMaster is not null;
    }

    /// <param name="bType">Of the target in place of the entity itself.</param>
    /// <returns>-1 if there is none.</returns>
    public int GetPercentHP(bool bType)
    {
        if ((bType ? Target : m_oMaster) is not { } entity) return -1;
        int most = entity.GetPropValue((int)ENTITYPROP.prop_max_hp);
        return most == 0 ? 0 : (int)(entity.GetPropValue((int)ENTITYPROP.prop_hp) * 100L / most);
    }

    public int GetAroundEntityCount(int nRadius, bool bFriendFlag) =>
        CAIActionMisc.GetAroundEntityCount(m_oMaster, nRadius, bFriendFlag);

    public uint GetCurFrameNo() => Field?.GetCurFrameNo() ?? 0;

    /// <summary>0 to 1.</summary>
    public float GetRandom() => (Field?.GetRandom()?.GetRandNum(0, 10000) ?? 0) / 10000f;

    /// <param name="nEntityType">Bits: 1 buildings and bases, 2 buildings; 0 is like 1.</param>
    public void MoveToEnemyBase(int nEntityType) => CAIActionMisc.MoveToEnemyBase(m_oMaster, false, nEntityType);

    public void PopoTalk(uint uiPopoID)
    {
        if (m_oMaster is not null) CAIActionMisc.PopoTalk(m_oMaster, uiPopoID);
    }

    /// <param name="uiMurderSid">Whose monsters they are; 0 for the entity's own.</param>
    public void CallMonster(uint uiMonsterID, int nNum, uint uiMurderSid, int nMaxDist, int nMinDist, bool bDynamicMonster, int nLevel)
    {
        if (m_oMaster is not null)
            CAIActionMisc.CallMonster(m_oMaster, uiMonsterID, nNum, uiMurderSid, nMaxDist, nMinDist, bDynamicMonster, nLevel);
    }

    public void UpdateCounter(EnCounterType enCounterType, int nAddValue) => Field?.GetAIService()?.UpdateCounter(enCounterType, nAddValue);

    // ---- what the tree remembers ----

    public int GetCustomParam(string szParam) => m_dictParam.GetValueOrDefault(szParam);

    public void SetCustomParam(string szParam, int nValue, bool bAddFlag)
    {
        m_dictParam[szParam] = bAddFlag ? GetCustomParam(szParam) + nValue : nValue;
        if (m_dictParamHandler.TryGetValue(szParam, out CustomParamHandleDelegate? handler)) handler(szParam, nValue);
    }
}
