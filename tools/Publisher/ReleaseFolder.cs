using System.IO.Compression;
using System.IO.Hashing;
using System.Text;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Ostra.Base;
using Ostra.Common;

namespace Publisher;

/// <summary>
/// A folder of releases that any web server can serve: "update.json" tells the newest, "resource/N" holds its list and the files that
/// are new in it. What stayed as it was is served from the folder of an earlier release. "patch/N" has the same new files as one
/// archive, for games that bring all their content up to date at once. Each release has a list of all that belongs to it, signed: what a
/// publisher that was ended has left without one is no release.
/// </summary>
/// <param name="key">The publisher's, by which programs know what is his.</param>
public sealed class ReleaseFolder(string folder, System.Security.Cryptography.ECDsa key)
{
    const string Configuration = "update.json", List = "files2.txt";
    const int PartSize = AssetsUpdator._6M;
    const string Digits = "0123456789abcdefghijklmnopqrstuvwxyz";

    readonly Dictionary<string, FileSum> signed = [];

    /// <summary>Everything is written before the configuration, which a client reads first.</summary>
    /// <param name="package">The content as it was built.</param>
    /// <param name="addresses">Where the folder will be served, ending without a slash; each a server of its own.</param>
    /// <param name="program">The folder of a program that players of older ones are offered, and its version.</param>
    /// <returns>The release's number, and how many files are new in it.</returns>
    /// <exception cref="InvalidDataException">The content's programs would take nothing that this key has signed.</exception>
    public (long Version, int Files) Publish(string package, string[] addresses, (string Folder, string Version)? program = null)
    {
        using FileStream? turn = Turn(folder);
        WholeFile.DeleteLeftovers(folder);
        signed.Clear();
        JObject config = JObject.Parse(File.ReadAllText(Path.Combine(package, Configuration)));
        string[] keys = ReleaseGuard.KeysIn(config);
        if (keys.Length > 0 && !keys.Contains(SignedRelease.NameOf(key)))
            throw new InvalidDataException($"\"release_keys\" in {Configuration} lacks the key that signs: {SignedRelease.NameOf(key)}");
        config.Remove("release_keys"); // programs know their own
        JObject? last = ReadLast();
        long before = Math.Max((long)(last?["version"] ?? config["version"] ?? 1), LastSigned()), version = before + 1;
        GameFiles.DeleteFolder(In($"resource/{version}"));
        string knownList = In($"resource/{before}/{List}"); // without it all files are new
        hashCheck? known = File.Exists(knownList) ? hashCheck.Parse(File.ReadAllText(knownList), "", "") : null;
        hashCheck list = hashCheck.Parse(File.ReadAllText(Path.Combine(package, List)), "", "")
            ?? throw new InvalidDataException($"{package}/{List} is no list of files");

        TakeOverSigned(before, [SignedRelease.NameOf(key), .. keys]);
        List<string> changed = [];
        foreach (string name in list.Names())
        {
            string[] entry = list.Entry(name)!;
            string built = Path.Combine(package, name);
            if (known?.Entry(name) is { } old && old.AsSpan(1).SequenceEqual(entry.AsSpan(1)))
            {
                list.Update(name, old);
                Sign($"resource/{old[0]}/{name}", built);
                continue;
            }
            list.Update(name, [$"{version}", .. entry[1..]]);
            Copy(built, $"resource/{version}/{name}");
            Sign($"resource/{version}/{name}", built);
            changed.Add(name);
        }
        list.isDirty = false;
        byte[] written = Encoding.UTF8.GetBytes(list.ToJson());
        signed[$"resource/{version}/{List}"] = FileSum.Of(written);
        Write($"resource/{version}/{List}", written);

        config["version"] = version;
        config["program_version"] = BuildSettings.ProgramVersion; // newer programs keep what they came with
        config["update_url"] = $"{addresses[0]}/{Configuration}";
        config["update_urls"] = new JArray(addresses.Select(static address => $"{address}/{Configuration}"));
        // Clients read "files2.txt" there, and keep it by its address: a folder that was begun anew has old numbers, but other sums.
        config["files_url"] = $"{addresses[0]}/resource/{version}/files.txt?{Crc32.HashToUInt32(written):x8}";
        config["resource_url"] = $"{addresses[0]}/resource/$file_ver/";
        config["patch_url"] = $"{addresses[0]}/patch/$version.json";
        config["notice_url"] = $"{addresses[0]}/news/news.json";
        config["server_info_url"] = $"{addresses[0]}/news/servers.json";
        foreach (string name in (string[])["downdload_url", "md5"])
            if (last?[name] is { } value) config[name] = value;
        if (program is var (newest, number)) PublishProgram(newest, number, config, addresses[0], (string?)last?["downdload_url"]);
        WritePatch(version, changed, list, config, addresses[0]);
        foreach ((string path, string built) in RiddleRelease.Publish(package, folder)) Sign(path, built);
        Write(config, version);
        return (version, changed.Count);
    }

    /// <summary>What earlier releases have for those who come from afar. Files that somebody changed in the folder stay unsigned.</summary>
    void TakeOverSigned(long before, string[] keys)
    {
        string path = In(SignedRelease.PathOf(before));
        if (!File.Exists(path)) return;
        try
        {
            foreach ((string name, FileSum sum) in SignedRelease.Read(File.ReadAllBytes(path), keys).Files)
                if (name.StartsWith("patch/") || name.StartsWith("program/") || name.EndsWith("/" + Configuration)) signed[name] = sum;
        }
        catch (InvalidDataException e) { Console.WriteLine($"Earlier patches and programs aren't signed anew: {path}: {e.Message}"); }
    }

