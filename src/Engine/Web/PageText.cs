/*
 * Reads HTML in a single pass and builds no tree; all the work is done in the constructor. It goes
 * from bracket to bracket, writes the text between them and lets TakeTag answer where to go on.
 * Take turns tags into a few counters, and Write wraps each piece of text in markup by their
 * present state and closes it at once, so a paragraph may end anywhere with its markup whole.
 * EndParagraph moves what was gathered to Paragraphs.
 */
using System.Net;
using System.Text;

namespace Engine;

/// <summary>
/// What a web page says, as paragraphs of rich text. It takes whatever servers send: tags that are never closed, closed twice or cut
/// off cost nothing but their effect.
/// </summary>
sealed class PageText
{
    /// <summary>More would be no pleasure to read here; a browser shows the rest.</summary>
    const int MostText = 100_000, MostParagraphs = 500, LongestParagraph = 2000, LongestTag = 10_000;

    const string Link = "#2a62c9";

    static readonly HashSet<string> blocks = new(StringComparer.OrdinalIgnoreCase)
    {
        "address", "article", "aside", "blockquote", "body", "center", "dd", "details", "div", "dl", "dt", "fieldset", "figcaption", "figure",
        "footer", "form", "h1", "h2", "h3", "h4", "h5", "h6", "header", "hr", "li", "main", "nav", "ol", "option", "p", "pre", "section",
        "select", "summary", "table", "tr", "ul",
    };

    /// <summary>What stands in these is meant for programs.</summary>
    static readonly HashSet<string> silent =
        new(StringComparer.OrdinalIgnoreCase) { "script", "style", "template", "svg", "textarea", "title" };

    readonly StringBuilder paragraph = new();
    /// <summary>
    /// Here length and total count characters without markup, of this paragraph and of the page.
    /// Bold, italic and kept are depths of nesting, link is 0 or 1, and heading is a font size or
    /// 0.
    /// </summary>
    int length, total, bold, italic, link, kept, heading;
    bool blank = true;   // the paragraph ends with a space, or has yet to begin

    public string Title { get; private set; } = "";
    public List<string> Paragraphs { get; } = [];

    bool IsFull => total >= MostText || Paragraphs.Count >= MostParagraphs;

    public PageText(string page)
    {
        int at = 0;
        while (at < page.Length && !IsFull)
        {
            int tag = page.IndexOf('<', at);
            if (tag < 0) tag = page.Length;
            for (; tag - at > LongestParagraph && !IsFull; EndParagraph())
            {
                // Looks back from 2000 characters on for a space after the current position.
                // Either way the end lies further on, so the loop can't stand still.
                int space = page.LastIndexOf(' ', at + LongestParagraph, LongestParagraph);
                int end = space > at ? space : at + LongestParagraph;
                Write(WebUtility.HtmlDecode(page[at..end]));
                at = end;
            }
            if (IsFull) break;
            Write(WebUtility.HtmlDecode(page[at..tag]));
            at = tag == page.Length ? tag : TakeTag(page, tag);
        }
        EndParagraph();
    }

    /// <summary>Answers where the text goes on.</summary>
    int TakeTag(string page, int start)
    {
        ReadOnlySpan<char> rest = page.AsSpan(start + 1);
        // The 7 is the bracket, the three characters after it and the three that end the comment.
        // One that never ends takes the rest of the page with it.
        if (rest.StartsWith("!--")) return rest[3..].IndexOf("-->") is >= 0 and var comment ? start + comment + 7 : page.Length;
        bool closing = rest.StartsWith("/");
        int first = closing ? 1 : 0, name = first;
        while (name < rest.Length && char.IsAsciiLetterOrDigit(rest[name])) name++;
        // A bracket before anything else, as in "a < b", is text.
        if (rest.IsEmpty || !char.IsAsciiLetter(rest[0]) && rest[0] is not ('/' or '!' or '?'))
        {
            Write("<");
            return start + 1;
        }

        int end = name + TagLength(rest[name..Math.Min(rest.Length, name + LongestTag)]);
        string element = rest[first..name].ToString();
        // TagLength counts from the end of the name; the 2 stands for both brackets. A b tag at 0
        // has end 1, so the text goes on at 3.
        int next = Math.Min(start + end + 2, page.Length);
        if (closing || !silent.Contains(element))
        {
            Take(element, closing, rest[name..end]);
            return next;
        }
        int inner = page.IndexOf("</" + element, next, StringComparison.OrdinalIgnoreCase);
        if (inner < 0) return page.Length;
        bool names = Title == "" && element.Equals("title", StringComparison.OrdinalIgnoreCase);
        if (names) Title = WebUtility.HtmlDecode(page[next..inner].Trim());
        // Goes on at the closing tag itself, which the next turn takes like any other.
        return inner;
    }

