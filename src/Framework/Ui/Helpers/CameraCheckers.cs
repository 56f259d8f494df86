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

/// <summary>Switches a camera on while a <see cref="ChildCountChecker"/> says that there is something for it.</summary>
public class CanvasWithMeshChecker : Component
{
    public SceneObject? uiCamera;

    public void OnHasExtraChild(bool hasChild)
    {
        if (uiCamera) uiCamera.Active = hasChild;
    }
}

/// <summary>From the first change of scenes on, shows a plain background while no main camera does.</summary>
public class BackGroundCameraChecker : Component
{
    public Camera? m_SolidCamera;
    [Runtime] public bool m_SolidCameraAcitve;
    [Runtime] public Camera? m_MainCamera;
    [Runtime] public bool m_bStart;
    [Runtime] public Action<Scene>? m_activeChanged;

    protected override void OnStart()
    {
        m_SolidCameraAcitve = true;
        if (m_activeChanged == null) World.Current.Scenes.Loaded += m_activeChanged = Begin;
    }

    void Begin(Scene _)
    {
        m_bStart = true;
        Forget();
    }

    void Forget()
    {
        World.Current.Scenes.Loaded -= m_activeChanged;
        m_activeChanged = null;
    }

    protected override void OnDestroyed() => Forget();

    protected override void OnUpdate()
    {
        if (!m_bStart) return;
        if (!m_MainCamera) m_MainCamera = Camera.Main;
        bool needed = m_MainCamera is not { Alive: true, SceneObject.ActiveInHierarchy: true };
        if (needed == m_SolidCameraAcitve) return;
        m_SolidCameraAcitve = needed;
        if (m_SolidCamera) m_SolidCamera.SceneObject.Active = needed;
    }
}
