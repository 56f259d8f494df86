/*
 * Checks textures from decoding to the pixels they leave on the screen. Most tests build a Stage
 * of their own, put up squares with Square and compare the picture that Draw returns, through
 * Pixels.Is or value by value. Draw steps the world by 1/60 second and fails on a GL error or a
 * logged message, so it asserts something even where its result is dropped. Tests of the shared
 * texture also read DrawCalls and SharedRows, which depend on the frames before, so the order of
 * adding, stepping and drawing matters there.
 */
using SkiaSharp;

namespace Engine.Tests;

public class TextureTests
{
    [Theory, InlineData(SKEncodedImageFormat.Png), InlineData(SKEncodedImageFormat.Webp), InlineData(SKEncodedImageFormat.Jpeg)]
    public void Pictures_are_read_with_row_0_at_the_bottom_and_half_clear_pixels_unchanged(SKEncodedImageFormat format)
    {
        using SKBitmap bitmap = new(new SKImageInfo(16, 24, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        // The low alpha makes the exact PNG check below strict: a red of 200 multiplied by 40/255
        // is stored as 31 and would come back as about 198.
        bitmap.Erase(new SKColor(200, 100, 50, 40));
        for (int x = 0; x < 16; x++)
            for (int y = 0; y < 8; y++) bitmap.SetPixel(x, y, SKColors.Blue); // the upper third
        using SKData data = bitmap.Encode(format, 100);
        Texture t = Texture.Load(data.Span);
        Assert.Equal((16, 24), (t.Width, t.Height));
        // Bitmap rows count from the top, so texture row 22 is bitmap row 24 - 1 - 22 = 1, inside
        // the blue part. Pixels.Is ignores alpha and allows just under 0.02 a channel, which
        // leaves room for lossy formats.
        t.Is(Color.Blue, 8, 22);
        // Exact colour and alpha are asked of PNG alone, which is lossless; JPEG stores no alpha.
        if (format != SKEncodedImageFormat.Png) return;
        Assert.Equal(Color.FromBytes(200, 100, 50, 40), t.GetPixel(8, 2));
        Assert.Equal(t.Pixels, Texture.Load(t.ToPng()).Pixels);
    }

    [Fact]
    public void The_screen_is_read_into_pictures_of_its_size_and_takes_no_other()
    {
        using Stage stage = new();
        RenderTexture screen = stage.Graphics.Screen;
        Assert.Throws<InvalidOperationException>(() => screen.Replace(new Texture(2, 2)));
        Assert.Throws<ArgumentException>(() => screen.ReadTo(new Texture(2, 2)));
        stage.Draw();
        // Matches the stage's default size of 64 by 64, so this call only has to return.
        screen.ReadTo(new Texture(64, 64));
    }

    [Fact]
    public void A_damaged_picture_is_named()
    {
        // Two kinds of damage must end in the same exception with the given name in front: a PNG
        // cut in half, and three bytes, too few even for the eight of a PNG signature.
        byte[] png = Stage.Plain(64, 64, Color.Red).ToPng();
        Assert.StartsWith("art/hero.png: ",
            Assert.Throws<InvalidDataException>(() => Texture.Load(png.AsSpan(0, png.Length / 2), "art/hero.png")).Message);
        Assert.StartsWith("art/hero.png: ", Assert.Throws<InvalidDataException>(() => Texture.Load([1, 2, 3], "art/hero.png")).Message);
    }

    /// <summary>On a texture of its own, and on one that it shares with others.</summary>
    [Theory, InlineData(TextureWrap.Repeat), InlineData(TextureWrap.Clamp)]
    public void What_is_written_comes_back_exactly_and_a_touched_part_reaches_the_screen(TextureWrap wrap)
    {
        using Stage stage = new();
        Texture t = new(64, 64) { Filter = TextureFilter.Point, Wrap = wrap };
        RandomSource random = new(1);
        // Full alpha keeps blending from changing the random colours. The large square below is 64
        // units wide for 64 texels, so with the point filter each texel lands on one pixel and the
        // arrays can be compared exactly.
        foreach (ref uint p in t.Edit()) p = (uint)random.Range(0, int.MaxValue) | 0xff000000;
        stage.Square(Color.White, 10, 10, 5);
        stage.Square(Color.White, 32, 32, 64, t);
        Assert.Equal(t.Pixels, stage.Draw().Pixels);

        // A copy, so that the frame after Rest is compared with values taken before it.
        uint[] before = [.. t.Pixels];
        t.Rest();
        Assert.Equal(before, stage.Draw().Pixels);
        t.Rest();
        t.SetPixel(0, 0, Color.Red); // a corner: its border changes too
        t.SetPixel(40, 50, Color.Green);
        // Edit is told the touched rectangle, but its span covers the whole texture: the slice
        // starts at 30 * 64 + 20 = 1940.
        t.Edit(20, 30, 10, 1).Slice(30 * 64 + 20, 10).Fill(Color.Blue.ToBytes());
        Assert.Equal(t.Pixels, stage.Draw().Pixels);
    }

    [Fact]
    public void Smooth_pictures_never_show_a_neighbour_and_places_are_used_again()
    {
        using Stage stage = new();
        List<SpriteRenderer> shown = [];
        for (int round = 0; round < 60; round++)
        {
            // 60 rounds of 300 pixels would need more room than there is if nothing were given back.
            foreach (SpriteRenderer old in shown)
            {
                // The texture goes first because it is reached through the renderer, which belongs
                // to the scene object destroyed next.
                EngineObject.DestroyNow(old.Sprite!.Texture);
                EngineObject.DestroyNow(old.SceneObject);
            }
            // The width runs from 300 to 306, so a place given back is not always the exact size
            // of the next picture.
            shown = [stage.Square(Color.White, 16, 32, 20, Stage.Plain(300 + round % 7, 290, Color.Red)),
                stage.Square(Color.White, 48, 32, 20, Stage.Plain(200, 300, Color.Blue)),
                stage.Square(Color.White, 32, 55, 10, Stage.Plain(400, 300, Color.Green))];
            Texture p = stage.Draw();
            // Red covers pixels 6 to 25 and blue 38 to 57; the loops leave out one pixel at each
            // side, where the edge may be soft.
            for (int i = 7; i < 25; i++) p.Is(Color.Red, i, 32);
            for (int i = 39; i < 57; i++) p.Is(Color.Blue, i, 32);
            Assert.Equal(1, stage.Graphics.DrawCalls);
        }
    }

    [Fact]
    public void Room_beside_larger_pictures_is_used_and_growing_waits_for_a_frame_that_is_long_anyway()
    {
        using Stage stage = new();
        void Show(int count, int width, int height)
        {
            // They lie on one spot, so the middle is red whichever is on top, and the counters
            // tell how they are stored.
            for (int i = 0; i < count; i++) stage.Square(Color.White, 32, 32, 60, Stage.Plain(width, height, Color.Red));
        }
        Show(2, 500, 500);
        Show(1, 270, 480);
        Show(20, 94, 94);
        Show(30, 126, 126);
        Show(40, 62, 30);
        stage.Draw().Is(Color.Red, 32, 32);
        Assert.Equal((1, 1040), (stage.Graphics.DrawCalls, stage.Graphics.SharedRows));

        Show(6, 500, 500); // two of them find room
        stage.Draw().Is(Color.Red, 32, 32);
        Assert.Equal(1040, stage.Graphics.SharedRows);
        // Pictures without room are still drawn, but not in the shared call: at least one call is
        // added, and at most one for each of the six.
        Assert.InRange(stage.Graphics.DrawCalls, 2, 7);
        // This is the long frame. The 1/60 second step inside Draw left the rows at 1040.
        stage.World.Step(0.2);
        stage.Draw().Is(Color.Red, 32, 32);
        Assert.Equal((1, 2080), (stage.Graphics.DrawCalls, stage.Graphics.SharedRows));

        Show(50, 500, 500); // a whole level
        // No long step comes here: ordinary frames must bring everything together too, and the
        // calls are counted after the third.
        stage.Draw();
        stage.Draw();
        stage.Draw().Is(Color.Red, 32, 32);
        Assert.Equal(1, stage.Graphics.DrawCalls);
    }

    [Fact]
    public void What_is_let_go_leaves_the_device_and_what_stays_is_still_seen()
    {
        using Stage stage = new();
        stage.Square(Color.White, 32, 32, 60, Stage.Plain(200, 200, Color.Red));
        uint program = Play();
        Assert.True(stage.Graphics.SharedRows > 1040 && stage.Graphics.Gl.IsProgram(program));
        // This must keep the grown rows, while GiveBack below must bring them back to 1040 and
        // remove the program. The red picture has to stay visible through both.
        Resources.ReleaseUnused();
        for (int i = 0; i < 5; i++) stage.Draw().Is(Color.Red, 32, 32);
        Assert.True(stage.Graphics.SharedRows > 1040); // for the next level
        Resources.GiveBack();
        GC.WaitForPendingFinalizers();
        for (int i = 0; i < 5; i++) stage.Draw().Is(Color.Red, 32, 32);
        Assert.Equal((1, 1040), (stage.Graphics.DrawCalls, stage.Graphics.SharedRows));
        Assert.False(stage.Graphics.Gl.IsProgram(program));

        // Without inlining, the shader and the renderers are locals of a frame that has ended
        // before the caller releases anything; inlined, they might stay reachable.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        uint Play()
        {
            Shader shader = new("level.glsl", "void main() { Result = MainColor() * Color; }");
            SpriteRenderer[] level = [.. Enumerable.Range(0, 20)
                .Select(_ => stage.Square(Color.White, 32, 32, 60, Stage.Plain(500, 500, Color.Blue)))];
            // Order 1 puts the level above the red square, so it is drawn later and the program
            // read below is taken to be its own.
            foreach (SpriteRenderer r in level) (r.SortingOrder, r.Material!.Shader) = (1, shader);
            stage.World.Step(0.2);
            stage.Draw().Is(Color.Blue, 32, 32);
            int used = stage.Graphics.Gl.GetInteger(Silk.NET.OpenGL.GetPName.CurrentProgram);
            // Renderers and shader are destroyed by hand, but no call here destroys the twenty
            // textures; they are left to the caller's release calls.
            foreach (SpriteRenderer r in level) EngineObject.DestroyNow(r.SceneObject);
            EngineObject.DestroyNow(shader);
            return (uint)used;
        }
    }

    [Theory, InlineData(64, 64), InlineData(100, 37), InlineData(5, 1)]
    public void Smaller_copies_made_while_loading_look_like_the_devices_own(int width, int height)
    {
        using Stage stage = new();
        Texture Shown(bool early)
        {
            Texture t = new(width, height) { Mipmaps = true };
            // Alpha climbs from 0 to 1 in seven steps along the diagonals, so the smaller copies
            // have to average clear and solid pixels.
            for (int x = 0; x < width; x++)
                for (int y = 0; y < height; y++) t.SetPixel(x, y, new(x / (float)width, y / (float)height, 0.5f, (x + y) % 7 / 6f));
            if (early) t.MakeSmaller();
            SpriteRenderer square = stage.Square(Color.White, 32, 32, 12, t);
            Texture picture = stage.Draw();
            // Otherwise the first square would still be there when the second picture is drawn.
            EngineObject.DestroyNow(square.SceneObject);
            return picture;
        }
        (Texture own, Texture early) = (Shown(false), Shown(true));
        for (int i = 0; i < own.Pixels.Length; i++)
        {
            (Vector4 a, Vector4 b) = (own.GetPixel(i % 64, i / 64).ToVector(), early.GetPixel(i % 64, i / 64).ToVector());
            Assert.True((a - b).Length() < 0.08f, $"{i % 64}, {i / 64}: {a}, {b}");
        }
    }

    [Fact]
    public void Many_pictures_make_the_shared_texture_grow_and_stay_whole()
    {
        using Stage stage = new();
        for (int i = 0; i < 25; i++)
        {
            // Pictures that follow each other differ by 1/25 = 0.04 in red, twice what Pixels.Is
            // allows, so a mix-up is noticed.
            stage.Square(Color.White, 6 + i % 5 * 12, 6 + i / 5 * 12, 10, Stage.Plain(500, 500, new(i / 25f, 0, 1)));
            if (i % 6 == 0) stage.World.Step(0); // grows bit by bit, with pictures on it
        }
        Texture p = stage.Draw();
        for (int i = 0; i < 25; i++) p.Is(new(i / 25f, 0, 1), 6 + i % 5 * 12, 6 + i / 5 * 12);
    }

    [Fact]
    public void The_shared_texture_may_grow_within_a_frame()
    {
        using Stage stage = new();
        for (int i = 0; i < 25; i++) // each picture is half red, half blue, and all are new to the device in the one frame that is drawn
        {
            Texture t = Stage.Plain(500, 500, Color.Red);
            // Rows 250 to 499 are the upper half, as row 0 is at the bottom. Around a centre at 6
            // the picture spans 1 to 11, so height 3 must be red and 9 blue.
            t.Edit(0, 250, 500, 250).Slice(250 * 500, 250 * 500).Fill(Color.Blue.ToBytes());
            stage.Square(Color.White, 6 + i % 5 * 12, 6 + i / 5 * 12, 10, t);
        }
        Texture p = stage.Draw();
        for (int i = 0; i < 25; i++)
        {
            p.Is(Color.Red, 6 + i % 5 * 12, 3 + i / 5 * 12);
            p.Is(Color.Blue, 6 + i % 5 * 12, 9 + i / 5 * 12);
        }
    }

    [Fact]
    public void A_white_picture_leaves_no_dark_seam_on_white()
    {
        using Stage stage = new();
        stage.Camera.Background = Color.White;
        Texture t = new(8, 8);
        for (int y = 2; y < 6; y++) t.Edit().Slice(y * 8 + 2, 4).Fill(uint.MaxValue);
        // Smooth filtering mixes the white block with the clear pixels around it. Here a texel is
        // 7.5 pixels wide, so any dark colour in them would show as a broad seam on the white
        // background.
        t.ColorClearEdges();
        stage.Square(Color.White, 32, 32, 60, t);
        foreach (uint p in stage.Draw().Pixels) Assert.Equal(0xffffffu, p & 0xffffff);
    }

    /// <summary>A small picture shares its texture with others, yet past its edge it shows its edge.</summary>
    [Fact]
    public void Places_past_the_edge_show_the_edge()
    {
        using Stage stage = new();
        Texture t = Stage.Plain(8, 8, Color.Red);
        for (int y = 0; y < 8; y++) t.SetPixel(7, y, Color.Green);
        stage.Square(Color.White, 5, 60, 5, Stage.Plain(8, 8, Color.Blue));
        MeshRenderer r = new SceneObject("wide").Add<MeshRenderer>();
        // U runs to 6 over 60 units, so the picture ends at x = 10 and the rest lies past its
        // edge. Pixels from 12 on must repeat the green last column, neither starting again with
        // red nor running into the blue neighbour.
        r.SharedMesh = new Mesh
        {
            Vertices = [new(0, 0, 0), new(0, 40, 0), new(60, 40, 0), new(60, 0, 0)],
            UV = [new(0, 0), new(0, 1), new(6, 1), new(6, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        r.Material!.MainTexture = t;
        Texture p = stage.Draw();
        p.Is(Color.Red, 3, 20);
        for (int x = 12; x < 60; x++) p.Is(Color.Green, x, 20);
    }
}