    /// <summary>A bracket in quotes doesn't end a tag, unless the quotes themselves never end.</summary>
    static int TagLength(ReadOnlySpan<char> tag)
    {
        for (int i = 0; i < tag.Length; i++)
        {
            if (tag[i] == '>') return i;
            // Jumps to the closing quote. If there is none, IndexOf gives -1, i stays where it is,
            // and the next bracket ends the tag.
            if (i > 0 && tag[i - 1] == '=' && tag[i] is '"' or '\'') i += tag[(i + 1)..].IndexOf(tag[i]) + 1;
        }
        return tag.Length;
    }

    void Take(string element, bool closing, ReadOnlySpan<char> attributes)
    {
        int step = closing ? -1 : 1;
        if (blocks.Contains(element)) EndParagraph();
        switch (element.ToLowerInvariant())
        {
            // Never below zero, or a stray closing tag would cancel a later opening one.
            case "b" or "strong" or "th": bold = Math.Max(0, bold + step); break;
            case "i" or "em" or "cite": italic = Math.Max(0, italic + step); break;
            case "a": link = closing || !attributes.Contains("href", StringComparison.OrdinalIgnoreCase) ? 0 : 1; break;
            case "pre": kept = Math.Max(0, kept + step); break;
            // From 50 for h1 down to 30 for h6, in steps of 4.
            case ['h', >= '1' and <= '6' and var level]: heading = closing ? 0 : 54 - 4 * (level - '0'); break;
            case "li" when !closing: Write("• "); break;
            case "br": NewLine(); break;
            // No-break spaces hold cells apart, as Write doesn't merge them.
            case "td" when closing: Write("\u00a0\u00a0\u00a0"); break;
        }
    }

    void NewLine()
    {
        if (length > 0) paragraph.Append('\n');
        blank = true;
    }

    /// <summary>Appends text in the look that holds now, with single spaces in place of any white space.</summary>
    void Write(string text)
    {
        StringBuilder run = new();
        foreach (char c in text)
        {
            bool space = char.IsWhiteSpace(c) && c != '\u00a0';
            if (space && kept == 0)
            {
                if (!blank) run.Append(' ');
            }
            else if (!char.IsControl(c) || c is '\n' or '\t') run.Append(c);
            // Kept from one call to the next, so that spaces on both sides of a tag become one.
            blank = space;
            if (c == '<') run.Append('\u2060');   // or it might be taken for a tag
        }
        if (run.Length == 0) return;
        length += run.Length;
        total += run.Length;
        (string before, string after) = ("", "");
        // Openings are added at the end and closings at the front, so the markup closes in reverse
        // order. A heading is bold as well.
        if (bold > 0 || heading > 0) (before, after) = (before + "<b>", "</b>" + after);
        if (italic > 0) (before, after) = (before + "<i>", "</i>" + after);
        if (link > 0) (before, after) = ($"{before}<color={Link}>", "</color>" + after);
        if (heading > 0) (before, after) = ($"{before}<size={heading}>", "</size>" + after);
        paragraph.Append(before).Append(run).Append(after);
        // Many short pieces between inline tags can also add up to a paragraph that is too long.
        if (length > LongestParagraph) EndParagraph();
    }

    void EndParagraph()
    {
        if (length > 0 && paragraph.ToString().Trim() is { Length: > 0 } text) Paragraphs.Add(text);
        paragraph.Clear();
        length = 0;
        blank = true;
    }
}
