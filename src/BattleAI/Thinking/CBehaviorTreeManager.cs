using BattleInterface;
using BattleTrees;

namespace AIService;

/// <summary>Holds the trees of a battle. Their time is that of its frames: a battle takes the same course at any speed.</summary>
public class CBehaviorTreeManager
{
    IBattleField m_oBattleField = null!;
    Workspace m_oWorkspace = null!;

    public bool Create(IBattleField oBattleField)
    {
        m_oBattleField = oBattleField;
        m_oWorkspace = new(CEntityController.Words, oBattleField.GetFileManager()) { FilePath = "Data/AI", MetaFile = "BattleAI.meta" };
        SetTime();
        return true;
    }

    void SetTime() => m_oWorkspace.IntTime = (long)m_oBattleField.GetCurFrameNo() * m_oBattleField.GetTimePerFrame();

    public CEntityController CreateAgent(IEntity oEntity)
    {
        Workspace.Current = m_oWorkspace;
        return new();
    }

    /// <param name="bUpdateTreeFlag">Ticks all trees, for hosts that don't update the entities' AI parts.</param>
    public void OnUpdate(bool bUpdateTreeFlag)
    {
        Workspace.Current = m_oWorkspace;
        SetTime();
        m_oWorkspace.FrameCounter++;
        if (bUpdateTreeFlag) m_oWorkspace.UpdateAgents();
    }

    public void Close() => m_oWorkspace.CleanUp();
}
