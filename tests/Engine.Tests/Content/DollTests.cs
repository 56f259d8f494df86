/*
 * Checks generated figures and props by writing them out as content and reading that back. Make
 * turns a doll and at most one move into a figure in the world and its mesh; Posed then computes
 * where the skin lies for the bones' present places, and Inside finds triangles wound the wrong
 * way. The remaining tests step the world and look at the bones: on the ground, limp and up again,
 * riding, and held up by joints alone.
 */
using System.Text.RegularExpressions;
using ContentBuilder;

namespace Engine.Tests.Content;

/// <summary>Figures that code makes, as the game gets them.</summary>
public sealed partial class DollTests : IDisposable
{
    readonly World world = new();
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Matches attributes that point to files beside the figure. The ending is only looked at, not
    /// consumed, so the space before a following attribute is left and two such attributes in a row
    /// are both found.
    /// </summary>
    [GeneratedRegex(""" (clip|controller|mesh|materials)="\./[^"]*"(?=[ />])""")]
    private static partial Regex References { get; }

    string Text(string path) => File.ReadAllText(Path.Combine(folder, path));

    /// <summary>The figure in the world, playing this move, and its mesh.</summary>
    (SceneObject Figure, Mesh Mesh) Make(Doll doll, Move? move = null)
    {
        GeneratorOutput output = new(folder, [], new());
        doll.Write(output, "figure", move == null ? [] : [move]);
        output.Keep(stamp: 1);
        // The text is read without a folder in which "./" paths could be found, so those
        // references are cut out; the controller and mesh are read separately below.
        SceneObject figure = EngineObject.Copy(Markup.Make<SceneObject>(References.Replace(Text("figure.xml"), "")));
        if (move != null)
        {
            AnimatorController controller = Markup.Make<AnimatorController>("<AnimatorController/>");
            // The controller gets a single state, that of the move, before the animator receives
            // it.
            controller.states.Add(new() { name = move.Name, clip = Markup.Make<AnimationClip>(Text($"figure/{move.Name}.xml")) });
            figure.Get<Animator>()!.Controller = controller;
        }
        return (figure, Markup.Make<Mesh>(Text("figure/body.xml")));
    }

    /// <summary>
    /// Skins one vertex as a renderer would: the bind pose takes it into a bone's space, the bone's
    /// matrix back into the world, and the weights mix the results. With weights 0.75 and 0.25 and
    /// heights 1 and 2 it lies at 1.25. Only the first two bones of a vertex are counted.
    /// </summary>
    static Vector3 Posed(Transform?[] bones, Mesh mesh, int vertex)
    {
        BoneWeight w = mesh.BoneWeights[vertex];
        return Along(w.bone0) * w.weight0 + Along(w.bone1) * w.weight1;
        Vector3 Along(int bone) => Vector3.Transform(mesh.Vertices[vertex], mesh.BindPoses[bone] * bones[bone]!.ToWorld);
    }

    /// <summary>
    /// Names and not dolls, so that a failing case can be told by its name.
    /// </summary>
    public static TheoryData<string> Everybody =>
    [
        "Soldier", "Enemy", "Boss", "King", "Boxer",
        .. Enumerable.Range(0, Cast.RiderCount).Select(i => "Rider" + i), .. Enumerable.Range(0, Cast.RivalCount).Select(i => "Rival" + i),
    ];

    /// <summary>
    /// The number is the last character alone: "Rider3" gives '3' - '0' = 3, which holds for 0 to
    /// 9.
    /// </summary>
    static Doll Of(string name) => name switch
    {
        "Soldier" => Cast.Soldier(), "Enemy" => Cast.Enemy(), "Boss" => Cast.Boss(), "King" => Cast.King(), "Boxer" => Cast.Boxer(),
        _ => name.StartsWith("Rider") ? Cast.Rider(name[^1] - '0') : Cast.Rival(name[^1] - '0'),
    };

    [Theory, MemberData(nameof(Everybody))]
    public void The_skin_fits_its_bones_and_shows_its_outside(string name)
    {
        (SceneObject figure, Mesh mesh) = Make(Of(name));
        Transform?[] bones = figure.GetInChildren<SkinnedMeshRenderer>()!.Bones;
        // No move is playing, so the bones stand as the skin was bound to them and skinning must
        // give the vertices back.
        for (int i = 0; i < mesh.Vertices.Length; i++) Assert.True(Vector3.Distance(mesh.Vertices[i], Posed(bones, mesh, i)) < 1e-3f,
            $"vertex {i}");
        Assert.Empty(Inside(mesh));
    }

