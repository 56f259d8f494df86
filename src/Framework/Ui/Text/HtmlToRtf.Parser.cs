/*
 * Builds a tree of HtmlItem objects by recursive descent. parse resets the state and calls
 * ReadItem until nothing is left; ReadItem takes tokens from NextOutside, and at a "<" lets
 * ReadTag take tokens from NextInside up to the ">". A token is an int, its text stays in mLexText
 * until another overwrites it. Position and error flag are fields, so an instance can read just
 * one text at a time. After an error ReadItem returns null at each level and parse gives up the
 * whole tree.
 */
using System.Text;

/// <summary>
/// Turns a text in a small part of HTML into the tags that the engine's texts understand. What it doesn't know is dropped with a line on
/// the standard output. This part reads; texts may come from a server, so nothing in them can make it fail.
/// </summary>
public partial class HtmlToRtf
{
    /// <summary>
    /// These lie below the codes of the characters that are returned as themselves ("/" is 47,
    /// "&lt;" 60, "=" 61, "&gt;" 62), so the two kinds can't be confused.
    /// </summary>
    const int End = 0, Identifier = 1, Quoted = 2, Entity = 4, Run = 5, Error = -1; // other tokens are characters
    /// <summary>
    /// ReadItem calls itself for each open tag and the stack is limited: 100 tags may be open in
    /// each other, one more is an error.
    /// </summary>
    const int MaxDepth = 100;

    public static HtmlToRtf? _Instance;
    public static HtmlToRtf Instance => _Instance ??= new();

    public string mFilePath = "input";
    public string mContent = "";
    public int mLineNo = 1, mLinePos = 1, mPos;
    public string? mLexText;
    public char mCurrent;
    bool failed;
    int depth;

    /// <summary>None if there is an error in the text; it is told on the standard output.</summary>
    public HtmlBody? parse(string html)
    {
        (mContent, mPos, mLexText, mLineNo, mLinePos, failed, depth) = (html, 0, null, 1, 1, false, 0);
        HtmlBody body = new();
        while (ReadItem() is { } item) body.content.Add(item);
        return failed ? null : body;
    }

    /// <summary>
    /// Null means the end of the text or an error, which only the failed flag tells apart. A
    /// closing tag comes back as an item like others, for the caller to compare.
    /// </summary>
    HtmlItem? ReadItem()
    {
        switch (NextOutside())
        {
            case Entity: return new HtmlSymbol { symbol = mLexText! };
            case Run: return new HtmlContent { content = mLexText! };
            case '<': break;
            default: return null;
        }
        if (ReadTag() is not { } tag) return null;
        if (tag.closed) return tag;
        if (depth == MaxDepth)
        {
            Fail("syntex error, too many tags in each other.");
            return null;
        }
        depth++;
        bool ended = false;
        while (!ended && ReadItem() is { } child)
        {
            // In "<b>x</b>" the child "x" is added, and "</b>" ends the loop without being added.
            // A closed tag of another name, such as "<br>", becomes a child.
            ended = child is HtmlTag { closed: true } end && end.ident == tag.ident;
            if (!ended) (tag.content ??= []).Add(child);
        }
        depth--;
        if (ended) return tag;
        Fail($"error syntex tag {tag.ident} not closed.");
        return null;
    }

    HtmlTag? ReadTag()
    {
        HtmlTag tag = new();
        for (int token = NextInside(); token is not (End or '>'); token = NextInside())
        {
            if (token == '/') tag.closed = true;
            else if (token == Identifier && tag.ident.Length == 0) tag.ident = mLexText!;
            else
            {
                // Kept now, since reading the quoted value overwrites mLexText.
                string? name = mLexText;
                if (token != Identifier || NextInside() != '=' || NextInside() != Quoted)
                {
                    Fail("syntex error.");
                    return null;
                }
                (tag.attributes ??= [])[name!] = mLexText!;
            }
        }
        if (tag.ident.Length == 0)
        {
            Fail("syntex error.");
            return null;
        }
        tag.closed |= tag.ident is "br" or "img" or "hr";
        return tag;
    }

    // ---- tokens ----

