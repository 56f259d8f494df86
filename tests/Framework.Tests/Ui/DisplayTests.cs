/*
 * Sets up widgets and scene objects, lets them run or calls them directly, and reads back
 * vertices, positions, colours and angles. Many expected numbers follow from geometry: areas,
 * shares of a band, canvas units, a projected point. The tests have in common the page and the 100
 * by 100 picture, which are made anew for each test. Meshes and movements are read after
 * page.Frames, as that is when they are brought up to date.
 */
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.Render;
using Ostra.UI;

namespace Framework.Tests.Ui;

/// <summary>Widgets that show something, by the meshes that they make.</summary>
public sealed class DisplayTests : IDisposable
{
    readonly Page page = new();
    readonly Sprite picture = new(new Texture(100, 100));

    public void Dispose() => page.Dispose();

    [Fact]
    public void A_chart_has_a_corner_for_each_value()
    {
        Radar radar = page.Put<Radar>("radar", new(0, 0, 100, 100));
        radar._edgeWidth = 2;
        radar.EasyRadar([10, 10, 10, 0, 0]);
        // Four values don't fit the five corners and change nothing: corner 1 keeps its 10 below.
        radar.EasyRadar([1, 2, 3, 4]);
        page.Frames();
        Assert.Equal((6, new Vector3(0, 10, -1)), (radar._calcInnerPos!.Count, radar._calcInnerPos[1]));
        // The outer corner lies one edge width further out: 10 + 2.
        Assert.Equal(12, radar._calcPos![1].Y);
        // The last triangle closes the chart, from corner 5 to corner 1 around the centre, point
        // 0.
        Assert.Equal([0, 5, 1], radar._triangleIndex![^3..]);
        // Six points and four edges: that between the two zeros has no direction.
        Assert.Equal(6 + 4 * 4, radar.Mesh.Vertices.Length);
        // Normalising an edge of length zero would give NaN positions.
        Assert.All(radar.Mesh.Vertices.ToArray(), v => Assert.True(float.IsFinite(v.Position.X)));

        radar.SetTriangles(3, new Vector3[3]); // of a smaller chart, and one of its corners isn't there
        // Asks for a new mesh, so that the check isn't met by the old one.
        radar.SetVerticesDirty();
        page.Frames();
        Assert.Equal(6 + 4 * 4, radar.Mesh.Vertices.Length);
    }

    [Theory]
    [InlineData(0.0005f, 0, 0)]
    [InlineData(1, 4, 6)]
    [InlineData(0.5f, 8, 12)]
    [InlineData(0.125f, 4, 6)]
    public void A_picture_is_uncovered_from_the_top_clockwise(float amount, int vertices, int indices)
    {
        FilledSprite ring = SceneObject.CreateTemplate("ring").Add<FilledSprite>();
        ring.SceneObject.Add<MeshRenderer>();
        ring.sprite = picture;
        ring = EngineObject.Copy(ring)!;
        ring.fillAmount = amount;
        Assert.Equal((vertices, indices), (ring.currentVertCount, ring.currentIndexCount));
        // The rows below 1 fill at most half a turn, which clockwise from the top stays on the
        // right.
        if (amount < 1) Assert.All(ring.m_Positions, p => Assert.True(p.X >= -0.001f));
        float area = 0;
        for (int i = 0; i < indices; i += 3)
        {
            Vector3[] p = [.. ring.m_Indicies.Skip(i).Take(3).Select(n => ring.m_Positions[n])];
            // Half the length of the cross product is a triangle's area. An eighth of a turn
            // reaches the corner of the unit square and covers 0.5 * 0.5 / 2 = 0.125, so area and
            // amount agree.
            area += Vector3.Cross(p[1] - p[0], p[2] - p[0]).Length() / 2;
        }
        Assert.Equal(amount < 0.001f ? 0 : amount, area, 0.001f);
    }

