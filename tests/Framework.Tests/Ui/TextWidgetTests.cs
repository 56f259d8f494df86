/*
 * Checks the text widgets and their helpers on a page whose frames the tests advance by hand. Put
 * places a widget at a known spot, and the tests then read its mesh corners, click at computed
 * points or watch its text and alpha over time. With font size 20 a Chinese character is 20 wide,
 * so expected places can be worked out by counting. Page.Frames has to run after a change before
 * mesh, pictures or clicks show it, and fifty frames make a second.
 */
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.Render;
using Ostra.UI;
using SkiaSharp;
using UI;

namespace Framework.Tests.Ui;

/// <summary>Chinese characters are as wide as the font size, which makes the places here easy to follow.</summary>
public sealed class TextWidgetTests : IDisposable
{
    readonly Page page = new();
    public void Dispose() => page.Dispose();

    /// <summary>
    /// The box begins at x = 100 and reaches from y = 400 up to 500 with the default height. The
    /// first line of size 20 thus has its middle at y = 490, and its characters have theirs at x =
    /// 110, 130, 150 and so on.
    /// </summary>
    T Put<T>(string written, float width = 400, float height = 100) where T : Text
    {
        T text = page.Put<T>("text", new(100, 400, width, height));
        (text.FontSize, text.text) = (20, written);
        return text;
    }

    /// <summary>
    /// A visible character has four corners in a row, so character n begins at index 4n. The result
    /// is a copy that later frames don't change.
    /// </summary>
    static Vector3[] Corners(Text text) => [.. text.Mesh.Vertices.ToArray().Select(v => v.Position)];

    // ---- pictures and links ----

    LinkImageTextEx PutLinks(string written, float width = 400)
    {
        // The text stays empty until the sprites are listed, so that a picture's name can be found
        // when the tags are written.
        LinkImageTextEx text = Put<LinkImageTextEx>("", width);
        SpritePools sprites = text.SceneObject.Add<SpritePools>();
        sprites.m_SpriteList = [new Sprite(new Texture(4, 4)) { Name = "coin" }, new Sprite(new Texture(4, 4)) { Name = "gem" }];
        text.text = written;
        page.Frames();
        return text;
    }

    /// <summary>
    /// Children that are switched off are left out, so what is returned is what the player sees.
    /// </summary>
    static Image[] Images(Text text) =>
        [.. text.Transform.Children.ToArray().Where(c => c.SceneObject.ActiveInHierarchy).Select(c => c.SceneObject.Get<Image>()!)];

    [Theory]
    [InlineData("一二<a href=shop>三四</a>五")]
    [InlineData("<b>一</b>二<a href=shop>三四</a>五")]
    [InlineData("<size=20>一</size><quad name=coin size=20 width=1/><a href=shop>三四</a>")] // what stands before it doesn't displace it
    [InlineData("一\u3000<a href=shop>三<color=red>四</color></a>")]
    public void A_click_on_a_link_tells_its_name(string written)
    {
        LinkImageTextEx text = PutLinks(written);
        List<string> told = [];
        text.onHrefClick.Add(told.Add);
        // In each case the link covers the third and fourth places, x = 140 to 180. So 130 and 190
        // hit its neighbours, while 150 and 170 hit the link.
        page.Click(130, 490);
        page.Click(190, 490);
        Assert.Empty(told);
        page.Click(150, 490);
        page.Click(170, 490);
        Assert.Equal(["shop", "shop"], told);
        // The underline is the last quad of the mesh. It spans two characters of 20, so it is
        // about 40 wide.
        Vertex[] underline = text.Mesh.Vertices[^4..].ToArray();
        Assert.All(underline, v => Assert.Equal(0xffff0000, v.Color));
        Assert.Equal(40, underline.Max(v => v.Position.X) - underline.Min(v => v.Position.X), 4f);
    }

    [Theory]
    [InlineData("<a href=x>")]
    [InlineData("<quad name=a size=1")]
    [InlineData("<")]
    public void No_message_of_another_player_holds_the_game_up(string piece)
    {
        LinkImageTextEx text = PutLinks("");
        // Disabled, the text isn't laid out, so the clock measures what the setter does with the
        // tags. Ten thousand unclosed pieces would take far longer than two seconds if each one
        // searched the whole rest of the text again.
        text.Enabled = false;
        long start = Environment.TickCount64;
        text.text = string.Concat(Enumerable.Repeat(piece, 10_000)) + ">";
        Assert.InRange(Environment.TickCount64 - start, 0, 2000);
    }

