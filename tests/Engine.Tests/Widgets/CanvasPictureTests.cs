/*
 * Draws canvases, masks, texts and sprites on a stage of 100 by 100 pixels and checks single
 * pixels, draw calls or allocations. Canvas and Square build the scenes; a test then draws and
 * looks at points chosen so that a wrong order or a wrong cut would change their colour. Pixels
 * count from the lower left corner, and a square is placed from the same corner of its parent, so
 * the positions of nested squares add up. Where nothing is drawn the picture is black.
 */
namespace Engine.Tests;

public sealed class CanvasPictureTests : IDisposable
{
    readonly Stage stage = new(100, 100);
    public void Dispose() => stage.Dispose();

    static Canvas Canvas(CanvasMode mode, Camera? camera = null)
    {
        Canvas canvas = new SceneObject("Canvas", layout: true).Add<Canvas>();
        (canvas.Camera, canvas.Distance, canvas.Mode) = (camera, 10, mode);
        return canvas;
    }

    /// <summary>A plain square, from its lower left corner.</summary>
    static Image Square(Transform parent, float x, float y, float size, Color color)
    {
        SceneObject o = new("square", parent, layout: true);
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
        // The sprite covers 30 to 70 and lies above the red square, 0 to 60, whose canvas keeps
        // its order. The white square, 40 to 60, has a canvas of its own with order 2 and lies
        // above the sprite. So (35, 35) is green and (45, 55) white. The overlay's band, y 45 to
        // 50, lies over them all.
        SpriteRenderer sprite = stage.Square(Color.Green, 50, 50, 40);
        sprite.SortingOrder = 1;
        Canvas own = lifted.SceneObject.Add<Canvas>();
        (own.OwnSorting, own.SortingOrder) = (true, 2);
        Square(Canvas(CanvasMode.Overlay).Transform, 0, 45, 100, Color.Blue).Layout.SizeDelta = new(100, 5);

        Texture picture = stage.Draw();
        picture.Is(Color.Red, 10, 10);
        picture.Is(Color.Green, 35, 35);
        picture.Is(Color.White, 45, 55);
        picture.Is(Color.Blue, 45, 47);
        // Without its canvas the white square sorts with the outer one again, below the sprite, so
        // the same point turns green.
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
        // The canvas was given no camera, so it has to follow the stage's when that changes. The
        // square reaches 10 to each side of the middle, and from 100 away its right edge must fall
        // between pixels 57 and 60.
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
        // Outer covers 0 to 50 and inner 25 to 75, so the red square shows only from 25 to 50:
        // (30, 30) is red and (55, 55) black. Outer's own graphic is off, which leaves (10, 10)
        // black. The green square spans x 40 to 60 and is cut at 50.
        Image outer = Square(root, 0, 0, 50, Color.White);
        outer.SceneObject.Add<Mask>().ShowGraphic = false;
        Image inner = Square(outer.Transform, 25, 25, 50, Color.White);
        inner.SceneObject.Add<Mask>();
        Square(inner.Transform, -25, -25, 100, Color.Red); // only where both masks are
        Square(outer.Transform, 40, 0, 20, Color.Green);
        Square(root, 60, 20, 20, Color.Blue); // the masks have ended

        // The area spans x 0 to 30 and its white child 10 to 60, so white shows from 10 to 30
        // only. The group's alpha of 0.5 on the area passes to the child and makes it half grey
        // over black.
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

    /// <summary>The kinds of place in which an element with a material of its own must lie between its neighbours.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void An_own_material_changes_no_order(bool masked, bool ownSorting)
    {
        Image panel = Square(Canvas(CanvasMode.Camera, stage.Camera).Transform, 0, 0, 90, Color.Blue);
        if (ownSorting) panel.SceneObject.Add<Canvas>().OwnSorting = true;
        if (masked) panel.SceneObject.Add<Mask>();
        Image low = Square(panel.Transform, 10, 10, 50, Color.Red), high = Square(panel.Transform, 30, 30, 80, Color.Green);
        foreach (int queue in (int[])[2000, 3000, 3500])
        {
            // The right side is read first, so high gets the material the panel had in the round
            // before, and the panel shares the new one with low. In the second round high has
            // queue 2000 while low has 3000. By queue alone green would then be drawn first and
            // end up below red; the order in the tree has to win.
            low.Material = new(Shader.Find("Unlit")!) { Queue = queue };
            (high.Material, panel.Material) = (panel.Material, low.Material);
            Texture picture = stage.Draw();
            picture.Is(Color.Blue, 5, 5);
            picture.Is(Color.Red, 20, 20);
            picture.Is(Color.Green, 40, 40);
            // The green square reaches from 30 to 110, and the panel ends at 90. This point is
            // therefore green only if the panel is no mask.
            picture.Is(masked ? Color.Black : Color.Green, 95, 95);
        }
    }

    [Fact]
    public void Masks_lie_in_each_other_as_deep_as_anyone_wants()
    {
        // With one bit for each level an 8-bit stencil would end at 8 masks; 9 goes beyond that.
        const int depth = 9;
        Transform root = Canvas(CanvasMode.Overlay).Transform, at = root;
        Color[] colors = [Color.Red, Color.Green, Color.Blue, Color.White];
        for (int i = 0; i < depth; i++)
        {
            // Each leaves out the lowest 10 pixels of the one around it, and shows its shape by stripes before and after the next.
            Image mask = Square(at, 0, i == 0 ? 0 : 10, 100, Color.White);
            mask.SceneObject.Add<Mask>().ShowGraphic = false;
            at = mask.Transform;
            Square(at, 0, -100, 300, colors[i % 4]).Layout.SizeDelta = new(40, 300);
        }
        // Goes from the innermost mask outwards, so each of these stripes comes after the nested
        // mask among its siblings. It shows that the cut of the outer mask is back in force once
        // the inner one has ended.
        for (int i = depth - 1; i >= 0; i--, at = at.Parent!)
            Square(at, 50 + i * 5, -100, 300, colors[i % 4]).Layout.SizeDelta = new(5, 300);
        Texture picture = stage.Draw();
        for (int i = 0; i < depth; i++)
        {
            // Mask i begins at y = 10 * i, and the next one covers the first stripe from 10 pixels
            // higher on. For i = 2, (20, 25) is blue; its second stripe is blue at (62, 25) and
            // black at (62, 15), below the mask.
            picture.Is(colors[i % 4], 20, i * 10 + 5);
            picture.Is(colors[i % 4], 52 + i * 5, i * 10 + 5);
            if (i > 0) picture.Is(Color.Black, 52 + i * 5, i * 10 - 5);
        }
    }

    [Fact]
    public void A_canvas_with_own_sorting_is_cut_by_its_own_masks_only()
    {
        Image mask = Square(Canvas(CanvasMode.Camera, stage.Camera).Transform, 0, 0, 50, Color.Blue);
        mask.SceneObject.Add<Mask>();
        // Covers 40 to 60, half outside the outer mask, which ends at 50. Its green child begins
        // at 50 and would reach 100, but is cut at 60 by the mask on this square. So green at (55,
        // 55) shows that the outer mask does not count here, and black at (65, 55) that its own
        // does.
        Image apart = Square(mask.Transform, 40, 40, 20, Color.Red);
        apart.SceneObject.Add<Canvas>().OwnSorting = true;
        apart.SceneObject.Add<Mask>();
        Square(apart.Transform, 10, 0, 50, Color.Green);
        Square(mask.Transform, 40, 0, 50, Color.White); // later, and still below
        for (int order = -1; order <= 1; order++)
        {
            // At (45, 45) the red and the white square meet. With order -1 red goes below the
            // whole outer canvas; with 0, the same order, it already lies above, though white
            // comes later in the tree.
            apart.SceneObject.Get<Canvas>()!.SortingOrder = order;
            Texture picture = stage.Draw();
            picture.Is(order < 0 ? Color.White : Color.Red, 45, 45);
            picture.Is(Color.Green, 55, 55);
            picture.Is(Color.Black, 65, 55);
            picture.Is(Color.White, 45, 10);
            picture.Is(Color.Black, 55, 10);
        }
    }

    [Fact]
    public void Masks_of_interface_sprites_and_cells_leave_each_other_alone()
    {
        // A cell of a battle, 10 to 50, and a sprite mask, 30 to 70. Between what heeds them stands a canvas with a mask, 0 to 60.
        SpriteRenderer cell = stage.Square(Color.White, 30, 50, 40);
        cell.SortingOrder = -1;
        // The cell marks its pixels with bit 16 of the stencil, the buffer in which the actors
        // look for it below.
        cell.Material!.SetInt("_Stencil", 16);
        cell.Material.SetInt("_StencilOp", (int)StencilOperation.Replace);
        SpriteMask hole = new SceneObject("hole").Add<SpriteMask>();
        (hole.Sprite, hole.Transform.Position) = (new(Stage.Plain(40, 40, Color.White), new(0, 0, 40, 40), new(0.5f), 1), new(50, 50, 0));
        Image mask = Square(Canvas(CanvasMode.Camera, stage.Camera).Transform, 0, 0, 60, Color.Clear);
        mask.SceneObject.Add<Mask>().ShowGraphic = false;
        Square(mask.Transform, 0, 50, 200, Color.Blue).Layout.SizeDelta = new(200, 5);
        // The inside stripes are drawn once before the canvas and once after it, so the sprite
        // mask has to hold on both sides of the canvas's mask. Each stripe is 100 wide and 4 high,
        // so only the masks limit it in x.
        foreach (int order in (int[])[-2, 1])
        {
            SpriteRenderer inside = Stripe(order, 40, Color.Red), actor = Stripe(1, 60, Color.Green);
            inside.MaskInteraction = MaskInteraction.VisibleInside;
            actor.Material!.SetInt("_Stencil", 16);
            // Only bit 16 is compared, so marks of other masks in the other bits do not hide the
            // actor. It must show just on the cell, from 10 to 50: green at 12, black at 55.
            actor.Material.SetInt("_StencilReadMask", 16);
            actor.Material.SetInt("_StencilComp", (int)CompareFunction.Equal);
        }
        // The screen's own list begins with nothing marked.
        Image over = Square(Canvas(CanvasMode.Overlay).Transform, 0, 0, 100, Color.Yellow);
        over.Layout.SizeDelta = new(100, 5);
        over.Material = new(Shader.Find("Sprite")!);
        // Drawn only where the stencil equals the reference value. The point (30, 47) lies in the
        // cell, the sprite mask and the canvas's mask at once, so a mark left by one of them could
        // hide the band there.
        over.Material.SetInt("_StencilComp", (int)CompareFunction.Equal);
        over.Layout.AnchoredPosition = new(0, 45);

        Texture picture = stage.Draw();
        picture.Is(Color.Blue, 5, 52);
        picture.Is(Color.Blue, 55, 52);
        picture.Is(Color.Black, 75, 52);
        picture.Is(Color.Red, 65, 40);
        picture.Is(Color.Black, 75, 40);
        picture.Is(Color.Black, 5, 40);
        picture.Is(Color.Green, 12, 60);
        picture.Is(Color.Black, 55, 60);
        picture.Is(Color.Yellow, 5, 47);
        picture.Is(Color.Yellow, 30, 47);

        SpriteRenderer Stripe(int order, float y, Color color)
        {
            SpriteRenderer s = stage.Square(color, 50, y, 4);
            (s.SortingOrder, s.Transform.LocalScale) = (order, new(25, 1, 1));
            return s;
        }
    }

    [Theory]
    [InlineData(CanvasMode.Overlay, false)]
    [InlineData(CanvasMode.Camera, false)]
    [InlineData(CanvasMode.Camera, true)]
    public void Only_what_reaches_into_a_clip_area_is_drawn(CanvasMode mode, bool perspective)
    {
        if (perspective) stage.Camera.Orthographic = false;
        Image area = Square(Canvas(mode, stage.Camera).Transform, 30, 30, 40, Color.Blue);
        area.SceneObject.Add<ClipArea>();
        stage.Draw();
        int before = stage.Graphics.DrawCalls;
        // Here y is -50, 50 or 100 and the size 30, so none of them touches the area's 0 to 40,
        // whatever x is. Materials of different colours keep them from sharing a call, so an
        // unchanged count means that all ten were left out.
        for (int i = 0; i < 10; i++) // all around it, each of which would be a call
            Square(area.Transform, i % 3 * 50 - 50, i < 3 ? -50 : i < 6 ? 50 : 100, 30, Color.Red).Material = new(Shader.Find("Unlit")!)
                { Color = new(i * 0.1f, 1, 0) };
        stage.Draw();
        Assert.Equal(before, stage.Graphics.DrawCalls);

        // What hangs out of its own rectangle counts where it is seen.
        Image shade = Square(area.Transform, -60, 0, 20, Color.Red), turned = Square(area.Transform, 45, 0, 20, Color.Green);
        (shade.SceneObject.Add<Shadow>().Offset, shade.SceneObject.Get<Shadow>()!.Color) = (new(60, 0), Color.White);
        // The square turns about its lower left corner at x = 75, which moves it from 75 to 95
        // over to 55 to 75, into the area that ends at 70. The shade itself lies at -30 to -10;
        // only its shadow, 60 further right, falls inside, at 30 to 50.
        turned.Transform.LocalAngles = new(0, 0, 90);
        Text text = new SceneObject("text", area.Transform, layout: true).Add<Text>();
        (text.text, text.FontSize, text.Overflow) = ("口\n口\n口\n口", 20, true);
        (text.Layout.AnchoredPosition, text.Layout.SizeDelta) = (new(0, 40), new(20, 5)); // its first line lies above the area
        Texture picture = stage.Draw();
        picture.Is(Color.White, 35, 35);
        picture.Is(Color.Green, 65, 35);
        Assert.Contains(Enumerable.Range(30, 40), y => picture.GetPixel(52, y).R > 0.9f);
    }

    [Fact]
    public void A_whole_interface_takes_few_draw_calls()
    {
        Transform root = Canvas(CanvasMode.Overlay).Transform;
        // Three textures of different sizes alternate from square to square, with a text after
        // each. With a call for each change of texture the 200 elements would take far more than 3
        // calls, so pictures and glyphs have to share.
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
    public void An_interface_at_rest_allocates_nothing()
    {
        Transform root = Canvas(CanvasMode.Overlay).Transform;
        root.SceneObject.Add<CanvasRayCaster>();
        // Puts the pointer in the middle, so that the ray caster has a position to test in the
        // measured steps.
        Input.Post(InputEvent.Move(new(50, 50)));
        root.SceneObject.Add<VerticalGroup>().ControlHeight = true;
        for (int i = 0; i < 10; i++)
        {
            Image row = Square(root, 0, 0, 10, Color.White);
            row.SceneObject.Add(i % 2 == 0 ? typeof(Mask) : typeof(ClipArea));
            row.SceneObject.Add<HorizontalGroup>().ControlWidth = true;
            new SceneObject("text", row.Transform, layout: true).Add<Text>().text = "text";
        }
        // The first steps may allocate, for layout, glyphs and buffers; only the ten after them
        // have to do without.
        for (int i = 0; i < 5; i++) stage.World.Step(0.02);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 10; i++) stage.World.Step(0.02);
        }));
    }

    [Fact]
    public void A_text_stays_readable_in_the_frame_in_which_others_need_more_room_for_glyphs()
    {
        Transform root = Canvas(CanvasMode.Overlay).Transform;
        Text first = new SceneObject("first", root, layout: true).Add<Text>();
        (first.text, first.FontSize) = ("一二三", 30);
        stage.Draw();
        int version = stage.World.Glyphs.Version;
        first.text = "四五六";
        Text many = new SceneObject("many", root, layout: true).Add<Text>();
        // 700 different characters at size 60 need so much room that the glyph store changes its
        // Version in the middle of this frame, when the first text may already have been laid out
        // with the old places. The clear colour asks for the glyphs without covering the picture.
        many.text = string.Concat(Enumerable.Range(0, 700).Select(i => (char)(0x4e00 + i)));
        (many.FontSize, many.Color, many.Overflow) = (60, Color.Clear, true);
        byte[] now = stage.Draw().ToPng();
        Assert.NotEqual(version, stage.World.Glyphs.Version);
        // Nothing changes between the two draws, so the second shows the settled state. A first
        // text with outdated glyph places would make the earlier picture differ.
        Assert.Equal(stage.Draw().ToPng(), now);
    }

    [Fact]
    public void A_text_in_the_world_stands_around_its_place()
    {
        TextMesh text = new SceneObject("text").Add<TextMesh>();
        (text.Text, text.FontSize, text.Alignment) = ("口", 60, TextAlignment.MiddleCenter); // a hollow square
        text.Transform.Position = new(50, 50, 0);
        Texture picture = stage.Draw();
        picture.Is(Color.Black, 50, 50);
        // The middle of the hollow sign is empty, so its strokes are looked for on both sides, at
        // x 15 to 34 and 65 to 84. Finding both shows that the text is centred on its position and
        // does not begin there.
        Assert.Contains(Enumerable.Range(15, 20), x => picture.GetPixel(x, 50).R > 0.9f);
        Assert.Contains(Enumerable.Range(65, 20), x => picture.GetPixel(x, 50).R > 0.9f);
        Assert.InRange(text.Bounds.Size.X, 40, 62);
        Assert.Equal(50, text.Bounds.Center.X, 3f);
    }
}
