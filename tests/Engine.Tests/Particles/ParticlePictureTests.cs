/*
 * Checks what particles look like by drawing them on a Stage and comparing single pixels. Still
 * makes an effect whose one particle stays at a known place, and each test changes a few settings
 * on it before it plays. Simulate then brings the effect to a chosen age, so sizes, colours and
 * places can be worked out by hand. Pixels are picked just inside and just outside the expected
 * shape.
 */
namespace Engine.Tests;

public class ParticlePictureTests
{
    /// <summary>One particle that stands still where its object is.</summary>
    static Particles Still(float x, float y, float size, Action<Particles>? set = null)
    {
        // Rate 0 and a single burst of one give exactly one particle, and speed 0 keeps it in
        // place. The caller's changes come before Play, so they count from the particle's birth.
        Particles p = new SceneObject("still").Add<Particles>();
        p.Transform.Position = new(x, y, 0);
        (p.PlayAtStart, p.Loop, p.Rate, p.Life, p.Speed, p.Size) = (false, false, 0, 1, 0, size);
        p.Shape.form = ParticleForm.Point;
        p.Bursts.Add(new() { count = 1 });
        set?.Invoke(p);
        p.Play();
        return p;
    }

    [Fact]
    public void They_stand_between_sprites_by_their_sorting_order()
    {
        using Stage stage = new();
        // The three overlap around x 20: red reaches from 2 to 62, green from 12 to 52 and blue
        // from 10 to 30. Thus 5 shows only red, 40 has green over red, and 20 has blue on top.
        SpriteRenderer behind = stage.Square(Color.Red, 32, 32, 60), before = stage.Square(Color.Blue, 20, 32, 20);
        (behind.SortingOrder, before.SortingOrder) = (1, 3);
        Still(32, 32, 40, p => (p.SortingOrder, p.Color) = (2, Color.Green));
        Texture picture = stage.Draw();
        picture.Is(Color.Red, 5, 32);
        picture.Is(Color.Green, 40, 32);
        picture.Is(Color.Blue, 20, 32);
    }

    [Fact]
    public void Below_a_canvas_over_the_screen_they_belong_to_it()
    {
        using Stage stage = new();
        stage.Camera.Transform.Position = new(500, 500, 0); // no camera sees the place
        Canvas canvas = new SceneObject("Canvas", layout: true).Add<Canvas>();
        Particles p = Still(0, 0, 20, p => p.Color = Color.Green);
        // Without keeping its world placement the effect stays at 0, 0 relative to the canvas,
        // which is the middle of the picture, at 32, 32.
        p.Transform.SetParent(canvas.Transform, keepWorldPlacement: false);
        stage.Draw().Is(Color.Green, 32, 32);
        // In the world the canvas is seen by the camera, which stands far off, so the same pixel
        // turns black.
        canvas.Mode = CanvasMode.World;
        stage.Draw().Is(Color.Black, 32, 32);
    }

    [Fact]
    public void Colour_size_and_picture_change_over_a_life()
    {
        using Stage stage = new();
        Texture sheet = Stage.Plain(8, 8, Color.White); // four pictures; the third, at the lower left, is black
        for (int i = 0; i < 16; i++) sheet.SetPixel(i % 4, i / 4, Color.Black);
        Particles p = Still(32, 32, 40, p =>
        {
            p.Sprite = new(sheet);
            (p.Sheet.columns, p.Sheet.rows) = (2, 2);
            p.SizeOverLife = Curve.Line(0, 1, 1, 0);
            p.ColorOverLife = new(Color.Red, Color.Green);
        });
        // At 0.02 the size is still about 39, from 12 to 52, so 15 is covered. At 0.4 it is 24,
        // from 20 to 44, and 15 is black. Simulate starts over each time, so its argument is the
        // age.
        p.Simulate(0.02f);
        stage.Draw().Is(new(0.99f, 0.01f, 0), 15, 32);
        p.Simulate(0.4f);
        Texture picture = stage.Draw();
        picture.Is(new(0.6f, 0.4f, 0), 32, 32);
        picture.Is(Color.Black, 15, 32);
        // Four pictures share a life of 1, a quarter each: 0.6 falls into the third, the black
        // one, and 0.8 into the fourth.
        p.Simulate(0.6f);
        // Without keys the colour over life no longer tints, so the white picture shows as it is.
        p.ColorOverLife.keys.Clear();
        stage.Draw().Is(Color.Black, 32, 32);
        p.Simulate(0.8f);
        stage.Draw().Is(Color.White, 32, 32);
    }

    [Fact]
    public void Turned_stretched_flat_meshes_and_trails()
    {
        using Stage stage = new();
        Texture wide = Stage.Plain(40, 4, Color.White);
        Particles bar = Still(32, 32, 4, p => (p.Sprite, p.Rotation) = (new(wide), 90)); // 40 by 4, upright
        Texture picture = stage.Draw();
        picture.Is(Color.White, 32, 48);
        picture.Is(Color.Black, 45, 32);
        // Each effect is removed before the next one, or it would be in the following picture too.
        EngineObject.DestroyNow(bar.SceneObject);

        // After 0.2 at speed 100 it is 20 further on, at 32. The stretch adds 0.3 of the speed,
        // 30, to its size of 4, so it covers 15 to 49.
        Particles flying = Still(12, 12, 4, p => (p.Facing, p.Speed, p.Stretch) = (ParticleFacing.Way, 100, 0.3f));
        flying.Transform.LocalAngles = new(0, 0, -90); // to the right
        flying.Simulate(0.2f);
        picture = stage.Draw(); // 4 wide and 34 long around 32, 12
        picture.Is(Color.White, 18, 12);
        picture.Is(Color.White, 46, 12);
        picture.Is(Color.Black, 32, 16);
        EngineObject.DestroyNow(flying.SceneObject);

        // The head is at 12 + 0.3 * 100 = 42, and the trail keeps the last 0.2 seconds, 20 units
        // of way.
        Particles tail = Still(12, 12, 4, p => (p.Speed, p.TrailTime, p.Colors) = (100, 0.2f, [Color.Red]));
        tail.Transform.LocalAngles = new(0, 0, -90);
        tail.Simulate(0.3f);
        picture = stage.Draw(); // from 22 to 42
        picture.Is(Color.Red, 26, 12);
        picture.Is(Color.Black, 16, 12);
        EngineObject.DestroyNow(tail.SceneObject);

        // Turned by 180 degrees about y the triangle reaches from x 20 down to 4 instead of up to
        // 36, so 16 is covered and 24 is not.
        Mesh triangle = new() { Vertices = [new(0, 0, 0), new(1, 0, 0), new(0, 1, 0)], Triangles = [0, 2, 1] };
        Particles mesh = Still(20, 10, 16, p => (p.Mesh, p.MeshAngles) = (triangle, new(0, 180, 0))); // to the left
        picture = stage.Draw();
        picture.Is(Color.White, 16, 13);
        picture.Is(Color.Black, 24, 13);
        Assert.Equal(1, mesh.Count);
    }
}
