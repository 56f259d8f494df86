using System.Globalization;
using System.Text;

namespace Ostra.Base;

/// <summary>
/// The process-wide log file: takes every line from any thread into a bounded cache, which one background thread writes
/// in batches to files that follow one another by size.
/// </summary>
public partial class LogDebug
{
    /// <summary>A cached line. A struct, so that a log call leaves nothing behind on the heap.</summary>
    public struct LogInfo
    {
        public string logString;
        public string stackTrace;
        public LogLevel type;
    }

    public const string TimeFormat = "yyyy-MM-dd.HH-mm-ss-ff";

    /// <summary>Bytes after which a file is closed.</summary>
    public static long MAX_SIZE = 5 * 1024 * 1024;

    const int StopSeconds = 5;

    static LogDebug? instance;

    int maxCachedCount = 3000;
    int checkLogIntervalTime = 2000;
    volatile bool bDestroyLog;
    bool writeFailed;

    readonly Lock logSetLock = new(); // the cache and its swap; log calls wait for nothing else
    internal readonly Lock FileLock = new(); // the file and the batch in hand; taken before logSetLock, never after
    readonly AutoResetEvent wakeWriter = new(false);
    List<LogInfo> logSet = new(3000);
    List<LogInfo> logWritingSet = new(3000);
    Thread? writeThread;
    FileStream? logInFile;
    StreamWriter? logInFileWriter;
    readonly string logRootPath;

    public LogDebug() : this(ContentFolders.Current.SavedBundles + "Log/") { }

    internal LogDebug(string folder) => logRootPath = folder;

    public static LogDebug Instance => instance ??= new LogDebug();

    public bool EnableLogFile { get; set; }

    /// <summary>Lines beyond this many that still wait for the disk are dropped.</summary>
    public int MAX_CACHED_COUNT
    {
        set
        {
            if (value > 0) maxCachedCount = value;
        }
    }

    /// <summary>Milliseconds between two looks at the cache; at least one passes.</summary>
    public int CHECK_LOG_INTERVAL_TIME
    {
        get => checkLogIntervalTime;
        set => checkLogIntervalTime = value;
    }

    public bool isPaused { get; private set; }

    /// <summary>For scripts: there is no editor here, and the program runs.</summary>
    public bool isEditor => false;
    public bool isPlaying => true;

    public void OnApplicationPause(bool pauseStatus) => isPaused = pauseStatus;

    /// <summary>Takes every message of the engine's log from now on; calling it again changes nothing.</summary>
    public void AttachToEngine()
    {
        Log.Message -= HandleMessage;
        Log.Message += HandleMessage;
    }

    public void DetachFromEngine() => Log.Message -= HandleMessage;

    void HandleMessage(LogMessage message) => HandleLog(message.Text, message.Stack ?? "", message.Level);

    public void HandleLog(string logString, string stackTrace, LogLevel type)
    {
        if (EnableLogFile) PushLog(logString, stackTrace, type);
    }

    public void PushLog(string logString, string stackTrace, LogLevel type)
    {
        lock (logSetLock)
        {
            if (bDestroyLog || !EnableLogFile || logSet.Count >= maxCachedCount) return;
            logSet.Add(new LogInfo { logString = logString, stackTrace = stackTrace, type = type });
            if (writeThread == null) StartWriter();
            else if (logSet.Count == maxCachedCount / 2 || type >= LogLevel.Error)
                wakeWriter.Set(); // before a burst fills the cache, and before what went wrong ends the program
        }
    }

    void StartWriter()
    {
        writeThread = Background.Start("Log writer", ThreadWriteFile);
        AppDomain.CurrentDomain.UnhandledException += WriteLastLines;
        AppDomain.CurrentDomain.ProcessExit += WriteLastLines;
    }

    public void ThreadWriteFile()
    {
        while (!bDestroyLog)
            if (!WritePending()) wakeWriter.WaitOne(Math.Max(checkLogIntervalTime, 1));
        WritePending();
        CloseFile();
    }

