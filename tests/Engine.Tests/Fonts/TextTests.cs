/*
 * Checks how TextGenerator turns a text and its settings into lines, characters and vertices, and
 * how glyphs and fonts behind it are shared, renewed and replaced. Most tests take settings from
 * Box, call Generate and read the generator's results; Lines does both for tests of line breaks. A
 * later Generate replaces those results, so tests that compare two layouts copy what they need
 * first. The generator is not handed the world, yet its glyphs are counted in world.Glyphs, so the
 * world is disposed only after the test.
 */
namespace Engine.Tests;

/// <summary>Chinese characters are as wide as the font size, which makes the lengths here easy to follow.</summary>
public sealed class TextTests : IDisposable
{
    readonly World world = new();
    readonly TextGenerator generator = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// At font size 20 a box 60 wide holds three Chinese characters and one 25 wide holds a single
    /// one.
    /// </summary>
    TextSettings Box(float width, float height) => new() { FontSize = 20, Size = new(width, height), Pivot = new(0, 0) };

    string[] Lines(string text, in TextSettings settings)
    {
        generator.Generate(text, settings);
        // A line keeps the space or newline that ends it, so the pieces add up to the text again
        // unless lines were left out.
        return [.. generator.Lines.ToArray().Select(l => text[l.Start..l.End])];
    }

    [Theory]
    [InlineData("ab c\td\n", 4)]
    [InlineData("<b>a</b><i>b</i><color=#ff0000>c</color><size=30.5>d</size>", 4)]
    [InlineData("<b>a<color=red>b</color>", 2)] // an open tag reaches to the end
    [InlineData("a</b><u>1 < 2 > 0", 13)] // what is no tag stays text
    [InlineData("a<quad name=coin size=20 width=1.5/>b", 3)]
    [InlineData("हिन्दी", 6)] // marks too, in one point
    [InlineData("<b <b>a</b>", 3)]
    [InlineData("a<", 2)]
    [InlineData("", 0)]
    public void Every_drawn_character_has_four_corners_and_tags_and_spaces_have_none(string text, int drawn)
    {
        generator.Generate(text, Box(1000, 100));
        // The four extra corners and the one extra character belong to the place behind the text,
        // so even an empty text has them. For "a<" that makes 12 corners and 3 characters.
        Assert.Equal(drawn * 4 + 4, generator.Vertices.Length);
        Assert.Equal(text.Length + 1, generator.Characters.Length);
    }

    [Fact]
    public void Any_mixture_of_characters_keeps_the_count()
    {
        string[] pieces = ["a", " ", "\u00a0", "\u3000", "\n", "\t", "\r", "中", "ש", "م", "لا", "12", "(", ")", "\u0301", "\u200d", "\u200f", "\u202e", "\u2067",
            "\u0600", "\U0001f600", "\U0001f1e9", "\ud83d", "\udc00", "क्ष", "\u1112\u1161", "<b>", "</b>", "<size=30>", "<quad size=9 width=2/>", "<", ">"];
        // The fixed seed gives the same texts on every run.
        RandomSource random = new(3);
        List<int> drawn = [];
        for (int i = 0; i < 3000; i++)
        {
            string text = string.Concat(Enumerable.Range(0, random.Range(1, 12)).Select(_ => pieces[random.Range(0, pieces.Length)]));
            // Overflow keeps lines that don't fit the height; without it they would be left out.
            generator.Generate(text, Box(60, 100) with { Overflow = true });
            // The list is used again for each text, so the check below also needs FindDrawn to
            // replace what it held.
            TextGenerator.FindDrawn(text, true, drawn);
            // Many of these characters can't be seen, so a failure prints their codes.
            string codes = string.Join(' ', text.Select(c => ((int)c).ToString("x4")));
            Assert.True(drawn.Count * 4 + 4 == generator.Vertices.Length, codes);
            foreach (TextCharacter c in generator.Characters) Assert.True(float.IsFinite(c.X + c.Caret) && c.Width >= 0, codes);
        }
    }

