/*
 * Draws sprites, meshes, skinned meshes, lines and trails and checks chosen pixels against
 * positions worked out by hand. On the stage's usual camera one unit is one pixel, so the numbers
 * in the tests can be read as places in the picture; the test of the boxes changes to a
 * perspective camera. Framed and Box build the picture and the solid that several checks share.
 * Many tests draw, change one value and draw again, so their steps depend on the state left by
 * those before.
 */
namespace Engine.Tests;

public class RendererTests
{
    /// <summary>A red frame of 4 pixels around a green and a blue column.</summary>
    static Sprite Framed(Vector2 pivot)
    {
        Texture t = Stage.Plain(16, 12, Color.Red);
        Span<uint> p = t.Edit();
        for (int y = 4; y < 8; y++)
        {
            // Rows are 16 pixels long: y * 16 + 4 is the first pixel inside the left border, and
            // the blue column starts four further on.
            p.Slice(y * 16 + 4, 4).Fill(Color.Green.ToBytes());
            p.Slice(y * 16 + 8, 4).Fill(Color.Blue.ToBytes());
        }
        // Keeps the edge between the columns sharp when the middle is stretched.
        t.Filter = TextureFilter.Point;
        return new(t, new(0, 0, 16, 12), pivot, 1, new(4, 4, 4, 4));
    }

    [Fact]
    public void Sliced_sprites_keep_their_border_and_tiled_ones_repeat_the_middle()
    {
        using Stage stage = new();
        SpriteRenderer r = new SceneObject("frame").Add<SpriteRenderer>();
        // The default pivot is the lower left corner, so the sprite grows right and up from its
        // position: 16 by 12 pixels from 4, 4.
        r.Sprite = Framed(default);
        r.Transform.Position = new(4, 4, 0);
        Texture p = stage.Draw();
        p.Is(Color.Green, 9, 9);
        p.Is(Color.Black, 22, 9);

        (r.DrawMode, r.Size) = (SpriteDrawMode.Sliced, new(40, 30));
        Assert.Equal(new Vector3(40, 30, 0.2f), r.Bounds.Size);
        p = stage.Draw();
        // The frame now spans x 4 to 44 and keeps 4 pixels of border on either side. The middle, 8
        // to 40, is stretched to 32 pixels, which gives green and blue 16 each.
        for (int x = 8; x < 24; x++) p.Is(Color.Green, x, 20);
        for (int x = 24; x < 40; x++) p.Is(Color.Blue, x, 20);
        p.Is(Color.Red, 7, 20);
        p.Is(Color.Red, 40, 20);
        p.Is(Color.Red, 20, 7);
        p.Is(Color.Green, 20, 29);
        p.Is(Color.Red, 20, 30);

        r.DrawMode = SpriteDrawMode.Tiled;
        p = stage.Draw();
        // The middle is repeated at its own size: four green, four blue, and so on from x 8.
        for (int x = 8; x < 40; x++) p.Is((x - 8) / 4 % 2 == 0 ? Color.Green : Color.Blue, x, 20);

        r.FlipX = true; // about the pivot
        // Mirrored about its pivot the sprite reaches to the left, so it moves to 44 to cover the
        // same pixels as before. Counting starts at 39, the right end of the middle.
        r.Transform.Position = new(44, 4, 0);
        p = stage.Draw();
        for (int x = 8; x < 40; x++) p.Is((39 - x) / 4 % 2 == 0 ? Color.Green : Color.Blue, x, 20);
    }

    /// <summary>
    /// A cube from -1 to 1 with four vertices for each face, since shared corners would blend the
    /// normals of three faces.
    /// </summary>
    static Mesh Box()
    {
        Mesh m = new()
        {
            Vertices = [.. Enumerable.Range(0, 24).Select(i =>
            {
                // Two faces lie on each axis, at side -1 and 1. Vertex 5, for example, has face 1,
                // axis 0, side 1, a 1 and b -1, which makes (1, 1, -1). Multiplying b by side
                // reverses the turn of the opposite face, so that both look outwards.
                int face = i / 4, axis = face / 2;
                float side = face % 2 * 2 - 1, a = i % 4 is 1 or 2 ? 1 : -1, b = i % 4 is 2 or 3 ? 1 : -1;
                return axis switch { 0 => new Vector3(side, a, b * side), 1 => new(b * side, side, a), _ => new(a, b * side, side) };
            })],
            Triangles = [.. Enumerable.Range(0, 6).SelectMany(f => new[] { 0, 1, 2, 0, 2, 3 }.Select(i => f * 4 + i))],
        };
        m.ComputeNormals();
        return m;
    }

