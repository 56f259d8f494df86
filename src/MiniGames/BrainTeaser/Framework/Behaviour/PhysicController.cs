namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Lets everything that is switched on below it fall and collide, or not.</summary>
public class PhysicController : Component
{
    public void EnablePhysics() => SetPhysics(true);
    public void DisablePhysics() => SetPhysics(false);

    void SetPhysics(bool on)
    {
        foreach (Body3D body in GetAllInChildren<Body3D>()) body.GravityScale = on ? 1 : 0;
        foreach (MeshCollider3D collider in GetAllInChildren<MeshCollider3D>()) collider.Enabled = on;
    }
}
