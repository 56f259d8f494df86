/*
 * Tests how a canvas sizes itself, when meshes are rebuilt, which elements a pointer finds, and
 * what meshes images, charts and texts end up with. xUnit makes a new instance for each test, so
 * each has its own page, from which the world and the canvas are taken. A test places elements
 * through Put, then either asks Under for the names hit at a point or steps the world and reads
 * meshes. Small nested components add meshes, effects, filters and failures of their own. Steps
 * build on the state left by earlier ones, so their order within a test matters.
 */
namespace Engine.Tests;

public sealed class CanvasTests : IDisposable
{
    readonly Page page = new();
    readonly World world;
    readonly Canvas canvas;

    public CanvasTests() => (world, canvas) = (page.World, page.Canvas);
    public void Dispose() => page.Dispose();

    T Put<T>(string name, Rect place, Transform? parent = null) where T : Component => page.Put<T>(name, place, parent);

    /// <summary>
    /// Joins the names of all hits with spaces in the order CastAll lists them, so "high low" means
    /// that high lies in front. No hit gives null rather than an empty string.
    /// </summary>
    string? Under(float x, float y)
    {
        List<RayHit> hits = [];
        world.Pointers.CastAll(new PointerEvent { Position = new(x, y) }, hits);
        return hits.Count == 0 ? null : string.Join(' ', hits.Select(h => h.Object!.Name));
    }

    [Fact]
    public void Its_size_is_right_inside_the_call_that_changes_it()
    {
        // The same rect is read after each change without a step between, so the size has to be up
        // to date as soon as a property is set.
        LayoutRect rect = canvas.Layout;
        Assert.Equal(new(540, 960), rect.Size);
        CanvasScaler scaler = canvas.SceneObject.Add<CanvasScaler>();
        scaler.ReferenceSize = new(1080, 1280);
        // With the default match of 0 the scale is 540 / 1080 = 0.5, so the height becomes 960 /
        // 0.5 = 1920.
        Assert.Equal(new(1080, 1920), rect.Size); // keeps the width
        // Now the height decides: 960 / 1280 = 0.75, and 540 / 0.75 = 720.
        scaler.Match = 1;
        Assert.Equal(new(720, 1280), rect.Size); // keeps the height
        (scaler.Match, scaler.ScreenMatch) = (0, ScreenMatch.Expand);
        // Expand takes the smaller of the two scales, 0.5, so that neither side falls below the
        // reference.
        Assert.Equal(new(1080, 1920), rect.Size);
        // Shrink takes the larger scale, 0.75, so that neither side exceeds the reference.
        scaler.ScreenMatch = ScreenMatch.Shrink;
        Assert.Equal(new(720, 1280), rect.Size);
        // As an overlay, the canvas has its upper right corner at the screen's corner in pixels,
        // whatever its own units are.
        Assert.Equal(new Vector3(540, 960, 0), rect.TransformPoint(new(rect.LocalRect.Max, 0)));

        // In front of a camera it fills the view at its own distance, in the world's units.
        Camera camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new(0, 5, -20);
        // A quarter turn about y makes the camera look along +x, so at distance 10 the canvas has
        // its centre at x = 0 + 10.
        camera.Transform.LocalAngles = new(0, 90, 0);
        (canvas.Distance, canvas.Camera, canvas.Mode) = (10, camera, CanvasMode.Camera);
        Assert.Equal(new(720, 1280), rect.Size);
        Assert.True(Vector3.Distance(new(10, 5, -20), rect.Position) < 1e-3f);
        // The height of the view at distance 10 is 2 * 10 * tan(30°), about 11.55 units. The
        // canvas still counts 1280 units of its own, hence the points 640 above and below its
        // centre.
        Assert.Equal(20 * MathF.Tan(30 * MathF.PI / 180),
            (rect.TransformPoint(new(0, 640, 0)) - rect.TransformPoint(new(0, -640, 0))).Length(), 0.001f);

        // A screen of another shape is there before anything else of the frame.
        canvas.Mode = CanvasMode.Overlay;
        world.Drawing.ScreenSize = new(960, 960);
        world.Step(0.02);
        // Shrink is still set: the scales are 960 / 1080 = 0.89 and 960 / 1280 = 0.75, the larger
        // wins, and 960 / 0.89 gives 1080 both ways.
        Assert.Equal(new(1080, 1080), rect.Size);
    }

