using System.ComponentModel;

namespace Engine;

/// <summary>
/// Downloads a file to the disk: make it, <see cref="Send"/> it, then ask <see cref="Done"/> each frame or wait for it in a routine. The
/// file has its name only once it is whole and tested. What came of it before a failure lies beside it, and the next download to the same
/// path goes on there. A server that hardly sends is given up. The work runs beside the main thread.
/// </summary>
[Browsable(false)] // scripts have downloads of their own, which know what may come
public sealed class FileDownload(string url, string path) : IWait, IDisposable
{
    const string Part = ".part";

    readonly WebRequest request = WebRequest.Get(url);
    FileStream? part;
    long start;
    volatile bool done;

    public string Path => path;

    /// <summary>Of the whole file, if it is known.</summary>
    public long? Size { get; set; }
    public long MostBytes { get; set; } = 4L << 30;

    /// <summary>Whether this is the file that was meant. Only with such a test a download goes on where an earlier one stopped.</summary>
    public Predicate<Stream>? Test { get; set; }

    public bool Done => done;

    /// <summary>Null while it runs and after a success.</summary>
    public string? Error { get; private set; }

    /// <summary>Of the file, with what was there before.</summary>
    public long Bytes => Interlocked.Read(ref start) + request.DownloadedBytes;
    public float Progress => done && Error is null ? 1 : Size > 0 ? Math.Min((float)((double)Bytes / Size), 1) : request.Progress;

    public FileDownload Send()
    {
        Task.Run(Run);
        return this;
    }

    /// <summary>Ends it with an error; what has come of the file stays.</summary>
    public void Abort() => request.Abort();

    public void Dispose() => Abort();

    async Task Run()
    {
        try
        {
            await Fetch();
        }
        catch (Exception e)
        {
            Error = e.Message;
        }
        done = true;
    }

    async Task Fetch()
    {
        string beside = path + Part;
        bool wrong;
        using (part = GameFiles.Open(beside, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, bufferSize: 0))
        {
            // One byte is asked for again, so that a part that is whole already still asks for a range that exists.
            if (Test is not null && part.Length <= (Size ?? MostBytes)) start = Math.Max(part.Length - 1, 0);
            if (start > 0) request.SetHeader("Range", $"bytes={start}-");
            request.MostBytes = Size ?? MostBytes;
            request.Target = Begin;
            await request.Send().Work;
            if (request.Error is { } error && request.StatusCode != 416) throw new IOException(error);
            part.Position = 0;
            wrong = request.Error is not null || Size is { } size && part.Length != size || Test?.Invoke(part) == false;
        }
        if (!wrong)
        {
            GameFiles.Move(beside, path);
            return;
        }
        GameFiles.Delete(beside);
        throw new IOException($"what came from {url} is another file");
    }

    /// <summary>A server that knows no ranges sends the whole file.</summary>
    Stream Begin()
    {
        if (request.StatusCode != 206 || request.ResponseHeader("Content-Range")?.StartsWith($"bytes {start}-") != true)
            Interlocked.Exchange(ref start, 0);
        request.MostBytes -= start;
        part!.SetLength(start);
        part.Position = start;
        return part;
    }

    bool IWait.Waiting => !done;
}
