namespace VelkorEnter;

/// <summary>Lets a figure fall, and stand up again.</summary>
public class RagdollProxy : Component
{
    [Runtime] public List<Body3D> rigList = [];

    protected override void OnCreated() => rigList = [.. GetAllInChildren<Body3D>(includeInactive: true)];

    /// <summary>Who goes limp in full ride flies on.</summary>
    public void Throw(Vector3 velocity)
    {
        foreach (Body3D body in rigList)
            if (body.Alive) body.Velocity = velocity;
    }

    /// <param name="value">Led by its animations.</param>
    public void SetRig(bool value)
    {
        foreach (Body3D body in rigList)
        {
            if (!body.Alive) continue;
            foreach (Collider3D part in body.SceneObject.GetAll<Collider3D>()) part.Enabled = !value;
            if (body.Get<DrivenJoint3D>() is { Alive: true } joint) joint.Collide = !value;
            body.Kind = value ? BodyKind.Kinematic : BodyKind.Dynamic;
        }
    }
}
