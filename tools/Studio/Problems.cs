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
    /// <param name="fileOf">Where a file of the content lies.</param>
    public IEnumerable<string> Lines(Func<string, string>? fileOf = null) => all
        .OrderBy(p => p.Place.File, StringComparer.Ordinal).ThenBy(p => p.Place.Line).ThenBy(p => p.Place.Column)
        .Select(p => $"{(fileOf is null ? p.Place : p.Place with { File = fileOf(p.Place.File) })}{p.Text}")
        .Distinct();
}