    char Read() => mCurrent = mPos < mContent.Length ? mContent[mPos++] : '\0';

    /// <summary>
    /// Only for use after a Read that gave a character: at the end Read doesn't move, and this
    /// would step back too far.
    /// </summary>
    void PutBack() => mPos--;

    int Fail(string message)
    {
        failed = true;
        Console.WriteLine($"{mFilePath} ({mLineNo},{mLinePos}) error: {message}");
        return Error;
    }

    int NextOutside()
    {
        while (true)
        {
            char c = Read();
            if (c == 0) return End;
            if (c == '&' && FindEntity() is int end and > 0)
            {
                mLexText = mContent[mPos..end];
                mLinePos += mLexText.Length + 1;
                mPos = end + 1;
                return Entity;
            }
            if (c != '<') return ReadRun(c);
            // mPos stands behind the "<" here; two dashes after the next character make a comment.
            // The length test comes first to keep mPos + 2 inside the text.
            if (mPos >= mContent.Length - 2 || mContent[mPos + 1] != '-' || mContent[mPos + 2] != '-') return '<';
            int close = mContent.IndexOf("-->", mPos + 2, StringComparison.Ordinal);
            if (close < 0) return Fail("comment syntex error.");
            mLinePos += close + 1 - mPos;
            mPos = close + 3;
        }
    }

    /// <summary>Where the ";" stands, behind a "&amp;" that begins a character's name and isn't just one.</summary>
    int FindEntity()
    {
        int end = mPos;
        while (end < mContent.Length && (char.IsAsciiLetterOrDigit(mContent[end]) || mContent[end] == '#')) end++;
        // 0 can mean none, as mPos is already past the "&". For "&amp;" at the start mPos is 1 and
        // the result 4; the "&" in "a & b" gives 0 and stays text.
        return end > mPos && end < mContent.Length && mContent[end] == ';' ? end : 0;
    }

    /// <summary>A text up to the next tag: of several blanks one stays, line breaks go with the indentation behind them.</summary>
    int ReadRun(char c)
    {
        if (c == '\r' && mPos < mContent.Length && mContent[mPos] == '\n') c = Read();
        StringBuilder text = new();
        // The first character stays even if it is blank, or the space in "</b> <i>" would be lost.
        text.Append(c);
        bool blank = c is ' ' or '\t' or '\n';
        while ((c = Read()) != 0)
        {
            if (c == '<' || c == '&' && FindEntity() > 0)
            {
                PutBack();
                break;
            }
            // A line break adds no space itself: "a\n  b" becomes "ab", but "a \n  b" becomes "a
            // b".
            if (c == '\n')
            {
                (mLineNo, mLinePos, blank) = (mLineNo + 1, 1, true);
                continue;
            }
            if (c == '\r') continue;
            mLinePos++;
            bool another = c is ' ' or '\t';
            if (!another) text.Append(c);
            else if (!blank) text.Append(' ');
            blank = another;
        }
        mLexText = text.ToString();
        return Run;
    }

    int NextInside()
    {
        char c = Read();
        if (c == 0) return End;
        for (; c != 0 && (char.IsControl(c) || char.IsSeparator(c)); c = Read())
            if (c == '\n') (mLineNo, mLinePos) = (mLineNo + 1, 1);
            else if (c is ' ' or '\t') mLinePos++;
        if (c is '/' or '=' or '>') return c;
        int start = mPos - 1;
        if (c == '"')
        {
            // There are no escapes: the value runs to the next quote, over line breaks too.
            int end = mContent.IndexOf('"', mPos);
            if (end < 0) return Fail("syntex error, string not close.");
            mLexText = mContent[mPos..end];
            mLinePos += mLexText.Length + 1;
            mPos = end + 1;
            return Quoted;
        }
        if (c != '_' && !char.IsLetter(c)) return Fail("syntex error.");
        while (mPos < mContent.Length && (mContent[mPos] == '_' || char.IsLetterOrDigit(mContent[mPos]))) mPos++;
        mLexText = mContent[start..mPos];
        mLinePos += mLexText.Length;
        return Identifier;
    }
}
