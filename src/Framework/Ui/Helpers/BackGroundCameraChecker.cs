/*
 * After a scene has loaded, compares in each update whether an active main camera exists and
 * switches the solid camera to the opposite. The load handler removes itself after its first call,
 * as does destruction.
 */
namespace Ostra.UI;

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
        // Sets only the flag, so the first check switches the camera off if a main one is active
        // and otherwise writes nothing.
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
        // Looked up again only once the kept camera is gone; one that is merely inactive is kept
        // and counts as missing.
        if (!m_MainCamera) m_MainCamera = Camera.Main;
        bool needed = m_MainCamera is not { Alive: true, SceneObject.ActiveInHierarchy: true };
        if (needed == m_SolidCameraAcitve) return;
        m_SolidCameraAcitve = needed;
        if (m_SolidCamera) m_SolidCamera.SceneObject.Active = needed;
    }
}
