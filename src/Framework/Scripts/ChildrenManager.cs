namespace Ostra.Script;

/// <summary>Shows children page by page, and hides their panel while there is only one.</summary>
public class ChildrenManager : Component
{
    /// <summary>The panel.</summary>
    public Transform? parentTrans;
    public bool autoHide;
    public int PageItemCount = 9;
    [Runtime] public List<Transform> m_ChildrenList = [];

    protected override void OnCreated() => Hide();

    public void Add(SceneObject child)
    {
        child.Transform.SetParent(Transform, false);
        m_ChildrenList.Add(child.Transform);
        Show();
    }

    /// <summary>Leaves it where it is in the world, without a parent.</summary>
    public void Remove(SceneObject child)
    {
        child.Transform.SetParent(null);
        m_ChildrenList.Remove(child.Transform);
        Hide();
    }

    /// <summary>Forgets the children, which stay what and where they are.</summary>
    public void Clear()
    {
        m_ChildrenList.Clear();
        Hide();
    }

    /// <summary>Shows the panel if that hides itself and has a reason to be seen.</summary>
    public void Show()
    {
        if (parentTrans && autoHide && m_ChildrenList.Count > 1) parentTrans.SceneObject.Active = true;
    }

    public void Hide()
    {
        if (parentTrans && autoHide && m_ChildrenList.Count <= 1) parentTrans.SceneObject.Active = false;
    }

    /// <param name="page">From 1 on.</param>
    public void ShowPage(int page)
    {
        for (int i = 0; i < m_ChildrenList.Count; i++) m_ChildrenList[i].SceneObject.Active = page == i / PageItemCount + 1;
    }
}
