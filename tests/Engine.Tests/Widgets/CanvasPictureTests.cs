namespace Engine.Tests;

public sealed class CanvasPictureTests : IDisposable
{
    readonly Stage stage = new(100, 100);
    public void Dispose() => stage.Dispose();

    static Canvas Canvas(CanvasMode mode, Camera? camera = null)
    {
        var canvas = new SceneObject("Canvas", layout: true).Add<Canvas>();
        (canvas.Camera, canvas.Distance, canvas.Mode) = (camera, 10, mode);
        return canvas;
    }

    /// <summary>A plain square, from its lower left corner.</summary>
    static Image Square(Transform parent, float x, float y, float size, Color color)
    {
        var o = new SceneObject("square", parent, layout: true);
        (o.Layout!.AnchorMin, o.Layout.AnchorMax, o.Layout.Pivot) = (default, default, default);
        (o.Layout.AnchoredPosition, o.Layout.SizeDelta) = (new(x, y), new(size));
        Image image = o.Add<Image>();
        image.Color = color;
        return image;
    }

    [Fact]
    public void Canvases_stand_among_the_worlds_sprites()
    {
        Canvas canvas = Canvas(CanvasMode.Camera, stage.Camera);
        Square(canvas.Transform, 0, 0, 60, Color.Red);
        Image lifted = Square(canvas.Transform, 40, 40, 20, Color.White);
        SpriteRenderer sprite = stage.Square(Color.Green, 50, 50, 40);
        sprite.SortingOrder = 1;
        var own = lifted.SceneObject.Add<Canvas>();
        (own.OwnSorting, own.SortingOrder) = (true, 2);
        Square(Canvas(CanvasMode.Overlay).Transform, 0, 45, 100, Color.Blue).Layout.SizeDelta = new(100, 5);

        Texture picture = stage.Draw();
        picture.Is(Color.Red, 10, 10);
        picture.Is(Color.Green, 35, 35);
        picture.Is(Color.White, 45, 55);
        picture.Is(Color.Blue, 45, 47);
        own.Enabled = false; // back among its neighbours
        stage.Draw().Is(Color.Green, 45, 55);
    }

    [Fact]
    public void A_canvas_in_the_world_is_seen_in_perspective_from_both_cameras()
    {
        Canvas canvas = Canvas(CanvasMode.World);
        canvas.Layout.SizeDelta = new(20, 20);
        canvas.Transform.Position = new(50, 50, 0);
        Square(canvas.Transform, 0, 0, 20, Color.Red);
        stage.Draw().Is(Color.Red, 50, 50);
        stage.Camera.Orthographic = false;
        stage.Camera.Transform.Position = new(50, 50, -100);
        Texture picture = stage.Draw();
        picture.Is(Color.Red, 57, 50);
        picture.Is(Color.Black, 60, 50);
    }

    [Fact]
    public void Masks_areas_and_groups_change_what_is_below_them()
    {
        Transform root = Canvas(CanvasMode.Overlay).Transform;
        Image outer = Square(root, 0, 0, 50, Color.White);
        outer.SceneObject.Add<Mask>().ShowGraphic = false;
        Image inner = Square(outer.Transform, 25, 25, 50, Color.White);
        inner.SceneObject.Add<Mask>();
        Square(inner.Transform, -25, -25, 100, Color.Red); // only where both masks are
        Square(outer.Transform, 40, 0, 20, Color.Green);
        Square(root, 60, 20, 20, Color.Blue); // the masks have ended

        Image area = Square(root, 0, 60, 30, Color.Clear);
        area.SceneObject.Add<ClipArea>();
        Square(area.Transform, 10, 0, 50, Color.White);
        area.SceneObject.Add<ElementGroup>().Alpha = 0.5f;

        Texture picture = stage.Draw();
        picture.Is(Color.Black, 10, 10);
        picture.Is(Color.Red, 30, 30);
        picture.Is(Color.Black, 55, 55);
        picture.Is(Color.Green, 45, 10);
        picture.Is(Color.Black, 55, 10);
        picture.Is(Color.Blue, 70, 30);
        picture.Is(Color.Black, 5, 70);
        picture.Is(new(0.5f, 0.5f, 0.5f), 20, 70);
        picture.Is(Color.Black, 35, 70);
    }

    [Fact]
    public void A_whole_interface_takes_few_draw_calls()
    {
        Transform root = Canvas(CanvasMode.Overlay).Transform;
        Texture[] textures = [Stage.Plain(4, 4, Color.Red), Stage.Plain(8, 8, Color.Green), Stage.Plain(4, 8, Color.Blue)];
        for (int i = 0; i < 100; i++)
        {
            Square(root, i % 10 * 10, i / 10 * 10, 8, Color.White).Sprite = new Sprite(textures[i % 3]);
            Text text = new SceneObject("text", root, layout: true).Add<Text>();
            text.text = "文字";
        }
        stage.Draw();
        stage.Draw();
        Assert.InRange(stage.Graphics.DrawCalls, 1, 3);
    }

    [Fact]
    public void A_text_in_the_world_stands_around_its_place()
    {
        TextMesh text = new SceneObject("text").Add<TextMesh>();
        (text.Text, text.FontSize, text.Alignment) = ("口", 60, TextAlignment.MiddleCenter); // a hollow square
        text.Transform.Position = new(50, 50, 0);
        Texture picture = stage.Draw();
        picture.Is(Color.Black, 50, 50);
        Assert.Contains(Enumerable.Range(15, 20), x => picture.GetPixel(x, 50).R > 0.9f);
        Assert.Contains(Enumerable.Range(65, 20), x => picture.GetPixel(x, 50).R > 0.9f);
        Assert.InRange(text.Bounds.Size.X, 40, 62);
        Assert.Equal(50, text.Bounds.Center.X, 3f);
    }
}
