/*
 * Pins down how HtmlToRtf turns HTML into the rich text tags of text widgets. The theories feed
 * single strings to one converter per test case, and the facts cover depth of nesting and the
 * optional output of links, pictures and lists. Text that parse refuses comes back from
 * to_richtext unchanged, and the same converter must still work afterwards.
 */
using Engine;

namespace Framework.Tests.Ui;

public sealed class HtmlTests
{
    readonly HtmlToRtf html = new();

    /// <summary>
    /// Parts of rgb become two hex digits, so rgb(255,0,16) gives #ff0010; 300 is out of range, so
    /// that colour is dropped while the size beside it stays. A number too large for an int still
    /// yields a size: 34 from the size attribute, 35 from font-size.
    /// </summary>
    [Theory]
    [InlineData("<b>Hello  world</b>", "<b>Hello world</b>")]
    [InlineData(" x", " x")]
    [InlineData("a\n    b \r\n c", "ab c")]
    [InlineData("<p>Text</p><p></p><p><p>x</p></p>", "\nText\nx")]
    [InlineData("line<br/>next<br>last", "line\nnext\nlast")]
    [InlineData("<font color=\"#ff0000\" size=\"5\">X</font>", "<color=#ff0000><size=39>X</size></color>")]
    [InlineData("<font size=\"4\" size=\"99999999999\">X</font>", "<size=34>X</size>")]     // the last one holds
    [InlineData("<span style=\"color:rgb(255,0,16);font-size:3\">X</span>", "<color=#ff0010><size=35>X</size></color>")]
    [InlineData("<span style=\"color: red; font-size:12px\">X</span>", "<color=red><size=24>X</size></color>")]
    [InlineData("<span style=\"font-size:50%\">X</span>", "<size=17>X</size>")]
    [InlineData("<span style=\"font-size:large;color:rgb(300,0,0)\">X</span>", "<size=40>X</size>")]
    [InlineData("<span style=\"font-size:99999999999\">X</span>", "<size=35>X</size>")]
    [InlineData("<em>a</em>&nbsp;<strong>b</strong>&copy;&lt;", "<i>a</i> <b>b</b><")]
    [InlineData("Q&A for you & me", "Q&A for you & me")]
    [InlineData("a<!--note-->b<!-- --><b>c</b>", "ab<b>c</b>")]
    [InlineData("<B>x</B></b>", "<b></b>")]
    [InlineData("<del>old</del><a href=\"x\">y</a><ul><li>z</li></ul>", "")]
    [InlineData("", "")]
    public void Html_becomes_the_tags_of_texts(string text, string expected) => Assert.Equal(expected, html.to_richtext(text));

    [Theory]
    [InlineData("<font color=red>x</font>")]
    [InlineData("<b>x")]
    [InlineData("a<!--b")]
    [InlineData("<b a=\"x>y</b>")]
    [InlineData("<b")]
    [InlineData("<")]
    public void A_text_that_cant_be_read_stays_as_it_is(string text)
    {
        Assert.Null(html.parse(text));
        Assert.Equal(text, html.to_richtext(text));
        Assert.Equal("ok", html.to_richtext("ok")); // nothing is left of it
    }

    [Fact]
    public void Tags_in_each_other_without_end_are_refused()
    {
        // Recursion without a limit could exhaust the stack on this input, which would end the
        // test process instead of failing one test.
        string deep = string.Concat(Enumerable.Repeat("<b>", 100_000));
        Assert.Equal(deep, html.to_richtext(deep));
        // Fifty closed levels must pass unchanged, so any limit on depth has to lie above that.
        Assert.Equal(string.Concat(Enumerable.Repeat("<b>", 50)) + string.Concat(Enumerable.Repeat("</b>", 50)),
            html.to_richtext(string.Concat(Enumerable.Repeat("<b>", 50)) + string.Concat(Enumerable.Repeat("</b>", 50))));
    }

    [Fact]
    public void Links_pictures_and_lists_are_written_on_request()
    {
        // The second argument turns on what is otherwise dropped with its content; the space in
        // the address becomes %20 and 40px becomes size=40.
        Assert.Equal("Go <a href=shop%20now>to <b>it</b></a> <quad name=coin size=40 width=1/>",
            html.to_richtext("Go <a href=\"shop now\">to <b>it</b></a> <img src=\"coin\" height=\"40px\">", true));
        Assert.Equal("News\n1. one\n2. two\n    • in\nend",
            html.to_richtext("News<ol>\n <li>one</li>\n <li>two<ul><li>in</li></ul></li></ol>end", links: true));
    }
}
