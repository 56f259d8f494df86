using Engine;
using Newtonsoft.Json.Linq;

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
        Dictionary<string, string> known = Files(to).ToDictionary(static file => file.Name, static file => file.Hash);
        foreach ((string name, string hash) in Files(from))
        {
            string source = name.StartsWith(Bundles) ? Path.Combine(package, name[Bundles.Length..]) : Path.Combine(from, name);
            all.Add(($"{Game}/{name}", source));
            if (known.GetValueOrDefault(name) != hash || !File.Exists(Path.Combine(to, name))) Copy(source, Path.Combine(to, name));
        }
        foreach (string name in (string[])[Record, Own])
        {
            all.Add(($"{Game}/{name}", Path.Combine(from, name)));
            Copy(Path.Combine(from, name), Path.Combine(to, name));
        }
        return all;
    }

    static IEnumerable<(string Name, string Hash)> Files(string folder)
    {
        string record = Path.Combine(folder, Record);
        if (!File.Exists(record)) return [];
        return JObject.Parse(File.ReadAllText(record)).SelectTokens("$.*[*]")
            .Select(static file => ((string)file["bundleName"]!, (string)file["hash"]!));
    }

    static void Copy(string from, string to)
    {
        using FileStream file = File.OpenRead(from);
        WholeFile.Write(to, file);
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