    [Fact]
    public void One_changed_text_is_all_that_is_made_anew()
    {
        Text[] texts = Enumerable.Range(0, 250).Select(i => Put<Text>("t", new(i, i, 100, 40))).ToArray();
        foreach (Text t in texts)
        {
            t.text = "text";
            Put<Image>("i", new(0, 0, 10, 10), t.Transform);
        }
        // The first step builds every mesh, so counting starts only after it. The second step must
        // then add nothing.
        world.Step(0.02);
        int before = Graphic.Rebuilds;
        world.Step(0.02);
        Assert.Equal(before, Graphic.Rebuilds);
        texts[7].text = "changed";
        world.Step(0.02);
        Assert.Equal(before + 1, Graphic.Rebuilds);
        canvas.Layout.LocalScale = new(2); // moves, but changes no mesh
        // A new size needs a new mesh for this text alone. The image below it keeps its size and
        // isn't counted, which leaves two rebuilds in all: texts 7 and 8.
        texts[8].Layout.SizeDelta = new(50, 50);
        world.Step(0.02);
        Assert.Equal(before + 2, Graphic.Rebuilds);
    }

    [Fact]
    public void Pointers_find_what_is_seen_foremost_first()
    {
        Put<Image>("low", new(0, 0, 200, 200));
        Image high = Put<Image>("high", new(100, 100, 200, 200));
        // The squares overlap from 100 to 200. The later sibling is drawn over the earlier one and
        // is therefore found first.
        Assert.Equal("high low", Under(150, 150));
        // Becoming the first sibling means being drawn first, so high now lies behind low.
        high.Transform.MoveToFront();
        Assert.Equal("low high", Under(150, 150));
        high.PointerTarget = false;
        Assert.Equal("low", Under(150, 150));
        // Only high reaches this point, and it no longer takes pointers; low ends at 200.
        Assert.Null(Under(250, 250));
        Assert.Null(Under(-10, 5));
        high.PointerTarget = true;
        high.Transform.LocalAngles = new(0, 180, 0); // seen from behind, and turned to the other side of its corner
        // Turned about its corner at (100, 100), high spans x from -100 to 100 and y from 100 to
        // 300. The point is inside, but an element seen from behind isn't hit.
        Assert.Null(Under(50, 250));
        // A quarter turn about z covers the same region with the front towards the viewer, so the
        // same point now hits.
        high.Transform.LocalAngles = new(0, 0, 90);
        Assert.Equal("high", Under(50, 250));

        // A canvas inside with an order of its own comes first.
        Image inner = Put<Image>("inner", new(0, 0, 50, 50));
        inner.Transform.MoveToFront();
        Assert.Equal("low inner", Under(10, 10));
        Canvas own = inner.SceneObject.Add<Canvas>();
        (own.OwnSorting, own.SortingOrder) = (true, 3);
        Assert.Equal("low", Under(10, 10)); // it has no ray caster yet
        inner.SceneObject.Add<CanvasRayCaster>();
        // Sorting order 3 puts inner before low, although it is still the first sibling.
        Assert.Equal("inner low", Under(10, 10));
    }

