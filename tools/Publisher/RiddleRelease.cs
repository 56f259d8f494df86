using Engine;
using Newtonsoft.Json.Linq;
using Ostra.Common;

namespace Publisher;

/// <summary>
/// What the brain-teaser asks for when it is a program of its own: its records, as the content builder made them, and all files that these
/// name. They lie under their names, so each release takes the place of the last; the records come last, for no player to miss a file.
/// </summary>
static class RiddleRelease
{
    const string Game = "casualgame/tessolin", Bundles = "ResAssetbundle/", Record = "assetinfo.json", Own = "appinfo.json";

    /// <summary>Where players are told the addresses: they post their question there.</summary>
    public const string Addresses = "api/update";

    /// <summary>A copy of the release's signed list: the game asks for it first.</summary>
    public const string SignedList = Game + "/signed.txt";

    /// <returns>The path of each file in the folder, and where it was built.</returns>
    public static IEnumerable<(string Path, string Source)> Publish(string package, string folder)
    {
        string from = Path.Combine(package, Game, "pkg"), to = Path.Combine(folder, Game);
        if (!File.Exists(Path.Combine(from, Record))) return [];
        List<(string, string)> all = [];
        IEnumerable<string> files = JObject.Parse(File.ReadAllText(Path.Combine(from, Record))).SelectTokens("$.*[*].bundleName")
            .Select(static name => (string)name!);
        foreach (string name in files.Append(Record).Append(Own))
        {
            string source = name.StartsWith(Bundles) ? Path.Combine(package, name[Bundles.Length..]) : Path.Combine(from, name);
            all.Add(($"{Game}/{name}", source));
            Copy(source, Path.Combine(to, name));
        }
        return all;
    }

    /// <summary>What is there already stays, whoever has left it.</summary>
    static void Copy(string from, string to)
    {
        using FileStream file = File.OpenRead(from);
        if (IsThere()) return;
        file.Position = 0;
        WholeFile.Write(to, file);

        bool IsThere()
        {
            if (!File.Exists(to)) return false;
            using FileStream there = File.OpenRead(to);
            return there.Length == file.Length && FileSum.Of(there) == FileSum.Of(file);
        }
    }

    /// <param name="servers">Where the folder is served.</param>
    /// <param name="program">Where the newest program is, if it is published, too.</param>
    public static string AddressesOf(IReadOnlyList<string> servers, string? program) => new JObject
    {
        ["code"] = 200,
        ["data"] = new JObject
        {
            ["update_url"] = $"{servers[0]}/{Game}/",
            ["update_url2"] = $"{servers[^1]}/{Game}/",
            ["force_update_url"] = program ?? "",
        },
    }.ToString();
}
