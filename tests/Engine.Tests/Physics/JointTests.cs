namespace Engine.Tests;

public sealed class JointTests
{
    sealed class Listener : Component, IJointBreak
    {
        public int Breaks;
        public void OnJointBreak(FixedJoint3D joint) => Breaks++;
    }

    static Body3D Box(string name, Vector3 place, Vector3 size, float mass, Transform? parent = null, BodyKind kind = BodyKind.Dynamic)
    {
        SceneObject o = new(name, parent);
        o.Transform.Position = place;
        o.Add<BoxCollider3D>().Size = size;
        Body3D body = o.Add<Body3D>();
        (body.Mass, body.Kind, body.AngularDamping, body.CanSleep) = (mass, kind, 0, false);
        return body;
    }

    /// <summary>10 kg held out by 1.5 from the joint: 98.1 of force, 147.2 of torque.</summary>
    [Theory]
    [InlineData(90, float.PositiveInfinity, 0, 1)]
    [InlineData(float.PositiveInfinity, 140, 0, 1)]
    [InlineData(105, 155, 0, 0)]
    [InlineData(850, float.PositiveInfinity, 0.5f, 0)]
    [InlineData(850, float.PositiveInfinity, 15, 1)]
    [InlineData(0, float.PositiveInfinity, 0, 1)]
    public void A_fixed_joint_holds_until_it_bears_more_than_its_limits(float force, float torque, float hit, int breaks)
    {
        using Room room = new(flat: false);
        Body3D wall = Box("wall", default, Vector3.One, 1, kind: BodyKind.Kinematic), load = Box("load", new(2, 0, 0), Vector3.One, 10);
        FixedJoint3D joint = load.SceneObject.Add<FixedJoint3D>();
        (joint.Connected, joint.Anchor) = (wall, new(-1.5f, 0, 0));
        Listener listener = load.SceneObject.Add<Listener>();
        room.Run(100);
        Assert.InRange(load.Transform.Position.Y, -0.02f, 0.01f);
        (joint.BreakForce, joint.BreakTorque) = (force, torque);
        if (hit > 0) Box("hammer", new(2, 1.02f, 0), Vector3.One, 10).Velocity = new(0, -hit, 0);
        room.Run(100);
        Assert.Equal(breaks, listener.Breaks);
        Assert.Equal(breaks == 0, joint.Alive);
        Assert.Equal(breaks == 0, load.Transform.Position.Y > -1);
    }
}