    [Fact]
    public void Groups_clips_and_filters_keep_pointers_out()
    {
        Put<Image>("back", new(0, 0, 400, 400));
        Image panel = Put<Image>("panel", new(0, 0, 200, 200));
        Image child = Put<Image>("child", new(100, 100, 200, 200), panel.Transform);
        // The child reaches from 100 to 300 and so sticks out of the panel, which ends at 200.
        // Points at 250 test the part outside, points at 150 the part inside.
        Assert.Equal("child back", Under(250, 250));
        ClipArea clip = panel.SceneObject.Add<ClipArea>();
        Assert.Equal("back", Under(250, 250));
        Assert.Equal("child panel back", Under(150, 150));
        clip.Enabled = false;
        ElementGroup group = panel.SceneObject.Add<ElementGroup>();
        // A group that doesn't block lets pointers through its own element and through those below
        // it.
        group.Blocks = false;
        Assert.Equal("back", Under(150, 150));
        // Alone cuts the child off from the groups above it, so only its own group counts, and
        // that one blocks.
        child.SceneObject.Add<ElementGroup>().Alone = true;
        Assert.Equal("child back", Under(150, 150));
        panel.SceneObject.Add<Hole>();
        // A filter on the panel is asked for its children too, and being alone among groups
        // doesn't free the child from it. At (150, 250) the point is outside the panel, and the
        // child is found again.
        Assert.Equal("back", Under(150, 150));
        Assert.Equal("child back", Under(150, 250));

        // What is drawn apart isn't cut by masks around it, but by clip areas.
        EngineObject.DestroyNow(panel.SceneObject.Get<Hole>());
        // The clip is still disabled here, so the mask alone keeps the pointer from the part of
        // the child outside the panel.
        panel.SceneObject.Add<Mask>();
        Assert.Equal("back", Under(250, 250));
        child.SceneObject.Add<Canvas>().OwnSorting = true;
        child.SceneObject.Add<CanvasRayCaster>();
        Assert.Equal("child back", Under(250, 250));
        clip.Enabled = true;
        Assert.Equal("back", Under(250, 250));
    }

