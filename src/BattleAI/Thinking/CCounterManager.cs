/*
 * Groups entities by camp and fires Event_CounterUpdate into their trees when a group grows or
 * shrinks. A tree joins or leaves through its AI part, which reaches CCounterManager by way of the
 * AI service. The manager finds or makes the CEntityCounter whose condition fits, and that counter
 * sets a timer whose OnTimer does the telling. Create has to run first, as it fills the array with
 * lists.
 */
using BattleInterface;

namespace AIService;

/// <summary>Counts, for each camp, the entities whose trees asked for it, and tells all of them when their number changes.</summary>
public class CCounterManager : ICounterManager
{
    readonly List<CCounterBase>[] m_arrCounter = new List<CCounterBase>[(int)EnCounterType.Max];
    IBattleField m_oBattleField = null!;

    public bool Create(IBattleField oBattleField)
    {
        m_oBattleField = oBattleField;
        __InitCounter(oBattleField);
        return true;
    }

    void __InitCounter(IBattleField oBattleField)
    {
        for (int i = 0; i < m_arrCounter.Length; i++) m_arrCounter[i] = [];
    }

    CCounterBase? __NewCounter(EnCounterType enCounterType) =>
        enCounterType == EnCounterType.MonsterID4 ? new CEntityCounter(m_oBattleField) : null;

    public virtual bool AddCounterObserver(EnCounterType enCounterType, IEntity oEntity)
    {
        if (enCounterType != EnCounterType.MonsterID4) return false;
        List<CCounterBase> counters = m_arrCounter[(int)enCounterType];
        // Entities of camps 1, 1 and 2 end up in two counters. A new one has no condition yet and
        // would match anybody, but AddObserver below gives it one at once.
        CCounterBase? counter = counters.Find(c => c.CheckCondition(oEntity));
        if (counter is null)
        {
            counter = __NewCounter(enCounterType);
            if (counter is null)
            {
                m_oBattleField.Log(2,
                    $"CCounterManager.AddCounterObserver: __NewCounter return null!  enCounterType={enCounterType}", 0);
                return false;
            }
            counters.Add(counter);
        }
        counter.AddObserver(oEntity);
        return true;
    }

    public virtual void RemoveCounterObserver(IEntity oEntity)
    {
        // The entity's counter isn't known here, so each is asked; one that doesn't hold the
        // entity ignores the call.
        for (int i = (int)EnCounterType.MonsterID4; i < m_arrCounter.Length; i++)
            foreach (CCounterBase counter in m_arrCounter[i]) counter.RemoveObserver(oEntity);
    }

    public virtual void UpdateCounter(EnCounterType enCounterType, int nValue)
    {
        if (enCounterType != EnCounterType.MonsterID4) return;
        foreach (CCounterBase counter in m_arrCounter[(int)enCounterType]) counter.UpdateCount(nValue);
    }
}

public class CCounterBase(IBattleField oBattleField) : ITimerHandler_
{
    protected IBattleField m_oBattleField = oBattleField;
    /// <summary>What an entity has to meet to be counted here.</summary>
    protected List<ICounterCondition> m_lsCondition = [];

    public virtual void UpdateCount(int nValue) { }
    public virtual void AddObserver(IEntity oEntity) { }
    public virtual void RemoveObserver(IEntity oEntity) { }
    public virtual void OnTimer(TimerInfo_ ti) { }
    public virtual int GetCount() => 0;

    public bool CheckCondition(IEntity oEntity)
    {
        // An empty list of conditions accepts every entity.
        foreach (ICounterCondition condition in m_lsCondition)
            if (!condition.CheckCondition(oEntity)) return false;
        return true;
    }
}

/// <summary>The first entity that joins says whose camp is counted.</summary>
public class CEntityCounter(IBattleField oBattleField) : CCounterBase(oBattleField)
{
    readonly List<uint> m_lsEntitySid = [];

    public override int GetCount() => m_lsEntitySid.Count;

    public override void AddObserver(IEntity oEntity)
    {
        if (m_lsEntitySid.Contains(oEntity.GetSID())) return;
        m_lsEntitySid.Add(oEntity.GetSID());
        if (m_lsCondition.Count == 0)
        {
            CCounterConditionCamp camp = new();
            camp.SetParam(0, CCounterConditionCamp.CampOf(oEntity));
            m_lsCondition.Add(camp);
        }
        // Joining happens while the entity's own tree runs, so the event is left to OnTimer
        // instead of being fired into the middle of that run.
        m_oBattleField.GetTimerManager().AddTimer(this, 0, 1, 1, "AddObserver");
    }

    public override void RemoveObserver(IEntity oEntity)
    {
        // The camp condition stays even when the last entity leaves, so the counter serves the
        // same camp again.
        if (m_lsEntitySid.Remove(oEntity.GetSID())) m_oBattleField.GetTimerManager().AddTimer(this, 0, 1, 1, "RemoveObserver");
    }

    /// <summary>Tells the number to all who are counted. Trees may join or leave meanwhile.</summary>
    public override void OnTimer(TimerInfo_ ti)
    {
        // Removed before the events go out, so that a timer set by a tree that joins or leaves
        // during the loop survives.
        m_oBattleField.GetTimerManager().RemoveTimer(this);
        // An index is used because a foreach would throw once a tree changes the list. If one
        // leaves and the next moves into its place, that one may be passed over, but the leaving
        // has set a new timer. Part 1 is the AI part, as in CAIPart.GetID.
        for (int i = 0; i < m_lsEntitySid.Count; i++)
            if (CAIActionMisc.GetEntity(m_oBattleField, m_lsEntitySid[i])?.GetPart(1) is IAIPart part)
                part.FireAIEvent("Event_CounterUpdate", GetCount());
    }
}

public interface ICounterCondition
{
    void SetParam(int nIndex, int nVal);
    bool CheckCondition(IEntity oEntity);
}

public class CCounterConditionCamp : ICounterCondition
{
    int m_nCampID;

    /// <summary>0 for an entity that nobody created.</summary>
    internal static int CampOf(IEntity entity) => (int)(entity.GetCreateEntityContext()?.CampID ?? 0);

    public void SetParam(int nIndex, int nVal) => m_nCampID = nVal;
    /// <summary>
    /// Entities without a creation context count as camp 0 and so match each other.
    /// </summary>
    public bool CheckCondition(IEntity oEntity) => CampOf(oEntity) == m_nCampID;
}