    /// <summary>The triangles that turn their backs to who looks at them.</summary>
    static IEnumerable<string> Inside(Mesh mesh)
    {
        int[] t = mesh.Triangles;
        for (int i = 0; i < t.Length; i += 3)
        {
            // The cross product points to the side from which the corners run in the mesh's
            // winding order; its length is twice the triangle's area.
            Vector3 a = mesh.Vertices[t[i]], across = Vector3.Cross(mesh.Vertices[t[i + 1]] - a, mesh.Vertices[t[i + 2]] - a);
            Vector3 normal = mesh.Normals[t[i]] + mesh.Normals[t[i + 1]] + mesh.Normals[t[i + 2]];
            // Slivers without a usable direction are passed over. The bound of -0.3 means more
            // than about 107 degrees between face and normals, so smoothed normals that merely
            // lean away are no error.
            if (across.Length() > 1e-6f && Vector3.Dot(Vector3.Normalize(across), Vector3.Normalize(normal)) < -0.3f)
                yield return $"{a} facing {normal}";
        }
    }

    [Fact]
    public void Things_show_their_outside()
    {
        Model[] things =
        [
            Props.Coin(), Props.Gem(Palette.Rose), Props.Chest(), Props.Crate(), Props.Barrel(), Props.Saw(), Props.Wheel(), Props.Spikes(),
            Props.Bat(), Props.Plunger(), Props.Gun(), Props.Crossbow(), Props.Cannon(), Props.DoubleAxe(), Props.Shield(),
            new Model().Tree(default, 3).Pine(default, 3).Bush(default, 1).Rock(default, 1).House(new(3, 0, 2), new(3, 2, 3), Palette.Red,
                30)
                .Fence(default, new(3, 0, 1)).Cloud(default, 3).Flower(default, 1, Palette.Red).Rampart(default, new(9, 0, 2), 3,
                    Palette.Red),
            new Model().Path(1, Palette.Bone, default, new(1, 0, 3), new(0, 0, 6)).Island(default, new(9, 7), 2).Sea(default, new(30, 30)),
            .. Enum.GetValues<Held>().Select(h => { Model m = new(); Doll.AddHeld(m, h, default, 2); return m; }),
        ];
        for (int i = 0; i < things.Length; i++)
        {
            // Some of the held things may have no shape of their own, and an empty model has
            // nothing to test.
            if (things[i].VertexCount == 0) continue;
            MemoryStream text = new();
            things[i].ToElement().Write(text);
            // The index is compared along with the text so that a failure tells which thing it
            // was, with three triangles at most.
            Assert.Equal((i, ""),
                (i, string.Join("; ", Inside(Markup.Make<Mesh>(System.Text.Encoding.UTF8.GetString(text.ToArray()))).Take(3))));
        }
    }

    [Fact]
    public void Whatever_it_does_it_touches_the_ground()
    {
        foreach (Move move in (Move[])[Moves.Idle, Moves.Walk, Moves.Strike, Moves.Smash, Moves.Die])
        {
            (SceneObject figure, Mesh mesh) = Make(Cast.Soldier(), move);
            Transform?[] bones = figure.GetInChildren<SkinnedMeshRenderer>()!.Bones;
            for (int frame = 0; frame < 20; frame++)
            {
                // Twenty equal steps take the move from its start to its end.
                world.Step(move.Seconds / 20);
                float lowest = Enumerable.Range(0, mesh.Vertices.Length).Min(i => Posed(bones, mesh, i).Y);
                // Counts in both directions: floating above the ground fails as well as sinking
                // into it.
                Assert.True(MathF.Abs(lowest) < 0.08f, $"{move.Name}, frame {frame}: its lowest point is at {lowest}");
            }
            // Removed at once, so the next move's figure is alone in the world.
            EngineObject.DestroyNow(figure);
        }
    }

