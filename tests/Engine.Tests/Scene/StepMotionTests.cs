/*
 * Checks that objects moved in fixed steps are seen in even motion although frames and steps don't
 * coincide. Position is the true place, which moves on when a step runs, and SeenPosition the one
 * for the picture, which follows up to a step behind. Make builds a moving object, room.World.Step
 * advances it by frames of 1/60 s, and the tests compare the two places. Motions.Show puts the
 * seen places into the transforms and Motions.Hide puts the true ones back, so the calls come in
 * pairs around whatever looks at the picture.
 */
namespace Engine.Tests;

/// <summary>Does something in each fixed step.</summary>
public sealed class Stepper : Component
{
    public Action? Act;
    protected internal override void OnFixedUpdate() => Act?.Invoke();
}

public sealed class StepMotionTests
{
    const double Frame = 1 / 60.0;
    const float Speed = 3;

    /// <summary>Things that steps move along x, each in its own way.</summary>
    public static TheoryData<string> Movers => ["body 2D", "body 3D", "led 2D", "led 3D", "carried 3D", "code", "child", "anchors"];

    static SceneObject Make(string how)
    {
        SceneObject o = new(how);
        switch (how)
        {
            case "body 2D": o.Add<Body2D>().Velocity = new(Speed, 0); break;
            case "body 3D": o.Add<Body3D>().Velocity = new(Speed, 0, 0); break;
            // Clock.Delta is the length of the fixed step here, not of the frame; otherwise the
            // speed seen would not come to Speed.
            case "led 2D": Lead(o.Add<Body2D>(), b => b.MoveTo(new(o.Transform.Position.X + Speed * Clock.Delta, 0))); break;
            case "led 3D": Lead(o.Add<Body3D>(), b => b.MoveTo(new(o.Transform.Position.X + Speed * Clock.Delta, 0, 0))); break;
            // Kinematic as well, but its transform is written directly and MoveTo is not used.
            case "carried 3D": Lead(o.Add<Body3D>(), b => Push(o)); break;
            case "code": o.Add<Stepper>().Act = () => Push(o); break;
            case "child":
                o.Transform.Rotation = Angles.About(Vector3.UnitY, 30);
                o.Transform.LocalScale = new(2);
                o.Add<Stepper>().Act = () => Push(o);
                // Gives back the child, which no step writes to: its motion comes from the turned
                // and scaled parent alone.
                return new("hand", o.Transform);
            case "anchors":
                SceneObject panel = new("panel", layout: true);
                panel.Add<Stepper>().Act = () => panel.Layout!.AnchoredPosition += new Vector2(Speed * Clock.Delta, 0);
                return panel;
        }
        return o;

        // Makes the body kinematic and has act move it in each fixed step. It is generic so that
        // act gets the exact body type, whose MoveTo takes a 2D or a 3D place.
        static void Lead<T>(T body, Action<T> act) where T : Body
        {
            body.Kind = BodyKind.Kinematic;
            body.SceneObject.Add<Stepper>().Act = () => act(body);
        }

        static void Push(SceneObject o) => o.Transform.Position += new Vector3(Speed * Clock.Delta, 0, 0);
    }

    [Theory, MemberData(nameof(Movers))]
    public void What_steps_move_is_seen_in_even_motion(string how)
    {
        using Room room = new Room(true).WithoutGravity();
        room.World.Physics3D.Gravity = default;
        Transform t = Make(how).Transform;
        foreach (float pace in (float[])[1, 0.1f])
        {
            Clock.Scale = pace;
            // Twenty frames let the motion settle before it is measured, also after the change of
            // pace.
            for (int i = 0; i < 20; i++) room.World.Step(Frame);
            float seen = t.SeenPosition.X;
            int stood = 0;
            for (int i = 0; i < 40; i++)
            {
                Vector3 before = t.Position;
                room.World.Step(Frame);
                if (t.Position == before) stood++;
                // At pace 1 each frame shows 3 / 60 = 0.05 of travel and at 0.1 only 0.005,
                // whether or not a step ran in it.
                Assert.Equal(Speed * pace * (float)Frame, t.SeenPosition.X - seen, 1e-3f * pace);
                seen = t.SeenPosition.X;
                // What is seen must not run ahead, and lags by one step's travel at most: 3 * 0.02
                // = 0.06.
                Assert.InRange(t.Position.X - seen, -1e-4f, Speed * 0.0201f);
            }
            // 40 frames last 2/3 s, which holds about 33 steps of 0.02 s, so about 7 frames have
            // none; at a tenth of the pace about 3 steps leave some 37 frames without.
            Assert.InRange(stood, pace == 1 ? 6 : 35, pace == 1 ? 8 : 38); // while the true place waits for the next step
        }
    }

