using System.Globalization;

namespace SnarvelMiniGame;

/// <summary>Numbers as people read them.</summary>
public static class NumbersFormat
{
    static readonly NumberFormatInfo dotted = new() { NumberDecimalSeparator = ",", NumberGroupSeparator = "." };

    /// <summary>Thousands, millions and billions with a letter: 1.5K.</summary>
    public static string ToKMB(this decimal num, IFormatProvider? culture = null) =>
        num.ToString(Pattern(Math.Abs(num) > 999_999_999, Math.Abs(num) > 999_999, Math.Abs(num) > 999),
            culture ?? CultureInfo.InvariantCulture);

    public static string ToKMB(this double num, IFormatProvider? culture = null) =>
        num.ToString(Pattern(Math.Abs(num) > 999_999_999, Math.Abs(num) > 999_999, Math.Abs(num) > 999),
            culture ?? CultureInfo.InvariantCulture);

    static string? Pattern(bool billions, bool millions, bool thousands) =>
        billions ? "0,,,.###B" : millions ? "0,,.##M" : thousands ? "0,.#K" : null;

    /// <summary>Whole, with a dot between thousands; numbers below 10 as they are.</summary>
    public static string NumberFormatVN(this decimal num) =>
        num < 10 ? num.ToString(CultureInfo.InvariantCulture) : num.ToString("0,0", dotted);

    public static string NumberFormatVN(this double num) => num < 10 ? num.ToString(CultureInfo.InvariantCulture)
        : num.ToString("0,0", dotted);

    /// <summary>With a letter if it has more than so many characters.</summary>
    public static string NumberAutoKMBFormatVN(this decimal num, int length) =>
        num.ToString(CultureInfo.InvariantCulture).Length > length ? num.ToKMB(dotted) : num.NumberFormatVN();

    public static string NumberAutoKMBFormatVN(this double num, int length) =>
        num.ToString(CultureInfo.InvariantCulture).Length > length ? num.ToKMB(dotted) : num.NumberFormatVN();
}
