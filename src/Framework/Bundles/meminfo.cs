#pragma warning disable CS8981 // the given names are lower case
using System.Text.RegularExpressions;

namespace Ostra.Base;

/// <summary>Of the kernel's table of memory, what the game looks at; in kB.</summary>
public struct meminf
{
    public int memtotal, memfree, active, inactive, cached, swapcached, swaptotal, swapfree, memavailable;
}

public static partial class meminfo
{
    public const string Table = "/proc/meminfo";

    public static meminf minf;

    [GeneratedRegex(@"\d+")]
    private static partial Regex re { get; }

    /// <summary>Whether the table is known; without <paramref name="useCache"/> it is read anew.</summary>
    public static bool getMemInfo(bool useCache) => useCache ? getAvailableMem() != 0 : getMemInfoAndroid();

    /// <summary>MiB.</summary>
    public static int getAvailableMem() => minf.memavailable / 1024;

    public static bool getMemInfoAndroid()
    {
        if (!GameFiles.Exists(Table)) return false;
        foreach (string line in GameFiles.ReadText(Table).Split('\n')) Take(line.ToLowerInvariant());
        return true;
    }

    /// <summary>"inactive(file):   1024 kb": of lines for one field the last one counts.</summary>
    internal static void Take(string line)
    {
        if (line.Contains("memtotal")) minf.memtotal = Size(line);
        else if (line.Contains("memfree")) minf.memfree = Size(line);
        else if (line.Contains("memavailable")) minf.memavailable = Size(line);
        else if (line.Contains("inactive")) minf.inactive = Size(line);
        else if (line.Contains("active")) minf.active = Size(line);
        else if (line.Contains("swapcached")) minf.swapcached = Size(line);
        else if (line.Contains("cached")) minf.cached = Size(line);
        else if (line.Contains("swaptotal")) minf.swaptotal = Size(line);
        else if (line.Contains("swapfree")) minf.swapfree = Size(line);
    }

    static int Size(string line) => int.TryParse(re.Match(line).ValueSpan, out int size) ? size : 0;
}