    [Fact]
    public void Corners_go_round_from_the_upper_left_and_take_the_tags_colour_with_the_texts_alpha()
    {
        generator.Generate("a<color=#00ff00>中</color>", Box(100, 100) with { Color = new(1, 0, 0, 0.5f) });
        // Tags have no corners, so the Chinese character follows directly after the four of "a".
        ReadOnlySpan<Vertex> v = generator.Vertices[4..];
        Assert.True(v[0].Position.X < v[1].Position.X && v[1].Position.Y > v[2].Position.Y && v[2].Position.X > v[3].Position.X
            && v[3].Position.Y < v[0].Position.Y);
        Assert.True(v[0].UV.X < v[2].UV.X && v[0].UV.Y > v[2].UV.Y);
        // Alpha is the highest byte and red the lowest. The alpha of 0.5 becomes 0x80, and the tag
        // replaces the colour but not the alpha.
        Assert.Equal(0x800000ffu, generator.Vertices[0].Color);
        Assert.Equal(0x8000ff00u, v[0].Color);
    }

    [Theory]
    [InlineData("one two three", "one two t", "one two |three")]
    [InlineData("one\u00a0two three", "one\u00a0two t", "one\u00a0two |three")] // this space doesn't break
    [InlineData("extraordinary", "extraor", "extraor|dinary")]
    [InlineData("一二三四五六", "一二三", "一二三|四五六")]
    [InlineData("一二三，四五", "一二三", "一二|三，四|五")] // no line starts with a comma
    [InlineData("一二（三四", "一二三", "一二|（三四")] // or ends with a bracket
    [InlineData("a\n\nb", "一二三", "a\n|\n|b")]
    public void Lines_break_where_readers_expect_it(string text, string asWideAs, string expected)
    {
        // The width is measured from a sample, so the cases don't depend on the font's letter
        // widths. With room for three characters, "一二三" alone would fit, but the comma can't start
        // a line and takes 三 down with it.
        float width = generator.GetPreferredWidth(asWideAs, Box(0, 0));
        Assert.Equal(expected.Split('|'), Lines(text, Box(width, 1000)));
        // Newlines break even without wrapping, so they are taken out to leave exactly one line.
        Assert.Single(Lines(text.Replace("\n", ""), Box(width, 1000) with { Wrap = false }));
    }

    [Fact]
    public void Lines_without_room_are_left_out_but_never_the_first()
    {
        float line = Font.Standard.GetLineHeight(20);
        // Each character needs a line of its own in a width of 25. Room for 2.9 lines shows two,
        // as a line is never cut, and half a line still shows the first.
        Assert.Equal(2, Lines("一二三", Box(25, line * 2.9f)).Length);
        Assert.Single(Lines("一二三", Box(25, line * 0.5f)));
        Assert.Equal(3, Lines("一二三", Box(25, line) with { Overflow = true }).Length);
    }

    [Fact]
    public void A_text_stands_where_its_alignment_says()
    {
        float line = Font.Standard.GetLineHeight(20);
        foreach (TextAlignment a in Enum.GetValues<TextAlignment>())
        {
            generator.Generate("一二", Box(100, 200) with { Alignment = a, Pivot = new(1, 1) });
            TextCharacter c = generator.Characters[0];
            // The pivot (1, 1) puts the box from -100 to 0 across and from -200 to 0 upwards. The
            // text is 40 wide, so centred it starts at -100 + (100 - 40) / 2 = -70. The
            // alignment's value counts columns by its remainder and rows by its quotient.
            Assert.Equal(((int)a % 3) switch { 0 => -100, 1 => -70, _ => -40 }, c.X, 0.01f);
            Assert.Equal(((int)a / 3) switch { 0 => 0, 1 => -100 + line / 2, _ => -200 + line }, c.Top, 0.01f);
        }
    }