    [Fact]
    public void Boxes_are_solid_lit_and_hide_each_other_and_what_stands_behind()
    {
        using Stage stage = new();
        Camera c = stage.Camera;
        (c.Orthographic, c.FieldOfView) = (false, 60);
        c.Transform.Position = new(0, 0, -10);
        // Without ambient light a surface that the light does not reach is black, which the checks
        // below rely on.
        stage.World.Drawing.Ambient = Color.Black;
        Light light = new SceneObject("light").Add<Light>();
        light.Transform.Forward = new(0, 0, 1);

        Mesh box = Box();
        // For a normal of length 1 the sum is 1 when it points along an axis; a slanted one would
        // give more.
        foreach (Vector3 n in box.Normals) Assert.Equal(1, MathF.Abs(n.X) + MathF.Abs(n.Y) + MathF.Abs(n.Z), 0.001f);
        MeshRenderer Add(Color color, Vector3 place)
        {
            MeshRenderer r = new SceneObject("box").Add<MeshRenderer>();
            (r.SharedMesh, r.SharedMaterial) = (box, new Material(Shader.Find("Lit")!) { Color = color });
            r.Transform.Position = place;
            return r;
        }
        // Seen from z -10, the green front ends near pixel 38 and the red one behind it near 43.
        // Pixel 40 is therefore red, while 32 is green.
        Add(Color.Green, new(0, 0, 0));
        MeshRenderer red = Add(Color.Red, new(1.5f, 0, 3)); // farther, and half hidden whatever the order of drawing
        SpriteRenderer sprite = stage.Square(Color.Yellow, -1, 0, 1);
        sprite.Transform.Position = new(-1.4f, 0, 2);
        Texture p = stage.Draw();
        p.Is(Color.Green, 32, 32);
        p.Is(Color.Red, 40, 32);
        p.Is(Color.Green, 27, 32); // before the sprite
        p.Is(Color.Yellow, 25, 32);

        light.Transform.Forward = new(0, -1, 0); // grazes the front
        // The front's normal is at a right angle to the light, so it gets none.
        stage.Draw().Is(Color.Black, 32, 32);
        light.Transform.Forward = new(0, 0, 1);
        // A negative scale reverses the turn of the triangles; the near face still has to be drawn
        // and lit from the front.
        red.Transform.LocalScale = new(-1, 1, 1); // a mirrored box is no box turned inside out
        stage.Draw().Is(Color.Red, 40, 32);
        stage.World.Drawing.Lightmaps = [new Lightmap { color = Stage.Plain(4, 4, new(0.5f, 0.5f, 0.5f)) }];
        red.LightmapIndex = 0;
        // Half grey from the lightmap times red. The light still shines on the front, but must not
        // be added to it.
        stage.Draw().Is(new(0.5f, 0, 0), 40, 32);
        stage.World.Drawing.Lightmaps[0].direction = Stage.Plain(4, 4, new(0.5f, 0.5f, 1)); // from behind
        // A direction map alone changes nothing; it counts once the mode below is set, and then
        // light from behind leaves the front black.
        stage.Draw().Is(new(0.5f, 0, 0), 40, 32);
        stage.World.Drawing.LightmapMode = LightmapMode.CombinedDirectional;
        stage.Draw().Is(Color.Black, 40, 32);

        red.LightmapIndex = -1;
        // In this mixed mode the light still shines directly; fully baked, it must leave a
        // renderer without a lightmap dark.
        light.Baking = new(true, BakeType.Mixed, MixedLighting.Indirect);
        stage.Draw().Is(Color.Red, 40, 32);
        light.Baking = new(true, BakeType.Baked, default);
        stage.Draw().Is(Color.Black, 40, 32);
    }

    [Fact]
    public void A_mesh_can_be_shown_for_one_frame()
    {
        using Stage stage = new();
        Mesh box = Box();
        // Enlarged ten times and moved into the view, the box covers x and y from 22 to 42.
        box.Vertices = [.. box.Vertices.Select(v => v * 10 + new Vector3(32, 32, 20))];
        Material plain = new(Shader.Find("Unlit")!) { Color = Color.Green };
        stage.World.Drawing.ShowOnce(box, plain);
        stage.Draw().Is(Color.Green, 32, 32);
        // The mesh has no renderer, so it must be gone in the next frame.
        stage.Draw().Is(Color.Black, 32, 32);
    }

