/*
 * Turns its object towards the target's present position in each update; while there is no target,
 * the rotation stays untouched.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

public class LookAtBehaviour : Component
{
    [Authored] Transform? m_target;

    public void SetLookTarget(SceneObject target) => SetLookTarget(target.Transform);
    public void SetLookTarget(Transform target) => m_target = target;

    protected override void OnUpdate()
    {
        if (m_target) Transform.LookAt(m_target!.Position);
    }
}
