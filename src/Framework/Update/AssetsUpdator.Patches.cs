/*
 * Brings saved content up to date from archives, one or more per version. HandlePatchsFromServer
 * reads the versions' lists from newest to oldest, keeps those that add files, then downloads
 * their archives from oldest to newest and queues them. A background thread in
 * StartUnpackToPersistent unpacks them and records their files. The routine and the thread meet in
 * the locked queue and in the volatile counter and fault, and the routine waits for each version
 * to be unpacked before it begins the next. At the end it asks for a reboot.
 */
using System.Collections;
using System.Text.RegularExpressions;
using Ostra.Base;
using WebRequest = Engine.WebRequest;

/// <summary>An archive on its way to the thread that unpacks it.</summary>
public class ZipData
{
    public byte[] Data = [];
    /// <summary>
    /// Runs on the unpacking thread, after the archive has been extracted without a fault.
    /// </summary>
    public Action? callBack;
}

// Content in archives by version, for releases that need a restart. Scripts begin it; the start-up's own road doesn't.
public partial class AssetsUpdator
{
    const int MostOfPatch = 1 << 30; // bytes: a whole release may come in one

    public Thread? m_ThreadUnpack;
    public readonly Queue<ZipData> m_QueueToUnpack = []; // also the lock that guards it
    /// <summary>
    /// Archives queued so far. It isn't reset between runs, and neither is unpackedZip, so the two
    /// stay comparable.
    /// </summary>
    public int totalZip;
    /// <summary>
    /// Volatile shows the waiting routine the new value but doesn't make ++ atomic, so only one
    /// thread may count.
    /// </summary>
    public volatile int unpackedZip;
    volatile string? unpackFault;
    volatile bool unpackingEnds;

    /// <summary>Brings the saved content from one version to another, leaving out versions that later ones replace.</summary>
    public IEnumerator HandlePatchsFromServer(string patchUrl, long minVersion, long maxVersion)
    {
        IsUpdateDll?.Invoke(true);
        unpackFault = null;
        SortedDictionary<long, (Dictionary<string, object?> Info, string Text)> kept = [];
        HashSet<string> files = [];
        // The lower end is left out: from 3 to 6 it asks for 6, 5 and 4.
        for (long version = maxVersion; version > minVersion; version--)
        {
            string address = GetUrlByPlatform(patchUrl, version);
            using WWW request = WWWFromServer(address);
            CurrStatus = Status.RequestingPatchInfo;
            yield return request;
            if (request.error != null) RaiseError(ErrCode.ERequestPatchList, address + request.error);
            else if (!ReleaseGuard.Game.Takes(address, request.bytes)) RaiseError(ErrCode.ERequestPatchList, address + " isn't signed");
            else if (ReadTable(request.text) is { } info && info.GetValueOrDefault("list") is Dictionary<string, object?> list)
            {
                // A version is kept if it names a file that no later one has. If 6 lists a and b,
                // 5 lists a, and 4 lists a and c, then 6 and 4 stay. The first readable list is
                // kept even when empty. The sorted dictionary later yields 4 before 6, so newer
                // files overwrite older ones.
                int before = files.Count;
                files.UnionWith(list.Keys);
                if (files.Count > before || kept.Count == 0) kept[version] = (info, request.text);
            }
        }
        if (kept.Count == 0)
        {
            yield return OnUpdateCompleted(); // there is nothing to restart for
            yield break;
        }

        m_ThreadUnpack ??= Background.Start("Patches", () => StartUnpackToPersistent(basePath));
        int size = 0;
        foreach ((long version, (Dictionary<string, object?> info, string text)) in kept)
        {
            // Zero, also used in place of a negative size, means unknown; progress is then told in
            // percent instead of bytes.
            size = (int)Math.Max(0, NumberOf(info, "total_size"));
            hashCheck? list = hashCheck.Parse(text, "", "");
            foreach (string archive in TextsOf(info, "patch_list") ?? [])
            {
                byte[]? data = null;
                yield return DownloadPatch(archive, version, size, bytes => data = bytes);
                if (data == null) yield break; // told already
                totalZip++;
                UnpackResToPersistentDataPath(data, () => Record(list));
            }
            while (unpackedZip < totalZip) yield return null;
            // The wait above has let every archive of this version finish. A fault ends the run
            // here, before a later version is laid over incomplete content.
            if (unpackFault == null) continue;
            RaiseError(ErrCode.EDownloadPatch, unpackFault);
            yield break;
        }
        OnProgress?.Invoke(size > 0 ? size : 100, size > 0 ? size : 100);
        CurrStatus = Status.WaitingForExtraction;
        Log("Updator:PatchZipFinish");
        GameActivity.Current.toastMessage(I18NManager.GetText("reboot_app"));
        GameActivity.Current.reboot();
        yield return OnUpdateCompleted();
    }