    [Theory, InlineData(4), InlineData(4000)]
    public void A_mesh_with_a_wrong_triangle_is_named_and_not_drawn(int vertices)
    {
        using Stage stage = new();
        MeshRenderer r = new SceneObject("bad").Add<MeshRenderer>();
        // Valid numbers end at vertices - 1, so the last corner is just one too far.
        r.SharedMesh = new Mesh { Name = "ramp", Vertices = new Vector3[vertices], Triangles = [0, 1, vertices] };
        // The vertices all lie at zero; bounds set by hand put the mesh into the camera's view.
        // Two frames must still give one message.
        r.SharedMesh.Bounds = new(new(32, 32, 0), new(50));
        stage.World.Step(0);
        stage.World.Step(0);
        Assert.Contains($"'ramp': a triangle names vertex {vertices} of", Assert.Single(stage.Messages));
    }

    [Fact]
    public void A_skinned_mesh_follows_its_bones()
    {
        using Stage stage = new();
        Mesh strip = new()
        {
            Vertices = [new(0, 0, 0), new(0, 10, 0), new(20, 10, 0), new(20, 0, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
            BoneWeights =
                [new() { weight0 = 1 }, new() { weight0 = 1 }, new() { bone0 = 1, weight0 = 1 }, new() { bone0 = 1, weight0 = 1 }],
            BindPoses = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(-20, 0, 0)],
        };
        SkinnedMeshRenderer r = new SceneObject("body").Add<SkinnedMeshRenderer>();
        r.Transform.Position = new(10, 20, 0);
        Transform root = new SceneObject("root", r.Transform).Transform, tip = new SceneObject("tip", root).Transform;
        tip.LocalPosition = new(20, 0, 0);
        (r.SharedMesh, r.Bones) = (strip, [root, tip]);
        // The right end hangs on the tip. Its bind pose takes 20 off x, and the bone adds 20 and
        // the body's 10: the strip ends at 30, between the two pixels checked.
        Texture p = stage.Draw();
        p.Is(Color.White, 28, 25);
        p.Is(Color.Black, 35, 25);
        tip.LocalPosition = new(40, 0, 0);
        // With the tip at 40 the right end moves to 50, while the left stays at 10.
        stage.Draw().Is(Color.White, 45, 25);
    }

    [Fact]
    public void A_sprite_mesh_bends_with_its_bones_and_a_combiner_shows_it_in_its_place()
    {
        using Stage stage = new();
        Texture halves = new(2, 1) { Filter = TextureFilter.Point };
        halves.SetPixel(0, 0, Color.Green);
        halves.SetPixel(1, 0, Color.Red);
        SpriteMeshInstance arm = new SceneObject("arm").Add<SpriteMeshInstance>();
        Transform shoulder = new SceneObject("shoulder").Transform, hand = new SceneObject("hand", shoulder).Transform;
        (shoulder.Position, hand.LocalPosition) = (new(10, 20, 0), new(20, 0, 0));
        // The mesh's UV run from 0 to 1 within the sprite, not the texture; green would show if
        // the sprite's rectangle were ignored.
        arm.Sprite = new(halves, new(1, 0, 1, 1), new(0.5f)); // the red half
        arm.Mesh = new()
        {
            Vertices = [new(0, 0, 0), new(0, 10, 0), new(20, 10, 0), new(20, 0, 0)], Triangles = [0, 1, 2, 0, 2, 3],
            UV = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            BoneWeights = [new() { weight0 = 1 }, new() { weight0 = 1 }, new() { bone1 = 1, weight0 = 0.5f, weight1 = 0.5f },
                new() { bone0 = 1, weight0 = 1 }],
            BindPoses = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(-20, 0, 0)],
        };
        arm.Bones = [shoulder, hand];
        Texture p = stage.Draw();
        p.Is(Color.Red, 28, 25);
        p.Is(Color.Black, 32, 25);
        hand.LocalPosition = new(40, 0, 0); // the lower corner goes all the way, the upper one half of it
        p = stage.Draw();
        // The lower right corner is now at 50, 20. The upper one lies halfway between 30 and 50,
        // at 40, 30. The slanted edge passes x 49 at y 21 and x 42 at y 28, so pixel 45 is in
        // below and out above.
        p.Is(Color.Red, 45, 21);
        p.Is(Color.Black, 45, 28);

        SpriteRenderer cover = stage.Square(Color.Blue, 20, 25, 8);
        cover.SortingOrder = 1;
        stage.Draw().Is(Color.Blue, 20, 25);
        // The combiner must pass over the empty part and show the arm although its object is
        // inactive. It does so at its own order 2, above the cover's 1.
        SkinnedMeshCombiner all = new SceneObject("all").Add<SkinnedMeshCombiner>();
        (all.Parts, all.SortingOrder) = ([arm, null], 2);
        arm.SceneObject.Active = false;
        stage.Draw().Is(Color.Red, 20, 25);
        EngineObject.DestroyNow(all);
        arm.SceneObject.Active = true;
        // With the combiner gone the arm is drawn at its own place again, below the cover.
        stage.Draw().Is(Color.Blue, 20, 25);
    }

