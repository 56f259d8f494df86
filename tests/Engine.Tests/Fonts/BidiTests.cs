namespace Engine.Tests;

public sealed class BidiTests : IDisposable
{
    readonly World world = new();
    readonly TextGenerator generator = new();

    public void Dispose() => world.Dispose();

    /// <summary>Capital letters stand for Hebrew ones, "@" for an Arabic one.</summary>
    static string Write(string text)
    {
        foreach ((string name, string sign) in new[]
            { ("RLE", "\u202b"), ("PDF", "\u202c"), ("RLO", "\u202e"), ("RLI", "\u2067"), ("FSI", "\u2068"), ("PDI", "\u2069") })
            text = text.Replace($"[{name}]", sign);
        return string.Concat(text.Select(c => c is >= 'A' and <= 'Z' ? (char)('\u05d0' + c - 'A') : c)).Replace("@", "\u0627");
    }

    [Theory]
    [InlineData("ab AB cd", 0, "00011000")]
    [InlineData("AB 12,3 C", 1, "111222211")] // numbers run to the right inside
    [InlineData("@ 12-3", 0, "112212")] // in Arabic, a dash parts two numbers
    [InlineData("A $5 B", 0, "112211")]
    [InlineData("AB (cd) E", 0, "110000001")] // brackets take the way of what they enclose where it is the paragraph's
    [InlineData("AB (CD) e", 0, "111111100")]
    [InlineData("AB\u05b0-\u05b0c", 0, "111000")] // marks go with their letters
    [InlineData("a[RLE]b C[PDF]1", 0, "0021112")]
    [InlineData("a[RLO]bc[PDF]d", 0, "001110")]
    [InlineData("a[RLI]bc[PDI]D", 0, "002201")]
    [InlineData("[FSI]Ab[PDI] c", 0, "012000")]
    public void Levels_follow_the_unicode_algorithm(string text, byte paragraph, string expected) =>
        Assert.Equal(expected, string.Concat(Bidi.FindLevels(Write(text), paragraph)));

    /// <summary>The characters of the first line as they stand from left to right.</summary>
    string Seen(string text, float width = 1000, TextAlignment alignment = TextAlignment.UpperLeft)
    {
        generator.Generate(text, new() { FontSize = 20, Size = new(width, 100), Pivot = default, Alignment = alignment });
        TextLine line = generator.Lines[0];
        return string.Concat(Enumerable.Range(line.Start, line.End - line.Start).Where(i => generator.Characters[i].Width > 0)
            .OrderBy(i => generator.Characters[i].X).Select(i => text[i]));
    }

    [Theory]
    [InlineData("ABC", "CBA")]
    [InlineData("ABC, D!", "!D ,CBA")] // a text in Hebrew alone runs to the left as a whole
    [InlineData("ABC joined", "CBA joined")] // one with a Hebrew name in it doesn't
    [InlineData("AB 12 C\nabc", "C 12 BA")]
    [InlineData("x <color=#ff0000>AB</color>C <b>D</b>", "x D CBA")] // tags don't part words
    [InlineData("AB <quad size=20 width=1/>CD", "DC< BA")]
    public void Words_from_right_to_left_stand_in_their_order(string text, string expected)
    {
        text = string.Concat(text.Split('<').Select((part, i) => // capitals outside of tags
            i == 0 ? Write(part) : "<" + part[..(part.IndexOf('>') + 1)] + Write(part[(part.IndexOf('>') + 1)..])));
        Assert.Equal(Write(expected), Seen(text));
        // Whoever counts drawn characters still finds the corners of each.
        ReadOnlySpan<Vertex> corners = generator.Vertices;
        int drawn = 0;
        for (int i = generator.Lines[0].Start; i < generator.Lines[0].End; i++)
        {
            TextCharacter c = generator.Characters[i];
            if (c.Width == 0 || text[i] == ' ') continue;
            Assert.InRange((corners[drawn * 4].Position.X + corners[drawn * 4 + 1].Position.X) / 2, c.X, c.X + c.Width);
            drawn++;
        }
    }

    [Fact]
    public void Lines_are_ordered_after_they_were_broken()
    {
        string text = Write("ABC DEF");
        float word = generator.GetPreferredWidth(text[..4], new() { FontSize = 20 });
        Assert.Equal(Write("CBA"), Seen(text, word + 5, TextAlignment.UpperRight).Trim());
        Assert.Equal(2, generator.Lines.Length);
        TextCharacter first = generator.Characters[0];
        Assert.Equal(word + 5, first.X + first.Width, 0.01f); // the space at the end hangs over on the left
    }

    [Fact]
    public void Brackets_face_what_they_enclose()
    {
        Rect Corners(string text, int character)
        {
            generator.Generate(Write(text), new() { FontSize = 60, Size = new(500, 100) });
            return Rect.FromCorners(generator.Vertices[character * 4 + 3].UV, generator.Vertices[character * 4 + 1].UV);
        }
        Rect open = Corners("(a)", 0), close = Corners("(a)", 2);
        Assert.NotEqual(open.Size, default);
        Assert.Equal(close.Width, Corners("(A)", 0).Width);
        Assert.Equal((close, open), (Corners("(A)", 0), Corners("(A)", 2)));
    }

    [Fact]
    public void Arabic_letters_join_across_tags_and_share_their_sign()
    {
        TextSettings settings = new() { FontSize = 20, Size = new(500, 100), Pivot = default };
        const string word = "\u0645\u062d\u0645\u062f"; // every letter joins the next one
        float joined = generator.GetPreferredWidth(word, settings);
        Assert.NotEqual(joined, word.Sum(c => generator.GetPreferredWidth(c.ToString(), settings)), 0.5f);
        foreach (string tags in new[] { "<color=red>\u0645</color>\u062d\u0645\u062f", "\u0645\u062d<b></b>\u0645\u062f" })
            Assert.Equal(joined, generator.GetPreferredWidth(tags, settings), 0.01f);

        generator.Generate("\u0644\u0627", settings); // two letters, one sign: the caret still finds a place between them
        ReadOnlySpan<TextCharacter> c = generator.Characters;
        Assert.True(c[0].Caret > c[1].Caret && c[1].Caret > c[2].Caret);
        Assert.Equal(c[0].Width, c[1].Width);
    }

    [Theory]
    [InlineData("ABC")]
    [InlineData("ab ABC cd")]
    [InlineData("AB 12 c")]
    [InlineData("abc AB")]
    public void The_caret_has_a_place_of_its_own_before_every_character(string text)
    {
        Seen(Write(text));
        Assert.Equal(text.Length + 1, generator.Characters.ToArray().Select(c => MathF.Round(c.Caret, 2)).Distinct().Count());
    }
}
