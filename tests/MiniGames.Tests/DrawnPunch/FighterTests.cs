/*
 * Tests the fighter's physics alone, on a bare floor without a level. Ring builds the world, hands
 * the parts of a Boxer to a TolmController and lets it settle for three seconds; a test then
 * pushes bodies or calls the controller, and moves time on through Ring.Run. A check that is
 * handed to Run is made after each step of a fiftieth of a second, so that what lasts only a
 * moment is seen too.
 */
using System.Numerics;
using DovrikEnter;

namespace MiniGames.Tests.DrawnPunch;

public sealed class FighterTests
{
    /// <summary>A fighter that has found its stance on a wide floor.</summary>
    sealed class Ring : IDisposable
    {
        readonly World world = new();
        readonly SceneObject floor = new("floor") { Layer = 4 };
        public readonly Boxer Boxer;
        public readonly TolmController Fighter;

        public Ring(float heading = 0)
        {
            // The floor is on layer 4, so the fifth name is its own: Water, the layer in which
            // Bout.IsSafe looks for ground.
            world.Drawing.Layers.names = ["Default", "", "", "", "Water"];
            // It stays inactive until its parts are assigned below, so that the controller begins
            // with all of them in place.
            SceneObject o = new("fighter") { Active = false };
            // Half a unit down, with a height of 1, puts the top of the floor at y = 0.
            floor.Transform.Position = new(0, -0.5f, 0);
            floor.Add<BoxCollider3D>().Size = new(200, 1, 200);
            Boxer = new(default);
            Fighter = o.Add<TolmController>();
            // The order of Boxer.Parts decides which limb is which. The controller takes 0 to 12
            // as objects, but the hands, 13 and 14, as bodies.
            SceneObject[] p = [.. Boxer.Parts.Select(b => b.SceneObject)];
            (Fighter.Root, Fighter.Body, Fighter.Head) = (p[0], p[1], p[2]);
            (Fighter.UpperRightArm, Fighter.LowerRightArm, Fighter.UpperLeftArm, Fighter.LowerLeftArm) = (p[3], p[4], p[5], p[6]);
            (Fighter.UpperRightLeg, Fighter.LowerRightLeg, Fighter.UpperLeftLeg, Fighter.LowerLeftLeg) = (p[7], p[8], p[9], p[10]);
            (Fighter.RightFoot, Fighter.LeftFoot) = (p[11], p[12]);
            (Fighter.RightHand, Fighter.LeftHand) = (Boxer.Parts[13], Boxer.Parts[14]);
            (Fighter.useControls, Fighter.StepHeight) = (false, 0.8f);
            foreach (SceneObject part in p) part.Add<ImpactContact>().Tolm_Player = Fighter;
            o.Active = true;
            Fighter.Rotate(Way(heading));
            Run(3);
        }

        public Vector3 Place => Fighter.Root.Transform.Position;
        /// <summary>
        /// An up axis above 0.98 allows a tilt of about 11 degrees.
        /// </summary>
        public bool Upright => Fighter.Root.Transform.Up.Y > 0.98f && Place.Y is > 1.2f and < 1.7f && !Fighter.isRagdoll;

        /// <summary>From now on the floor ends there, seen along a direction.</summary>
        public void Cut(Vector3 edge, Vector3 inwards)
        {
            // The floor is 200 wide, so moving its middle 100 inwards puts its border on the edge:
            // with an edge at x = 0.3 and inwards along x it reaches from 0.3 to 200.3. The
            // direction has to be level and of length 1.
            floor.Transform.Rotation = Angles.Looking(inwards, Vector3.UnitY);
            floor.Transform.Position = edge with { Y = -0.5f } + inwards * 100;
        }

