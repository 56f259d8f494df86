/*
 * Checks cameras by their arithmetic and by the pixels they produce. The first test needs only a
 * World with a set screen size; the others use a Stage, place objects, draw a frame and read
 * single pixels from the returned texture. Pixel rows count from the bottom, and unless a test
 * says otherwise the stage's camera shows one unit as one pixel. Several tests draw repeatedly
 * with changed settings, so a later check depends on the state left by the earlier ones.
 */
namespace Engine.Tests;

public class CameraTests
{
    /// <summary>
    /// A distance below a thousandth passes, since the matrix arithmetic is not exact.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"{actual} instead of {expected}");

    /// <summary>
    /// The negative near plane is tried only with the orthographic camera, as a perspective one
    /// needs a near plane in front of it.
    /// </summary>
    [Theory, InlineData(false, 0.3f), InlineData(true, 0.3f), InlineData(true, -20f)]
    public void Places_are_converted_there_and_back(bool orthographic, float near)
    {
        using World world = new();
        world.Drawing.ScreenSize = new(800, 600);
        Camera c = new SceneObject("Camera").Add<Camera>();
        (c.Orthographic, c.OrthographicSize, c.FieldOfView, c.Near, c.Far) = (orthographic, 3, 90, near, 100);
        // On a screen of 800 by 600 this is the area from x 400 to 800 and y 0 to 300, with its
        // centre at (600, 150).
        c.Viewport = new(0.5f, 0, 0.5f, 0.5f);
        c.Transform.Position = new(10, 0, 0);
        c.Transform.WorldAngles = new(0, 90, 0); // looks along x; right is towards -z

        Near(new(600, 150, 5), c.WorldToScreen(new(15, 0, 0)));
        // Half the viewport is 150 pixels high. The orthographic camera shows 3 units there, 50
        // pixels each; the perspective one, with 90 degrees, shows as many units as the distance,
        // 5, so 30 pixels each.
        float unit = orthographic ? 150 / 3f : 150 / 5f; // pixels for a unit at distance 5
        Near(new(600 + unit, 150 + 2 * unit, 5), c.WorldToScreen(new(15, 2, -1)));
        Near(new(15, 2, -1), c.ScreenToWorld(c.WorldToScreen(new(15, 2, -1))));
        Near(new(0.5f, 0.5f, 5), c.WorldToViewport(new(15, 0, 0)));
        // (800, 300) is the upper right corner of the viewport, so it becomes (1, 1); the depth 7
        // passes through unchanged.
        Near(new(1, 1, 7), c.ScreenToViewport(new(800, 300, 7)));

        Ray ray = c.ScreenToRay(new(600 + unit, 150));
        // Solves the ray for the plane x = 15, where the point one unit to the right has z = -1.
        Vector3 hit = ray.At((15 - ray.Origin.X) / ray.Direction.X);
        Near(new(15, 0, -1), hit);
        // The ray starts on the near plane, not at the camera: at x = 10.3 for a near of 0.3, and
        // at -10 for the orthographic camera with -20.
        Assert.Equal(orthographic ? 10 + near : 10.3f, ray.Origin.X, 0.01f);
    }

    [Fact]
    public void What_the_camera_computes_is_where_things_are_drawn()
    {
        using Stage stage = new(80, 60);
        Camera c = stage.Camera;
        (c.Orthographic, c.FieldOfView) = (false, 70);
        c.Transform.Position = new(3, 2, -4);
        c.Transform.LookAt(new(0, 0, 10));
        SpriteRenderer r = stage.Square(Color.Red, 0, 0, 0.8f);
        r.Transform.Position = new(2.5f, 1, 7);
        // The camera is turned and off-centre, so the computed place matches the drawn one only if
        // both use the same projection.
        Vector3 at = c.WorldToScreen(r.Transform.Position);
        stage.Draw().Is(Color.Red, (int)at.X, (int)at.Y);
    }

