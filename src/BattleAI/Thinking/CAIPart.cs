/*
 * Ties one entity to its behaviour tree: loads the tree, ticks it and turns battle events into
 * tree events. CAIService makes the part with a fresh CEntityController; Create then binds the
 * entity and loads the tree that OnUpdate ticks. The tree asks for events by setting custom
 * parameters, whose handlers here subscribe the part, and OnExecute fires what arrives into the
 * tree. Restore and Destroy both unsubscribe through Stop, but Destroy also drops the controller,
 * so a later Create fails.
 */
using BattleCommon;
using BattleInterface;

namespace AIService;

/// <summary>The AI of one entity: runs its tree, and tells it what happens in the battle.</summary>
public class CAIPart(CEntityController? oEntityController) : IAIPart, IEventExecuteSink
{
    CEntityController? m_oEntityController = oEntityController;
    IEntity? m_oMaster;
    bool m_bRunAIFlag; // a tree is loaded
    readonly Dictionary<uint, int> m_dictTargetPriority = [];
    int m_nWaitUpdateFrameNo = 1;
    uint m_u32CreateFrameNo;
    CCallMonsterLimit? m_oCallMonsterLimit;

    /// <summary>What the entity is about, by the name that its tree has for it; none while it doesn't think.</summary>
    public string? Doing => m_oEntityController?.Doing;

    public virtual void FireAIEvent(string strEventName, int nParam1) => m_oEntityController?.FireEvent(strEventName, nParam1);

    // ---- targets that are hard to reach ----

    public virtual void SetTargetPriority(uint uiTargetSid, int nValue) => m_dictTargetPriority[uiTargetSid] = nValue;
    /// <summary>
    /// An unrecorded target gives int.MaxValue, which a record could hold too;
    /// IsPriorityRecordExist tells the two apart.
    /// </summary>
    public virtual int GetTargetPriority(uint uiTargetSid) => m_dictTargetPriority.GetValueOrDefault(uiTargetSid, int.MaxValue);
    public virtual void RemoveTargetPriority(uint uiTargetSid) => m_dictTargetPriority.Remove(uiTargetSid);
    public virtual int GetPriorityDictCount() => m_dictTargetPriority.Count;
    public virtual bool IsPriorityRecordExist(uint uiEntitySid) => m_dictTargetPriority.ContainsKey(uiEntitySid);

    public virtual int GetCallMonsterNum(uint uiCallOwnerSid) => m_oCallMonsterLimit?.GetCallMonsterNum(uiCallOwnerSid) ?? 0;

    // ---- from its creation to its end ----

    /// <summary>The part's place among those of an entity.</summary>
    public virtual int GetID() => 1;

    /// <summary>False, with the reason in the battle's log, if the entity can't think. One without a tree needn't.</summary>
    public virtual bool Create(IEntity pMaster)
    {
        int battle = (int)pMaster.GetBattleField().GetFieldID();
        Profiler.Instance.Start("CAIPart.Create", 0, battle);
        // Begin returns early in several places; measuring around the call lets one End close them
        // all.
        bool created = Begin(pMaster, battle);
        Profiler.Instance.End("CAIPart.Create", 0, battle);
        return created;
    }

    bool Begin(IEntity pMaster, int battle)
    {
        // Set before the first check, as Fail logs through m_oMaster and would stay silent without
        // it.
        m_oMaster = pMaster;
        IBattleField field = pMaster.GetBattleField();
        string who = $"{pMaster.GetSID()}  id={pMaster.GetPropValue((int)ENTITYPROP.prop_id)}";
        if (m_oEntityController is not { } agent) return Fail($"CAIPart.Create: m_oEntityController == null  sid={who}");
        m_oCallMonsterLimit = new(field);
        if (pMaster.GetMonsterScheme() is not { } row) return Fail($"CAIPart.Create: oMonsterCfg == null  sid={who}");

        m_u32CreateFrameNo = field.GetCurFrameNo();
        int frame = (int)field.GetTimePerFrame();
        // The time to be born in whole frames, at least 1: prop_born 1000 at 66 per frame gives
        // 15, while 50 gives 0 and becomes 1. A frame time of 0 also ends as 1 instead of a
        // division by zero.
        m_nWaitUpdateFrameNo = Math.Max(1, frame == 0 ? 0 : pMaster.GetPropValue((int)ENTITYPROP.prop_born) / frame);
        // Returns before m_bRunAIFlag is set, so OnUpdate has nothing to tick.
        if (row.btreeName.Length == 0) return true;

        Profiler.Instance.Start("CAIPart.Create", 1, battle);
        // Has to come before LoadTree: the MeasuredTask made there reads the battle's ID through
        // the master that the controller gets here.
        agent.Create(pMaster, row.skill);
        Profiler.Instance.End("CAIPart.Create", 1, battle);
        Profiler.Instance.Start("CAIPart.Create", 2, battle);
        bool loaded = agent.LoadTree(row.btreeName);
        Profiler.Instance.End("CAIPart.Create", 2, battle);
        if (!loaded) return Fail($"CAIPart.Create: Load tree '{row.btreeName}' FAIL!  sid={who}");

        Profiler.Instance.Start("CAIPart.Create", 3, battle);
        m_bRunAIFlag = true;
        // When the tree calls SetCustomParam with one of these names, the handler gets the value
        // passed in, even if it was added to an older one. 1 subscribes or joins, any other value
        // ends that. Each Create adds them again because the controller's Restore clears them.
        agent.AddCustomParamHandler("SubscribeEvent_Die", CustomParamHandler_SubscribeDieEvent);
        agent.AddCustomParamHandler("SubscribeEvent_MasterDie", CustomParamHandler_SubscribeMasterDieEvent);
        agent.AddCustomParamHandler("SubscribeEvent_Hurt", CustomParamHandler_SubscribeHurtEvent);
        agent.AddCustomParamHandler("GlobalCounter", CustomParamHandler_RegisterCounter);
        Profiler.Instance.End("CAIPart.Create", 3, battle);
        return true;

        bool Fail(string text)
        {
            __Log(2, text);
            return false;
        }
    }

