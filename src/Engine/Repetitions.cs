using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// One mistake may fail in each frame, for hundreds of objects. So the first messages of a kind are told, and then only how many more there
/// were, with the last of them, until it has been quiet for an interval.
/// </summary>
sealed class Repetitions
{
    const int Told = 50, MostKinds = 200, LongestText = 300;
    const int Interval = 10_000; // milliseconds

    sealed class Kind(LogMessage first)
    {
        public readonly LogLevel Level = first.Level == LogLevel.Exception ? LogLevel.Error : first.Level; // a number has no stack
        public string Last = ""; // what it said; the mistake of the first one may be mended by now
        public long Since = Environment.TickCount64;
        public int Told, Counted;
    }

    readonly Lock gate = new();
    readonly Dictionary<(LogLevel Level, int What, int Stack), Kind> kinds = []; // many warnings hide no error
    long due = long.MaxValue; // when the next interval ends

    /// <summary>Whether the message is to be told; else it is counted.</summary>
    public bool IsNews(LogMessage message)
    {
        string what = message.What;
        (LogLevel, int, int) key = (message.Level, HashOf(what), message.Stack?.GetHashCode() ?? 0);
        if (what.Length > LongestText) what = what[..LongestText] + " ...";
        lock (gate)
        {
            if (kinds.Count >= MostKinds && !kinds.ContainsKey(key)) key = (message.Level, 0, 0); // all others
            ref Kind? kind = ref CollectionsMarshal.GetValueRefOrAddDefault(kinds, key, out _);
            kind ??= new(message);
            due = Math.Min(due, kind.Since + Interval);
            kind.Last = what;
            if (kind.Told == Told) kind.Counted++;
            else kind.Told++;
            return kind.Counted == 0;
        }
    }

    /// <summary>What is to be said of the intervals that have ended, or of all.</summary>
    public LogMessage[] Take(bool all)
    {
        long now = Environment.TickCount64;
        if (!all && now < due) return [];
        List<LogMessage> numbers = [];
        lock (gate)
        {
            due = long.MaxValue;
            foreach (((LogLevel, int, int) key, Kind kind) in kinds)
            {
                if (all || now >= kind.Since + Interval)
                {
                    long seconds = Math.Max((now - kind.Since) / 1000, 1);
                    if (kind.Counted > 0) numbers.Add(new(kind.Level, $"{kind.Counted} more in {seconds} s, the last: {kind.Last}", null));
                    if (all || kind.Counted == 0)
                    {
                        kinds.Remove(key);
                        continue;
                    }
                    (kind.Since, kind.Counted) = (now, 0);
                }
                due = Math.Min(due, kind.Since + Interval);
            }
        }
        return [.. numbers];
    }

    /// <summary>
    /// Numbers don't count: times, places and addresses differ within a kind. Only the line of a script does, as in "shop:12: ".
    /// </summary>
    static int HashOf(string text)
    {
        HashCode hash = new();
        for (int i = 0, end; i < Math.Min(text.Length, LongestText); i = end + 1)
        {
            for (end = i; end < text.Length && char.IsAsciiLetterOrDigit(text[end]);) end++;
            ReadOnlySpan<char> word = text.AsSpan(i, end - i);
            bool isLine = i > 0 && text[i - 1] == ':' && text.AsSpan(end).StartsWith(": ");
            if (!isLine) word = word.Length > 0 && char.IsAsciiDigit(word[0]) ? [] : word.TrimEnd("0123456789");
            hash.Add(string.GetHashCode(word));
            if (end < text.Length) hash.Add(text[end]);
        }
        return hash.ToHashCode();
    }
}
