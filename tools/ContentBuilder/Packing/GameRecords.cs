using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace ContentBuilder;

/// <summary>
/// What a game that fetches newer content by itself compares with its server. Its own record, "pkg/appinfo.json", is part of the content
/// and gets a sum over all of it. "assetinfo.json" beside that lists the bundles that the game loads, whatever these need, and the files
/// below "pkg/Release".
/// </summary>
static class GameRecords
{
    const string Own = "/pkg/appinfo.json", Folder = "ResAssetbundle/";

    static readonly string[] asked = ["res", "runresource"]; // where the game looks for what it loads by name

    /// <param name="Needs">The bundles that this one can't do without, near and far.</param>
    /// <param name="Listed">As in the hash list.</param>
    public sealed record Packed(string Name, string[] Listed, string[] Needs, string[] Assets);

    public static bool IsRecord(string file) => file.EndsWith(Own, StringComparison.Ordinal);

    /// <param name="files">Those that are copied as they are, by their names in the package.</param>
    /// <exception cref="JsonException">The game's own record is damaged.</exception>
    public static (byte[] Own, byte[] Content) Make(string record, Packed[] bundles, Dictionary<string, byte[]> files)
    {
        string game = record[..^Own.Length], release = $"{game}/pkg/";
        HashSet<string> wanted = [.. bundles
            .Where(b => Array.Exists(asked, folder => b.Name.StartsWith($"{game}/{folder}/", StringComparison.Ordinal)))
            .SelectMany(static b => b.Needs.Append(b.Name))];
        JsonArray listed = [.. bundles.Where(b => wanted.Contains(b.Name))
            .Select(b => Entry(Folder + b.Name, b.Listed[1], long.Parse(b.Listed[2]), b.Needs, b.Assets, game))];
        JsonArray copied = [.. files.Where(f => f.Key.StartsWith(release + "Release/", StringComparison.Ordinal))
            .OrderBy(static f => f.Key, StringComparer.Ordinal)
            .Select(f => Entry(f.Key[release.Length..], Sum(f.Value), f.Value.Length, [], [], game))];
        JsonObject content = new() { ["allAssetBundles"] = listed, ["allLuaAsset"] = new JsonArray(), ["needReleaseAsset"] = copied };

        byte[] written = Bytes(content);
        JsonObject own = JsonNode.Parse(files[record]) as JsonObject ?? throw new JsonException("it is no object");
        own["assetTotalHash"] = Sum(written);
        own["assetFileSize"] = listed.Concat(copied).Sum(static entry => (long)entry!["fileSize"]!);
        return (Bytes(own), written);
    }

    static JsonObject Entry(string name, string hash, long size, string[] needs, string[] assets, string game) => new()
    {
        ["bundleName"] = name,
        ["resources"] = new JsonArray([.. assets.Select(path =>
            new JsonObject { ["ResourceName"] = NameOf(path, game), ["ResourcePath"] = path })]),
        ["hash"] = hash,
        ["depends"] = new JsonArray([.. needs.Select(static need => JsonValue.Create(Folder + need))]),
        ["fileSize"] = size,
        ["level"] = 0,
    };

    /// <summary>By which the game's framework asks for it: "ui/panel" is found below the folder of its resources.</summary>
    static string NameOf(string path, string game)
    {
        string resources = game + "/res/";
        bool own = path.StartsWith(resources, StringComparison.Ordinal);
        string within = own ? $"{game}/resource/resources/{path[resources.Length..]}" : path;
        int dot = within.IndexOf('.', within.LastIndexOf('/') + 1);
        return "assets/" + (dot < 0 ? within : within[..dot]).ToLowerInvariant();
    }

    static string Sum(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
    static byte[] Bytes(JsonNode json) => Encoding.UTF8.GetBytes(json.ToJsonString());
}