        public static Vector3 Way(float heading) => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, heading, 0));

        public void Run(float seconds, Action? each = null)
        {
            // Half a step is taken off so that rounding can't add one: 0.1 seconds are 5 steps,
            // 0.04 are 2.
            for (int i = 0; i < seconds / 0.02f - 0.5f; i++)
            {
                world.Step(0.02);
                each?.Invoke();
            }
        }

        public void Dispose() => world.Dispose();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(135)]
    [InlineData(270)]
    public void It_stands_where_it_is_and_looks_where_it_shall(float heading)
    {
        using Ring ring = new(heading);
        Vector3 place = ring.Place;
        // Each step is compared with the place at the start, not with the step before, so a slow
        // drift would add up and be found.
        ring.Run(15, () => Assert.True(ring.Upright && Vector3.Distance(ring.Place, place) < 0.2f));
        Assert.True(Vector3.Dot(ring.Fighter.Root.Transform.Forward, Ring.Way(heading)) > 0.99f);
    }

    [Theory]
    [InlineData(0, 60)]
    [InlineData(100, 150)]
    [InlineData(200, 150)]
    [InlineData(300, 60)]
    public void It_falls_from_a_hard_blow_and_gets_up_unless_it_is_dead(float from, float blow)
    {
        using Ring ring = new();
        Knock();
        ring.Run(6);
        Assert.True(ring.Upright);

        // Counting starts after the first knock, so only the second fall, from which it may not
        // rise, is counted.
        int down = 0;
        ring.Fighter.FallDown = () => down++;
        (ring.Fighter.balanced, ring.Fighter.autoGetUpWhenPossible) = (false, false);
        Knock();
        ring.Run(6);
        Assert.True(ring.Fighter.isRagdoll && down > 0);

        void Knock()
        {
            // Gathered over all steps, because it may be on its way up again when the two seconds
            // end. Below 0.7 it leans more than 45 degrees.
            bool fell = false;
            ring.Fighter.ActivateRagdoll();
            ring.Boxer.Parts[Boxer.Chest].AddImpulse(Ring.Way(from) * blow);
            ring.Run(2, () => fell |= ring.Fighter.Root.Transform.Up.Y < 0.7f);
            Assert.True(fell);
        }
    }

    [Theory]
    [InlineData(0, 0.12f)]
    [InlineData(80, 0.3f)]
    [InlineData(160, 0.05f)]
    [InlineData(200, 0.2f)]
    public void Whoever_lies_over_an_edge_gets_up_before_it(float from, float outside)
    {
        using Ring ring = new();
        // Otherwise it could rise before the floor is cut away beneath it.
        ring.Fighter.autoGetUpWhenPossible = false;
        ring.Fighter.ActivateRagdoll();
        ring.Boxer.Parts[Boxer.Chest].AddImpulse(Ring.Way(from) * 100);
        ring.Run(4);
        // The level direction from the root to the centre of mass. The floor is cut across it, so
        // that the root lies outside by the given distance, while the ground begins on the side of
        // the weight.
        Vector3 weight = Vector3.Normalize((ring.Fighter.CenterOfMassPoint - ring.Place) with { Y = 0 });
        ring.Cut(ring.Place + weight * outside, weight);
        ring.Run(2);
        Assert.True(ring.Fighter.isRagdoll && ring.Place.Y > 0);
        ring.Fighter.autoGetUpWhenPossible = true;
        ring.Run(4);
        Assert.True(ring.Upright);
    }

    [Fact]
    public void A_ball_at_its_head_knocks_it_out()
    {
        using Ring ring = new();
        SceneObject ball = new("ball");
        // The ball starts 3 before the face and arrives after about a tenth of a second. It covers
        // 0.6 in a step, its whole diameter, so without Bullet it might skip the contact.
        ball.Transform.Position = ring.Boxer.Parts[Boxer.Head].Transform.Position + new Vector3(0, 0, 3);
        ball.Add<SphereCollider3D>().Radius = 0.3f;
        Body3D body = ball.Add<Body3D>();
        (body.Mass, body.Bullet, body.Velocity) = (2, true, new(0, 0, -30));
        bool limp = false;
        ring.Run(1, () => limp |= ring.Fighter.isRagdoll);
        Assert.True(limp);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(180)]
    public void Its_fist_pulls_it_along(float heading)
    {
        using Ring ring = new(heading);
        Vector3 place = ring.Place, way = Ring.Way(heading);
        ring.Fighter.PunchNotDown(PunchType.Right, isPlayer: true);
        for (int i = 0; i < 10; i++)
        {
            // The speed is renewed every two steps, ten times, which makes a pull of 0.4 seconds.
            // Gap must stay within 0.1 after each of them.
            ring.Fighter.RightHand.Velocity = way * 100;
            ring.Run(0.04f, () => Assert.InRange(ring.Boxer.Gap, 0, 0.1f));
        }
        ring.Fighter.PunchDown(PunchType.Right);
        ring.Run(2);
        Assert.InRange(Vector3.Dot(ring.Place - place, way), 2, 10);
        Assert.True(ring.Upright);
    }

    [Fact]
    public void Strikes_tell_their_begin_and_end()
    {
        using Ring ring = new();
        string told = "";
        ring.Fighter.punchStartCallBack = () => told += "start ";
        ring.Fighter.punchCompleteCallBack = () => told += "end ";
        Quaternion rest = ring.Boxer.Joints[3].Target;
        ring.Fighter.Punch(PunchType.Right);
        // The arm's target has changed as soon as Punch returns, before the world makes a step;
        // after 0.3 seconds it is back at rest.
        Assert.Equal(new(0.74f, -0.26f, 0, 1), ring.Boxer.Joints[3].Target);
        ring.Run(0.1f);
        Assert.Equal("start ", told);
        ring.Run(0.2f);
        Assert.Equal("start end ", told);
        Assert.Equal(rest, ring.Boxer.Joints[3].Target);

        ring.Fighter.PunchNotDown(PunchType.Left, -0.2f); // only the right one tells
        ring.Run(0.5f);
        // PunchNotDown keeps the arm out: the target still holds after half a second, with the
        // sign of X turned for the left side.
        Assert.Equal(("start end ", -0.74f), (told, ring.Boxer.Joints[5].Target.X));
        ring.Fighter.PunchDown(PunchType.Left);
        ring.Run(0.3f);
        // The end is told for the left arm as well, hence two ends to one start.
        Assert.Equal("start end end ", told);
    }
}