    /// <summary>
    /// Calls done once, with data the guard has accepted, or raises an error and doesn't call it;
    /// the caller tells the two apart by its data still being null.
    /// </summary>
    IEnumerator DownloadPatch(string archive, long version, int size, Action<byte[]> done)
    {
        // An archive ending in "12/base.zip" is announced as "12/base".
        if (Regex.Match(archive, @"(\d+/[^/]*)\.zip$") is { Success: true } name) StartDownloadApk?.Invoke(name.Groups[1].Value);
        CurrStatus = Status.DownloadingPatch;
        string address = GetUrlByPlatform(archive, version);
        // The first attempt comes on top of the retries: a value of 3 would allow 4 attempts.
        for (int left = DOWNLOAD_RETRY_TIMES; ; left--)
        {
            OnProgress?.Invoke(0, size > 0 ? size : 100);
            using WebRequest request = UWRFromServerPure(address, 0);
            request.MostBytes = MostOfPatch;
            request.Send();
            yield return Poll(request, (percent, _) =>
            {
                if (size > 0) OnProgress?.Invoke((int)request.DownloadedBytes, size);
                else OnProgress?.Invoke(percent, 100);
            });
            // Set anew for each attempt. A refused archive is retried just like a failed request.
            bool right = false;
            if (request.Error == null)
                yield return ReleaseGuard.Game.Test(address, () => new MemoryStream(request.Data), answer => right = answer);
            if (right)
            {
                done(request.Data);
                yield break;
            }
            if (left == 0) break;
            LogErrorFormat("Retry downloading patch from [{0}]", address);
            yield return Wait.RealSeconds(DOWNLOAD_RETRY_INTERVAL);
        }
        RaiseError(ErrCode.EDownloadPatch, $"Retry download path from [{address}] failed");
    }

    /// <summary>On the unpacking thread: lists have locks of their own.</summary>
    void Record(hashCheck? list)
    {
        // Called after extraction, so an archive that fails leaves the records as they were. A
        // missing list or missing records make this do nothing.
        foreach (string name in list?.Names() ?? []) hashPersistent?.Update(name, list!.Entry(name));
    }

    /// <summary>
    /// Queues the array itself, not a copy, so the caller must not change it afterwards. Unpacking
    /// needs the thread of StartUnpackToPersistent to be running.
    /// </summary>
    public void UnpackResToPersistentDataPath(byte[] data, Action? callBack)
    {
        lock (m_QueueToUnpack)
        {
            m_QueueToUnpack.Enqueue(new() { Data = data, callBack = callBack });
            Monitor.Pulse(m_QueueToUnpack);
        }
    }

    /// <summary>The thread that unpacks into the folder given, until the start-up is over.</summary>
    public void StartUnpackToPersistent(object? param)
    {
        // The parameter must be the target folder as a string. Any exception, also one from a
        // callback, becomes a fault text; unhandled, it would end the thread and the process with
        // it.
        while (Next() is { } archive)
        {
            try
            {
                Unpacker.Extract(new MemoryStream(archive.Data), (string)param!);
                archive.callBack?.Invoke();
            }
            catch (Exception e)
            {
                unpackFault = $"an archive can't be unpacked: {e.Message}";
            }
            // The fault is written before the count, and both are volatile, so a routine that sees
            // the full count also sees the fault.
            unpackedZip++; // also after a fault, or the next try would wait for this one
        }

        ZipData? Next()
        {
            lock (m_QueueToUnpack)
            {
                while (m_QueueToUnpack.Count == 0 && !unpackingEnds) Monitor.Wait(m_QueueToUnpack);
                // The end goes before waiting archives: those still queued are left there.
                return unpackingEnds ? null : m_QueueToUnpack.Dequeue();
            }
        }
    }

    void StopUnpacking()
    {
        lock (m_QueueToUnpack)
        {
            // Set under the lock, so the thread can't miss the pulse between checking the flag and
            // starting to wait. An archive already in work is still finished.
            unpackingEnds = true;
            Monitor.PulseAll(m_QueueToUnpack);
        }
        m_ThreadUnpack = null;
    }
}
