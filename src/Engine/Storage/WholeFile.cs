using System.ComponentModel;
using System.Text;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Replaces files so that a reader, or the next start after a crash, finds the old content or the new, never a part. As a stream it takes
/// what comes, beside the file, until <see cref="Keep"/> gives it the file's name; without that it leaves nothing.
/// </summary>
[Browsable(false)]
public sealed partial class WholeFile : FileStream
{
    const string Ending = ".new";

    static int count;

    readonly string beside;
    bool kept;

    /// <summary>Folders that are missing are made.</summary>
    public WholeFile(string path) // two programs may write the same file at once, and two threads of one
        : this(path, $".{Environment.ProcessId}.{Interlocked.Increment(ref count)}{Ending}") { }

    WholeFile(string path, string beside)
        : base(GameFiles.CreateFolderFor(path) + beside, FileMode.Create, FileAccess.ReadWrite, FileShare.None, bufferSize: 0) =>
        this.beside = beside;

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

    /// <summary>Waits until the disk has all of it, so that <see cref="Keep"/> takes no time. Nothing can be written afterwards.</summary>
    public void Settle()
    {
        Flush(flushToDisk: true);
        base.Dispose(true);
    }

    /// <summary>Nothing can be written afterwards.</summary>
    public void Keep()
    {
        if (CanWrite) Settle();
        kept = true;
        try { GameFiles.Replace(Name, Name[..^beside.Length]); }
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

    /// <summary>What this program and others are writing, here and below, and what those that were killed have left.</summary>
    public static string[] Unfinished(string folder)
    {
        folder = GameFiles.ToRead(folder);
        if (!Directory.Exists(folder)) return [];
        EnumerationOptions everywhere = new() { RecurseSubdirectories = true, AttributesToSkip = 0 }; // where this program may look
        return [.. Directory.EnumerateFiles(folder, "*" + Ending, everywhere).Where(static file => OwnName.IsMatch(file))];
    }

    [GeneratedRegex(@"\.\d+\.\d+\.new$")] private static partial Regex OwnName { get; } // others' files may end in the same way

    /// <summary>What programs that were killed have left, here and below.</summary>
    public static void DeleteLeftovers(string folder)
    {
        DateTime yesterday = DateTime.UtcNow.AddDays(-1); // what is younger may be written at this moment
        foreach (string file in Unfinished(folder))
            if (File.GetLastWriteTimeUtc(file) < yesterday) GameFiles.Delete(file);
    }
}