    [Fact]
    public void Sizes_can_be_asked_before_anything_is_shown()
    {
        float line = Font.Standard.GetLineHeight(20);
        // The longest line counts, whatever the width of the box: three characters of 20.
        Assert.Equal(60, generator.GetPreferredWidth("一二三\n四", Box(10, 0)), 0.01f);
        // A width of 45 holds two characters, which gives 一二, 三 and 四.
        Assert.Equal(line * 3, generator.GetPreferredHeight("一二三\n四", Box(45, 0)), 0.01f);
        // One line that is as high as its largest character needs, twice the usual height.
        Assert.Equal(line * 2, generator.GetPreferredHeight("一<size=40>二</size>", Box(100, 0)), 0.01f);
        Assert.Equal(20, Font.Standard.GetAdvance('一', 20), 0.01f);

        // Best fit takes the largest size with which everything fits.
        generator.Generate("一二三四", Box(101, 200) with { BestFit = true, MinSize = 10, MaxSize = 60, Wrap = false });
        // Four characters share a width of 101 without wrapping: 25 takes 100, while 26 would take
        // 104.
        Assert.Equal(25, generator.FontSize);
        generator.Generate("一二三四", Box(101, 1) with { BestFit = true, MinSize = 12, MaxSize = 60 });
        // Nothing fits a height of 1, so the smallest size allowed is used.
        Assert.Equal(12, generator.FontSize);
    }

    [Fact]
    public void Joined_letters_share_one_picture()
    {
        generator.Generate("क्ष", Box(100, 100)); // three characters, one sign
        Vertex[] v = generator.Vertices.ToArray();
        Assert.True(v[1].Position.X > v[0].Position.X);
        // The first character carries the whole sign. The other two keep their four corners, all
        // on one point, so that counting by characters still works.
        Assert.All(v[4..12], corner => Assert.Equal(v[2].Position, corner.Position));
        Assert.True(generator.Characters[3].X < Font.Standard.GetAdvance('क', 20) + Font.Standard.GetAdvance('ष', 20));
    }

    [Fact]
    public void A_full_atlas_grows_and_texts_ask_again()
    {
        TextSettings settings = Box(100, 300);
        generator.Generate("old", settings);
        int version = world.Glyphs.Version;
        TextGenerator other = new();
        string many = string.Concat(Enumerable.Range(0x4e00, 150).Select(c => (char)c));
        // These 150 large characters need more room than the atlas has, so it changes while this
        // very text is laid out. The text that caused it must end up current, and the older one
        // must learn that its places are out of date.
        other.Generate(many, Box(100, 100) with { FontSize = 120, Overflow = true });
        Assert.NotEqual(version, world.Glyphs.Version);
        Assert.True(other.IsCurrent(many, Box(100, 100) with { FontSize = 120, Overflow = true }));
        Assert.False(generator.IsCurrent("old", settings));
    }

    [Fact]
    public void Letters_are_the_same_composed_and_apart()
    {
        TextSettings settings = Box(1000, 100);
        foreach ((string apart, string whole) in new[] { ("\u1112\u1161\u11ab\u1100\u116e\u11a8", "한국"), ("e\u0301a\u0323\u0302", "éậ") })
        {
            Assert.Equal(whole, apart.Compose());
            Assert.Equal(whole, whole.Compose());
            generator.Generate(whole, settings);
            Rect[] expected = Pictures();
            Assert.Equal(whole.Length, expected.Length);
            generator.Generate(apart, settings);
            Assert.Equal(expected, Pictures());
            // The joined parts still have corners: six characters and the end make 28, although
            // only two pictures are seen.
            Assert.Equal((apart.Length + 1) * 4, generator.Vertices.Length);
        }
        // The dot below sorts before the dot above, whichever was typed first.
        Assert.Equal("q\u0323\u0307", "q\u0307\u0323".Compose()); // marks have one order, also where no letter takes them in
        // Six characters form two syllables of 20 each, so a width of 25 breaks between them and
        // not inside one.
        Assert.Equal(2, Lines("\u1112\u1161\u11ab\u1112\u1161\u11ab", Box(25, 100)).Length);

        // Leaves out the four corners of the end and those that lie on one point, then compares
        // places in the atlas.
        Rect[] Pictures() =>
            [.. generator.Vertices[..^4].ToArray().Chunk(4).Where(v => v[0].Position != v[2].Position)
                .Select(v => Rect.FromCorners(v[3].UV, v[1].UV))];
    }