    [Fact]
    public void Cameras_draw_by_depth_with_their_own_layers_clearing_and_viewport()
    {
        using Stage stage = new();
        // Red reaches from 12 to 52 and green from 22 to 42, so pixel 15 is red alone and pixel 32
        // shows which one was drawn last.
        SpriteRenderer near = stage.Square(Color.Red, 32, 32, 40), behind = stage.Square(Color.Green, 32, 32, 20);
        behind.SceneObject.Layer = 3;
        behind.Transform.Position = new(32, 32, -15); // behind the camera's place: a negative near plane shows it
        // A mask has one bit per layer: 1 stands for layer 0, 1 << 3 for layer 3. Thus each camera
        // sees just one of the squares.
        stage.Camera.LayerMask = 1;
        Camera second = new SceneObject("second").Add<Camera>();
        second.Transform.Position = stage.Camera.Transform.Position;
        (second.Orthographic, second.OrthographicSize, second.Near, second.LayerMask) = (true, 32, -10, 1 << 3);
        (second.Depth, second.Clear) = (1, ClearMode.Depth);

        // The second camera has the greater depth and draws later. It clears only depth, so the
        // red picture stays around the green square.
        Texture p = stage.Draw();
        p.Is(Color.Green, 32, 32);
        p.Is(Color.Red, 15, 32);
        Assert.True(near.Visible);

        // With the near plane in front of the camera, the green square behind it is cut away.
        second.Near = 0.3f;
        stage.Draw().Is(Color.Red, 32, 32);

        second.Depth = -1; // the other one wipes it away
        second.Near = -10;
        stage.Draw().Is(Color.Red, 32, 32);

        (second.Depth, second.Clear, second.Background, second.Viewport) = (1, ClearMode.Color, Color.Blue, new(0.5f, 0.5f, 0.5f, 0.5f));
        // The second camera now fills the upper right quarter, from 32 to 64, with its blue
        // background. Its 64 units fit into 32 pixels there, so the green square is 10 pixels wide
        // around (48, 48).
        p = stage.Draw();
        p.Is(Color.Blue, 34, 60);
        p.Is(Color.Green, 48, 48);
        p.Is(Color.Red, 20, 20);
    }

    [Fact]
    public void The_window_waits_for_what_comes()
    {
        using Stage stage = new();
        List<bool> waits = [];
        void Frame()
        {
            stage.Draw();
            // Unready is read after drawing and tells whether that frame should be held back. The
            // expected list follows the frames: ready, a new camera that has not started, ready,
            // held, ready again, and no camera left.
            waits.Add(stage.Graphics.Unready);
        }
        Frame();
        Dispatcher.Post(static () => new SceneObject("next").Add<Camera>()); // comes when this frame's starts are over
        Frame();
        Frame();
        stage.World.Drawing.Hold();
        Frame();
        Frame();
        foreach (Camera camera in SceneObject.FindAll<Camera>()) EngineObject.DestroyNow(camera);
        Frame();
        Assert.Equal([false, true, false, true, false, true], waits);
    }

