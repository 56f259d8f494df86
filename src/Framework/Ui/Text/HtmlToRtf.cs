/*
 * Writes the tree from parse as rich text, through Write overloads that call each other: a list of
 * items, then one item, then a symbol or a tag, whose content is a list again. Each returns a
 * finished string, so that the tag around it can wrap or indent it. For font and span, the
 * attributes first become pairs of tag name and value, which Around then puts about the content.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

/// <summary>This part writes.</summary>
public partial class HtmlToRtf
{
    const string MediumSize = "35";
    static readonly Regex rgb = new(@"^rgb\s*\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*\)");

    /// <summary>The text itself where its HTML can't be read.</summary>
    /// <param name="links">
    /// Links, pictures and lists are written too, the first two as a <see cref="Ostra.UI.LinkImageTextEx"/> shows them. Without it they are
    /// dropped with all that stands in them.
    /// </param>
    public string to_richtext(string html, bool links = false) => parse(html) is { } body ? Write(body.content, links) : html;

    static string Write(List<HtmlItem>? items, bool links)
    {
        StringBuilder text = new();
        bool afterList = false;
        foreach (HtmlItem item in items ?? [])
        {
            string written = Write(item, links);
            // Rows begin with a line break but don't end with one, so text behind a list needs its
            // own: "<ul><li>a</li></ul>b" gives "\n• a\nb".
            if (afterList && written.Length > 0 && written[0] != '\n') text.Append('\n');
            text.Append(written);
            afterList = links && item is HtmlTag { ident: "ul" or "ol" };
        }
        return text.ToString();
    }

    static string Write(HtmlItem item, bool links)
    {
        switch (item)
        {
            case HtmlContent run: return run.content;
            case HtmlSymbol symbol: return Write(symbol);
            case HtmlTag tag: return Write(tag, links);
            default:
                Console.WriteLine("Invalid html style.");
                return "";
        }
    }

    static string Write(HtmlSymbol symbol)
    {
        switch (symbol.symbol)
        {
            case "amp": return "&";
            case "lt": return "<";
            case "gt": return ">";
            case "quot": return "\"";
            case "nbsp" or "ensp" or "emsp": return " ";
            // Numeric ones land here too: "&#39;" is read as the symbol "#39" and dropped.
            default:
                Console.WriteLine("invalid symbol :" + symbol.symbol);
                return "";
        }
    }

    static string Write(HtmlTag tag, bool links)
    {
        switch (tag.ident)
        {
            case "font": return Around(tag, FontTags(tag), links);
            case "span": return Around(tag, SpanTags(tag), links);
            case "p": return (HasContent(tag) ? "\n" : "") + Write(tag.content, links);
            case "b" or "strong": return $"<b>{Write(tag.content, links)}</b>";
            case "i" or "em": return $"<i>{Write(tag.content, links)}</i>";
            case "br": return "\n";
            case "del": return "";
            case "a" when links: return Link(tag);
            case "img" when links: return Picture(tag);
            case "ul" or "ol" when links: return Rows(tag);
            case "li" when links: return "\n• " + Write(tag.content, links);
            default:
                Console.WriteLine("Invalid html tag : " + tag.ident);
                return "";
        }
    }

    /// <summary>
    /// Looks in the order of the text for something to show before any inner paragraph, as that
    /// writes a break of its own. So "&lt;p&gt;&lt;p&gt;x&lt;/p&gt;&lt;/p&gt;" gives "\nx" with one
    /// break, and "&lt;p&gt;&lt;/p&gt;" gives nothing.
    /// </summary>
    static bool HasContent(HtmlTag paragraph)
    {
        foreach (HtmlItem item in paragraph.content ?? [])
            if (item is not HtmlTag tag) return true;
            else if (tag.ident == "p") return false;
            else if (HasContent(tag)) return true;
        return false;
    }

    // ---- links, pictures, lists ----

    static string Link(HtmlTag tag)
    {
        string label = Write(tag.content, true), target = tag.attributes?.GetValueOrDefault("href") ?? "";
        // The target stands without quotes in the tag, where a ">" or a blank would end it early:
        // "a b" becomes "a%20b".
        target = Regex.Replace(target, @"[>\s]", c => Uri.HexEscape(c.Value[0]));
        return target.Length > 0 ? $"<a href={target}>{label}</a>" : label;
    }

    static string Picture(HtmlTag tag)
    {
        string? name = tag.attributes?.GetValueOrDefault("src");
        if (string.IsNullOrEmpty(name)) return "";
        string size = tag.attributes?.GetValueOrDefault("height") ?? tag.attributes?.GetValueOrDefault("width") ?? "";
        // Takes up to three digits, keeps "%" and cuts off "px": "24px" gives 24 and "50%" stays,
        // while "2em" and "1000" give MediumSize.
        Match number = Regex.Match(size, @"^\s*(\d{1,3}%?)(px)?\s*$");
        return $"<quad name={name} size={(number.Success ? number.Groups[1].Value : MediumSize)} width=1/>";
    }

    static string Rows(HtmlTag list)
    {
        StringBuilder text = new();
        int number = 0;
        // Text directly in the list, such as the blanks between rows, is left out. Each level
        // indents the breaks inside its rows by four more spaces: an inner "\n• b" becomes "\n
        // • b".
        foreach (HtmlItem item in list.content ?? [])
            if (item is HtmlTag { ident: "li" } row)
                text.Append(list.ident == "ol" ? $"\n{++number}. " : "\n• ")
                    .Append(Write(row.content, true).Replace("\n", "\n    ")); // lists inside stand further in
            else if (item is not HtmlContent) text.Append(Write(item, true));
        return text.ToString();
    }

    // ---- size and colour ----

    static string Around(HtmlTag tag, List<(string Name, string Value)> tags, bool links)
    {
        string text = Write(tag.content, links);
        // Goes backwards so that the first pair ends up outermost: color and then size give
        // "<color=red><size=40>x</size></color>".
        for (int i = tags.Count - 1; i >= 0; i--) text = $"<{tags[i].Name}={tags[i].Value}>{text}</{tags[i].Name}>";
        return text;
    }

    static List<(string, string)> FontTags(HtmlTag tag)
    {
        List<(string, string)> tags = [];
        // Size 3 gives 34 and each step 2.5 more or less: 1 gives 29, 5 gives 39. What isn't a
        // whole number, or leads to a size that Size refuses, becomes 34.
        foreach ((string name, string value) in tag.attributes ?? [])
            if (name == "color") tags.Add((name, value));
            else if (name == "size") tags.Add((name, int.TryParse(value, out int n) ? Size((n - 3d) * 2.5 + 34, "34") : "34"));
            else Console.WriteLine("Invalid font attribute : " + name);
        return tags;
    }

    static List<(string, string)> SpanTags(HtmlTag tag)
    {
        List<(string, string)> tags = [];
        foreach ((string name, string value) in tag.attributes ?? [])
            if (name == "style") ReadStyle(value, tags);
            else Console.WriteLine("Invalid span attribute : " + name);
        return tags;
    }

    /// <summary>
    /// In "color:red;font-size:20px" the first colon is at 5 and the ";" at 9, so the next pair
    /// starts at 10 and runs to the end of the string. This adds color red and size 40.
    /// </summary>
    static void ReadStyle(string style, List<(string, string)> tags)
    {
        for (int start = 0; start < style.Length;)
        {
            int end = style.IndexOf(';', start), colon = style.IndexOf(':', start);
            // A part without a colon, even an empty one, stops the reading; pairs found before it
            // stay in tags.
            if (colon < 0 || end > 0 && end < colon) return;
            if (end < 0) end = style.Length;
            string key = style[start..colon].Trim(), value = style[(colon + 1)..end].Trim();
            if (key == "font-size") tags.Add(("size", FontSize(value)));
            else if (key == "color")
            {
                if (FontColor(value) is { Length: > 0 } color) tags.Add(("color", color)); // a tag without one would be seen as text
            }
            else Console.WriteLine($"Span style \"{key}\" is not support.");
            start = end + 1;
        }
    }

    static string FontSize(string value)
    {
        switch (value)
        {
            case "xx-small": return "15";
            case "x-small": return "20";
            case "smaller": return "25";
            case "small": return "30";
            case "medium": return "35";
            case "large": return "40";
            case "larger": return "45";
            case "x-large": return "50";
            case "xx-large": return "55";
        }
        // Splits digits from unit. No unit gives n * 5 + 20 (3 is 35), "px" doubles (20px is 40),
        // "%" is taken of 35 and rounded down (50% is 17). Without digits, or with too many for an
        // int, it is MediumSize, and so is "1.5px", whose unit would be ".5px".
        int digits = value.TakeWhile(char.IsAsciiDigit).Count();
        if (!int.TryParse(value.AsSpan(0, digits), out int n)) return MediumSize;
        switch (value[digits..])
        {
            // The double factor keeps a huge n from overflowing before Size can refuse it.
            case "": return Size(n * 5d + 20);
            case "px": return Size(n * 2d);
            case "%": return Size(Math.Floor(n * 35d / 100));
            default:
                Console.WriteLine($"size unit \"{value[digits..]}\" is not support.");
                return MediumSize;
        }
    }

    /// <summary>A size that texts can have: any other tag would be seen as text.</summary>
    static string Size(double size, string otherwise = MediumSize) =>
        size is > 0 and < 10000 ? size.ToString(CultureInfo.InvariantCulture) : otherwise;

    /// <summary>
    /// An empty result means unreadable, and ReadStyle then adds no tag. Names and values with "#"
    /// go through as they are.
    /// </summary>
    static string FontColor(string value)
    {
        if (value.StartsWith('#')) return value;
        if (value.Length > 3 && value.StartsWith("rgb", StringComparison.Ordinal))
        {
            Match found = rgb.Match(value);
            StringBuilder hex = new("#");
            for (int i = 1; i <= 3 && found.Success; i++)
                if (byte.TryParse(found.Groups[i].Value, out byte part)) hex.Append(part.ToString("x2"));
            // 7 is "#" and three pairs of digits: "rgb(255, 0, 10)" gives "#ff000a". A part above
            // 255 adds nothing, so the length falls short.
            if (hex.Length == 7) return hex.ToString();
            Console.WriteLine($"color value \"{value}\" syntex error");
            return "";
        }
        // The value may repeat the property: from "color:color:red" it arrives as "color:red" and
        // gives "red".
        int colon = value.IndexOf(':');
        if (colon < 0) return value;
        if (value[..colon] == "color") return value[(colon + 1)..];
        Console.WriteLine($"coloe value \"{value}\" syntex error.");
        return "";
    }
}
