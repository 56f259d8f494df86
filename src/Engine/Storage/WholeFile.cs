using System.Text;

namespace Engine;

/// <summary>Replaces files so that a reader, or the next start after a crash, finds the old content or the new, never a part.</summary>
public static class WholeFile
{
    /// <summary>As UTF-8 without a byte-order mark.</summary>
    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        string beside = SaveFolder.Check(path) + ".new";
        using (FileStream file = File.Create(beside))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }
}
