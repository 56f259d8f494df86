using System.IO.Enumeration;
using System.Text;

namespace ContentBuilder;

/// <summary>
/// Tells at a glance that there is nothing to do: all files have the names, times and sizes that they had after the last good run.
/// </summary>
/// <param name="file">Where that is noted.</param>
/// <param name="sources">Files, and folders with all that lies in them; what begins with a dot is left out.</param>
/// <param name="made">What a run writes, in the same way.</param>
sealed class Settled(string file, string settings, string[] sources, string[] made)
{
    readonly string before = $"{Hash.Of(settings)} {StampOf(sources)}"; // what changes during the run counts as changed behind it

    public bool Holds => File.Exists(file) && File.ReadAllText(file) == $"{before} {StampOf(made)}";

    public void Note() => File.WriteAllText(file, $"{before} {StampOf(made)}");

    public void Forget() => File.Delete(file);

    static long StampOf(string[] places)
    {
        StringBuilder all = new();
        foreach (string place in places)
        {
            if (File.Exists(place)) all.Append(Line(place, File.GetLastWriteTimeUtc(place), new FileInfo(place).Length));
            if (!Directory.Exists(place)) continue;
            FileSystemEnumerable<string> files = new(place,
                static (ref e) => Line(e.ToSpecifiedFullPath(), e.LastWriteTimeUtc, e.Length), new() { RecurseSubdirectories = true })
            {
                ShouldIncludePredicate = static (ref e) => !e.IsDirectory && e.FileName[0] != '.',
                ShouldRecursePredicate = static (ref e) => e.FileName[0] != '.',
            };
            all.AppendJoin("", files.Order(StringComparer.Ordinal));
        }
        return Hash.Of(all.ToString());

        static string Line(string path, DateTimeOffset changed, long length) => $"{path}|{changed.UtcTicks}|{length}\n";
    }
}