    /// <summary>
    /// Turns a rectangle inside out for pointers: points within its layout are refused, those
    /// outside it are let through.
    /// </summary>
    sealed class Hole : Element, IPointerFilter
    {
        public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) => !Layout.ContainsScreenPoint(screenPoint, camera);
    }

    [Fact]
    public void A_point_of_the_screen_is_found_on_an_element_through_its_camera()
    {
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (canvas.Distance, canvas.Camera, canvas.Mode) = (10, camera, CanvasMode.Camera);
        Image image = Put<Image>("image", new(100, 100, 200, 100));
        Assert.Equal("image", Under(150, 150));
        Assert.Null(Under(150, 250));
        // The ray through the screen point meets the image 50 right of and 20 above its lower left
        // corner at (100, 100). The way through the camera rounds, hence the tolerance.
        Assert.True(image.Layout.TryGetLocalPoint(new(150, 120), camera, out Vector2 local));
        Assert.True(Vector2.Distance(new(50, 20), local) < 0.01f);
    }

    [Fact]
    public void Of_two_canvases_with_one_order_the_later_lies_in_front()
    {
        Put<Image>("first", new(0, 0, 200, 200));
        Canvas later = new SceneObject("later", layout: true).Add<Canvas>();
        later.SceneObject.Add<CanvasRayCaster>();
        Put<Image>("second", new(0, 0, 200, 200), later.Transform);
        Assert.Equal("second first", Under(50, 50));
        // Switching the object off and on enters its canvas anew as the latest, which puts it in
        // front at an equal order.
        canvas.SceneObject.Active = false;
        canvas.SceneObject.Active = true;
        Assert.Equal("first second", Under(50, 50));
    }

    [Fact]
    public void What_a_camera_in_front_shows_is_found_first()
    {
        // Depth decides before the order of enabling: front was made first, but its greater depth
        // draws it last and so on top.
        Camera front = Show("front", 1), back = Show("back", 0);
        Assert.Equal("front back", Under(150, 150));
        front.Enabled = false;
        Assert.Equal("back", Under(150, 150)); // what no camera shows isn't there
        front.Enabled = true;
        Assert.Equal("front back", Under(150, 150));
        // Enabling back again makes it the later camera, which changes nothing while the depths
        // differ.
        back.Enabled = false;
        back.Enabled = true;
        Assert.Equal("front back", Under(150, 150));
        back.Depth = 1; // the one that draws last is the one enabled last
        Assert.Equal("back front", Under(150, 150));

        // Makes a camera with a canvas of its own and one image under the same name. Both images
        // cover the same place, so the order of hits depends on the cameras alone.
        Camera Show(string name, float depth)
        {
            Camera camera = new SceneObject(name).Add<Camera>();
            camera.Depth = depth;
            Canvas shown = new SceneObject(name, layout: true).Add<Canvas>();
            (shown.Camera, shown.Mode) = (camera, CanvasMode.Camera);
            shown.SceneObject.Add<CanvasRayCaster>();
            Put<Image>(name, new(100, 100, 200, 100), shown.Transform);
            return camera;
        }
    }

    /// <summary>
    /// Each case gives the bounds that the filled part must have in a square of 100. Radial180 from
    /// the left, counterclockwise, at 0.25 fills half of the lower half: a triangle 100 wide and 50
    /// high, with an area of 2500.
    /// </summary>
    [Theory]
    [InlineData(FillMethod.Horizontal, FillOrigin.Right, 0.25f, true, 75, 100, 0, 100)]
    [InlineData(FillMethod.Vertical, FillOrigin.Top, 0.25f, true, 0, 100, 75, 100)]
    [InlineData(FillMethod.Radial360, FillOrigin.Top, 0.25f, true, 50, 100, 50, 100)]
    [InlineData(FillMethod.Radial360, FillOrigin.Top, 0.25f, false, 0, 50, 50, 100)]
    [InlineData(FillMethod.Radial180, FillOrigin.Bottom, 0.5f, true, 0, 50, 0, 100)]
    [InlineData(FillMethod.Radial180, FillOrigin.Left, 0.25f, false, 0, 100, 0, 50)]
    [InlineData(FillMethod.Radial90, FillOrigin.Right, 0.5f, true, 0, 100, 0, 100)]
    public void A_filled_image_covers_its_share(FillMethod method, FillOrigin origin, float amount, bool clockwise, float minX, float maxX,
        float minY, float maxY)
    {
        Image image = Put<Image>("image", new(0, 0, 100, 100));
        (image.Type, image.FillMethod, image.FillOrigin, image.FillAmount, image.FillClockwise) =
            (ImageType.Filled, method, origin, amount, clockwise);
        world.Step(0.02);
        Vertex[] v = image.Mesh.Vertices.ToArray();
        Assert.Equal((minX, maxX, minY, maxY),
            (R(v.Min(p => p.Position.X)), R(v.Max(p => p.Position.X)), R(v.Min(p => p.Position.Y)), R(v.Max(p => p.Position.Y))));
        float area = 0;
        // Four vertices make a quad, measured as two triangles that share the diagonal from the
        // first to the third. The bounds alone can't tell a triangle from a full square, as with
        // Radial90, where they are 0 to 100 either way.
        for (int i = 0; i < v.Length; i += 4) area += Area(v[i], v[i + 1], v[i + 2]) + Area(v[i], v[i + 2], v[i + 3]);
        Assert.Equal(10000 * amount, area, 1f);

        // Rounds away the noise of radial cuts, since the bounds are compared exactly.
        static float R(float f) => MathF.Round(f, 2);
        // Half the cross product of two edges. The absolute value makes the winding irrelevant.
        static float Area(Vertex a, Vertex b, Vertex c) =>
            MathF.Abs((b.Position.X - a.Position.X) * (c.Position.Y - a.Position.Y) - (b.Position.Y - a.Position.Y)
                * (c.Position.X - a.Position.X)) / 2;
    }

    /// <summary>A fan of triangles and a quad, as a chart with its frame.</summary>
    sealed class Chart : Graphic
    {
        /// <summary>
        /// Yields 8 vertices and 12 indices: four vertices shared by two triangles, then a quad
        /// that brings four of its own.
        /// </summary>
        protected override void OnPopulateMesh(Geometry mesh)
        {
            for (int i = 0; i < 4; i++) mesh.AddVertex(new Vertex(new(i, i * i, 0), Color.ToBytes(), default));
            mesh.AddTriangle(0, 1, 2);
            mesh.AddTriangle(0, 2, 3);
            mesh.AddQuad(new(0, 0, 10, 10), default, Color.ToBytes());
        }
    }

    /// <summary>Takes the last letter away, by way of triangles.</summary>
    sealed class Shorten : MeshEffect
    {
        public override void ModifyMesh(Geometry mesh)
        {
            List<Vertex> corners = [];
            mesh.GetTriangles(corners);
            // Two triangles of three corners make one letter, so dropping the last six corners
            // drops one letter. A mesh with fewer than six corners would throw here.
            mesh.SetTriangles(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(corners)[..^6]);
        }
    }

    /// <summary>Fails wherever the engine asks it.</summary>
    sealed class Faulty : Graphic, ILayoutSize
    {
        static Exception OnPurpose => new InvalidOperationException("on purpose");
        public override void SetVerticesDirty() => throw OnPurpose;
        protected override void OnPopulateMesh(Geometry mesh) => throw OnPurpose;
        LayoutLengths ILayoutSize.GetLengths(int axis) => throw OnPurpose;
    }

    /// <summary>
    /// Reports a hit on its own object without looking at the point, and throws when asked for its
    /// camera.
    /// </summary>
    sealed class Blind : RayCaster
    {
        public override Camera? EventCamera => throw new InvalidOperationException("on purpose");
        public override void Raycast(PointerEvent e, List<RayHit> hits) => hits.Add(new() { Caster = this, Object = SceneObject });
    }

    [Fact]
    public void An_element_that_fails_leaves_the_frame_to_the_others()
    {
        HorizontalGroup group = Put<HorizontalGroup>("group", new(0, 0, 100, 100));
        // Controlling the width makes the group ask its children for their lengths, which reaches
        // the throwing GetLengths.
        group.ControlWidth = true;
        Put<Faulty>("faulty", new(0, 0, 10, 10), group.Transform);
        Put<Image>("image", new(0, 0, 10, 10)).SceneObject.Add<Blind>();
        Chart sound = Put<Chart>("chart", new(0, 0, 10, 10));
        // The press lies on the image with the failing ray caster, so handling pointers is tested
        // along with layout and meshes.
        Input.Post(InputEvent.Press(new(5, 5)));
        world.Step(0.02);
        world.Step(0.02);
        Assert.Equal(2, Clock.Frame);
        Assert.False(sound.Mesh.Empty);
    }

    [Fact]
    public void Own_meshes_and_effects_work_on_each_other()
    {
        Chart chart = Put<Chart>("chart", new(0, 0, 10, 10));
        chart.SceneObject.Add<Shadow>().Offset = new(5, 0);
        Text text = Put<Text>("text", new(0, 0, 100, 50));
        text.text = "a bc";
        text.SceneObject.Add<Shorten>();
        text.SceneObject.Add<Outline>();
        world.Step(0.02);

        // The shadow doubles the chart's 8 vertices and 12 indices.
        Assert.Equal((16, 24), (chart.Mesh.Vertices.Length, chart.Mesh.Indices.Length));
        // The shadow's copy comes first, so vertex 3 belongs to it and vertex 8 + 3 is the same
        // point of the chart itself.
        Assert.Equal(chart.Mesh.Vertices[8 + 3].Position + new Vector3(5, 0, 0), chart.Mesh.Vertices[3].Position);
        // The indices of the second copy have to be shifted by the 8 vertices before it.
        Assert.Equal([8, 9, 10, 8, 10, 11], chart.Mesh.Indices[12..18].ToArray());
        Assert.True(text.Mesh.Quads);
        // The space has no quad, so three letters less one leave two. The outline was added after
        // Shorten and copies the shortened text; the other way round, 5 * 3 - 1 = 14 quads would
        // remain.
        Assert.Equal(5 * 2 * 4, text.Mesh.Vertices.Length); // four shadows and the letters themselves
    }
}