    [Fact]
    public void Lines_and_trails_are_bands_of_their_width()
    {
        using Stage stage = new();
        LineRenderer line = new SceneObject("line").Add<LineRenderer>();
        line.SetPoints([new(10, 10, 0), new(50, 10, 0), new(50, 50, 0)]);
        (line.Style.width, line.Style.gradient) = (6, new(Color.Red, Color.Green));
        Texture p = stage.Draw();
        // At width 6 the first band runs from y 7 to 13, so 12 is in and 14 is out.
        p.Is(Color.Red, 10, 12);
        p.Is(Color.Black, 30, 14);
        // The corner comes after 40 of 80 units of length, halfway along the gradient.
        p.Is(new(0.5f, 0.5f, 0), 52, 8); // the outer corner is filled
        p.Is(Color.Green, 48, 49);
        // The points span 40 by 40 by 0; half the width on every side adds 6 to each axis.
        Assert.Equal(new Vector3(46, 46, 6), line.Bounds.Size);
        line.Enabled = false;

        TrailRenderer trail = new SceneObject("trail").Add<TrailRenderer>();
        (trail.Time, trail.Style.width) = (0.5f, 4);
        // One unit a step at 60 steps a second: half a second is 30 units, so with the head at 50
        // the trail reaches back to about 20.
        for (int i = 0; i <= 40; i++)
        {
            trail.Transform.Position = new(10 + i, 32, 0);
            stage.World.Step(1 / 60.0);
        }
        p = stage.Draw();
        p.Is(Color.White, 48, 32);
        p.Is(Color.White, 25, 33);
        p.Is(Color.Black, 15, 32); // passed more than half a second ago
    }

    [Fact]
    public void Ends_and_corners_of_a_line_are_round_if_wanted()
    {
        using Stage stage = new();
        LineRenderer line = new SceneObject("line").Add<LineRenderer>();
        // Repeated points make pieces of no length, which have no direction; caps and corners must
        // come out as if the points stood there once.
        line.SetPoints([new(16, 16, 0), new(16, 16, 0), new(48, 16, 0), new(48, 16, 0), new(48, 48, 0)]); // strokes repeat where they join
        line.Style.width = 16;
        Texture p = stage.Draw();
        // Without caps the band starts flat at x 16, and its outer corner is sharp and reaches
        // nearly to 56, 8.
        p.Is(Color.Black, 12, 16);
        p.Is(Color.White, 54, 9);

        (line.Style.capVertices, line.Style.cornerVertices) = (4, 4);
        p = stage.Draw();
        // Caps and corners are now arcs of radius 8, half the width: 10, 16 lies about 6 from the
        // first point and is covered.
        foreach ((int x, int y) in ((int, int)[])[(10, 16), (48, 54), (53, 12), (42, 20), (20, 16)]) p.Is(Color.White, x, y);
        // Within the square around an end or corner, but outside its arc: 9, 9 is about 9 away
        // from 16, 16. The last spot lies in the inner bend.
        foreach ((int x, int y) in ((int, int)[])[(9, 9), (9, 22), (55, 9), (41, 55), (38, 26)]) p.Is(Color.Black, x, y);

        line.SetPoints([new(16, 16, 0), new(48, 16, 0), new(48, 48, 0), new(16, 48, 0)]);
        // Joins the last point to the first, so the start becomes a rounded corner like the
        // others. The ring fills 8 to 56 and leaves 24 to 40 open.
        line.Closed = true;
        p = stage.Draw();
        foreach ((int x, int y) in ((int, int)[])[(12, 12), (53, 12), (53, 53), (12, 53), (22, 22)]) p.Is(Color.White, x, y);
        foreach ((int x, int y) in ((int, int)[])[(9, 9), (55, 9), (55, 55), (9, 55), (32, 32)]) p.Is(Color.Black, x, y);
    }
}
