using System.Globalization;

namespace Morvane;

/// <summary>Small functions that many need: texts and lists of numbers here, the rest in groups of their own.</summary>
public static partial class Utility
{
    /// <summary>Whole numbers as "[3|10|7]".</summary>
    public static string BuildVector(int[] numbers) => $"[{string.Join('|', numbers)}]";

    /// <exception cref="System.Exception">That is no such text.</exception>
    public static int[] ParseVector(string text)
    {
        text = text.Trim();
        if (text.Length < 3 || text[0] != '[' || text[^1] != ']') throw new("ParseVector Error");
        return [.. text[1..^1].Split('|').Select(static n => int.Parse(n, CultureInfo.InvariantCulture))];
    }

    /// <summary>The pieces without white space; none at all if nothing is left.</summary>
    public static string[]? Split_Trim(string text, char separator) =>
        text.Split(separator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) is { Length: > 0 } pieces
            ? pieces
            : null;

    /// <summary>What stands between a left character and the next right one; the whole text if nothing does.</summary>
    public static string[] SplitSubStringsAround(char left, char right, string text)
    {
        List<string> pieces = [];
        int mark = -1; // the first left one since the last piece
        for (int i = 0; i < text.Length; i++)
            if (text[i] == left) mark = mark < 0 ? i : mark;
            else if (text[i] == right && mark >= 0)
            {
                pieces.Add(text[(mark + 1)..i]);
                mark = -1;
            }
        return pieces.Count > 0 ? [.. pieces] : [text];
    }

    /// <summary>The fields of a line, which may hold commas between double quotes.</summary>
    public static string[] SplitOfCsv(string line)
    {
        List<string> fields = [];
        int start = 0, quotes = 0;
        for (int i = 0; i <= line.Length; i++)
        {
            if (i < line.Length && line[i] == '"') quotes++;
            if (i < line.Length && (line[i] != ',' || quotes % 2 == 1)) continue;
            fields.Add(quotes > 0 ? line[start..i].Trim('"') : line[start..i]);
            (start, quotes) = (i + 1, 0);
        }
        return [.. fields];
    }

    /// <summary>"12.5%" as 0.125.</summary>
    public static float ConvertPercent(string text)
    {
        text = text.Trim();
        return text.Length == 0 ? 0 : float.Parse(text.Remove(text.LastIndexOf('%')), CultureInfo.InvariantCulture) / 100;
    }

    public static class Float
    {
        public static float Parse(string? text) => ParseNumber<float>(text, "Float");
    }

    public static class Double
    {
        public static double Parse(string? text) => ParseNumber<double>(text, "Double");
    }

    public static class Decimal
    {
        public static decimal Parse(string? text) => ParseNumber<decimal>(text, "Decimal");
    }

    static T ParseNumber<T>(string? text, string kind) where T : struct, IParsable<T>
    {
        if (string.IsNullOrEmpty(text)) return default;
        try { return T.Parse(text, CultureInfo.InvariantCulture); }
        catch (System.Exception e) when (e is FormatException or OverflowException)
        {
            MorvaneFrameworkLog.Error(e.Message + e.StackTrace);
            MorvaneFrameworkLog.Error($"{kind}.Parse异常, {kind}Text:{text}");
            throw new MorvaneFrameworkException($"{kind}.Parse异常");
        }
    }

    public static class Exception
    {
        /// <summary>Logs what was at the bottom of it.</summary>
        public static void Print(System.Exception e)
        {
            System.Exception inner = e.GetBaseException();
            MorvaneFrameworkLog.Error($"{inner.Message}\n{inner.StackTrace}");
        }
    }

    public abstract class String : MorvaneUtility.String;

    public static class Native
    {
        public static void GotoComment(string applicationId) { }
    }

    public static class Date
    {
        /// <summary>Milliseconds since 1970, as text.</summary>
        public static string GetTimeStamp() => GetTimeStamp(DateTime.UtcNow);
        public static string GetTimeStamp(DateTime time) =>
            Math.Round((time - DateTime.UnixEpoch).TotalMilliseconds).ToString("0", CultureInfo.InvariantCulture);

        /// <summary>The local time, by the clock as it was set in 1970.</summary>
        public static DateTime GetDateTimeByTimestamp(string text) =>
            DateTime.UnixEpoch.ToLocalTime().AddSeconds(double.Parse(text, CultureInfo.InvariantCulture) / 1000);

        /// <summary>How many midnights lie between.</summary>
        public static int DateDiff(DateTime start, DateTime end) => (end.Date - start.Date).Days;
    }
}
