using System.ComponentModel;
using System.Text;

namespace Engine;

/// <summary>
/// Replaces files so that a reader, or the next start after a crash, finds the old content or the new, never a part. As a stream it takes
/// what comes, beside the file, until <see cref="Keep"/> gives it the file's name; without that it leaves nothing.
/// </summary>
[Browsable(false)]
public sealed class WholeFile : FileStream
{
    const string Ending = ".new";

    readonly string path;
    bool kept;

    /// <summary>Folders that are missing are made.</summary>
    public WholeFile(string path) : base(Beside(path), FileMode.Create, FileAccess.ReadWrite, FileShare.None, bufferSize: 0) =>
        this.path = path;

    /// <summary>As UTF-8 without a byte-order mark.</summary>
    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        using WholeFile file = new(path);
        file.Write(bytes);
        file.Keep();
    }

    /// <summary>All that is left of the stream.</summary>
    public static void Write(string path, Stream content)
    {
        using WholeFile file = new(path);
        content.CopyTo(file);
        file.Keep();
    }

    /// <summary>Nothing can be written afterwards.</summary>
    public void Keep()
    {
        Flush(flushToDisk: true);
        kept = true;
        Dispose();
        try { File.Move(Name, path, overwrite: true); }
        catch
        {
            File.Delete(Name);
            throw;
        }
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        if (!kept && disposing) File.Delete(Name);
    }

    /// <summary>What programs that were killed have left, here and below.</summary>
    public static void DeleteLeftovers(string folder)
    {
        DateTime yesterday = DateTime.UtcNow.AddDays(-1); // what is younger may be written at this moment
        foreach (string file in GameFiles.List(folder, "*" + Ending, SearchOption.AllDirectories))
            if (File.GetLastWriteTimeUtc(file) < yesterday) GameFiles.Delete(file);
    }

    /// <summary>Two programs may write the same file at once.</summary>
    static string Beside(string path)
    {
        GameFiles.CreateFolderFor(path);
        return $"{path}.{Environment.ProcessId}{Ending}";
    }
}
