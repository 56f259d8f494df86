/*
 * Pins the behaviour of small text helpers by example: finding the part in which two texts differ,
 * guessing an encoding from raw bytes, forgiving string extensions, the print family and the JSON
 * settings. Most tests call a static helper and compare its result. The print test also needs a
 * World, whose steps move the clock that stamps the lines, and a LogCapture that collects them.
 */
using System.Text;
using Engine;
using Newtonsoft.Json;
using Ostra.Base;

namespace Framework.Tests;

public class TextTests
{
    [Theory]
    [InlineData("a/x1/b", "a/x22/b", 3, "1", "22")]
    [InlineData("abc", "abcd", 0, "abc", "abcd")]
    [InlineData("same", "same", -1, "", "")]
    [InlineData("https://cdn1.x.com/a", "https://cdn2.x.com/a", 11, "1", "2")]
    [InlineData("https://cdn1.x.com", "https://cdn12.x.com", 12, "", "2")]
    [InlineData("https://cdn1.x.com", "https://cdn11.x.com", 12, "", "1")] // the 1 belongs to both ends
    [InlineData("", "ab", 0, "", "ab")]
    public void Similar_texts_differ_in_one_part(string a, string b, int start, string partOfA, string partOfB)
    {
        // The result is the index where the texts part, or -1 for equal ones; common beginning and
        // common end are both cut off. "a/x1/b" and "a/x22/b" share "a/x" and "/b", which leaves
        // 3, "1" and "22".
        Assert.Equal(start, UtilityTool.GetDiffStr(a, b, out string o1, out string o2));
        Assert.Equal((partOfA, partOfB), (o1, o2));

        // Repeating the first text shows that the list has one part for each input, in input
        // order, with duplicates kept.
        UtilityTool.GetDiffStrs([a, b, a], out List<string> parts);
        Assert.Equal([partOfA, partOfB, partOfA], parts);
    }

    /// <summary>
    /// No bytes count as utf-8, while a lone continuation byte such as 0x80 gives null. The mark FF
    /// FE is not enough by itself: followed by 41 00 it means utf-16, followed by 42 00 it gives
    /// null.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { }, "utf-8")]
    [InlineData(new byte[] { 0xC3, 0xA9 }, "utf-8")]
    [InlineData(new byte[] { 0xF8, 0x88, 0x80, 0x80, 0x80 }, "utf-8")] // five bytes, accepted by shape
    [InlineData(new byte[] { 0xEF, 0xBB, 0xBF, 0x80 }, "utf-8")]
    [InlineData(new byte[] { 0xFE, 0xFF, 0x00, 0x41 }, "utf-16BE")]
    [InlineData(new byte[] { 0xFF, 0xFE, 0x41, 0x00 }, "utf-16")]
    [InlineData(new byte[] { 0xFF, 0xFE, 0x42, 0x00 }, null)]
    [InlineData(new byte[] { 0x80 }, null)]
    public void The_encoding_is_guessed_from_the_bytes(byte[] bytes, string? name) =>
        Assert.Equal(name, StringEx.GetEncode(bytes)?.WebName);

    [Fact]
    public void A_text_cut_inside_a_character_is_an_error()
    {
        // 0xC3 announces a character of two bytes, so the text ends while one byte is still owed.
        Exception error = Assert.ThrowsAny<Exception>(() => StringEx.GetEncode([0xC3]));
        Assert.Equal("非预期的byte格式", error.Message);
    }

    [Fact]
    public void Small_text_helpers_tolerate_what_scripts_pass()
    {
        // Built at run time, so it is not the interned literal, and Assert.Same can tell the very
        // same object from an equal copy.
        string text = new StringBuilder("text").ToString();
        Assert.Same(text, text.Append(""));
        Assert.Equal("a+b", "a".Append("+", "b"));
        Assert.Equal("{0}", "{0}".Format(null));
        Assert.Equal("1 - none - 2.50", "{0} - {1}none - {2:F2}".Format(1, null, 2.5f));
        // Null, text without a number and a number too large for an int become 0 instead of an
        // exception; blanks around a number are ignored.
        Assert.Equal([0, 0, 0, -7], new[] { ((string?)null).ToInt(), "x".ToInt(), "99999999999".ToInt(), " -7 ".ToInt() });
        Assert.True("a.luascript".CEndsWith("luascript"));
        // Unlike string.EndsWith, an empty ending is answered with false.
        Assert.False("a".CEndsWith(""));
        Assert.False("a".CEndsWith("ba"));
    }

    [Fact]
    public void Prints_join_their_arguments_with_tabs_under_a_time_stamp()
    {
        using World world = new();
        world.Step(0.25);
        using LogCapture log = new();
        this.print("a", null, 3);
        this.printA("later");
        this.PrintThread("thread");
        this.PrintError("error");
        // printA holds its line back until the next step, so it is missing here and later carries
        // the stamp 0.5 instead of 0.25.
        Assert.DoesNotContain(log.Lines, line => line.Text.EndsWith(":later"));
        world.Step(0.25);
        Assert.Contains((LogLevel.Info, "0.25:a\tnull\t3"), log.Lines);
        Assert.Contains((LogLevel.Info, "0.5:later"), log.Lines);
        Assert.Contains(log.Lines, line => line is (LogLevel.Info, _) && line.Text.EndsWith(":thread"));
        Assert.Contains(log.Lines, line => line is (LogLevel.Error, _) && line.Text.EndsWith(":error"));
    }

    [Fact]
    public void Configuration_keeps_date_like_texts_and_marker_names()
    {
        // By default Json.NET takes "$id" for its own metadata and turns ISO dates into DateTime;
        // these settings must leave both as plain text.
        Dictionary<string, object> read = JsonConvert.DeserializeObject<Dictionary<string, object>>(
            """{"$id":"7","since":"2024-02-29T10:00:00Z","count":3}""", Converter.Settings)!;
        Assert.Equal("7", read["$id"]);
        Assert.Equal("2024-02-29T10:00:00Z", read["since"]);
        Assert.Equal(3L, read["count"]);
        // A DateTime target is still parsed. The text names no zone, and the expected value reads
        // it as UTC.
        DateTime time = JsonConvert.DeserializeObject<DateTime>("\"2024-02-29T10:00:00\"", Converter.Settings);
        Assert.Equal(new DateTime(2024, 2, 29, 10, 0, 0, DateTimeKind.Utc), time.ToUniversalTime());
    }
}
