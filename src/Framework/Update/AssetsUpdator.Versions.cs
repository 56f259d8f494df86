/*
 * Settles which content version applies and where its file list comes from. Load merges the
 * built-in configurations, lets the publisher change them, compares the result with the
 * configuration saved by an earlier run and then asks the servers through FetchVersion. Without
 * any update address it stops before that and uses its own configuration in place of the servers'.
 * An answer is tested by TestSignature when the release guard is on, and Accept stores the first
 * readable one in UpdateConfig. The order matters, since each source overwrites the one before and
 * Accept needs ApkUpdateConfig.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Ostra.Base;
using Ostra.Common;
using Zorvo;
using WebRequest = Engine.WebRequest;

// Which content there is: by the program's own files, by the publisher, by what an earlier run saved, by the servers.
public partial class AssetsUpdator
{
    const int FetchSeconds = 20, ParameterTries = 3;

    /// <summary>The program's own configuration, with the publisher's changes.</summary>
    public Dictionary<string, object?> assetsUpdateInfo = [];
    /// <summary>
    /// Starts as the built-in version and is raised to the saved one when that is higher.
    /// </summary>
    public long assetsVersion;

    /// <summary>Ends with a configuration, or after an error with none.</summary>
    public IEnumerator Load()
    {
        basePath = BaseLoader.GetBasePersistentUrl().Replace("file://", "");
        GameFiles.ClaimFolder(basePath);
        Log("Updator:StartCheckLoad");
        // Emptied first, so a repeated Load doesn't inherit keys from the last one.
        assetsUpdateInfo = [];
        if (GameFiles.Exists(BaseLoader.GetStreamingAssetsPath() + PACKAGE_JSON)) // few programs have one
            yield return ReadBuiltIn(PACKAGE_JSON, isGarblePackageJson);
        string? error = null;
        CurrStatus = Status.LoadingLocalVersionInfo;
        // Read after the package's file, so its keys win where both have them. Only this file is
        // required: it alone passes a callback for failures.
        yield return ReadBuiltIn(AssetBundleManager.UPDATE_CONFIG, isGarbleUpdateJson, fault => error = fault);
        if (error != null)
        {
            RaiseError(ErrCode.ELoadStreamAssetsVersion, error);
            yield break;
        }
        yield return AskPublisher();

        // The same table, not a copy. It has to be set before FetchVersion, because Accept reads
        // res_key from it.
        ApkUpdateConfig = assetsUpdateInfo;
        Config.AddConfigs(ApkUpdateConfig);
        // An address containing "/resource/152/files" gives 152; a missing or different one gives
        // -1.
        local_config["GetStreamingAssetsPath_filesVer"] = GetFileVer(TextOf(assetsUpdateInfo, "files_url"));
        local_config["wholepackage"] = TextOf(assetsUpdateInfo, "wholepackage") ?? "false";
        Log("Updator:streaming_update_json");

        string? address = TextOf(assetsUpdateInfo, "update_url");
        string[]? addresses = TextsOf(assetsUpdateInfo, "update_urls");
        assetsVersion = NumberOf(assetsUpdateInfo, "version");
        // Neither update_url nor update_urls means there is no server to ask.
        AssetBundleManager.s_IsLocalReviewing = address == null && addresses == null;
        if (AssetBundleManager.s_IsLocalReviewing) // the content that came with the program is all there is
        {
            AssetBundleManager.serverUpdateJson = Json.Write(assetsUpdateInfo, JsonModule.Compact);
            UpdateConfig = assetsUpdateInfo;
            yield break;
        }

        // Strictly higher: with 7 built in, a saved 9 wins, while a saved 7 or 5 is ignored, as
        // after the player has installed a newer program. The saved address matters only without
        // update_urls, which take precedence below.
        if (ReadLocalUpdateInfo(basePath) is { } saved && NumberOf(saved, "version") > assetsVersion)
        {
            address = TextOf(saved, "update_url") ?? address;
            assetsVersion = NumberOf(saved, "version");
        }
        Log("Updator:basePersistentPath_update_json");
        yield return FetchVersion(addresses ?? [GetUrlByPlatform(address ?? "", 0)]);
    }

    /// <summary>
    /// Merges one built-in file into assetsUpdateInfo. A failed request or an unreadable file goes
    /// to the callback; without one the routine just ends and the table stays as it was.
    /// </summary>
    IEnumerator ReadBuiltIn(string file, bool garbled, Action<string>? failed = null)
    {
        using WebRequest request = WebRequest.Get(BaseLoader.GetStreamingAssetsPath() + file);
        yield return request.Send();
        if (request.Error != null)
        {
            Log($"Load:{request.Url},error:{request.Error}");
            failed?.Invoke(request.Error);
        }
        else if (ReadTable(garbled ? Decryptor(request.Data, file) : request.Text) is { } table) Overwrite(assetsUpdateInfo, table);
        else failed?.Invoke(file + " is no configuration");
    }

    /// <summary>
    /// Replaces whole values at the top level, so a nested table is exchanged and not merged. The
    /// keys in but keep their old values.
    /// </summary>
    static void Overwrite(Dictionary<string, object?> table, Dictionary<string, object?> by, params string[] but)
    {
        foreach ((string key, object? value) in by)
            if (!but.Contains(key)) table[key] = value;
    }

    // ---- the publisher ----

    IEnumerator AskPublisher()
    {
        // Asks at most ParameterTries times, 0.1 seconds apart, until TakeParameters returns true.
        // Load goes on either way, so the publisher's changes are optional.
        bool done = false;
        for (int tries = 0; !done && tries < ParameterTries; tries++)
        {
            ZorvoSDK.Instance.GetExtParams(text => done = TakeParameters(text));
            if (!done) yield return Wait.RealSeconds(0.1f);
        }
    }

    /// <summary>True when there is nothing more to ask for.</summary>
    bool TakeParameters(string? text)
    {
        Log("ExtParams:" + text);
        if (string.IsNullOrEmpty(text)) return false;
        // A plain refusal is final: asking again would bring nothing.
        if (text == "not support")
        {
            ExtParams = [];
            return true;
        }
        OnUpdateDriverNodeUrl?.Invoke(text);
        if (ReadTable(text) is not { } parameters) return false;

        // Entries from an earlier try stay unless this answer has the same keys.
        ExtParams ??= [];
        foreach (string key in parameters.Keys) ExtParams[key] = TextOf(parameters, key) ?? "";
        ExtParams["jsonStr"] = text;
        bool done = false;
        foreach (object? item in parameters.GetValueOrDefault("extConfig") as List<object?> ?? [])
        {
            if (item is not Dictionary<string, object?> entry || TextOf(entry, "Key") is not { } key) continue;
            ExtParams[key] = entry.GetValueOrDefault("Value");
            // Only an "update" entry with at least one change counts as done. Other entries are
            // just stored, so an answer without it makes AskPublisher ask again.
            if (key != "update" || ReadTable(TextOf(entry, "Value")) is not { Count: > 0 } changes) continue;
            // Keys the program reserves for itself: with "version,files_url" the publisher can't
            // change these two. The names aren't trimmed, so a space after the comma would make a
            // key miss.
            string own = IsOn(assetsUpdateInfo, "use_specific_updatejson") ? TextOf(assetsUpdateInfo, "specific_updatejson") ?? "" : "";
            Overwrite(assetsUpdateInfo, changes, own.Split(',', StringSplitOptions.RemoveEmptyEntries));
            done = true;
        }
        return done;
    }

    // ---- the servers ----

    IEnumerator FetchVersion(string[] addresses)
    {
        TrackEvent("update_config_start", [], JsonModule.Indented);
        // Scrambled builds ask for .data files instead. ConvertAll makes a new array and leaves
        // the caller's alone.
        if (Scrambled) addresses = Array.ConvertAll(addresses, static address => address.Replace(".json", ".data"));
        CurrStatus = Status.RequestingRemoteVersionInfo;
        MirrorHttp asked = new() { timeout = FetchSeconds, test = ReleaseGuard.Game.IsOn ? TestSignature : null };
        asked.SetUrls("update.json", addresses);
        asked.callback = _ =>
        {
            // The first answer that Accept can read is taken and the rest are ignored. If there is
            // none, the request is marked as unfinished.
            foreach (CCallbackResponse? answer in asked.Cache.Values)
                if (answer != null && Accept(answer)) return;
            asked.finish = false;
        };
        yield return WaitForAnswer(asked, ErrCode.ERequestRemoteAssetVersion, string.Join(", ", addresses));
    }

    /// <summary>The answer may belong to a release whose list isn't known yet.</summary>
    static IEnumerator TestSignature(CCallbackResponse answer, Action<bool> done)
    {
        // When the guard doesn't have this answer yet, the version inside tells which list it must
        // learn first; only then can Takes judge it. An unreadable answer skips the learning and
        // is judged at once.
        if (!ReleaseGuard.Game.Has(answer.url, answer.data) && ReadTable(TextOf(answer)) is { } config)
            yield return ReleaseGuard.Game.Learn(AssetBundleManager.ListAddress(answer.url, NumberOf(config, "version")));
        done(ReleaseGuard.Game.Takes(answer.url, answer.data));
    }

    static string TextOf(CCallbackResponse answer) => Scrambled ? Descramble(answer.data ?? []) : answer.text;

    /// <summary>
    /// False means the text is no configuration, and nothing has been changed, so the caller can
    /// try the next answer.
    /// </summary>
    bool Accept(CCallbackResponse answer)
    {
        string text = TextOf(answer);
        if (ReadTable(text) is not { } config) return false;
        ReleaseGuard.Game.Choose(answer.url, answer.data);
        // Rewritten only in the parsed table. The text stored in serverUpdateJson below keeps the
        // addresses as the server sent them.
        foreach (string key in (string[])["files_url", "review_files_url"])
            if (TextOf(config, key) is { } url) config[key] = url.Replace("files.txt", "files2.txt");
        UpdateConfig = config;
        AssetBundleManager.serverUpdateJson = text;
        TrackEvent("update_config_finish", new()
        {
            ["url"] = answer.url,
            ["res_key"] = ApkUpdateConfig!.GetValueOrDefault("res_key"),
            ["last_role_id"] = Preferences.GetFloat("last_role_id", -1),
        }, JsonModule.Indented);
        local_config["remote_filesVer"] = GetFileVer(TextOf(config, "files_url"));
        local_config["use_inner_files"] = TextOf(config, "use_inner_files") ?? "false";
        return true;
    }

    /// <summary>
    /// Used for the server list as well as the update configuration, so both must be scrambled with
    /// the same key.
    /// </summary>
    static string Descramble(byte[] data) => Encoding.UTF8.GetString(AlgorithmUtils.XorEncrypt(data, BuildSettings.UpdateScramble));

    // ---- texts and files ----

    /// <summary>The release that an address of a file list belongs to; -1 when it tells none.</summary>
    public static int GetFileVer(string? files_url) =>
        Regex.Match(files_url ?? "", @"/resource/(\d+)/files") is { Success: true } found
            && int.TryParse(found.Groups[1].ValueSpan, CultureInfo.InvariantCulture, out int version) ? version : -1;

    /// <summary>
    /// With version 12, "$version/list.json" becomes "12/list.json". An address without
    /// placeholders comes back unchanged.
    /// </summary>
    public static string GetUrlByPlatform(string url, long version) =>
        url.Replace("$platform", BaseLoader.GetPlatformFolderForAssetBundles()).Replace("$version", $"{version}");

    /// <inheritdoc cref="AssetBundleManager.ReadSavedConfig"/>
    public Dictionary<string, object?>? ReadLocalUpdateInfo(string basePersistentPath) =>
        ReadTable(AssetBundleManager.ReadSavedConfig(basePersistentPath));

    /// <summary>
    /// Gives null for a missing file, so callers needn't check for it first.
    /// </summary>
    public string? ReadLocalFile(string path) => GameFiles.Exists(path) ? AssetBundleManager.ReadLocalFile(path) : null;

    /// <summary>The name under which this build stores a file.</summary>
    public static string IsGarble(string fileName) => AssetBundleManager.StoredName(fileName);

    public static string Decryptor(byte[] bytes, string fileName) => AssetBundleManager.DecryptConfig(bytes, fileName);
}
