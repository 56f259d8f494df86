/*
 * Checks the joints between bodies: when fixed ones break, how driven ones hold, swing and
 * collide, and how whole figures take blows, fall and get up. Each test sets up a Room of its own,
 * lets the bodies settle for some steps, changes something and looks at positions, velocities or
 * the count of breaks. Box makes the single bodies, while Boxer and Trooper supply figures. A step
 * is 0.02 seconds, so 50 of them make a second.
 */
namespace Engine.Tests;

public sealed class JointTests
{
    sealed class Listener : Component, IJointBreak
    {
        public int Breaks;
        public void OnJointBreak(FixedJoint3D joint) => Breaks++;
    }

    /// <summary>
    /// Neither sleep nor angular damping may take away motion or load that a test wants to measure.
    /// </summary>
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
        // The anchor is 1.5 to the left of the load's centre, at x 0.5 on the wall's face. The
        // weight then bears down with 98.1 and turns with 147.2, so limits of 90 or 140 give way,
        // and 105 with 155 hold.
        Body3D wall = Box("wall", default, Vector3.One, 1, kind: BodyKind.Kinematic), load = Box("load", new(2, 0, 0), Vector3.One, 10);
        FixedJoint3D joint = load.SceneObject.Add<FixedJoint3D>();
        (joint.Connected, joint.Anchor) = (wall, new(-1.5f, 0, 0));
        Listener listener = load.SceneObject.Add<Listener>();
        // Settles before the limits are set, so that they are tried against the resting load and
        // not the first jolt.
        room.Run(100);
        Assert.InRange(load.Transform.Position.Y, -0.02f, 0.01f);
        (joint.BreakForce, joint.BreakTorque) = (force, torque);
        // Starts 0.02 above the load. Stopping 10 kg within a step of 0.02 takes about 250 at
        // speed 0.5, below the limit of 850, but about 7500 at speed 15.
        if (hit > 0) Box("hammer", new(2, 1.02f, 0), Vector3.One, 10).Velocity = new(0, -hit, 0);
        room.Run(100);
        Assert.Equal(breaks, listener.Breaks);
        Assert.Equal(breaks == 0, joint.Alive);
        Assert.Equal(breaks == 0, load.Transform.Position.Y > -1);
    }

    /// <summary>Two of a hand's weight break off a weapon only if it is struck itself.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void A_blow_loads_the_joints_that_pass_it_on(bool onWeapon, int breaks)
    {
        using Room room = new(flat: false);
        room.AddFloor();
        Boxer boxer = new(default);
        room.Run(50);
        // The weapon is made where the hand already is, so the joint starts without being pulled
        // apart.
        Body3D hand = boxer.Parts[Boxer.RightHand], weapon = Box("weapon", hand.Transform.Position, new(0.1f, 0.1f, 0.8f), 0.3f);
        FixedJoint3D joint = weapon.SceneObject.Add<FixedJoint3D>();
        (joint.Connected, joint.BreakForce, joint.BreakTorque) = (hand, 850, 850);
        Listener listener = weapon.SceneObject.Add<Listener>();
        room.Run(50);
        Assert.Equal(0, listener.Breaks);
        (onWeapon ? weapon : hand).AddImpulse(new(0, 0, 80));
        // An impulse of 80 within one step is a force of 4000. Striking the weapon sends nearly
        // all of it through the joint into the arm; striking the hand asks the joint only to take
        // 0.3 of mass along.
        room.Run(5);
        Assert.Equal(breaks, listener.Breaks);
    }

    [Theory]
    [InlineData(Boxer.RightHand, 80, false)]
    [InlineData(Boxer.RightHand, 800, false)]
    [InlineData(Boxer.RightHand, 800, true)]
    [InlineData(Boxer.Head, 800, false)]
    [InlineData(Boxer.Head, 150, true)]
    [InlineData(Boxer.Foot, 800, true)]
    public void A_figure_shares_the_blow_that_one_limb_takes(int part, float blow, bool lying)
    {
        // Four directions a quarter turn apart, as the figure isn't the same from all sides. The
        // first two get the blow as an impulse and the others as a force over one step, which must
        // come to the same.
        for (int way = 0; way < 360; way += 90)
        {
            using Room room = new(flat: false);
            SceneObject floor = new("floor");
            floor.Transform.Position = new(0, -0.5f, 0);
            floor.Add<BoxCollider3D>().Size = new(400, 1, 400);
            Boxer boxer = new(default);
            if (lying)
            {
                // Lets the figure fall and go to sleep, so that the blow must also wake it. The
                // check makes sure that it really sleeps.
                foreach (Body3D b in boxer.Parts) b.CanSleep = true;
                boxer.Slacken();
                boxer.Parts[Boxer.Head].AddImpulse(new(0, 0, 20));
                room.Run(600);
                Assert.True(boxer.Parts[part].Sleeping);
            }
            else room.Run(50);
            Vector3 impulse = Vector3.Transform(new(0, 0, blow), Quaternion.CreateFromAxisAngle(Vector3.UnitY, way * MathF.PI / 180));
            if (way < 180) boxer.Parts[part].AddImpulse(impulse);
            else boxer.Parts[part].AddForce(impulse / Clock.FixedStep);
            room.Run(1);
            // The part of the blow that the whole figure carries on along its direction, where 1
            // is all of it. A joint that lost or made up momentum would leave the range.
            Assert.InRange(Vector3.Dot(boxer.Momentum, impulse) / (blow * blow), 0.7f, 1.1f); // the rest is the floor's
            room.Run(50, () => Assert.InRange(boxer.Gap, 0, 0.1f));
        }
    }

    [Fact]
    public void A_strong_spring_without_a_damper_stands_still()
    {
        using Room room = new Room(flat: false).WithoutGravity();
        Body3D box = Box("box", default, new(0.4f, 0.3f, 0.3f), 3);
        DrivenJoint3D joint = box.SceneObject.Add<DrivenJoint3D>();
        (joint.Drive, joint.Response) = (new(5000), 0);
        // The spring comes to rest where 5000 times the angle equals the torque of 50, at 0.01
        // radians. Twice the arcsine of the quaternion's Y gives the angle about y.
        room.Run(200, () => box.AddTorque(new(0, 50, 0)));
        Assert.InRange(2 * MathF.Asin(box.Transform.Rotation.Y), 0.0098f, 0.0102f); // 50 of 5000
        Assert.InRange(box.AngularVelocity.Length(), 0, 0.06f);

        joint.Target = new(0, 3, 0, 3); // a quarter turn, which the body takes the other way round
        room.Run(200);
        // The target is handed back as it was set, though it isn't of unit length.
        Assert.Equal(new(0, 3, 0, 3), joint.Target);
        Assert.InRange(box.Transform.Forward.X, -1.001f, -0.999f);
    }

    /// <summary>A door whose hinge is 2 beside a post swings through it, back against it, and starts inside it.</summary>
    [Fact]
    public void Joined_bodies_pass_through_each_other_until_they_may_collide()
    {
        using Room room = new Room(flat: false).WithoutGravity();
        // The door's anchor lies at 2, 0, 0, so it swings on a circle of radius 2 which runs right
        // through the post's centre.
        Body3D post = Box("post", default, Vector3.One, 1, kind: BodyKind.Kinematic);
        Body3D door = Box("door", new(2, 0, 2), new(0.5f, 0.5f, 0.5f), 1);
        DrivenJoint3D joint = door.SceneObject.Add<DrivenJoint3D>();
        (joint.Connected, joint.Anchor) = (post, new(0, 0, -2));
        // Speed is in radians a second, but AngularVelocity takes degrees. The matching velocity
        // around the hinge is set too, so the joint needn't correct the first step. 100 steps at
        // 1.5 make 3 radians, almost half a turn.
        float Swing(float speed)
        {
            door.AngularVelocity = new(0, speed * Angles.ToDegrees, 0);
            door.Velocity = Vector3.Cross(new(0, speed, 0), door.Transform.Position - new Vector3(2, 0, 0));
            room.Run(100);
            return door.Transform.Position.Z;
        }
        // Without collision the door gets from z 2 through the post to about -2. On the way back
        // it has to stop at the post, whose half side and the door's own add up to 0.75.
        Assert.InRange(Swing(-1.5f), -3, -1.8f);
        joint.Collide = true;
        Assert.InRange(Swing(1.5f), -3, -0.7f);

        joint.Collide = false;
        // Puts the door into the post's centre, turned so that its anchor still meets the hinge,
        // and with no speed left from before. When collision is turned on there it must neither be
        // thrown out nor be held back from swinging away.
        door.Transform.Position = default;
        door.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.PI / 2);
        (door.Velocity, door.AngularVelocity) = (default, default);
        joint.Collide = true;
        room.Run(50);
        Assert.InRange(door.Transform.Position.Length(), 0, 0.01f);
        Swing(1.5f);
        Assert.InRange(door.Transform.Position.X, 3, 5); // out of it, and half round
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0.85f)]
    public void Animated_figures_go_limp_lie_still_and_stand_up_whole(float scale)
    {
        using Room room = new(flat: false);
        room.AddFloor();
        Trooper trooper = new(new(1, 0, 2), scale: scale);
        // The same figure goes through it three times, so anything left over from one fall would
        // show in the next. Each life starts its animation a second later than the one before.
        for (int life = 0; life < 3; life++)
        {
            float time = life;
            room.Run(20, () => trooper.Animate(time += 0.02f));
            trooper.GoLimp(true, new(0, 1000, 5000));
            room.Run(1);
            Assert.True(trooper.Bones[2].Get<Body3D>()!.Velocity.Z > 3);
            room.Run(400, () => Assert.InRange(trooper.Gap, 0, 0.05f));
            // After 8 seconds of falling the figure must lie still: in one more second no bone may
            // move by more than 0.01.
            Vector3[] places = [.. trooper.Bones.Select(b => b.Position)];
            room.Run(50);
            Assert.All(places.Zip(trooper.Bones), b => Assert.InRange(Vector3.Distance(b.First, b.Second.Position), 0, 0.01f));
            Assert.InRange(trooper.Bones[2].Position.Y, 0, 0.6f);

            // Back under the animation, a single step has to bring the bones to their home places
            // exactly, with no gap left from lying limp.
            trooper.GoLimp(false);
            trooper.Animate(0);
            room.Run(1);
            for (int i = 0; i < trooper.Bones.Length; i++) Assert.Equal(trooper.Homes[i], trooper.Bones[i].LocalPosition);
            Assert.Equal(0, trooper.Gap, 4);
        }
    }

    [Fact]
    public void A_figure_that_no_clip_moves_is_locked_where_it_is()
    {
        using Room room = new(flat: false);
        room.AddFloor();
        Boxer boxer = new(default);
        boxer.Slacken();
        boxer.Parts[Boxer.Chest].AddImpulse(new(0, 0, 40));
        room.Run(50);
        // Places are taken while the figure is still moving. Once kinematic, the bodies must stay
        // there exactly, with none of their speed carrying them on.
        Vector3[] places = [.. boxer.Parts.Select(b => b.Transform.Position)];
        foreach (Body3D b in boxer.Parts) b.Kind = BodyKind.Kinematic;
        room.Run(10);
        Assert.Equal(places, boxer.Parts.Select(b => b.Transform.Position));
    }

    /// <summary>The solver doesn't know kinematic bodies on which nothing hangs. Nobody may notice that.</summary>
    [Fact]
    public void Bodies_without_colliders_move_like_others()
    {
        using Room room = new(flat: false);
        SceneObject o = new("bone");
        Body3D body = o.Add<Body3D>();
        body.Kind = BodyKind.Kinematic;
        room.Run(2);
        // A kinematic body gets to its goal within the next step and then stays, instead of
        // keeping the speed that took it there.
        body.MoveTo(new(1, 0, 0));
        room.Run(1);
        Assert.Equal(1, o.Transform.Position.X, 3);
        room.Run(2);
        Assert.Equal(1, o.Transform.Position.X, 3);
        body.Velocity = new(0, 1, 0);
        room.Run(50);
        Assert.Equal(1, o.Transform.Position.Y, 2);
        body.Velocity = default;
        room.Run(2);

        // Moved and given a collider with no step in between, the body must be found by a query at
        // its new place at once.
        o.Transform.Position = new(5, 0, 0);
        BoxCollider3D box = o.Add<BoxCollider3D>();
        Assert.Equal(box, room.World.Physics3D.OverlapSphere(new(5, 0, 0), 0.1f));
        // The same with a collider that was off while the body moved: turned on again, it is found
        // at 8 and not where it was last seen.
        box.Enabled = false;
        room.Run(2);
        o.Transform.Position = new(8, 0, 0);
        box.Enabled = true;
        Assert.Equal(box, room.World.Physics3D.OverlapSphere(new(8, 0, 0), 0.1f));
        body.Kind = BodyKind.Dynamic;
        room.Run(10);
        Assert.True(o.Transform.Position.Y < -0.1f);
    }
}
