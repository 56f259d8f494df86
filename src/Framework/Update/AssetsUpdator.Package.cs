/*
 * Fetches a newer version of the program for the player to install. UpdateApk compares the version
 * in the address with the running one, starts a download routine, then polls three fields:
 * cachefullfileName ends the wait with a program, shouldInstallApk turned off ends it without one,
 * and again starts another round. Given a table of MD5 sums, DownloadParts fetches, joins and
 * tests the parts; otherwise DownloadApk fetches the file whole. Both report trouble through the
 * static failures counter, which decides when the player is offered a choice. The whole download
 * saves under basePath, so Load must have set that first.
 */
using System.Collections;
using System.Text.RegularExpressions;
using Ostra.Base;
using Ostra.Common;
using Zorvo.Desktop;
using WebRequest = Engine.WebRequest;

// A newer version of the program itself: downloaded in parts that are tested one by one, or whole, and shown to the player, who
// installs it. Nothing here ever runs it.
public partial class AssetsUpdator
{
    /// <summary>
    /// In seconds. PauseAfterReport paces the loop in DownloadParts, which has no limit of rounds
    /// and raises an error in each failed one.
    /// </summary>
    const float PollInterval = 0.1f, PauseAfterError = 2, PauseAfterMismatch = 1.6f, PauseAfterReport = 10;
    const int Install = 1, NoPackage = 2; // questions to the player
    const int MostFailures = 2; // one may be chance
    const string Unpack = "This file is a zip archive, whatever its name says. Unpack it into a new folder and start Ostra there."
        + "|这个文件其实是 zip 压缩包。请把它解压到新文件夹，再启动其中的 Ostra。";

    /// <summary>A new program waits to be installed: the road doesn't end by itself.</summary>
    public bool shouldInstallApk;
    /// <summary>
    /// Empty until a program has been downloaded and tested; any other value ends the wait in
    /// UpdateApk, even one set through SetCachedFullFileName.
    /// </summary>
    public string cachefullfileName = "";
    public int downloadTryTimes;
    SceneObject? mConfirmUI;

    static int failures; // of attempts to download a program, since the last that went well
    /// <summary>
    /// Set by RetryPackage; UpdateApk sees it at its next poll, stops the running download and
    /// starts another.
    /// </summary>
    bool again;

    /// <summary>
    /// Returns early, with shouldInstallApk off, when there is nothing to install. Otherwise it
    /// runs until a program is there or the player skips it. The path must end with a separator,
    /// because names are appended to it directly.
    /// </summary>
    public IEnumerator UpdateApk(Dictionary<string, object?> serverUpdateInfo, string basePersistentPath)
    {
        shouldInstallApk = false;
        string address = TextOf(serverUpdateInfo, "downdload_url") ?? "";
        // The lazy prefix leaves the version to the group: "ostra_1.2.10.apk" gives "1.2.10". The
        // group needs at least two characters, so "ostra_5.apk" doesn't match and counts as no
        // update.
        Match version = Regex.Match(address, @"[^/\\]+?(\d+[\d.]+)\.(apk|ipa)$");
        if (!version.Success || !IsHigher(version.Groups[1].Value, BuildSettings.ProgramVersion))
        {
            Log("Updator:downdload_url");
            yield break;
        }
        if (enableLuaApk) yield break;

        GameFiles.DeleteFolder(basePersistentPath + "dlls");
        StartDownloadApk?.Invoke(version.Groups[1].Value);
        address = address.Replace("$CHANNEL_ID", ChannelStr);
        shouldInstallApk = true;
        cachefullfileName = "";
        while (shouldInstallApk && cachefullfileName == "")
        {
            // Both are reset in each round, so a retry hides the question again until new failures
            // have gathered.
            again = false;
            failures = 0;
            Routine download = StartRoutine(serverUpdateInfo.GetValueOrDefault("md5") is Dictionary<string, object?> sums
                ? DownloadParts(address, basePersistentPath, sums)
                : DownloadApk(address, static (current, total) => OnDownload?.Invoke(current, total)));
            while (shouldInstallApk && cachefullfileName == "" && !again)
            {
                // The question also appears when the routine has ended without a program, for
                // example after a failed join; otherwise the player would wait with nothing going
                // on.
                ShowQuestion(NoPackage, failures >= MostFailures || !download.Running);
                yield return null;
            }
            // After a skip or a retry the routine may still be running, and a second one must not
            // write the same files beside it.
            download.Stop();
        }
        ShowQuestion(NoPackage, false);
    }

    // ---- in parts ----

