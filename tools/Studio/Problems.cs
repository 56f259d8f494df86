using System.Collections.Concurrent;

namespace ContentBuilder;

/// <summary>Where something is written: what an author needs to find it.</summary>
/// <param name="Node">The path of the object and the component's type, or the element.</param>
public readonly record struct Place(string File, int Line = 0, int Column = 0, string Node = "")
{
    /// <summary>As compilers write it, so that editors and builds lead to the line.</summary>
    public override string ToString() => $"{File}{(Line > 0 ? $"({Line},{Column})" : "")}: error: {(Node.Length > 0 ? Node + ": " : "")}";
}

/// <summary>All that is wrong with the content, collected over a whole run.</summary>
public sealed class Problems
{
    readonly ConcurrentQueue<(Place Place, string Text)> all = [];

    public int Count => all.Count;

    public void Add(Place place, string text) => all.Enqueue((place, text));

    public void Add(Problems others)
    {
        foreach ((Place place, string text) in others.all) Add(place, text);
    }

    /// <summary>In the order of files and lines.</summary>
    public IEnumerable<string> Lines(string folder = "") => all
        .OrderBy(p => p.Place.File, StringComparer.Ordinal).ThenBy(p => p.Place.Line).ThenBy(p => p.Place.Column)
        .Select(p => $"{folder}{p.Place}{p.Text}")
        .Distinct();
}

static class Nearest
{
    /// <summary>"; did you mean 'x'?" with the name that differs least, or nothing when none is near.</summary>
    public static string Hint(string wrong, IEnumerable<string> right)
    {
        string? best = null;
        int bestDistance = Math.Max(2, wrong.Length / 3) + 1;
        foreach (string name in right)
        {
            int distance = Distance(wrong.ToLowerInvariant(), name.ToLowerInvariant());
            if (distance < bestDistance) (best, bestDistance) = (name, distance);
        }
        return best is null ? "" : $"; did you mean '{best}'?";
    }

    /// <summary>How many letters must be put in, taken out, changed or swapped with their neighbour.</summary>
    static int Distance(string a, string b)
    {
        if (Math.Abs(a.Length - b.Length) > 12) return int.MaxValue;
        int[] last = new int[b.Length + 1], row = new int[b.Length + 1], next = new int[b.Length + 1];
        for (int j = 0; j <= b.Length; j++) row[j] = j;
        for (int i = 1; i <= a.Length; i++)
        {
            next[0] = i;
            for (int j = 1; j <= b.Length; j++)
            {
                next[j] = Math.Min(Math.Min(row[j], next[j - 1]) + 1, row[j - 1] + (a[i - 1] == b[j - 1] ? 0 : 1));
                if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1]) next[j] = Math.Min(next[j], last[j - 2] + 1);
            }
            (last, row, next) = (row, next, last);
        }
        return row[b.Length];
    }
}
