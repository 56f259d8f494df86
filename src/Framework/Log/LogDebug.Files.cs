using System.Collections;
using System.IO.Compression;
using System.Text;

namespace Ostra.Base;

// What scripts use to look after the log files and to send them: clean-up, reading beside the game, gzip, uploads.
public partial class LogDebug
{
    /// <summary>A file to read, and afterwards its content.</summary>
    public class FileInfo
    {
        public const int ReadFailed = 1;
        public const int NotFound = 1901;

        public int errCode;
        public string filePath = "";
        public int size;
        public byte[] content = [];
        public string errorDes = "";
        public bool shouldCompressZip = true;
        public Action<FileInfo>? callback;
    }

    /// <summary>Milliseconds that a server has to take a file.</summary>
    internal static int FtpPatience = 15_000;

    /// <summary>With this many files a clean-up begins, and leaves <see cref="DELETE_FILE_COUNT"/> fewer.</summary>
    public static uint MAX_FILE_COUNT = 50;
    public static uint DELETE_FILE_COUNT = 20;

    readonly Lock readInfoSetLock = new(); // the requests, and whether a thread serves them
    readonly Lock mainThreadLock = new();
    readonly List<FileInfo> readingFileSet = [];
    readonly List<FileInfo> mainThreadFileSet = [];
    Thread? readThread;

    /// <summary>Deletes the files that were not looked at for longest; returns at once.</summary>
    public void DeleteOldLogFiles() => System.Threading.Tasks.Task.Run(DeleteOldFiles);

    internal void DeleteOldFiles()
    {
        try
        {
            string[] files = GameFiles.List(logRootPath, "*", SearchOption.AllDirectories);
            if (files.Length < MAX_FILE_COUNT) return;
            int surplus = (int)(files.Length + DELETE_FILE_COUNT - MAX_FILE_COUNT);
            foreach (string file in files.OrderBy(File.GetLastAccessTimeUtc).Take(surplus)) GameFiles.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Old log files can't be deleted: " + e.Message);
        }
    }

    /// <summary>
    /// Reads the file beside the game, gzipped if asked for, and hands the result to the callback on the main thread.
    /// Failures come as <see cref="FileInfo.errCode"/>.
    /// </summary>
    public void ReadFile(string filePath, Action<FileInfo>? callback, bool shouldCompressZip)
    {
        if (callback == null || bDestroyLog || string.IsNullOrEmpty(filePath)) return;
        lock (readInfoSetLock)
        {
            if (readingFileSet.Exists(waiting => waiting.filePath == filePath && waiting.callback == callback)) return;
            readingFileSet.Add(new FileInfo { filePath = filePath, callback = callback, shouldCompressZip = shouldCompressZip });
            readThread ??= Background.Start("Log reader", ThreadReadingFile);
        }
    }

    public void ThreadReadingFile()
    {
        while (!bDestroyLog)
        {
            FileInfo file;
            lock (readInfoSetLock)
            {
                if (readingFileSet.Count == 0)
                {
                    readThread = null;
                    return;
                }
                file = readingFileSet[0];
                readingFileSet.RemoveAt(0);
            }

            Read(file);
            lock (mainThreadLock) mainThreadFileSet.Add(file);
            Dispatcher.Post(MainThreadReadCallBack);
        }
    }

    void Read(FileInfo file)
    {
        try
        {
            if (GameFiles.Exists(file.filePath))
            {
                file.content = ReadShared(file.filePath, FileAccess.Read, FileShare.ReadWrite);
                if (file.shouldCompressZip) file.content = Compress(file.content);
                file.size = file.content.Length;
                return;
            }
            file.errCode = FileInfo.NotFound;
            file.errorDes = "can not find file:" + file.filePath.Replace(logRootPath, "").Replace('\\', '/');
        }
        catch (Exception e)
        {
            file.errCode = FileInfo.ReadFailed;
            file.errorDes = e.ToString();
            Report(e);
        }
        file.content = new byte[1];
    }