    [Theory]
    [InlineData(0.5f, 0.2f, 0f, 100f, 0.4f, 0.6f)]
    [InlineData(0.95f, 0.2f, 0f, 75f, 0.85f, 1f, 75f, 100f, 0f, 0.05f)]
    [InlineData(0.5f, 1f, 0f, 100f, 0f, 1f)]
    public void A_compass_shows_its_band_without_an_end(float offset, float range, params float[] parts)
    {
        CompassImage compass = page.Put<CompassImage>("compass", new(0, 0, 100, 10));
        (compass.Sprite, compass.offset, compass.range) = (picture, offset, range);
        page.Frames();
        // A part is left x, right x, left u and right u, from opposite corners of a quad; quads
        // without width are dropped. Offset 0.95 and range 0.2 give the band 0.85 to 1.05: its
        // first 0.15 fills 75 of the 100 pixels, and the rest starts again at u = 0.
        float[] shown = [.. compass.Mesh.Vertices.ToArray().Chunk(4).Where(q => q[2].Position.X - q[0].Position.X > 0.01f)
            .SelectMany(q => (float[])[q[0].Position.X, q[2].Position.X, q[0].UV.X, q[2].UV.X])];
        Assert.Equal(parts.Length, shown.Length);
        for (int i = 0; i < parts.Length; i++) Assert.Equal(parts[i], shown[i], 0.01f);
    }

    [Fact]
    public void Arms_spread_with_each_shot()
    {
        Crosshair cross = page.Put<Image>("cross", new(200, 200, 0, 0)).SceneObject.Add<Crosshair>();
        cross.m_CrosshairSprite = picture;
        cross.CreateImgs();
        cross.SpreadChange(0);
        (cross.crosshairStartSpace, cross.spaceMultiplierPerShot, cross.fadeInSpeed) = (10, 100, 50);
        cross.Show();
        page.Frames(5);
        Vector2 Arm(int i) => new(MathF.Round(cross.images[i].Transform.Position.X), MathF.Round(cross.images[i].Transform.Position.Y));
        Assert.Equal([new(190, 200), new(200, 190), new(210, 200), new(200, 210)], Enumerable.Range(0, 4).Select(Arm));
        cross.OnWeaponFire();
        page.Frames();
        // One shot moves the arm from 10 to 60 away from the centre.
        Assert.Equal(new(140, 200), Arm(0));
        Assert.Equal(1, cross.images[0].Color.A);
        cross.Hide();
        page.Frames();
        Assert.Equal(0, cross.images[0].Color.A);
    }

    [Fact]
    public void Widgets_count_in_units_of_their_canvas()
    {
        CanvasScaler scaler = page.Canvas.SceneObject.Add<CanvasScaler>();
        (scaler.WithScreen, scaler.Scale) = (false, 2);
        new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>().FieldOfView = 60;
        Crosshair cross = page.Put<Image>("cross", new(100, 100, 0, 0)).SceneObject.Add<Crosshair>();
        cross.m_CrosshairSprite = picture;
        cross.CreateImgs();
        (cross.crosshairStartSpace, cross.crossHairChangeRate) = (2, 1000);
        cross.SpreadChange(1);
        cross.Show();
        page.Frames(2);
        // The start space of 2 plus a spread of 480 / 60 = 8 makes 10, counted in canvas units and
        // not in pixels; 60 is the field of view set above.
        Assert.Equal(2 + 480 / 60f, Vector3.Distance(default, cross.images[0].Transform.LocalPosition), 0.01f);

        PreHeatToggle toggle = page.PutControl<PreHeatToggle>("toggle", new(0, 0, 100, 50));
        toggle.switchImage = page.Put<Image>("knob", new(10, 10, 10, 10), toggle.Transform);
        float start = toggle.switchImage.Layout.AnchoredPosition.X;
        toggle.Set(true);
        // The 37 are canvas units too, though a unit is two pixels here.
        Assert.Equal(start + 37, toggle.switchImage.Layout.AnchoredPosition.X, 0.01f);
    }

    [Fact]
    public void A_ring_turns_the_short_way()
    {
        CircleGroup ring = page.Put<CircleGroup>("ring", new(200, 200, 0, 0));
        for (int i = 0; i < 5; i++)
        {
            Transform place = new SceneObject("place", ring.Transform, layout: true).Transform;
            // Place 0 is at y = -100 from the centre, and the others follow in steps of 72
            // degrees.
            place.LocalPosition = Vector3.Transform(new(0, -100, 0), Angles.ToRotation(new(0, 0, i * 72)));
            ring.posGroup.Add(place);
            ring.objectList.Add(page.Put<Image>("o", new(0, 0, 10, 10)).SceneObject);
        }
        page.Frames();
        // The angle runs on past a full turn: from -288, index 0 is reached at -360, a way of 72,
        // instead of at 0, a way of 288.
        foreach ((int index, float angle) in ((int, float)[])[(1, -72), (2, -144), (4, -288), (0, -360), (4, -288)])
        {
            ring.SetIndex(index);
            Assert.Equal(angle, ring.nextAngle);
            page.Frames(100);
            Assert.Equal(100, ring.objectList[index].Transform.Position.Y, 0.5f); // in front
        }
        // Ahead from the last index wraps to 0, and back from 0 wraps to 4.
        ring.GodAhead();
        Assert.Equal(0, ring.GetCurIndex());
        ring.GoBack();
        Assert.Equal(4, ring.GetCurIndex());
    }