    // The program ends or crashes. The limit is the one of Destroy.
    void WriteLastLines(object? sender, EventArgs e)
    {
        if (e is UnhandledExceptionEventArgs { ExceptionObject: Exception crash })
            HandleLog($"{crash.GetType().Name}: {crash.Message}", crash.StackTrace ?? "", LogLevel.Exception);
        if (!FileLock.TryEnter(TimeSpan.FromSeconds(StopSeconds))) return;
        try
        {
            WritePending();
        }
        finally
        {
            FileLock.Exit();
        }
    }

    bool WritePending()
    {
        lock (FileLock)
        {
            lock (logSetLock)
            {
                if (logSet.Count == 0) return false;
                (logSet, logWritingSet) = (logWritingSet, logSet);
            }

            try
            {
                WriteFile(logWritingSet);
                writeFailed = false;
            }
            catch (Exception e)
            {
                // Reported once until a write succeeds: the report comes back here as a line of the next batch.
                if (!writeFailed) Log.Error($"Log lines were lost, {logRootPath} can't be written: {e.Message}");
                writeFailed = true;
            }
            finally
            {
                logWritingSet.Clear();
            }
            return true;
        }
    }

    /// <summary>Appends the lines to the current file, or to a new one when that has grown past its size.</summary>
    public void WriteFile(List<LogInfo> lines)
    {
        if (lines.Count == 0) return;
        lock (FileLock)
        {
            if (logInFile?.Position > MAX_SIZE)
            {
                CloseFile();
                DeleteOldLogFiles();
            }
            if (logInFileWriter == null)
            {
                string path = GetLogFilePath();
                logInFile = GameFiles.Open(path, FileMode.Append, FileAccess.Write);
                logInFileWriter = new StreamWriter(logInFile, new UTF8Encoding(true), 65536);
            }
            foreach (LogInfo line in lines)
            {
                logInFileWriter.Write(LevelName(line.type));
                logInFileWriter.Write(line.logString);
                logInFileWriter.Write('\n');
                logInFileWriter.Write(line.stackTrace);
                logInFileWriter.Write('\n');
            }
            logInFileWriter.Flush();
        }
    }

    /// <summary>As the readers of log files know the levels.</summary>
    static string LevelName(LogLevel level) => level switch
    {
        LogLevel.Info => "Log",
        LogLevel.Warning => "Warning",
        LogLevel.Error => "Error",
        _ => "Exception",
    };

    void CloseFile()
    {
        lock (FileLock)
        {
            StreamWriter? writer = logInFileWriter;
            logInFileWriter = null;
            logInFile = null;
            try
            {
                writer?.Dispose();
            }
            catch (IOException)
            {
                // Each batch was flushed or reported already; what a full disk still refuses here is no news.
            }
        }
    }

    public string GetLogFileRootPath() => logRootPath;

    public string GetLogFilePath() =>
        logRootPath + DateTime.Now.ToString(TimeFormat, CultureInfo.InvariantCulture) + ".log";

    public void CheckValidPath(string filePath) => GameFiles.CreateFolder(Path.GetDirectoryName(filePath)!);

    public string? GetCurrentLogFilePath() => logInFile?.Name;

    /// <summary>Writes what waits and ends both threads; a later <see cref="Instance"/> is a new logger.</summary>
    public void Destroy()
    {
        if (instance == this) instance = null;
        DetachFromEngine();
        bDestroyLog = true;
        wakeWriter.Set();
        AppDomain.CurrentDomain.UnhandledException -= WriteLastLines;
        AppDomain.CurrentDomain.ProcessExit -= WriteLastLines;

        // Scripts can replace the methods that these threads call. When a script also called this one, the threads wait
        // for its lock and we for them: hence the limit. They then finish, and close the file, on their own.
        readThread?.Join(TimeSpan.FromSeconds(StopSeconds));
        if (writeThread?.Join(TimeSpan.FromSeconds(StopSeconds)) != false) CloseFile();
    }
}