    [Fact]
    public void A_link_over_two_lines_has_two_boxes()
    {
        // A width of 65 has room for three characters of 20, so the link breaks after its first:
        // one box at x = 140 to 160, and another at 100 to 120 a line lower.
        LinkImageTextEx text = PutLinks("一二<a href=shop>三四</a>", 65);
        List<string> told = [];
        text.onHrefClick.Add(told.Add);
        float line = Font.Standard.GetLineHeight(20);
        page.Click(150, 490);
        page.Click(110, 490 - line);
        // This point lies in the second line to the right of the link's end. One box around both
        // lines would wrongly take it in.
        page.Click(150, 490 - line);
        Assert.Equal(["shop", "shop"], told);
    }

    [Fact]
    public void Pictures_stand_in_their_places_and_are_used_again()
    {
        LinkImageTextEx text = PutLinks("一<quad name=coin size=20 width=1/>二<quad name=gem size=150% width=100%/><quad name=none size=9 width=1/>");
        Image[] images = Images(text);
        // The third tag names a sprite that isn't in the list, so it gets no image.
        Assert.Equal(["coin", "gem"], images.Select(i => i.Sprite!.Name));
        // The second picture is 150% of the font size 20, which makes 30, and its width of 100%
        // keeps that.
        Assert.Equal((20, 30), (images[0].Layout!.Size.X, images[1].Layout!.Size.X));
        // The coin fills 120 to 140, so its middle is 130. After one more character up to 160 the
        // gem fills 160 to 190, with its middle at 175.
        Assert.Equal((130, 175), (MathF.Round(images[0].Transform.Position.X), MathF.Round(images[1].Transform.Position.X)));
        Assert.Equal(text.Mesh.Vertices[4].Position, text.Mesh.Vertices[6].Position); // the place itself isn't seen

        text.text = "<quad name=gem size=20 width=1/>";
        page.Frames(2);
        // The image that showed the coin is taken again for the gem rather than a new one being
        // made.
        Assert.Same(images[0], Assert.Single(Images(text)));
        Assert.Equal(110, images[0].Transform.Position.X, 1f);
        Assert.Equal(20, text.PreferredWidth, 0.1f);
        SceneObject copy = EngineObject.Copy(text.SceneObject, page.Canvas.Transform);
        page.Frames(2);
        // The copied text comes with its picture as a child and must adopt it; a second child
        // would show the picture twice.
        Assert.Single(copy.Transform.Children.ToArray());
        EngineObject.DestroyNow(copy);
        text.Enabled = false;
        Assert.False(images[0].Enabled);
        text.Enabled = true;
        page.Frames(2);
        Assert.True(images[0].Enabled);
        text.text = "一";
        page.Frames(2);
        Assert.Empty(Images(text));
        Assert.Equal(0, text.Transform.Children.Length);
    }

    // ---- what doesn't fit, and gaps ----

    [Fact]
    public void A_text_without_room_ends_in_dots()
    {
        // Six characters need 120 and have 90. Three of them take 60 and leave room for the three
        // dots.
        UIText text = Put<UIText>("一二三四五六", 90);
        (text.Wrap, text.ellipsis) = (false, true);
        page.Frames();
        Vector3[] corners = Corners(text);
        Assert.Equal(6 * 4, corners.Length); // three characters and three dots
        // Index 12 is the first dot's left corner and 9 the third character's right one, so the
        // dots follow the text. The third corner from the end is the last dot's right side, which
        // must lie within the box.
        Assert.True(corners[12].X > corners[9].X - 1 && corners[^3].X < 90);
        Assert.True(corners[12].Y < corners[0].Y); // on the line

        text.text = "一二三四";
        text.Layout!.SizeDelta = new(80, 100); // just enough
        page.Frames();
        Assert.Equal(4 * 4, Corners(text).Length);
        text.text = "一";
        // Not even one character fits into 10. The character goes, but the dots stay.
        text.Layout.SizeDelta = new(10, 100);
        page.Frames();
        Assert.Equal(3 * 4, Corners(text).Length);
        (text.Wrap, text.text) = (true, "一二三四五六七八九十");
        text.Layout.SizeDelta = new(65, 30); // two more lines have no room
        page.Frames();
        // A line of 65 holds three characters, yet in the last line that has room the dots take
        // the place of one: two characters and three dots.
        Assert.Equal(5 * 4, Corners(text).Length);
    }

