/*
 * Cuts names and paths to the part wanted and reads numbers from text; a path without parts gives
 * an empty string, a text without a number zero.
 */
using System.Text.RegularExpressions;

namespace ryxTessolin.Plugins.Corvane.VemCore.Extension;

/// <summary>Plain methods, not extensions: scripts would find those on every text.</summary>
public static partial class StringExtension
{
    /// <summary>
    /// A match holds no further opening bracket, so separate pairs go one by one: "a(1)b(2)"
    /// becomes "ab".
    /// </summary>
    [GeneratedRegex(@"\([^\(]*\)")] private static partial Regex Brackets();

    public static string GetEnglishName(string text) => string.Concat(text.Where(char.IsAsciiLetter));
    public static string GetNameNoBrackets(string text) => Brackets().Replace(text, "").Trim();

    /// <summary>
    /// Empty parts are dropped, so "a/b/" gives "b".
    /// </summary>
    public static string GetLastPartNameOfPath(string path) =>
        path.Split(['/', '\\'], StringSplitOptions.RemoveEmptyEntries) is { Length: > 0 } parts ? parts[^1] : "";

    public static bool IsNullOrEmpty(string? text) => string.IsNullOrEmpty(text);

    /// <summary>0 if it is none.</summary>
    public static int ToInt32(string? text) => int.TryParse(text, out int number) ? number : 0;
    public static long ToInt64(string? text) => long.TryParse(text, out long number) ? number : 0;
    public static float ToFloat(string? text) => float.TryParse(text, out float number) ? number : 0;
}
