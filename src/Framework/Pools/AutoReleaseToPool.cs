namespace Ostra.Base;

/// <summary>Gives its object back to the object pool some seconds after it appeared, unless somebody does so before.</summary>
public class AutoReleaseToPool : Component
{
    public float m_Delay;

    bool m_isInDelayRelease;

    protected override void OnEnabled()
    {
        if (m_isInDelayRelease) return;
        m_isInDelayRelease = true;
        CallLater(nameof(AutoRelease), m_Delay);
    }

    protected override void OnDisabled()
    {
        m_isInDelayRelease = false;
        CancelCalls(nameof(AutoRelease));
    }

    public void AutoRelease()
    {
        m_isInDelayRelease = false;
        GameObjectPool.Release(SceneObject);
    }
}