    [Theory]
    [InlineData(TextAlignment.UpperLeft, 0, 10, 20)]
    [InlineData(TextAlignment.UpperCenter, -10, 0, 10)]
    [InlineData(TextAlignment.UpperRight, -20, -10, 0)]
    public void Gaps_keep_a_line_where_it_is_aligned(TextAlignment alignment, float first, float second, float third)
    {
        // The first line counts three places with the space, so two gaps of 10 make it 20 wider.
        // Aligned left its places move by 0, 10 and 20, centred by -10, 0 and 10, aligned right by
        // -20, -10 and 0.
        Text text = Put<Text>("<b>一</b> 三\n一二三四");
        text.Alignment = alignment;
        page.Frames();
        Vector3[] before = Corners(text);
        TextSpacing spacing = text.SceneObject.Add<TextSpacing>();
        spacing.Spacing = 10;
        page.Frames();
        float[] moved = [.. Corners(text).Select((v, i) => MathF.Round(v.X - before[i].X, 2)).Where((_, i) => i % 4 == 0)];
        Assert.Equal([first, third], moved[..2]); // a space counts, a tag doesn't
        // The space has no corners in the mesh, so entries 2 and 3 are the first two characters of
        // the second line, which move apart by one gap.
        Assert.Equal(second - first, moved[3] - moved[2]);
        spacing.Enabled = false;
        page.Frames();
        Assert.Equal(before, Corners(text));
    }

    [Fact]
    public void A_gradient_runs_from_top_to_bottom()
    {
        Image image = page.Put<Image>("image", new(0, 0, 40, 40));
        Ostra.UI.Gradient gradient = image.SceneObject.Add<Ostra.UI.Gradient>();
        (gradient.TopColor, gradient.BottomColor) = (Color.Red, Color.Blue);
        page.Frames();
        Assert.All(image.Mesh.Vertices.ToArray(), v => Assert.Equal((v.Position.Y > 10 ? Color.Red : Color.Blue).ToBytes(), v.Color));
    }

    [Fact]
    public void A_picture_turns_grey_and_back()
    {
        Image image = page.Put<Image>("image", new(0, 0, 40, 40));
        ImageGray gray = image.SceneObject.Add<ImageGray>();
        (gray.grayMaterial, gray.normalMaterial) = (new(Shader.Find("Sprite")!), new(Shader.Find("Sprite")!));
        gray.SetEnable(true);
        Assert.Same(gray.grayMaterial, image.Material);
        gray.SetEnable(false);
        Assert.Null(image.Material);
        // The object has an Image but no sprite renderer, so there is nothing to change and the
        // answer is false.
        Assert.False(gray.SetRendererGrayEnable(true));
        SpriteRenderer sprite = new SceneObject("sprite").Add<SpriteRenderer>();
        gray = sprite.SceneObject.Add<ImageGray>();
        gray.grayMaterial = new(Shader.Find("Sprite")!);
        Assert.Equal((true, false), (gray.SetRendererGrayEnable(true), gray.SetMeshGrayEnable(true)));
        Assert.Same(gray.grayMaterial, sprite.SharedMaterial);
    }

    // ---- in time ----