    IEnumerator DownloadParts(string address, string folder, Dictionary<string, object?> table)
    {
        (string Suffix, string Sum)[] parts =
            [.. table.Select(static part => (part.Key, $"{part.Value}")).OrderBy(static part => part.Key, StringComparer.Ordinal)];
        // Stays empty for an address that doesn't end in .apk, which the next check turns into an
        // error.
        string name = Regex.Match(address, @"([^/\\]+\.apk)$").Value;
        // Ordinal order of the suffixes is the order of the parts in the file, and a part's index
        // gives its offset. Suffixes become the ends of file names and must have exactly two
        // characters, as the clean-up below looks for .apk and two more. \z is used because $
        // would let a trailing line break through.
        if (name == "" || parts.Length == 0 || parts.Any(static part => !Regex.IsMatch(part.Suffix, @"^[0-9A-Za-z]{2}\z")))
        {
            RaiseError(ErrCode.EDownloadPatch, $"{address} is not described well enough to be downloaded");
            yield break;
        }
        string whole = folder + name;
        bool there = HasSums(whole, parts);
        if (!there) DeletePackages(folder);
        for (int i = 0; i < parts.Length && !there; i++)
        {
            // A for loop has one variable for all its rounds, so Tell captures a copy that keeps
            // its value.
            int index = i;
            string part = whole + parts[i].Suffix;
            // Counts in sixths of a part. With 3 parts, index 1 and 50 of 100 done, it is (3 + 6)
            // * 100 / 18 = 50 percent. A total of 0 counts as nothing done.
            void Tell(int current, int total) => OnDownload?.Invoke(
                ((total == 0 ? 0 : current * 6 / total) + 6 * index) * 100 / (6 * parts.Length), 100);
            // A part left by an earlier round with the right sum is skipped. Otherwise this goes
            // on without limit, DownloadApk_md5 trying MaxTry times per round, until the part is
            // right or UpdateApk stops the routine.
            while (SumOf(part) != parts[i].Sum)
            {
                yield return DownloadApk_md5(address, Tell, whole, parts[i].Suffix, parts[i].Sum, i, i + 1 == parts.Length);
                if (SumOf(part) == parts[i].Sum) break;
                RaiseError(ErrCode.EDownloadPatch, $"part {i + 1} of {address} can't be had");
                yield return Wait.RealSeconds(PauseAfterReport);
            }
            Tell(100, 100);
            there = HasSums(whole, parts); // the player's other window may be at it, too: who is done clears the parts away
        }
        if (!there && !Join(whole, parts)) yield break;
        // Stays false unless the test answers, so a program without an answer is refused.
        bool right = false;
        yield return ReleaseGuard.Game.Test(address, () => GameFiles.Open(whole), answer => right = answer);
        if (!right)
        {
            GameFiles.Delete(whole);
            RaiseError(ErrCode.EDownloadPatch, $"{address} is another program");
            yield break;
        }
        // The parts go only now that the whole has passed. The pattern wants two characters after
        // .apk, so it spares the joined file itself.
        foreach (string file in GameFiles.List(folder))
            if (Regex.IsMatch(file, @"\.apk..$")) GameFiles.Delete(file);
        // UpdateApk leaves its loop and stops this routine once it sees the path. With no yield in
        // between, the question on the next line is still shown.
        cachefullfileName = whole;
        ShowGoToInstall(true);
    }

    /// <summary>
    /// Appends the parts in the order given. Keep is reached only after the last one, so an
    /// exception on the way skips it. File errors are reported and give false; other exceptions
    /// pass through.
    /// </summary>
    bool Join(string whole, (string Suffix, string Sum)[] parts)
    {
        try
        {
            using WholeFile joined = new(whole);
            byte[]? buffer = null;
            foreach ((string suffix, _) in parts) buffer = AppendFile(joined, whole + suffix, buffer);
            joined.Keep();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            RaiseError(ErrCode.EDownloadPatch, $"{whole} can't be written: {e.Message}");
            return false;
        }
    }

    /// <returns>The buffer for the next call.</returns>
    public static byte[] AppendFile(Stream streamWriter, string appendFilePath, byte[]? bytes)
    {
        using FileStream part = GameFiles.Open(appendFilePath);
        // The buffer is reused while it is long enough and may be longer than the part, so only
        // the first length bytes count. A part that ends early throws an EndOfStreamException,
        // which Join catches as an IOException.
        int length = (int)part.Length;
        if (bytes == null || bytes.Length < length) bytes = new byte[length];
        part.ReadExactly(bytes, 0, length);
        streamWriter.Write(bytes, 0, length);
        return bytes;
    }