    [Fact]
    public void Endless_piles_of_marks_take_no_endless_memory()
    {
        TextSettings settings = Box(100, 100);
        const string name = "x\u0323\u0307y\u0323\u0307";
        generator.Generate(name, settings);
        Vector2[] before = Sizes();
        int generation = FontFace.Generation;
        TextGenerator other = new();
        // Runs until the fonts start a new generation. The bound of 2000 makes the test fail,
        // rather than run on, if that doesn't happen.
        for (int i = 0; FontFace.Generation == generation; i++)
        {
            Assert.InRange(i, 0, 2000);
            // Each round has 60 piles of three marks on a "q"; the first and third mark depend on
            // the round, so 600 rounds pass before a text repeats.
            IEnumerable<char> marks = Enumerable.Range(0, 60).SelectMany(n => new[]
                { 'q', (char)(0x300 + i % 60), (char)(0x300 + n), (char)(0x323 + i / 60 % 10) });
            other.GetPreferredWidth(string.Concat(marks), settings);
        }
        int version = world.Glyphs.Version;
        // A width of 90 makes the settings differ from the first call's. The name must come out
        // with pictures of the same size, without a new version of the atlas.
        generator.Generate(name, settings with { Size = new(90, 100) });
        Assert.Equal(version, world.Glyphs.Version);
        Assert.Equal(before, Sizes());

        Vector2[] Sizes() => [.. generator.Vertices.ToArray().Chunk(4).Select(v => v[1].UV - v[3].UV)];
    }

    /// <summary>
    /// Answers no request for a named font, so a letter can only be found by going through the
    /// given families.
    /// </summary>
    sealed class NamelessFonts(params string[] families) : SystemFonts
    {
        protected override SkiaSharp.SKTypeface? Named(SkiaSharp.SKFontStyle style) => null;
        protected override string[] Families => families;
    }

    [Fact]
    public void Where_the_system_names_no_font_the_first_with_the_letter_is_taken()
    {
        // The current fonts are static and outlive this test, so the finally block has to put them
        // back even when an assertion fails.
        SystemFonts before = SystemFonts.Current;
        List<string> told = [];
        void Listen(LogMessage m) => told.Add(m.Text);
        Log.Message += Listen;
        try
        {
            SystemFonts.Current = new NamelessFonts(SkiaSharp.SKFontManager.Default.FontFamilies.ToArray());
            generator.Generate("a中", Box(100, 100) with { Font = Font.FromFamily("") });
            // Both characters need some width on the screen and in the atlas, which shows that a
            // picture was found for each.
            Assert.All(generator.Vertices[..8].ToArray().Chunk(4),
                v => Assert.True(v[1].Position.X > v[0].Position.X && v[1].UV.X > v[0].UV.X));

            SystemFonts.Current = new NamelessFonts(); // no font at all: nothing to see, but places still are numbers
            generator.Generate("a中", Box(100, 100) with { Font = Font.FromFamily("") });
            Assert.True(float.IsFinite(generator.Vertices[0].Position.Y) && generator.Lines[0].Height > 0);
            Assert.Contains("no font was found on this machine: no text can be seen", told);
        }
        finally
        {
            SystemFonts.Current = before;
            Log.Message -= Listen;
        }
    }
}
