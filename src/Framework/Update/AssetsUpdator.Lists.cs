using System.Collections;
using System.Text;
using Ostra.Base;
using Ostra.Common;
using WebRequest = Engine.WebRequest;

// The lists of files: what the release has, what came with the program, what earlier runs saved. The bundle manager gets all three.
public partial class AssetsUpdator
{
    const string KeptList = "localfiles.txt";
    const float WholePackagePatience = 8; // a program that came with the release's files needn't wait for its list

    enum ListSource { None, Fetched, Kept, BuiltIn }

    public hashCheck? hashRemote, hashStreamingAssets, hashPersistent;

    public IEnumerator PrepareHashCheck(string? fileUrl)
    {
        hashRemote = hashStreamingAssets = hashPersistent = null;
        AssetsSync.Instance.m_BaseDownloadingPath = basePath;
        totalZip = unpackedZip = 0;
        ListSource source = ListSource.None;
        hashCheck? last = null;
        string? key = TextOf(ApkUpdateConfig!, "res_key");

        string builtIn = BaseLoader.GetStreamingAssetsPath() + "files.txt";
        using (WebRequest request = WebRequest.Get(builtIn))
        {
            yield return request.Send();
            if (request.Error != null) LogError($"Download fileUrl list {builtIn} failed!");
            else hashStreamingAssets = hashCheck.Parse(request.Text, key, "");
        }
        Log("Updator:hashStreamingAssets");

        bool whole = IsOn(local_config, "use_inner_files") && IsOn(local_config, "wholepackage");
        // Content that came with a newer program than the release was made for is newer, too.
        bool ahead = hashStreamingAssets != null && TextOf(UpdateConfig!, "program_version") is { } made
            && IsHigher(BuildSettings.ProgramVersion, made);
        if (ahead || whole && TextOf(local_config, "remote_filesVer") == TextOf(local_config, "GetStreamingAssetsPath_filesVer"))
        {
            hashRemote = hashStreamingAssets;
            source = ListSource.BuiltIn;
        }

        if (!ahead && !string.IsNullOrEmpty(fileUrl) && !s_IsReviewing)
        {
            if (Preferences.GetText(AssetBundleManager.KeptListKey) == fileUrl && ReadKeptList(fileUrl) is { } kept)
                (hashRemote, source) = (kept, ListSource.Kept);
            if (hashRemote == null)
            {
                yield return FetchList(fileUrl, key, whole ? WholePackagePatience : float.MaxValue);
                if (hashRemote != null) source = ListSource.Fetched;
            }
            if (source is ListSource.Kept or ListSource.Fetched)
                Preferences.SetText(AssetBundleManager.UsedListKey, $"{BuildSettings.ProgramVersion} {fileUrl}");
            else if (hashRemote == null && (last = ReadLastList()) != null) (hashRemote, source) = (last, ListSource.Kept);
            if (!string.IsNullOrEmpty(Config.HookResKey)) ApkUpdateConfig!["res_key"] = Config.HookResKey;
        }
        if (last == null) ReleaseGuard.Game.Keep();
        Log("Updator:hashRemote");

        hashPersistent = hashCheck.Parse(ReadLocalFile(basePath + "files.txt"), "", "");
        if (hashPersistent is not { list: not null }) hashPersistent = new() { list = [] };
        hashPersistent.isDirty = false;
        Log("Updator:hashPersistent");
        if (hashRemote == null && !s_IsReviewing)
        {
            hashRemote = hashStreamingAssets;
            TrackEvent("SkipRemoteHash", [], JsonModule.Indented);
        }
        AssetBundleManager.hashRemote = hashRemote;
        AssetBundleManager.hashStreamingAssets = hashStreamingAssets;
        AssetBundleManager.hashPersistent = hashPersistent;
        AssetBundleManager.InitHashCachingCheck();
        if (hashRemote != null && source != ListSource.Fetched)
            TrackEvent("update_file_finish", new() { ["finish_id"] = (int)source }, JsonModule.Indented);
    }

    hashCheck? ReadKeptList(string address) =>
        ReadLocalFile(basePath + KeptList) is { } text && ReleaseGuard.Game.Takes(address, Encoding.UTF8.GetBytes(text))
            && hashCheck.Parse(text, TextOf(ApkUpdateConfig!, "res_key"), TextOf(ApkUpdateConfig!, "ch_res_key")) is { list: not null } kept
            ? kept : null;

