using System.Globalization;

namespace Engine;

/// <summary>A stretch of text of one look; or, with a width, a quad: a place kept free for a picture.</summary>
struct TextRun
{
    public int Start, End;
    public float Size;
    public FontStyle Style;
    public Color? Color;
    public float QuadWidth; // for a height of 1; 0 for letters
}

/// <summary>
/// Cuts a text at its tags: &lt;b&gt;, &lt;i&gt;, &lt;color=…&gt;, &lt;size=…&gt; and &lt;quad size=… width=…/&gt;. An open tag reaches to
/// its closing one or
/// to the end of the text. What is no tag, or closes none, stays text.
/// </summary>
static class RichText
{
    enum Tag { None, Bold, Italic, Color, Size, Quad }

    public static void Split(string text, float size, FontStyle style, bool tags, List<TextRun> runs, List<TextRun> open)
    {
        runs.Clear();
        open.Clear(); // what was valid before each open tag; its QuadWidth tells which tag that was
        TextRun now = new() { Size = size, Style = style };
        for (int i = 0; tags && i < text.Length; i++)
        {
            if (text[i] != '<') continue;
            int end = text.AsSpan(i + 1).IndexOfAny('<', '>') + i + 1;
            if (end == i) break;
            if (text[end] == '<') continue;
            ReadOnlySpan<char> content = text.AsSpan(i + 1, end - i - 1);
            if (content.StartsWith("/"))
            {
                Tag closing = Named(content[1..]);
                if (closing is Tag.None or Tag.Quad || open.Count == 0 || (Tag)open[^1].QuadWidth != closing) continue;
                Cut(i, end);
                now = open[^1] with { Start = end + 1, QuadWidth = 0 };
                open.RemoveAt(open.Count - 1);
            }
            else
            {
                TextRun next = now;
                Tag tag = Read(content, ref next);
                if (tag == Tag.None) continue;
                Cut(i, end);
                if (tag == Tag.Quad) runs.Add(next with { Start = i, End = end + 1 });
                else
                {
                    open.Add(now with { QuadWidth = (float)tag });
                    now = next with { Start = end + 1 };
                }
            }
            i = end;
        }
        Cut(text.Length, text.Length);

        void Cut(int at, int tagEnd)
        {
            if (at > now.Start) runs.Add(now with { End = at });
            now.Start = tagEnd + 1;
        }
    }

    static Tag Named(ReadOnlySpan<char> name) => name switch
    {
        "b" => Tag.Bold,
        "i" => Tag.Italic,
        "color" => Tag.Color,
        "size" => Tag.Size,
        "quad" => Tag.Quad,
        _ => Tag.None,
    };

    static Tag Read(ReadOnlySpan<char> content, ref TextRun run)
    {
        int nameEnd = content.IndexOfAny("= /");
        Tag tag = Named(nameEnd < 0 ? content : content[..nameEnd]);
        ReadOnlySpan<char> value = nameEnd < 0 ? default : content[(nameEnd + 1)..].Trim("\" ");
        switch (tag)
        {
            case Tag.Bold when nameEnd < 0:
                run.Style |= FontStyle.Bold;
                return tag;
            case Tag.Italic when nameEnd < 0:
                run.Style |= FontStyle.Italic;
                return tag;
            case Tag.Size when Number(value, out float size):
                run.Size = size;
                return tag;
            case Tag.Color when Color.TryParse(value, out Color color):
                run.Color = color;
                return tag;
            case Tag.Quad:
                if (Number(Attribute(content, "size="), out float height)) run.Size = height;
                run.QuadWidth = Number(Attribute(content, "width="), out float width) ? width : 1;
                return tag;
            default:
                return Tag.None;
        }
    }

    static bool Number(ReadOnlySpan<char> text, out float value) =>
        float.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out value) && value is > 0 and < 10000;

    static ReadOnlySpan<char> Attribute(ReadOnlySpan<char> tag, string name)
    {
        int start = tag.IndexOf(name);
        if (start < 0) return default;
        tag = tag[(start + name.Length)..];
        int end = tag.IndexOfAny(" />");
        return (end < 0 ? tag : tag[..end]).Trim('"');
    }
}