    [Theory, InlineData("Soldier"), InlineData("Rider1"), InlineData("Boss")]
    public void It_goes_limp_lies_still_and_stands_up_whole(string name)
    {
        SceneObject floor = new("floor");
        // The box is 1 high, so with its centre at -0.5 its top lies at height 0.
        floor.Transform.Position = new(0, -0.5f, 0);
        floor.Add<BoxCollider3D>().Size = new(100, 1, 100);
        (SceneObject figure, _) = Make(Of(name), Moves.Idle);
        Animator animator = figure.Get<Animator>()!;
        DrivenJoint3D[] joints = figure.GetAllInChildren<DrivenJoint3D>();
        // Noted before physics takes over, as the places to which the joints must return.
        Vector3[] home = [.. joints.Select(j => j.Transform.LocalPosition)];
        Body3D neck = animator.GetBone(BodyPart.Head)!.Get<Body3D>()!;
        // Lets the idle move set the pose before the standing height is measured.
        world.Step(0.3);
        float tall = neck.Transform.Position.Y;

        Switch(limp: true);
        // Multiplied by the mass, the push gives the same acceleration to light and heavy figures.
        neck.AddForce(new Vector3(0, 5000, -5000) * neck.Mass);
        // That is 8 seconds, time to fall and come to rest.
        for (int i = 0; i < 400; i++) world.Step(0.02);
        Assert.True(neck.Transform.Position.Y < tall * 0.6f, $"its neck is at {neck.Transform.Position.Y}");
        Assert.All(joints, j => Assert.True(j.Get<Body3D>()!.Velocity.Length() < 0.05f, $"{j.SceneObject.Name} moves"));

        Switch(limp: false);
        for (int i = 0; i < 4; i++) world.Step(0.02);
        Assert.Equal(tall, neck.Transform.Position.Y, 0.1f * tall);
        // Physics moves the bones themselves, and one that does not return to its place would
        // leave the skin stretched.
        for (int i = 1; i < joints.Length; i++) // the hips are moved by clips
            Assert.True(Vector3.Distance(home[i], joints[i].Transform.LocalPosition) < 1e-4f, joints[i].SceneObject.Name);

        void Switch(bool limp)
        {
            // A running animator would keep setting the bones that physics is to move, so just one
            // of the two is in charge at a time.
            animator.Enabled = !limp;
            foreach (DrivenJoint3D joint in joints)
            {
                // Limp bodies are dynamic and collide; otherwise they are kinematic and without
                // colliders. The speed is cleared either way, so nothing carries over from the
                // state before.
                Body3D body = joint.Get<Body3D>()!;
                (joint.Collide, joint.Get<Collider3D>()!.Enabled) = (limp, limp);
                (body.Kind, body.Velocity) = (limp ? BodyKind.Dynamic : BodyKind.Kinematic, default);
            }
        }
    }

    [Fact]
    public void Turning_a_riders_upper_legs_about_x_spreads_them()
    {
        (SceneObject figure, _) = Make(Cast.Rider(0), Moves.Ride);
        Animator animator = figure.Get<Animator>()!;
        float wide = 0;
        // The handler reads the variable when it runs, after the clip has posed the bones. The
        // first step, with 0, therefore gives the distance to compare with, and the second one has
        // the 40 degrees.
        animator.Posed += () =>
        {
            foreach (BodyPart leg in (BodyPart[])[BodyPart.LeftUpperLeg, BodyPart.RightUpperLeg])
                animator.GetBone(leg)!.LocalAngles += new Vector3(wide, 0, 0);
        };
        world.Step(0.02);
        float together = Apart();
        wide = 40;
        world.Step(0.02);
        Assert.True(Apart() > together + 0.2f, $"from {together} to {Apart()}");

        // The lower legs begin where the upper ones end. The sign is kept, so legs that cross
        // count as closer, not as wide apart.
        float Apart() => animator.GetBone(BodyPart.RightLowerLeg)!.Position.X - animator.GetBone(BodyPart.LeftLowerLeg)!.Position.X;
    }

    [Fact]
    public void A_boxer_stands_by_his_joints()
    {
        SceneObject floor = new("floor");
        floor.Transform.Position = new(0, -0.5f, 0);
        floor.Add<BoxCollider3D>().Size = new(100, 1, 100);
        (SceneObject figure, _) = Make(Cast.Boxer());
        // Five seconds, long enough for a figure that cannot balance to topple.
        for (int i = 0; i < 250; i++) world.Step(0.02);
        Vector3 head = figure.Get<Animator>()!.GetBone(BodyPart.Head)!.Position;
        // Tests the height and, apart from it, how far he has swayed or wandered from where he was
        // put.
        Assert.True(head.Y > 2.2f && new Vector2(head.X, head.Z).Length() < 0.5f, $"his neck is at {head}");
        Assert.Equal(2, figure.GetAllInChildren<MeshRenderer>().Count(r => r.SceneObject.Name == "boxing"));
    }
}