    /// <summary>The joined program is here already, and whole.</summary>
    static bool HasSums(string whole, (string Suffix, string Sum)[] parts)
    {
        if (!GameFiles.Exists(whole)) return false;
        using FileStream file = GameFiles.Open(whole);
        // Rounds up to whole parts: a file of 2 * _6M + 1 bytes makes 3. This saves the hashing
        // when the count can't fit.
        if ((file.Length + _6M - 1) / _6M != parts.Length) return false;
        byte[] slice = new byte[_6M];
        // Each call reads the next slice from the same stream, so the parts must be in file order.
        // The last slice may be short, and the range copies just the bytes that were read, without
        // leftovers from the slice before.
        return Array.TrueForAll(parts, part => AlgorithmUtils.HashMD5(slice[..file.ReadAtLeast(slice, _6M, false)]) == part.Sum);
    }

    static string SumOf(string path) => GameFiles.Exists(path) ? AlgorithmUtils.HashMD5(GameFiles.Read(path)) : "";

    /// <summary>One part, tried some times. Afterwards its file is there, and right, or there is none.</summary>
    public static IEnumerator DownloadApk_md5(string url, UpdateProgress? downloadProgress, string saveName, string suffix,
        string md5Value, int partIndex, bool isTail)
    {
        // Widened before the multiplication, since the offset of a late part could overflow an
        // int.
        long start = (long)partIndex * _6M;
        for (int attempt = 0; attempt < MaxTry; attempt++)
        {
            // New for each attempt, so the bytes of a broken one don't mix with the next.
            MemoryStream part = new();
            using WebRequest request = WebRequest.Get(url);
            // Both ends of a range are inclusive, hence the - 1. The tail has no end, as its
            // length isn't known here.
            request.SetHeader("Range", isTail ? $"bytes={start}-" : $"bytes={start}-{start + _6M - 1}");
            request.MostBytes = _6M;
            request.Target = () => part; // so a server that falls silent is given up
            request.Send();
            yield return Poll(request, downloadProgress);
            // Counted before the outcome is known, so errors, wrong sums and failed saves all add
            // to it. Success resets it without a yield in between, so UpdateApk doesn't see the
            // passing count.
            failures++;
            if (request.Error != null)
            {
                LogError(url + request.Error);
                yield return Wait.RealSeconds(PauseAfterError);
                continue;
            }
            byte[] data = part.ToArray();
            string sum = AlgorithmUtils.HashMD5(data);
            if (sum == md5Value && Save(saveName + suffix, data))
            {
                failures = 0;
                yield break;
            }
            Log($"{sum} != {md5Value}");
            yield return Wait.RealSeconds(PauseAfterMismatch);
        }
    }

    static bool Save(string path, byte[] data)
    {
        try
        {
            AssetsSync.SaveFile(path, data);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogError($"{path} can't be written: {e.Message}");
            return false;
        }
    }

    /// <summary>
    /// Ends when the request is done, whether well or not; callers have to look at Error
    /// afterwards. Progress is a fraction and is passed on as percent.
    /// </summary>
    static IEnumerator Poll(WebRequest request, UpdateProgress? progress)
    {
        while (!request.Done)
        {
            if (request.Progress > 0) progress?.Invoke((int)(request.Progress * 100), 100);
            yield return Wait.RealSeconds(PollInterval);
        }
    }

    // ---- whole ----

    public IEnumerator DownloadApk(string url, UpdateProgress? downloadProgress)
    {
        // Without an .apk name the loop is skipped and the error raised at once.
        string name = Regex.Match(url, @"([^/\\]+\.apk)$").Value;
        string path = basePath + name;
        for (downloadTryTimes = 0; name != "" && downloadTryTimes < MaxTry; downloadTryTimes++)
        {
            yield return DownloadApk(url, downloadProgress, path);
            // The file's existence tells success, because each attempt first deletes the packages
            // in the folder.
            if (!GameFiles.Exists(path)) continue;
            cachefullfileName = path;
            ShowGoToInstall(true);
            yield break;
        }
        RaiseError(ErrCode.EDownloadPatch, $"{url} can't be downloaded");
    }

