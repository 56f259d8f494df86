namespace Ostra.Base;

/// <summary>A tick counter, the difference of similar texts, and two questions that the scripts answer.</summary>
public static class UtilityTool
{
    /// <summary>Text by its number in the scripts' language tables.</summary>
    public static Func<int, string>? GetLanguage;
    public static Func<bool>? HasNotchScreen;

    static readonly DateTime startTime = DateTime.UtcNow;

    /// <summary>Milliseconds since the first use; wraps after 24.8 days.</summary>
    public static int GetTickCount() => (int)(long)(DateTime.UtcNow - startTime).TotalMilliseconds;

    /// <summary>
    /// Cuts off what both texts begin and end with, and answers where they start to differ, -1 for equal texts.
    /// When one text begins with the other, both count as different from their first character.
    /// </summary>
    public static int GetDiffStr(string v1, string v2, out string o1, out string o2)
    {
        if (v1 == v2)
        {
            o1 = o2 = "";
            return -1;
        }
        GetDiffStrs([v1, v2], out List<string> parts, out int start);
        (o1, o2) = (parts[0], parts[1]);
        Log.Info($"GetDiffStr:{v1},{v2},{o1},{o2},{start}");
        return start;
    }

    /// <summary>The same for any number of texts.</summary>
    public static void GetDiffStrs(List<string> l2, out List<string> ol2) => GetDiffStrs(l2, out ol2, out _);

    static void GetDiffStrs(List<string> texts, out List<string> parts, out int start)
    {
        int shortest = texts.Count == 0 ? 0 : texts.Min(text => text.Length);
        int prefix = shortest;
        int suffix = shortest;
        foreach (string text in texts)
        {
            prefix = Math.Min(prefix, text.AsSpan().CommonPrefixLength(texts[0]));
            suffix = Math.Min(suffix, CommonSuffixLength(text, texts[0]));
        }
        if (prefix == shortest) prefix = 0;
        suffix = Math.Min(suffix, shortest - prefix); // "cdn1." and "cdn11." share their 1 at both ends

        start = prefix;
        parts = texts.ConvertAll(text => text[prefix..^suffix]);
    }

    /// <summary>The names from the root, or from the topmost object, down to this one, with slashes between.</summary>
    public static string CopyPathTo(Transform sel, Transform? root)
    {
        string path = sel.Name;
        for (Transform at = sel; at != root && at.Parent != null; at = at.Parent) path = at.Parent.Name + "/" + path;
        return path.TrimEnd('/');
    }

    static int CommonSuffixLength(string a, string b)
    {
        int length = 0;
        while (length < a.Length && length < b.Length && a[^(length + 1)] == b[^(length + 1)]) length++;
        return length;
    }
}