    [Fact]
    public void A_book_ends_after_the_rounds_that_it_still_owes()
    {
        FlipBookController book = new SceneObject("book").Add<FlipBookController>();
        (book.page_material, book.minLoop) = ([new(Shader.BuiltIn("Sprite")), new(Shader.BuiltIn("Sprite"))], 2);
        int ends = 0;
        book.OnFlipLast();
        book.Stop(() => ends++);
        for (int round = 1; round <= 4; round++)
        {
            book.OnFlipLast();
            page.Frames(2);
            // After Stop, rounds 1 and 2 are still owed; the callback runs in the third, and the
            // fourth must not repeat it.
            Assert.Equal(round < 3 ? 0 : 1, ends);
        }
    }

    [Fact]
    public void Listeners_of_a_shared_clip_hear_their_own_objects()
    {
        AnimationClip clip = DataAsset.Create<AnimationClip>();
        (clip.Name, clip.loop) = ("spin", true);
        clip.AddEvent(new(1, "end"));
        AnimatorController controller = DataAsset.Create<AnimatorController>();
        controller.states = [new() { name = "spin", clip = clip }];
        List<string> told = [];
        AnimEventListener[] listeners = [.. ((string[])["a", "b"]).Select(name =>
        {
            SceneObject o = new(name);
            o.Add<Animator>().Controller = controller;
            return AnimEventListener.Get(o)!;
        })];
        // A clip that the animator doesn't have is refused.
        Assert.False(listeners[0].AddEvent("none", 0.5f, () => { }));
        Assert.True(listeners[0].AddEvent("spin", 0.5f, () => told.Add("a")));
        Assert.True(listeners[0].AddEvent("spin", 0.55f, () => told.Add("late a")));
        // Both animators use one clip asset, so an entry of b at the same time must not be called
        // for a, nor one of a for b.
        Assert.True(listeners[1].AddEvent("spin", 0.5f, () => told.Add("b")));
        page.Frames(48);
        Assert.Equal(["a", "b", "late a"], told);
        told.Clear();
        // The next round must tell the new callback once and the removed one not at all.
        listeners[0].RemoveEvent("spin", 0.5f);
        listeners[0].AddEvent("spin", 0.5f, () => told.Add("a again"));
        page.Frames(50);
        Assert.Equal(["a again", "b", "late a"], told);

        AnimatorController other = DataAsset.Create<AnimatorController>();
        // Another clip of the same name: AddEvent has to reach the one in the animator's present
        // controller, not the clip met earlier as spin.
        AnimationClip turn = DataAsset.Create<AnimationClip>();
        (turn.Name, turn.loop) = ("spin", true);
        turn.AddEvent(new(1, "end"));
        other.states = [new() { name = "spin", clip = turn }];
        listeners[0].Get<Animator>()!.Controller = other;
        Assert.True(listeners[0].AddEvent("spin", 0.5f, () => told.Add("other")));
        told.Clear();
        page.Frames(50);
        Assert.Contains("other", told);
    }

    [Fact]
    public void A_shadow_lies_on_the_ground()
    {
        SceneObject ground = new("ground"), lamp = new("lamp");
        lamp.Transform.Position = new(0, 10, 0);
        PlanarShadow shadow = SceneObject.CreateTemplate("shadow").Add<PlanarShadow>();
        shadow = EngineObject.Copy(shadow)!;
        (shadow.projectPlane, shadow.sun) = (ground, lamp.Add<Light>());
        shadow.InitSunProperty();
        // The line from the lamp at height 10 through 1,1 falls 9 for each 1 across and meets the
        // ground at x = 10 / 9. The result is homogeneous, so it has to be divided by W.
        Vector4 p = Vector4.Transform(new Vector4(1, 1, 0, 1), shadow.CalculatePointLightProjectionMT());
        Assert.Equal((10 / 9f, 0), (p.X / p.W, p.Y / p.W));
    }
}
