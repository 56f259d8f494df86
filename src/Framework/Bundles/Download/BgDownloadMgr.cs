using Ostra.Common;

namespace Ostra.Base;

/// <summary>
/// Fetches the bundles that the remote list names into the download cache, going on where an earlier run stopped, and tests
/// size and checksum before anybody may use a file. Ask <see cref="GetTask"/>, then <see cref="RequestObj"/>, then start the
/// record. Workers write and test; downloads begin and end on the main thread, where all handlers are called. It never
/// retries by itself.
/// </summary>
public partial class BgDownloadMgr : DownloadHandler
{
    internal const int CrcError = -11, DiskError = -12;
    const int Cancelled = -121;
    const int BufferSize = 65536;

    public delegate void DownloadFinishEventHandler(string abName);
    public delegate void DownloadErrorEventHandler(string abName, string url, int errcode, string errorDes);
    public delegate void DownloadCancleEventHandler(string abName);
    public delegate void DownloadProgressEventHandler(int curNum, int totalNum);

    public static BgDownloadMgr? instance;

    /// <summary>Fetch over plain http what the lists address by https.</summary>
    public static bool useHttp;

    public static DownloadProgressEventHandler? OnDownloadProgressChanged; // never raised
    public static DownloadErrorEventHandler? OnDownloadTaskError;
    public static DownloadFinishEventHandler? OnDownloadTaskFinish;
    public static DownloadCancleEventHandler? OnDownloadTaskCancle;

    public SafeDictionary<uint, DownloadData> taskList = new(100);
    public SafeDictionary<string, bool> downloadList = new(100); // true: asked for and not failed
    public SafeDictionary<string, uint> taskIDList = new(100);
    public int totalNum;
    public List<byte[]> bsCaches = [];

    /// <summary>The download whose failure is being told had gone on with a part from before, which may be to blame.</summary>
    internal bool FailedResumed { get; private set; }

    public static BgDownloadMgr Instance => instance ??= new();

    public void Start()
    {
        while (bsCaches.Count < 10) bsCaches.Add(new byte[BufferSize]);
        BgDownloadFileMgr.InitCachingFileMgr();
    }

    /// <summary>The id of the bundle's download in progress; 0 when there is none.</summary>
    public uint GetTask(string abName) => taskIDList.TryGetValue(abName, out uint id) ? id : 0;

    /// <summary>
    /// Prepares a download that its caller starts. None, after a call of the cancel handlers, when nothing can be fetched.
    /// </summary>
    public DownloadData? RequestObj(string assetbundleName, bool forceRemote)
    {
        if (AssetBundleManager.hashRemote is null) return null;
        if (Prepare(assetbundleName, forceRemote) is { } download) return download;
        OnDownloadTaskCancle?.Invoke(assetbundleName);
        return null;
    }

    public void Request(string assetbundleName)
    {
        if (!string.IsNullOrEmpty(assetbundleName) && GetTask(assetbundleName) is var id and not 0)
            ScriptLog.Info($"Double Request Download ttid:{id}, {assetbundleName}");
        else RequestObj(assetbundleName, forceRemote: false)?.Start();
    }

    /// <summary>The part of the file that has arrived stays; a transfer that runs goes on into nothing.</summary>
    public void CancleTask(string abName)
    {
        if (!taskIDList.TryGetValue(abName, out uint id) || !taskList.TryGetValue(id, out DownloadData? download)) return;
        DownloadMgr.Instance.CancelRequest(id);
        DownloadMgr.Instance.RemoveTask(id);
        End(download, failed: true);
        FailedResumed = false;
        OnDownloadTaskError?.Invoke(abName, download.Url, Cancelled, "检测超时，主动取消任务");
    }

    /// <summary>Drops every download; the files stay as they are.</summary>
    public void Dispose()
    {
        taskList.IterExe((id, download) =>
        {
            DownloadMgr.Instance.CancelRequest(id);
            DownloadMgr.Instance.RemoveTask(id);
            CloseFileStream(download);
        });
        taskList.Clear();
        downloadList.Clear();
        taskIDList.Clear();
        instance = null;
    }

    public void RegisterDownloadFinishHandler(DownloadFinishEventHandler handler) => OnDownloadTaskFinish += handler;
    public void UnRegisterDownloadFinishHandler(DownloadFinishEventHandler handler) => OnDownloadTaskFinish -= handler;
    public void RegisterDownloadErrorHandler(DownloadErrorEventHandler handler) => OnDownloadTaskError += handler;
    public void UnRegisterDownloadErrorHandler(DownloadErrorEventHandler handler) => OnDownloadTaskError -= handler;
    public void RegisterDownloadCancleHandler(DownloadCancleEventHandler handler) => OnDownloadTaskCancle += handler;
    public void UnRegisterDownloadCancleHandler(DownloadCancleEventHandler handler) => OnDownloadTaskCancle -= handler;
    public void RegisterLoadingProgressChangedHandler(DownloadProgressEventHandler handler) => OnDownloadProgressChanged += handler;
    public void UnRegisterLoadingProgressChangedHandler(DownloadProgressEventHandler handler) => OnDownloadProgressChanged -= handler;