    /// <summary>
    /// A jump must not be blended with the old place. The cases are a move between steps, one far
    /// beyond a step's usual 0.06, a mirroring, a half turn, a move while inactive and a new
    /// parent.
    /// </summary>
    [Theory]
    [InlineData("between steps")]
    [InlineData("far in a step")]
    [InlineData("mirrored")]
    [InlineData("turned round")]
    [InlineData("shown")]
    [InlineData("hung elsewhere")]
    public void What_code_puts_elsewhere_is_there_at_once(string how)
    {
        using Room room = new Room(false).WithoutGravity();
        SceneObject o = Make(how is "between steps" or "far in a step" ? "body 3D" : "code"), home = new("home");
        home.Transform.Position = new(0.5f, 1, 0);
        if (how == "shown") o.Active = false;
        Transform t = o.Transform;
        bool due = false;
        // Runs Act once, inside a fixed step. Clearing due also ends the loop below, which is
        // needed because a frame may hold no step.
        home.Add<Stepper>().Act = () =>
        {
            if (due) Act();
            due = false;
        };
        for (int i = 0; i < 10; i++) room.World.Step(Frame);
        if (how == "between steps") Act();
        else
        {
            due = true;
            while (due) room.World.Step(Frame);
        }
        Assert.Equal(t.Position, t.SeenPosition);
        room.World.Motions.Show();
        Assert.Equal(t.Position, t.SeenPosition);
        room.World.Motions.Hide();

        void Act()
        {
            if (how == "mirrored") t.LocalScale = new(-1, 1, 1);
            else if (how == "turned round") t.LocalAngles = new(0, 180, 0);
            else if (how == "hung elsewhere") t.SetParent(home.Transform);
            else t.Position = new(how == "far in a step" ? 50 : 1, 1, 0);
            // Moved first and then activated, so it has to appear at the new place with no way
            // from the old one.
            if (how == "shown") o.Active = true;
        }
    }

    /// <summary>Writes a place that it has already, or only its depth, as code does that sorts or follows.</summary>
    [Fact]
    public void Frames_that_change_something_else_leave_the_motion_alone()
    {
        using Room room = new Room(true).WithoutGravity();
        Transform t = Make("body 2D").Transform;
        float seen = 0;
        for (int i = 0; i < 60; i++)
        {
            room.World.Step(Frame);
            // x and y are written back as read, from the true place, so x must go on evenly while
            // the new depth is seen in the same frame.
            t.Position = new(t.Position.X, t.Position.Y, i);
            t.LocalAngles = new(0, 0, i);
            if (i > 10) Assert.Equal(Speed * (float)Frame, t.SeenPosition.X - seen, 1e-3f);
            Assert.Equal(i, t.SeenPosition.Z);
            seen = t.SeenPosition.X;
        }
    }

    [Fact]
    public void Only_a_picture_is_made_of_seen_places()
    {
        using Room room = new Room(false).WithoutGravity();
        Transform t = Make("body 3D").Transform, hand = new SceneObject("hand", t).Transform;
        t.Get<Body3D>()!.AngularVelocity = new(0, -90, 0);
        hand.LocalPosition = new(0, 0, 2);
        hand.SceneObject.Add<SphereCollider3D>();
        while (Clock.StepProgress is < 0.3f or > 0.7f || Clock.Frame < 10) room.World.Step(Frame);

        // Taken from frame 10 on and with StepProgress between 0.3 and 0.7, so that seen and true
        // places are clearly apart.
        Vector3 place = t.Position, palm = hand.Position, seen = t.SeenPosition, seenPalm = hand.SeenPosition;
        Quaternion turn = hand.Rotation;
        int version = hand.Version;
        // Even at a progress of 0.7, about 0.3 * 0.06 = 0.018 of the step's way is still to come.
        Assert.True(seen.X < place.X - 0.01f);
        room.World.Motions.Show();
        Assert.Equal(seen, t.Position);
        Assert.Equal(0, Vector3.Distance(seenPalm, hand.Position), 1e-5f);
        // The hand stays two units ahead of its parent as seen. Blending its own place in a
        // straight line would shorten that arm while the body turns.
        Assert.Equal(0, Vector3.Distance(hand.Position, t.Position + 2 * hand.Forward), 1e-5f);
        Assert.NotEqual(turn, hand.Rotation);
        Assert.NotEqual(version, hand.Version);
        room.World.Motions.Hide();
        // Equal without tolerance, and the version too, so whoever compares versions finds no
        // change left by the picture.
        Assert.Equal((place, palm, turn, version), (t.Position, hand.Position, hand.Rotation, hand.Version));

        // who draws may move things all the same
        room.World.Motions.Show();
        hand.LocalPosition = new(0, 0, 5);
        room.World.Motions.Hide();
        // What is written between Show and Hide stays and is not undone with the seen places.
        Assert.Equal(5, Vector3.Distance(t.Position, hand.Position), 1e-4f);
        // A step of no time is enough to bring the collider to the new place.
        room.World.Step(0);
        Assert.Equal(5, Vector3.Distance(t.Position, hand.Get<SphereCollider3D>()!.Bounds.Center), 1e-3f);
    }

    /// <summary>A canvas before a camera stays there while steps move the camera, wherever it hangs.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_lies_before_a_moved_camera_keeps_its_place_on_the_screen(bool below)
    {
        using Room room = new Room(false).WithoutGravity();
        Transform rig = Make("code").Transform;
        Camera camera = new SceneObject("camera", rig).Add<Camera>();
        // Below the rig the canvas also inherits the rig's motion, and must not be moved by it a
        // second time.
        SceneObject sky = new("sky", below ? rig : null, layout: true);
        Canvas canvas = sky.Add<Canvas>();
        (canvas.Mode, canvas.Camera, canvas.Distance) = (CanvasMode.Camera, camera, 10);
        for (int i = 0; i < 40; i++)
        {
            room.World.Step(Frame);
            // Asked before Show, yet it already reckons from the seen camera, as the comparisons
            // below prove.
            Vector3 seen = camera.ViewportToWorld(new(0.5f, 0.5f, 10));
            room.World.Motions.Show();
            Assert.Equal(0, Vector3.Distance(seen, sky.Transform.Position), 1e-4f);
            // The camera is not turned, so ten units ahead of it lie along +z.
            Assert.Equal(0, Vector3.Distance(seen, camera.Transform.Position + 10 * Vector3.UnitZ), 1e-4f);
            room.World.Motions.Hide();
        }
    }
}