    [Fact]
    public void The_sky_stands_behind_everything_and_code_may_change_it()
    {
        using Stage stage = new();
        Camera c = stage.Camera;
        (c.Orthographic, c.FieldOfView, c.Clear, c.Background) = (false, 90, ClearMode.Sky, Color.Gray);
        SpriteRenderer near = stage.Square(Color.White, 32, 32, 4);
        // Clear asks for a sky while none is set, so the background colour has to fill in.
        stage.Draw().Is(Color.Gray, 3, 3); // no sky

        Material own = new(Shader.Find("Sky")!);
        foreach ((string name, Color color) in new[]
            { ("_Top", Color.Blue), ("_Horizon", Color.Green), ("_Ground", Color.Red) }) own.SetColor(name, color);
        Drawing drawing = stage.World.Drawing;
        drawing.Sky = own;
        Texture p = stage.Draw();
        p.Is(Color.White, 32, 32);
        // Row 60 lies near the top, 3 near the bottom and 32 at the horizon. The colours blend
        // into each other, hence the loose bounds.
        Assert.True(p.GetPixel(3, 60) is { B: > 0.5f, R: 0 } && p.GetPixel(3, 3) is { R: > 0.5f, B: 0 } && p.GetPixel(3, 32).G > 0.8f);

        // Its picture goes around: red in front, green to the right, blue behind, white to the left.
        Texture round = new(40, 20) { Filter = TextureFilter.Point };
        // Adding 5 shifts the four bands by half their width: x from 15 to 24 is red and lies in
        // the middle, while blue takes 0 to 4 and 35 to 39 and so meets itself across the
        // picture's edge.
        for (int x = 0; x < 40; x++)
            for (int y = 0; y < 20; y++) round.SetPixel(x, y, ((x + 5) / 10 % 4) switch { 0 => Color.Blue, 1 => Color.White, 2 => Color.Red,
                _ => Color.Green });
        drawing.Sky = new(Shader.Find("Panorama")!) { MainTexture = round };
        near.Enabled = false;
        (Vector3, Color)[] ways =
            [(new(0, 0, 0), Color.Red), (new(0, 90, 0), Color.Green), (new(0, 180, 0), Color.Blue), (new(0, 270, 0), Color.White)];
        foreach ((Vector3 way, Color seen) in ways)
        {
            c.Transform.WorldAngles = way;
            stage.Draw().Is(seen, 32, 32);
        }
        // The camera still looks at white, at 270 degrees. Half of 110 is 55 degrees, more than
        // the 45 that white reaches to either side, so blue and red come into view.
        c.FieldOfView = 110;
        p = stage.Draw();
        p.Is(Color.Blue, 1, 32); // what lies further left: the edge of the picture is no seam
        p.Is(Color.Red, 62, 32);
        drawing.Sky = own;
        // Turned by -90 degrees around x, the camera looks straight up, where only the top colour
        // is seen.
        c.Transform.WorldAngles = new(-90, 0, 0);
        stage.Draw().Is(Color.Blue, 32, 32);
    }

    [Fact]
    public void A_camera_draws_into_a_texture_on_request()
    {
        using Stage stage = new();
        SpriteRenderer hero = stage.Square(Color.Red, 200, 200, 10);
        hero.SceneObject.Layer = 5;
        // A disabled camera takes no part in the stage's frames and draws only when Draw is
        // called.
        Camera c = new SceneObject("snapshot").Add<Camera>();
        (c.Enabled, c.Orthographic, c.OrthographicSize, c.LayerMask, c.Background) = (false, true, 10, 1 << 5, Color.Clear);
        c.Transform.Position = new(200, 200, -10);
        // The camera shows 20 units in height on 20 pixels, so the red square covers x 15 to 25
        // and y 5 to 15. The corner keeps the clear background.
        RenderTexture picture = RenderTexture.Rent(40, 20);
        c.Target = picture;
        c.Draw();
        c.Target = null;
        Texture p = picture.Read();
        Assert.Equal(Color.Clear, p.GetPixel(1, 1));
        Assert.Equal(Color.Red, p.GetPixel(20, 10));

        // The texture shows upright on a sprite, and a size asked for again comes from the pool.
        hero.Transform.Position = new(200, 205, 0);
        c.Target = picture;
        c.Draw();
        // The hero was moved up by 5 and now fills the upper half of the picture. If the texture
        // were shown upside down, red would appear at row 26 instead of 38.
        stage.Square(Color.White, 32, 32, 40, picture);
        Texture screen = stage.Draw();
        screen.Is(Color.Red, 32, 38);
        screen.Is(Color.Black, 32, 26);
        picture.Release();
        // The released texture is handed out again for the same size. The next request must get
        // another one, since the first is in use once more.
        Assert.Same(picture, RenderTexture.Rent(40, 20));
        Assert.NotSame(picture, RenderTexture.Rent(40, 20));
    }