    /// <summary>
    /// Of the release that the player had until now, and goes on with while the newest one's list is late. What came with a program that he
    /// has got since is newer.
    /// </summary>
    hashCheck? ReadLastList()
    {
        string kept = Preferences.GetText(AssetBundleManager.KeptListKey); // none if it is to be asked for anew
        return Preferences.GetText(AssetBundleManager.UsedListKey).Split(' ') is [var program, var address]
            && program == BuildSettings.ProgramVersion && (kept == "" || kept == address) ? ReadKeptList(address) : null;
    }

    IEnumerator FetchList(string fileUrl, string? key, float giveUp)
    {
        TrackEvent("update_file_start", [], JsonModule.Indented);
        CurrStatus = Status.RequestingPatchInfo;
        hashCheck? taken = null;
        System.Threading.Tasks.Task? keeping = null;
        bool late = false;
        MirrorHttp asked = new() { timeout = FetchSeconds };
        asked.SetUrls("files", OnEachHost(fileUrl));
        asked.callback = _ => // perhaps when the game has begun without the list, which then is the next start's
        {
            foreach (CCallbackResponse? answer in asked.Cache.Values)
                if (answer != null && (taken = TakeList(answer, fileUrl, key)) != null)
                {
                    ReleaseGuard.Game.Keep(now: !late);
                    keeping = KeepList(answer.text, fileUrl);
                    return;
                }
            LogError("hashRemote parse error");
            asked.finish = false;
        };
        yield return WaitForAnswer(asked, ErrCode.ERequestPatchList, fileUrl, giveUp);
        (hashRemote, late) = (taken, true);
        while (keeping is { IsCompleted: false }) yield return null; // though the frames don't wait
    }

    static hashCheck? TakeList(CCallbackResponse answer, string fileUrl, string? key)
    {
        if (!ReleaseGuard.Game.Takes(fileUrl, answer.data) || hashCheck.Parse(answer.text, key, "") is not { list: not null } list)
            return null;
        TrackEvent("update_file_finish", new() { ["finish_id"] = (int)ListSource.Fetched, ["url"] = answer.url }, JsonModule.Indented);
        return list;
    }

    /// <summary>The address is noted when the disk has the list: it must never stand for another one.</summary>
    System.Threading.Tasks.Task KeepList(string text, string fileUrl) => SavedFile.InOrder(() =>
    {
        AssetsSync.SaveFile(basePath + KeptList, text);
        Preferences.SetText(AssetBundleManager.KeptListKey, fileUrl);
    }).ContinueWith(static saving =>
    {
        if (saving.Result is { } e) Engine.Log.Error($"{KeptList} can't be written: {e.Message}"); // the next start fetches it again
    });

    /// <summary>The same address on every host that has the configuration; hosts are told apart by their ports, too.</summary>
    static string[] OnEachHost(string url)
    {
        string[] configurations = TextsOf(UpdateConfig!, "update_urls") ?? [TextOf(UpdateConfig!, "update_url") ?? ""];
        string[] hosts = [.. configurations.Select(HostOf).Where(static host => host != "").Distinct()];
        string own = HostOf(url);
        return hosts.Length == 0 || own == "" ? [url] : Array.ConvertAll(hosts, host => url.Replace("//" + own, "//" + host));

        static string HostOf(string address) => Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) ? uri.Authority : "";
    }

    /// <summary>
    /// Gives up saved files that the program came with in the same version, and forgets entries whose file is gone. For scripts.
    /// </summary>
    public void CombineHashCheck(hashCheck? remote, hashCheck persistent, hashCheck? stream)
    {
        if (remote == null || stream == null) return;
        AssetsSync.Instance.m_BaseDownloadingPath = basePath;
        foreach (string name in remote.Names())
        {
            if (SafePath.Inside(basePath, name) is not { } path) continue; // names come from servers
            if (stream.CheckSame(name, remote.Entry(name)))
            {
                bool superfluous = persistent.CheckSame(name, stream.Entry(name));
                persistent.Update(name, stream.Entry(name));
                if (superfluous) GameFiles.Delete(path);
            }
            else if (persistent.Contains(name) && !GameFiles.Exists(path)) persistent.Remove(name);
        }
        AssetsSync.Instance.UpdateFileTxt(persistent, wait: false);
    }
}