    /// <summary>One attempt. Afterwards the file is there, or there is none.</summary>
    public static IEnumerator DownloadApk(string url, UpdateProgress? downloadProgress, string saveName)
    {
        DeletePackages(Path.GetDirectoryName(saveName)!);
        // The guard judges the content through the download's Test, which is left null when the
        // guard is off.
        ReleaseGuard guard = ReleaseGuard.Game;
        using FileDownload download = new(url, saveName) { Test = guard.IsOn ? content => guard.Takes(url, content) : null };
        download.Send();
        while (!download.Done)
        {
            if (download.Progress > 0) downloadProgress?.Invoke((int)(download.Progress * 100), 100);
            yield return Wait.RealSeconds(PollInterval);
        }
        if (download.Error == null)
        {
            Log("Save Apk: " + saveName);
            failures = 0;
            yield break;
        }
        failures++;
        LogError($"{url}: {download.Error}");
        yield return Wait.RealSeconds(DOWNLOAD_RETRY_INTERVAL);
    }

    static void DeletePackages(string folder)
    {
        foreach (string file in GameFiles.List(folder, "*.apk"))
        {
            Log("delete exist apk " + file);
            GameFiles.Delete(file);
        }
    }

    // ---- for scripts: the callback gets 0 or, after a failure, 1, and the part's number ----

    public static IEnumerator DownloadApk_ByTask(string url, UpdateProgress? downloadProgress, Action<int, int>? completeCallback,
        string saveName)
    {
        yield return DownloadApk(url, downloadProgress, saveName);
        // A routine can't return a value, so the result is read from whether the file exists.
        completeCallback?.Invoke(GameFiles.Exists(saveName) ? 0 : 1, 0);
    }

    public static IEnumerator DownloadApk_Md5ByTask(string url, UpdateProgress? downloadProgress, Action<int, int>? completeCallback,
        string saveName, string suffix, string md5Value, int partIndex, bool isTail)
    {
        yield return DownloadApk_md5(url, downloadProgress, saveName, suffix, md5Value, partIndex, isTail);
        completeCallback?.Invoke(GameFiles.Exists(saveName + suffix) ? 0 : 1, partIndex);
    }

    /// <summary>
    /// Returns at once; the outcome comes only through the callback.
    /// </summary>
    public static void DownloadApk_Async(Component runner, string url, UpdateProgress? downloadProgress,
        Action<int, int>? completeCallback, string saveName) =>
        runner.StartRoutine(DownloadApk_ByTask(url, downloadProgress, completeCallback, saveName));

    public static void DownloadApk_Md5_Async(Component runner, string url, UpdateProgress? downloadProgress,
        Action<int, int>? completeCallback, string saveName, string suffix, string md5Value, int partIndex, bool isTail) =>
        runner.StartRoutine(
            DownloadApk_Md5ByTask(url, downloadProgress, completeCallback, saveName, suffix, md5Value, partIndex, isTail));

    // ---- the player's answer ----

    public void SetCachedFullFileName(string fullFileName) => cachefullfileName = fullFileName;

    public void ShowGoToInstall(bool show) => ShowQuestion(Install, show);

    /// <param name="place">Among the start-up screen's questions, which may lack it.</param>
    void ShowQuestion(int place, bool show)
    {
        if (mConfirmUI == null) mConfirmUI = SceneObject.Find("ConfirmRoot");
        // The place is a child's index, so showing NoPackage (2) needs at least three children. A
        // missing one is passed over silently.
        if (mConfirmUI != null && mConfirmUI.Transform.ChildCount > place) mConfirmUI.Transform.Child(place).SceneObject.Active = show;
    }

    /// <summary>Shows where the new program lies, until the player has read it.</summary>
    public static bool InstallApk(string? apkPath)
    {
        Log("install apk:" + apkPath);
        // False means there was no path to show; true means the question was put, not that
        // anything was installed.
        if (string.IsNullOrEmpty(apkPath)) return false;
        Question.Ask("The new version|新版本", $"{apkPath}\n\n{Question.Say(Unpack)}", (Question.Close, static () => { }));
        return true;
    }

    public void CallInstall()
    {
        Log("CallInstall");
        InstallApk(cachefullfileName);
    }

    /// <summary>On with the program that runs.</summary>
    public void SkipUpdateJumpAppStore()
    {
        // A second call finds the flag off and returns, so OnUpdateCompleted isn't started twice.
        // With a program already there UpdateApk has left its loop, and the start must be
        // continued from here.
        if (!shouldInstallApk) return;
        shouldInstallApk = false;
        if (cachefullfileName == "") return; // the download ends, and the start goes on behind it
        ShowGoToInstall(false);
        StartRoutine(OnUpdateCompleted());
    }

    /// <summary>Begins the download anew, with the parts that have come.</summary>
    public void RetryPackage() => again = true;

    public void ForceUpdateJumpAppStore() => Log("Force update android");
}