    public void MainThreadReadCallBack()
    {
        FileInfo[] finished;
        lock (mainThreadLock)
        {
            finished = [.. mainThreadFileSet];
            mainThreadFileSet.Clear();
        }
        foreach (FileInfo file in finished)
        {
            try
            {
                file.callback!(file);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    /// <summary>Reads also the log that is being written; a byte-order mark decides the encoding and is left out.</summary>
    public string ReadAllText2(string filePath, FileAccess access, FileShare share)
    {
        using StreamReader reader = new(GameFiles.Open(filePath, FileMode.Open, access, share));
        return reader.ReadToEnd();
    }

    public byte[] ReadAllBytes2(string filePath, FileAccess access, FileShare share) =>
        GetBytes(ReadAllText2(filePath, access, share));

    public static byte[] GetBytes(string contents) => Encoding.UTF8.GetBytes(contents);

    public static byte[]? GetBinaryBytes(string filePath, FileAccess access, FileShare share)
    {
        try
        {
            return ReadShared(filePath, access, share);
        }
        catch (Exception e)
        {
            Report(e);
            return null;
        }
    }

    public static bool CompressFile(string srcFilePath, string zipFilePath)
    {
        try
        {
            using FileStream source = GameFiles.Open(srcFilePath);
            using WholeFile target = new(zipFilePath);
            using (GZipStream gzip = new(target, CompressionLevel.Optimal, leaveOpen: true)) source.CopyTo(gzip);
            target.Keep();
            return true;
        }
        catch (Exception e)
        {
            Report(e);
            return false;
        }
    }

    public static void DecompressFile(string zipFilePath, string saveFilePath)
    {
        try
        {
            using GZipStream source = new(GameFiles.Open(zipFilePath), CompressionMode.Decompress);
            WholeFile.Write(saveFilePath, source);
        }
        catch (Exception e)
        {
            Report(e);
        }
    }

    /// <summary>Blocks the caller; failures pass to it.</summary>
    public void SendFileToFtp(string filePath, string url, string ftpUserName, string ftpPassworld)
    {
        byte[] content = ReadShared(filePath, FileAccess.Read, FileShare.ReadWrite);
#pragma warning disable SYSLIB0014 // the platform has no other FTP client
        System.Net.FtpWebRequest request = (System.Net.FtpWebRequest)System.Net.WebRequest.Create(url);
#pragma warning restore SYSLIB0014
        request.Method = System.Net.WebRequestMethods.Ftp.UploadFile;
        request.Timeout = request.ReadWriteTimeout = FtpPatience;
        request.Credentials = new System.Net.NetworkCredential(ftpUserName, ftpPassworld);
        System.Threading.Tasks.Task sent = System.Threading.Tasks.Task.Run(() =>
        {
            using (Stream upload = request.GetRequestStream()) upload.Write(content);
            using System.Net.WebResponse answer = request.GetResponse(); // only the answer tells that the server has kept it
        });
        if (!((IAsyncResult)sent).AsyncWaitHandle.WaitOne(FtpPatience)) // the request's own limits hold for each piece
        {
            request.Abort();
            throw new TimeoutException($"{url} takes too long");
        }
        sent.GetAwaiter().GetResult();
    }

    /// <summary>Sends the bytes as a file of a form; the callback gets the finished request, whether it went well or not.</summary>
    public static void DrumalWebReqPostBytes(string uri, string fileName, byte[] data, int size, Action<Engine.WebRequest>? callback) =>
        DrumalWebReqPostBytesWithFiled(uri, fileName, data, size, callback, "file");

    public static void DrumalWebReqPostBytesWithFiled(string uri, string fileName, byte[] data, int size,
        Action<Engine.WebRequest>? callback, string filedName) =>
        Dispatcher.Run(DrumalWebReqAsy(uri, fileName, data, size, callback, filedName));

    public static IEnumerator DrumalWebReqAsy(string uri, string fileName, byte[] data, int size, Action<Engine.WebRequest>? callback,
        string filedName)
    {
        using Engine.WebRequest request = Engine.WebRequest.Post(uri, new WebForm().AddFile(filedName, data, fileName));
        request.Timeout = 10;
        yield return request.Send();
        callback?.Invoke(request);
    }

    static byte[] ReadShared(string path, FileAccess access, FileShare share)
    {
        using FileStream file = GameFiles.Open(path, FileMode.Open, access, share);
        byte[] bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }

    static byte[] Compress(byte[] bytes)
    {
        MemoryStream result = new();
        using (GZipStream gzip = new(result, CompressionLevel.Optimal)) gzip.Write(bytes);
        return result.ToArray();
    }

    static void Report(Exception e) => Log.Error($"{e.Message}\n{e.Source}\n{e.StackTrace}");
}
