namespace Ostra.UI;

/// <summary>
/// Tells when more children of its object are active than a number says, and when that is over.
/// </summary>
public class ChildCountChecker : Component
{
    public class HasExtraChild : SceneEvent<bool>;

    public HasExtraChild m_OnHasExtraChild = new();
    /// <summary>How many there were at the last change.</summary>
    [Runtime] public int m_PreChildCount;
    public int m_ChildCheckCount = 1;

    protected override void OnStart() => m_PreChildCount = Transform.ChildCount;

    protected override void OnLateUpdate()
    {
        int count = GetActiveChildCount();
        bool extra = count > m_ChildCheckCount;
        if (extra == m_PreChildCount > m_ChildCheckCount) return;
        m_PreChildCount = count;
        m_OnHasExtraChild.Invoke(extra);
    }

    /// <summary>Counts no further than needed.</summary>
    public int GetActiveChildCount()
    {
        int count = 0;
        foreach (Transform child in Transform.Children)
            if (child.SceneObject.Active && ++count > m_ChildCheckCount) break;
        return count;
    }
}
