/*
 * Eases its object towards a player in fixed steps, keeping the offset measured once on creation;
 * without a living player it stays put.
 */
namespace TraxenEnter;

/// <summary>Follows someone at the distance that it began with.</summary>
public class CameraMovement : Component
{
    public SceneObject? player;
    public float smooth = 1.5f;
    [Runtime] public Vector3 relCameraPos;

    protected override void OnCreated()
    {
        if (player == null) player = SceneObject.FindWithTag("Player");
        if (player is { Alive: true } leader) relCameraPos = Transform.Position - leader.Transform.Position;
    }

    protected override void OnFixedUpdate()
    {
        if (player is not { Alive: true } leader) return;
        Vector3 goal = leader.Transform.Position + relCameraPos;
        // Covers a share of the remaining gap: with smooth 1.5 and a step of 0.02 that is 3
        // percent. The clamp keeps a large smooth from overshooting.
        Transform.Position = Vector3.Lerp(Transform.Position, goal, Math.Clamp(smooth * Clock.FixedStep, 0, 1));
    }
}
