/*
 * Wraps text in colour tags and turns accented Vietnamese letters into plain ones. Colours given
 * as floats are first brought to bytes, then share the byte overload that writes the tag.
 */
namespace SnarvelMiniGame;

/// <summary>Texts in colour, for <see cref="Text"/> and the log.</summary>
public static class StringColor
{
    public static string Color(this string text, float red, float green, float blue, float alpha) =>
        text.Color(ToByte(red), ToByte(green), ToByte(blue), ToByte(alpha));

    /// <summary>
    /// The hex digits grow from the inside out, alpha first, with each earlier channel put in
    /// front: 255, 128, 0, 255 gives ff8000ff.
    /// </summary>
    public static string Color(this string text, byte red, byte green, byte blue, byte alpha) =>
        string.Format("<color=#{1}>{0}</color>", text, red.ToInt().ToHex(green.ToInt().ToHex(blue.ToInt().ToHex(alpha.ToInt().ToHex("")))));

    public static string ToHex(this int component, string suffix) => component.ToString("x2") + suffix;
    public static int RoundToInt(this float value) => (int)MathF.Round(value);
    public static int ToInt(this byte value) => value;
    public static string InsertBefore(this string text, string prefix) => prefix + text;

    /// <summary>
    /// Clamping comes before the cast, which would otherwise wrap: 1.2 becomes 306, then 255, and
    /// 0.5 becomes 128.
    /// </summary>
    static byte ToByte(float component) => (byte)Math.Clamp((component * 255).RoundToInt(), 0, 255);
}

public static class StripVietnameseAccentExtensions
{
    /// <summary>The plain letters, then for each of them what becomes that letter.</summary>
    static readonly string[] letters =
    [
        "aAeEoOuUiIdDyY",
        "áàạảãâấầậẩẫăắằặẳẵ", "ÁÀẠẢÃÂẤẦẬẨẪĂẮẰẶẲẴ",
        "éèẹẻẽêếềệểễ", "ÉÈẸẺẼÊẾỀỆỂỄ",
        "óòọỏõôốồộổỗơớờợởỡ", "ÓÒỌỎÕÔỐỒỘỔỖƠỚỜỢỞỠ",
        "úùụủũưứừựửữ", "ÚÙỤỦŨƯỨỪỰỬỮ",
        "íìịỉĩ", "ÍÌỊỈĨ",
        "đ", "Đ",
        "ýỳỵỷỹ", "ÝỲỴỶỸ",
    ];

    public static string StripVietnameseAccent(this string text)
    {
        // Row r holds the variants of letter r - 1 in the first row, so the order of rows must
        // match that string: row 3 becomes 'e', the letter at 2.
        for (int row = 1; row < letters.Length; row++)
            foreach (char accented in letters[row]) text = text.Replace(accented, letters[0][row - 1]);
        return text;
    }
}