    void Sign(string name, string built)
    {
        using FileStream file = File.OpenRead(built);
        signed[name] = FileSum.Of(file);
    }

    /// <summary>None when the folder is new, or its configuration was damaged.</summary>
    JObject? ReadLast()
    {
        try { return File.Exists(In(Configuration)) ? JObject.Parse(File.ReadAllText(In(Configuration))) : null; }
        catch (JsonException e)
        {
            Console.WriteLine($"{In(Configuration)} can't be read and is written anew: {e.Message}");
            return null;
        }
    }

    /// <summary>Its number; the configuration that names it may be missing.</summary>
    long LastSigned() => GameFiles.ListFolders(In("resource"))
        .Select(static path => long.TryParse(Path.GetFileName(path), out long number) ? number : 0)
        .Where(number => File.Exists(In(SignedRelease.PathOf(number)))).Append(0).Max();

    /// <summary>Until this is closed, whoever else wants to change the folder waits.</summary>
    public static FileStream? Turn(string folder)
    {
        string place = Path.Combine(folder, ".publishing");
        if (GameFiles.TryTurn(place, TimeSpan.Zero) is { } mine) return mine;
        Console.WriteLine($"Another publisher is at work in {folder}; this one waits.");
        return GameFiles.TryTurn(place, TimeSpan.FromHours(1));
    }

    /// <summary>The archive brings the release's configuration, too: by it the next start knows what is here.</summary>
    void WritePatch(long version, List<string> names, hashCheck list, JObject config, string address)
    {
        string path = In($"patch/{version}/all.zip");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.Delete(path);
        using (ZipArchive archive = ZipFile.Open(path, ZipArchiveMode.Create))
        {
            foreach (string name in names) archive.CreateEntryFromFile(In($"resource/{version}/{name}"), name);
            using Stream entry = archive.CreateEntry(AssetBundleManager.UPDATE_CONFIG).Open();
            entry.Write(Stored(config.ToString(), AssetBundleManager.UPDATE_CONFIG));
        }
        Sign($"patch/{version}/all.zip", path);
        JObject info = new()
        {
            ["list"] = new JObject(names.Select(name => new JProperty(name, new JArray(list.Entry(name)!)))),
            ["total_size"] = new FileInfo(path).Length,
            ["patch_list"] = new JArray($"{address}/patch/$version/all.zip"),
        };
        byte[] text = Encoding.UTF8.GetBytes(info.ToString());
        signed[$"patch/{version}.json"] = FileSum.Of(text);
        Write($"patch/{version}.json", text);
    }

    /// <summary>As the program keeps its configuration: encrypted under any other name than the usual.</summary>
    static byte[] Stored(string json, string name)
    {
        if (name == Configuration) return Encoding.UTF8.GetBytes(json);
        string vector = AlgorithmUtils.HashUtf8MD5(name)[8..24];
        return Aes.Encryptor(Encoding.Unicode.GetBytes(json), AssetBundleManager.UpdateConfigEncryptKey, vector);
    }

    /// <summary>Offers a newer program: its folder as one file, with a sum for each part in which it can be downloaded.</summary>
    /// <param name="offered">The address of the one that players are getting until this release takes its last's place.</param>
    void PublishProgram(string program, string version, JObject config, string address, string? offered)
    {
        string name = $"program/Ostra_{version}.apk";
        if (offered?.EndsWith("/" + name) == true) name = $"program/other/Ostra_{version}.apk";
        string path = In(name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.Delete(path);
        ZipFile.CreateFromDirectory(program, path);
        Sign(name, path);

        JObject sums = [];
        using (FileStream file = File.OpenRead(path))
        {
            byte[] part = new byte[PartSize];
            for (int i = 0, count; (count = file.ReadAtLeast(part, PartSize, false)) > 0; i++)
                sums[$"{Digits[i / Digits.Length]}{Digits[i % Digits.Length]}"] = AlgorithmUtils.HashMD5(part[..count]);
        }
        config["downdload_url"] = $"{address}/{name}";
        config["md5"] = sums;
    }

    /// <summary>
    /// The configuration once as it is, once scrambled, for programs that are built to ask for that; before it the list that signs it. A
    /// copy stays with the release: by it programs know what a patch has left.
    /// </summary>
    void Write(JObject config, long version)
    {
        byte[] text = Encoding.UTF8.GetBytes(config.ToString());
        string[] servers = [.. config["update_urls"]!.Select(static url => ((string)url!)[..^(Configuration.Length + 1)])];
        (string Name, byte[] Bytes)[] files =
        [
            (RiddleRelease.Addresses, Encoding.UTF8.GetBytes(RiddleRelease.AddressesOf(servers, (string?)config["downdload_url"]))),
            ($"resource/{version}/{Configuration}", text),
            ("update.data", AlgorithmUtils.XorEncrypt(text, BuildSettings.UpdateScramble)),
            (Configuration, text),
        ];
        foreach ((string name, byte[] bytes) in files) signed[name] = FileSum.Of(bytes);
        byte[] list = SignedRelease.Sign(version, signed, key);
        Write(SignedRelease.PathOf(version), list);
        Write(RiddleRelease.SignedList, list);
        foreach ((string name, byte[] bytes) in files) Write(name, bytes);
    }

    string In(string name) => Path.Combine(folder, name);

    void Copy(string from, string name)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(In(name))!);
        File.Copy(from, In(name), overwrite: true);
    }

    void Write(string name, byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(In(name))!);
        WholeFile.Write(In(name), bytes);
    }
}