    /// <summary>A window that opens with a picture of a hero takes that picture while it is being made.</summary>
    [Theory, InlineData(CanvasMode.Camera), InlineData(CanvasMode.World)]
    public void A_drawing_on_request_shows_what_was_made_just_before(CanvasMode mode)
    {
        using Stage stage = new();
        Camera c = new SceneObject("snapshot").Add<Camera>();
        (c.Enabled, c.Orthographic, c.OrthographicSize, c.Target) = (false, true, 10, new(40, 20));
        Canvas canvas = new SceneObject("Canvas", layout: true).Add<Canvas>();
        (canvas.Camera, canvas.Distance, canvas.Mode) = (c, 5, mode);
        (canvas.Layout.SizeDelta, canvas.Transform.Position) = (new(40, 20), new(0, 0, 5));
        HorizontalGroup group = canvas.SceneObject.Add<HorizontalGroup>();
        // The group shares the 40 units evenly, so red gets the left half and green the right one.
        group.ControlWidth = group.ControlHeight = group.ExpandWidth = group.ExpandHeight = true;
        foreach (Color color in (ReadOnlySpan<Color>)[Color.Red, Color.Green])
            new SceneObject($"{color}", canvas.Transform, layout: true).Add<Image>().Color = color;
        new SceneObject("Light").Add<Light>().Color = Color.Blue;
        // No frame has been drawn since these objects were made, so Draw itself must bring layout
        // and canvas up to date; otherwise the images would not have their places yet.
        c.Draw();
        Texture p = c.Target!.Read();
        p.Is(Color.Red, 5, 10);
        p.Is(Color.Green, 35, 10);

        // Hides the canvas, which would cover the ground at the same distance.
        canvas.SceneObject.Active = false;
        MeshRenderer ground = new SceneObject("ground").Add<MeshRenderer>();
        // The normals point along -z, back to the camera, which looks along +z. Without ambient
        // light, the blue of the ground can come only from the light made above.
        ground.SharedMesh = new Mesh { Vertices = [new(-20, -10, 0), new(-20, 10, 0), new(20, 10, 0), new(20, -10, 0)],
            Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)], Triangles = [0, 1, 2, 0, 2, 3] };
        (ground.SharedMaterial, ground.Transform.Position, stage.World.Drawing.Ambient) =
            (new(Shader.Find("Lit")!), new(0, 0, 5), Color.Black);
        c.Draw();
        c.Target.Read().Is(Color.Blue, 20, 10);
    }

    /// <summary>
    /// The effect itself is decided by the material, so the same component also serves for dimming
    /// below.
    /// </summary>
    sealed class Invert : Component, IImageEffect
    {
        public Material Material = null!;
        public void Rework(RenderTexture source, RenderTexture target) => World.Current.Graphics!.Copy(source, target, Material);
    }

    [Fact]
    public void Image_effects_rework_a_cameras_picture_in_their_order()
    {
        using Stage stage = new();
        stage.Square(Color.Red, 32, 32, 20);
        Shader invert =
            new("Invert",
                "#pragma property _SrcBlend 1\n#pragma property _DstBlend 0\nvoid main() { Result = vec4(1.0 - texture(_MainTex, UV).rgb, 1.0); }");
        Shader twice =
            new("Dim",
                "#pragma property _SrcBlend 1\n#pragma property _DstBlend 0\nvoid main() { Result = vec4(texture(_MainTex, UV).rgb * 0.5, 1.0); }");
        stage.Camera.SceneObject.Add<Invert>().Material = new(invert);
        // Red turns into cyan and the black background into white, which shows that the effect
        // covers more than the sprite.
        Texture p = stage.Draw();
        p.Is(new(0, 1, 1), 32, 32);
        p.Is(Color.White, 3, 3);
        // The order shows in the numbers: inverted and then halved, red gives (0, 0.5, 0.5); the
        // other way round it would be (0.5, 1, 1).
        stage.Camera.SceneObject.Add<Invert>().Material = new(twice);
        // The picture shrinks to the left half, so its centre moves to x = 16. Pixel 40 lies
        // outside and must stay black, untouched by the effects.
        stage.Camera.Viewport = new(0, 0, 0.5f, 1);
        p = stage.Draw();
        p.Is(new(0, 0.5f, 0.5f), 16, 32);
        p.Is(Color.Gray, 3, 3);
        p.Is(Color.Black, 40, 3);
    }
}
