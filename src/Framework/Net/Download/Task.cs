namespace Ostra.Base;

public enum TASK_STATE { Ready, Downloading, Finished, Canceling, Canceled, Error }

/// <summary>One download of a byte range, shared by the queue, the worker that runs it and the handler.</summary>
public class Task(string url, string path, DownloadHandler handler, uint id, long startPos, long endPos)
{
    public uint ID = id;
    public string Url = url;

    /// <summary>Carried for the caller; no transfer reads it.</summary>
    public string Path = path;

    /// <summary>Announced body length; 0 until the response header has been read.</summary>
    public long Size;

    /// <summary>Body bytes received so far.</summary>
    public long Length;

    public long StartPos = startPos;

    /// <summary>The last byte asked for; below <see cref="StartPos"/> it asks for everything to the end.</summary>
    public long EndPos = endPos;

    public DownloadHandler Handler = handler;
    public volatile TASK_STATE State = TASK_STATE.Ready;
}

/// <summary>
/// Receives the events of a task, on worker threads: pieces in order, then exactly one of
/// <see cref="OnFinished"/> and <see cref="OnError"/>. One handler may serve several tasks at once.
/// </summary>
public interface DownloadHandler
{
    /// <summary>The first <paramref name="length"/> bytes are the next piece; the array is reused after the call.</summary>
    void OnDataStream(Task task, byte[] data, int length);
    void OnFinished(Task task);
    void OnError(Task task, int errorcode, string errordesc);
}