    DownloadData? Prepare(string name, bool forceRemote)
    {
        if (string.IsNullOrEmpty(name))
        {
            Log.Info("Request assetbundleName is Null");
            return null;
        }
        if (!forceRemote && AssetBundleManager.IsLocalFile(name))
        {
            Log.Info("Request file is Exit:" + name);
            return null;
        }
        if (!AssetBundleManager.IsInRemote(name) || AssetBundleManager.GetResUrlOffset(name) is not { } url)
        {
            Log.Warning("Request BackgroundDownload IsNotInHashRemote" + name);
            return null;
        }
        if (useHttp && url.StartsWith("https:", StringComparison.OrdinalIgnoreCase)) url = "http:" + url["https:".Length..];

        string path = BgDownloadFileMgr.GetNewCachingDataPath(name);
        if (FSMgr.Instance.Get(path) is not { } fs)
        {
            Log.Warning("Request BackgroundDownload fs == null" + name);
            return null;
        }
        if (downloadList.TryGetValue(name, out bool asked) && asked) Log.Warning("downloadList ContainsKey:" + name);
        downloadList[name] = true;

        // One byte is fetched again, so that a file that is whole already still asks for a range that exists.
        long start = Math.Max(fs.Length - 1, 0);
        Task task = DownloadMgr.Instance.ReqTask(url, "", this, start, -1);
        hashCheck remote = AssetBundleManager.hashRemote!;
        DownloadData download = new(task.ID, url, path, fs, name, remote.GetCheckSum(name), task)
        {
            recLength = remote.GetSize(name),
            Signed = ReleaseGuard.Game.SumOf(AssetBundleManager.PathInRelease(name)),
        };
        taskList[task.ID] = download;
        taskIDList[name] = task.ID;
        return download;
    }

    // ---- on the workers ----

    public void OnDataStream(Task task, byte[] data, int length)
    {
        if (!taskList.TryGetValue(task.ID, out DownloadData? download)) return;
        try
        {
            download.Write(task, data.AsSpan(0, Math.Max(length, 0)));
        }
        catch (Exception e)
        {
            download.Fault ??= e;
            task.State = TASK_STATE.Canceling;
            Dispatcher.Post(() => Log.Error($"BackgroundHttpError OnDataStream:taskid:{task.ID},url:{task.Url}," +
                $"mOffset:{download.Offset},length:{length},e:{e.Message}{e.StackTrace}"));
        }
    }

    public void OnFinished(Task task)
    {
        if (!taskList.TryGetValue(task.ID, out DownloadData? download)) return;
        if (download.Fault != null)
        {
            OnError(task, 0, "");
            return;
        }
        bool whole = false;
        long length = 0;
        string error = "";
        try
        {
            whole = download.Check(GetCrcBytes(Environment.CurrentManagedThreadId), out length);
            if (whole && !download.IsSigned()) (whole, error) = (false, "it isn't what the publisher has signed");
        }
        catch (Exception e)
        {
            error = e.ToString();
        }
        Dispatcher.Post(() =>
        {
            if (whole) Finish(download, length);
            else
            {
                Fail(download, deleteFile: true, CrcError, $"crc校验不通过{download.FullPath}|{download.Crc}|" +
                    $"{download.CrcCalculator.GetCurrentHashAsUInt32()} recLength:{download.recLength} flen:{length} {error}");
            }
        });
    }

    public void OnError(Task task, int errorcode, string errordesc)
    {
        if (!taskList.TryGetValue(task.ID, out DownloadData? download)) return;
        bool tooLong = download.Fault is InvalidDataException;
        if (download.Fault is { } fault) (errorcode, errordesc) = (tooLong ? CrcError : DiskError, fault.Message);
        Dispatcher.Post(() =>
        {
            if (AssetBundleManager.GetLoadState(download.AbName) is not { IsNews: false })
                Log.Warning($"{Clock.RealTime}-BackgroundHttpError:id:{task.ID},url:{task.Url}," +
                    $"errorcode:{errorcode},errordesc:{errordesc}");
            // 416: there is nothing after the file's end, so what lies there is no part of what the server has.
            Fail(download, deleteFile: tooLong || errordesc.EndsWith("416"), errorcode, errordesc);
        });
    }

    public byte[] GetCrcBytes(int id) => id < bsCaches.Count ? bsCaches[id] : new byte[BufferSize];

    // ---- the end, on the main thread: first everything is put away, then the handlers run, who may ask for the bundle again ----

    void Finish(DownloadData download, long length)
    {
        if (!InProgress(download)) return;
        if (download.Offset != length && download.Offset != length + 1)
            Log.Error($"BackgroundHttpFinish:id:{download.Taskid},url:{download.Url}," +
                $"Length:{download.Length},Offset:{download.Offset},fsLength:{length}");
        End(download, failed: false);
        AssetBundleManager.SaveCachingHash(download.AbName);
        OnDownloadTaskFinish?.Invoke(download.AbName);
    }

    void Fail(DownloadData download, bool deleteFile, int code, string text)
    {
        if (!InProgress(download)) return;
        End(download, failed: true);
        if (deleteFile) Delete(download.FullPath);
        FailedResumed = deleteFile && download.mTask is { StartPos: > 0 };
        OnDownloadTaskError?.Invoke(download.AbName, download.Url, code, text);
    }

    static void Delete(string path)
    {
        try
        {
            GameFiles.Delete(path);
        }
        catch (Exception e)
        {
            Log.Error(e.ToString()); // the next download will end here again
        }
    }

    bool InProgress(DownloadData download) => taskList.ContainsKey(download.Taskid);

    void End(DownloadData download, bool failed)
    {
        CloseFileStream(download);
        taskList.Remove(download.Taskid);
        if (GetTask(download.AbName) == download.Taskid) taskIDList.Remove(download.AbName);
        if (failed) downloadList[download.AbName] = false;
    }

    public void CloseFileStream(DownloadData data)
    {
        lock (data.Gate)
        {
            if (data.DataFs is null) return;
            FSMgr.Instance.Return(data.FullPath, data.DataFs);
            data.DataFs = null;
            if (data.mTask is { State: TASK_STATE.Downloading } transfer) transfer.State = TASK_STATE.Canceling; // nobody takes the rest
        }
    }
}
