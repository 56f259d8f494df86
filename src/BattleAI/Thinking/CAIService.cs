using BattleInterface;

namespace AIService;

/// <summary>
/// The AI of a battle. Its host calls Create once, CreateAIPart and the part's own Create for each entity that thinks, OnUpdate in each
/// logic frame before that of the parts, and Close at the end.
/// </summary>
public class CAIService(IBattleField oBattleField) : IAIService
{
    readonly IBattleField m_oBattleField = oBattleField;
    readonly CBehaviorTreeManager m_oBehaviorTreeMgr = new();
    readonly CCounterManager m_oCounterMgr = new();

    public virtual void AddCounterObserver(EnCounterType enCounterType, IEntity oEntity) =>
        m_oCounterMgr.AddCounterObserver(enCounterType, oEntity);

    public virtual void RemoveCounterObserver(IEntity oEntity) => m_oCounterMgr.RemoveCounterObserver(oEntity);
    public virtual void UpdateCounter(EnCounterType enCounterType, int nValue) => m_oCounterMgr.UpdateCounter(enCounterType, nValue);

    public virtual IAIPart CreateAIPart(IEntity oEntity) => new CAIPart(m_oBehaviorTreeMgr.CreateAgent(oEntity));

    public virtual bool Create() => m_oBehaviorTreeMgr.Create(m_oBattleField) && m_oCounterMgr.Create(m_oBattleField);

    public virtual void Close() => m_oBehaviorTreeMgr.Close();

    public virtual void OnUpdate()
    {
        m_oBattleField.GetBattleMap().InvalidateKdTree();
        m_oBehaviorTreeMgr.OnUpdate(false);
    }
}