    [Fact]
    public void A_wide_text_runs_to_and_fro()
    {
        LayoutRect box = page.Put<ElementGroup>("box", new(0, 0, 200, 40)).Layout!;
        // Anchored in the middle, a text of 300 in a box of 200 overhangs by 50 on either side. At
        // 50 its beginning is seen, at -50 its end.
        SceneObject o = new("text", box, layout: true);
        (o.Layout!.AnchorMin, o.Layout.AnchorMax, o.Layout.SizeDelta) = (new(0.5f), new(0.5f), new(300, 40));
        o.Add<Text>();
        FlowText flow = o.Add<FlowText>();
        flow.text = "long";
        Assert.Equal(50, o.Layout.AnchoredPosition.X);
        // After 0.8 seconds of rest, one second moves the text from 50 to 20, which is 30 a
        // second.
        page.Frames(40 + 50); // 0.8 s of rest, a second of way
        Assert.Equal(20, o.Layout.AnchoredPosition.X, 2f);
        // The remaining 70 take about 117 of these 150 frames; the others belong to the rest at
        // the end.
        page.Frames(150);
        Assert.Equal(-50, o.Layout.AnchoredPosition.X, 1f);
        // The rest of 40 frames ends after about 7 of these, and the other 33 bring the text back
        // to about -30.
        page.Frames(40);
        Assert.InRange(o.Layout.AnchoredPosition.X, -45, -10);

        // While the text fits, it doesn't run. Once it is too wide again it rests first, so ten
        // frames don't move it.
        o.Layout.SizeDelta = new(150, 40);
        page.Frames(100);
        float place = o.Layout.AnchoredPosition.X;
        o.Layout.SizeDelta = new(300, 40);
        page.Frames(10);
        Assert.Equal(place, o.Layout.AnchoredPosition.X);
        flow.text = "longer";
        Assert.Equal(50, o.Layout.AnchoredPosition.X);
        o.Layout.SizeDelta = new(150, 40);
        flow.text = "short";
        Assert.Equal(0, o.Layout.AnchoredPosition.X); // inside its box
    }

    [Fact]
    public void A_flowing_text_can_be_written_before_it_is_first_shown()
    {
        // On an inactive object no start-up has run, so the setter has to find its Text without
        // it.
        SceneObject o = new("text", page.Canvas.Transform, layout: true) { Active = false };
        Text text = o.Add<Text>();
        FlowText flow = o.Add<FlowText>();
        flow.text = "early";
        Assert.Equal(("early", "early"), (flow.text, text.text));
    }

    /// <summary>
    /// Makes an animated picture of two frames, black for one second and white for the remainder,
    /// so the length has to be more than one second.
    /// </summary>
    static VideoClip Clip(int seconds)
    {
        using SKBitmap black = new(2, 2), white = new(2, 2);
        white.Erase(SKColors.White);
        using MemoryStream file = new();
        SKWebpEncoder.EncodeAnimated(file, [new(black, TimeSpan.FromSeconds(1)), new(white, TimeSpan.FromSeconds(seconds - 1))], default);
        return new(file.ToArray());
    }

    /// <summary>What the text shows at each tenth of a second, with its alpha.</summary>
    string[] Watch(Text text, int tenths)
    {
        List<string> seen = [];
        for (int i = 0; i < tenths; i++)
        {
            // A disabled text gives an empty entry, while an enabled one without characters gives
            // a blank and its alpha. Watch can thus tell hidden from not yet typed.
            seen.Add(text.Enabled ? $"{text.text} {text.Color.A:0.#}" : "");
            page.Frames(5);
        }
        return [.. seen.Where((line, i) => i == 0 || line != seen[i - 1])];
    }