    /// <summary>A tick of the tree, once the entity's time to be born has passed and as long as it lives.</summary>
    public virtual void OnUpdate()
    {
        if (!m_bRunAIFlag || m_oEntityController is null || m_oMaster is null) return;
        // Created in frame 100 with a wait of 15, the entity first thinks in frame 115. As Create
        // sets a wait of at least 1, the tree can't run in the frame of its creation.
        if (m_oMaster.GetBattleField().GetCurFrameNo() - m_u32CreateFrameNo < m_nWaitUpdateFrameNo) return;
        if (m_oMaster.GetEntityState() == EnEntityState.ALIVE) m_oEntityController.Tick();
    }

    public virtual void Destroy()
    {
        int battle = (int)(m_oMaster?.GetBattleField().GetFieldID() ?? 0);
        Profiler.Instance.Start("CAIPart.Destroy", 0, battle);
        m_oEntityController?.Destroy();
        m_oEntityController = null;
        Stop();
        Profiler.Instance.End("CAIPart.Destroy", 0, battle);
    }

    /// <summary>Stops thinking until the next Create.</summary>
    public virtual void Restore()
    {
        m_oEntityController?.Restore();
        Stop();
    }

    /// <summary>
    /// m_oMaster is kept, since the unsubscribing below needs its sid, its dispatcher and its AI
    /// service. Without a master those calls do nothing.
    /// </summary>
    void Stop()
    {
        m_bRunAIFlag = false;
        m_nWaitUpdateFrameNo = 0;
        m_u32CreateFrameNo = 0;
        m_dictTargetPriority.Clear();
        // Nothing records what the tree subscribed to, so all four handlers are called with a
        // value other than 1, which ends whatever there was.
        CustomParamHandler_SubscribeDieEvent("", 0);
        CustomParamHandler_SubscribeMasterDieEvent("", 0);
        CustomParamHandler_SubscribeHurtEvent("", 0);
        CustomParamHandler_RegisterCounter("", 2);
    }

    public virtual void ForceSwitchTarget(IEntity oTarget) => m_oEntityController?.ForceSwitchTarget(oTarget);

    public virtual void AddCallMonster(uint uiCallOwnerSid, uint uiMonsterSid, int nNum) =>
        m_oCallMonsterLimit?.AddCallMonster(uiCallOwnerSid, uiMonsterSid, nNum);

    // ---- what the tree hears of the battle ----

    public virtual void OnExecute(EnEventSourceType enSrcType, uint uiSrcSid, IBattleField oBattleField, EventContext? oEventContext)
    {
        if (oEventContext is null || m_oEntityController is null) return;
        if (oEventContext.EventType == BattleEventType.Damage) m_oEntityController.FireEvent("Event_Hurt");
        else if (oEventContext.EventType == BattleEventType.EntityDie)
        {
            // Both deaths arrive as EntityDie, and the source's sid tells them apart. The caller's
            // death passes on the caller's own sid, the other one that of the murderer.
            if (uiSrcSid == Caller) m_oEntityController.FireEvent("Event_MasterDie", (int)uiSrcSid);
            else m_oEntityController.FireEvent("Event_Die", (int)((EntityDieEventContext)oEventContext).MurdererSid);
        }
    }

    /// <summary>Who called the entity into the battle, or 0.</summary>
    uint Caller => (uint)(m_oMaster?.GetPropValue((int)ENTITYPROP.prop_callsid) ?? 0);

    void CustomParamHandler_SubscribeDieEvent(string strParam, int nValue) => __SubscribeEvent((int)BattleEventType.EntityDie,
        EnEventSourceType.ENTITY, m_oMaster?.GetSID() ?? 0, nValue == 1);

    void CustomParamHandler_SubscribeHurtEvent(string strParam, int nValue) => __SubscribeEvent((int)BattleEventType.Damage,
        EnEventSourceType.ENTITY, m_oMaster?.GetSID() ?? 0, nValue == 1);

    /// <summary>
    /// Caller is read from prop_callsid anew here and in OnExecute, so subscribing, unsubscribing
    /// and recognising the death agree as long as that property keeps its value.
    /// </summary>
    void CustomParamHandler_SubscribeMasterDieEvent(string strParam, int nValue) => __SubscribeEvent((int)BattleEventType.EntityDie,
        EnEventSourceType.ENTITY, Caller, nValue == 1);

    void CustomParamHandler_RegisterCounter(string strParam, int nValue)
    {
        if (m_oMaster?.GetBattleField().GetAIService() is not { } service) return;
        if (nValue == 1) service.AddCounterObserver(EnCounterType.MonsterID4, m_oMaster);
        else service.RemoveCounterObserver(m_oMaster);
    }

    void __SubscribeEvent(int nEventType, EnEventSourceType enSourceType, uint uiSid, bool bSubscribeFlag)
    {
        if (uiSid == DGlobalGame.INVALID_UID || m_oMaster?.GetBattleField().GetEventDispatcher() is not { } events) return;
        if (bSubscribeFlag) events.Subscribe(this, nEventType, enSourceType, uiSid);
        else events.UnSubscribe(this, nEventType, enSourceType, uiSid);
    }

    void __Log(int nLevel, string strContent) => m_oMaster?.GetBattleField().Log(nLevel, strContent, 0);
}
