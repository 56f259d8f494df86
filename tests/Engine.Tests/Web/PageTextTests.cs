/*
 * Turns pages into paragraphs of rich text and checks both the result and the time it takes. The
 * first tests compare small pages with the text expected, paragraphs joined by "|". The last one
 * repeats a single piece up to about 2,000,000 characters and measures it against a plain page of
 * that length, so the speed of the machine cancels out.
 */
using System.Diagnostics;

namespace Engine.Tests;

public class PageTextTests
{
    [Theory]
    [InlineData("<p>a<p>b<div>c</div>d<br>e", "a|b|c|d\ne")]
    [InlineData("  a \n\t b<b> c </b> d", "a b<b> c </b>d")]
    [InlineData("<script>if (a < b) '</p>'</script>x<style>y</style><!-- z > --><?php ?><!doctype html>", "x")]
    [InlineData("<a title=\"1 > 2\" href='x'>go</a><a name=x>on", "<color=#2a62c9>go</color>on")]
    [InlineData("&lt;size=900&gt;&amp;&#20013;&nbsp;&nosuch;", "<\u2060size=900>&中\u00a0&nosuch;")]
    [InlineData("1 < 2 <3 <", "1 <\u2060 2 <\u20603 <\u2060")]
    [InlineData("</b></b><i>a</b></p></i>b", "<i>a</i>|b")]
    [InlineData("<h1>A</h1><ul><li>b<li>c</ul>", "<b><size=50>A</size></b>|• b|• c")]
    [InlineData("<pre>a\n  b</pre>  c", "a\n  b|c")]
    [InlineData("a<p", "a")]
    [InlineData("a<p title=\">b", "a|b")]
    [InlineData("a<script>b", "a")]
    [InlineData("", "")]
    public void Whatever_servers_send_can_be_read(string page, string paragraphs) =>
        Assert.Equal(paragraphs, string.Join("|", new PageText(page).Paragraphs));

    [Fact]
    public void A_title_is_no_text() =>
        Assert.Equal(("A & B", "c"), new PageText("<title> A &amp; B</title>c") is var page ? (page.Title, page.Paragraphs[0]) : default);

    [Theory]
    [InlineData("<")]
    [InlineData("<a ")]
    [InlineData("<a b=\"")]
    [InlineData("<a b='c\"")]
    [InlineData("<!--")]
    [InlineData("<script>")]
    [InlineData("</script")]
    [InlineData("&")]
    [InlineData("x")]
    [InlineData("<i>x ")]
    public void No_page_takes_long(string piece)
    {
        // Who goes through the rest of the page again at each piece takes some thousand times as long as with the plain one.
        Assert.InRange(Seconds(piece, out PageText page) / Seconds("<b></b>", out _), 0, 50);
        // The text may not outgrow the page: 2,000,000 times "<", each with a word joiner, would
        // make 4,000,000 characters.
        Assert.InRange(page.Paragraphs.Sum(one => (long)one.Length), 0, 2_000_000);
        Assert.All(page.Paragraphs, one => Assert.InRange(one.Length, 1, 30_000));

        // The best of a few: others use this machine, too.
        static double Seconds(string piece, out PageText page)
        {
            string text = string.Concat(Enumerable.Repeat(piece, 2_000_000 / piece.Length));
            double best = double.MaxValue;
            // An out parameter must be set on every way out, and the compiler does not count on
            // the loop running.
            page = new("");
            for (int i = 0; i < 3; i++)
            {
                long start = Stopwatch.GetTimestamp();
                page = new(text);
                best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalSeconds);
            }
            return best;
        }
    }
}