    [Fact]
    public void A_text_is_typed_and_fades_with_its_video()
    {
        Text text = Put<Text>("a<b>\U0001f600</b> c");
        // The player's object stays inactive until the fields are set, because its components
        // begin to work on becoming active.
        SceneObject o = new("player") { Active = false };
        VideoPlayer player = o.Add<VideoPlayer>();
        TypeWriter writer = o.Add<TypeWriter>();
        (writer.text, writer.player) = (text, player);
        (writer.textSpeed, writer.playTime, writer.fadeTime, writer.fadeLength) = (0.8f, 0.5f, 2, 0.2f);
        player.Clip = Clip(5);
        player.PlayAtStart = false;
        o.Active = true;
        player.Play();
        // The nine looks cover 0 to 0.8 seconds. Typing begins at 0.5, so one character has
        // appeared.
        Assert.Equal([" 1", "a 1"], Watch(text, 9));
        player.Stop();
        player.Play();
        // Stop and Play begin the typing anew. The smiley counts as one step though it is two
        // chars in a string, and a tag comes as a whole, never cut in its midst.
        Assert.Equal([" 1", "a 1", "a<b>\U0001f600 1", "a<b>\U0001f600</b>  1", "a<b>\U0001f600</b> c 1"], Watch(text, 16));
        player.Pause();
        // Two seconds of pause would pass the fade at 2 if the writer kept a clock of its own; it
        // must follow the video's.
        Assert.Single(Watch(text, 20));
        player.Play();
        Assert.Equal("", Watch(text, 10)[^1]);

        // The video ends at 5: what began before goes on.
        (writer.playTime, writer.fadeTime, writer.fadeLength) = (4.9f, 4.9f, 0.4f);
        player.Stop();
        player.Play();
        // This is 5.04 seconds, just past the video's end, while the typing and the fade that
        // began at 4.9 are still under way.
        page.Frames(5 * 50 + 2);
        Assert.False(player.Playing);
        Assert.Equal("", Watch(text, 10)[^1]);
        Assert.Equal("a<b>\U0001f600</b> c", text.text);
        (writer.playTime, writer.fadeTime, writer.fadeLength) = (0.5f, 2, 0.2f);

        // Without a typing time the text comes as a whole at 0.5 seconds, and until then it is
        // hidden.
        writer.textSpeed = 0;
        text.text = "again";
        player.Stop();
        player.Play();
        Assert.Equal(["", "again 1"], Watch(text, 10)[^2..]);
    }

    [Fact]
    public void Subtitles_are_seen_between_their_times()
    {
        Text text = Put<Text>("old");
        SceneObject o = new("player") { Active = false };
        VideoPlayer player = o.Add<VideoPlayer>();
        SubtitlePlayer subtitles = o.Add<SubtitlePlayer>();
        (subtitles.text, subtitles.player, subtitles.fade) = (text, player, 0);
        subtitles.subtitle = new() { data = [Line(0, 300, "one"), Line(300, 500, "two"), Line(700, 900, "three")] };
        player.Clip = Clip(3);
        o.Active = true;
        // The times are milliseconds. From 500 to 700 no line is due, so the text is empty there;
        // the first entry is skipped, as it precedes the player's first frame.
        Assert.Equal(["one 1", "two 1", " 1", "three 1", " 1"], Watch(text, 12)[1..]);

        subtitles.fade = 100;
        player.Time = 0.75; // begins in the midst of a line
        subtitles.Play(subtitles.subtitle);
        page.Frames(1);
        // One frame after 0.75 seconds the clock is at 770, which is 70 into a line that fades in
        // over 100, so alpha is 0.7.
        Assert.Equal(("three", 0.7f), (text.text, MathF.Round(text.Color.A, 1)));
        subtitles.Stop();
        page.Frames(5);
        Assert.Equal("", text.text);

        static SubtitleData.Data Line(int start, int end, string text) => new() { start = start, end = end, text = text };
    }

    [Fact]
    public void An_outline_in_the_world_keeps_step_with_its_text()
    {
        SceneObject o = new("text") { Active = false };
        TextMesh main = o.Add<TextMesh>();
        main.SortingOrder = 5;
        // The children with these marked names form the outline; the one called other must be left
        // alone.
        string[] names = ["@@@@@@0", "@@@@@@1", "other", "@@@@@@2", "@@@@@@3"];
        foreach (string name in names) new SceneObject(name, o.Transform).Add<TextMesh>();
        OutlineTextMeshWrapper outline = o.Add<OutlineTextMeshWrapper>();
        Assert.Equal("", outline.text);
        o.Active = true;
        (outline.text, outline.color, outline.m_ChildOffset, outline.outlineColor) = ("中", Color.White, 0.02f, Color.Red);
        // The list holds the main text first and then the four outline texts, so index 3 is the
        // child that ends in 2.
        Assert.Equal(5, outline.m_AllTextMesh.Count);
        TextMesh third = outline.m_AllTextMesh[3];
        // An outline text lies one sorting order below the main one, 4 under 5, and is shifted by
        // the offset with signs of its own.
        Assert.Equal(("@@@@@@2", "中", Color.Red, 4, new Vector3(-0.02f, 0.02f, 0.001f)),
            (third.Name, third.Text, third.Color, third.SortingOrder, third.Transform.LocalPosition));
        Assert.Equal((Color.White, ""), (main.Color, o.Transform.Find("other")!.SceneObject.Get<TextMesh>()!.Text));
    }
}
