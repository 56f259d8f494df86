using System.ComponentModel;
using System.IO.Hashing;
using ICSharpCode.SharpZipLib.Zip;

namespace Engine;

/// <summary>Takes files out of zip archives, whose names for them are never trusted.</summary>
[Browsable(false)]
public static class Unpacker
{
    /// <summary>A few packed bytes could fill a disk.</summary>
    internal static long MostBytes = 4L << 30;

    /// <summary>All files of an archive.</summary>
    /// <exception cref="InvalidDataException">One leads out of the folder, and nothing is written; or they are too long.</exception>
    public static void Extract(Stream archive, string folder, string? password = null)
    {
        using ZipFile zip = new(archive, leaveOpen: true) { Password = password };
        (ZipEntry Entry, string Path)[] files = [.. zip.Cast<ZipEntry>().Where(entry => !IsFolder(entry)).Select(entry =>
            (entry, SafePath.Inside(folder, entry.Name) ?? throw new InvalidDataException($"'{entry.Name}' leads out of its folder")))];
        long left = MostBytes;
        foreach ((ZipEntry entry, string path) in files)
        {
            using WholeFile file = new(path);
            using (Stream content = zip.GetInputStream(entry)) left = Copy(content, file, left);
            file.Position = 0;
            Crc32 sum = new();
            sum.Append(file);
            if (entry.HasCrc && sum.GetCurrentHashAsUInt32() != (uint)entry.Crc) throw new InvalidDataException($"'{entry.Name}' is damaged");
            file.Keep();
        }
    }

    /// <summary>The file at which a running archive stands. False if its name leads out of the folder, or it is one itself.</summary>
    public static bool Extract(ZipInputStream archive, ZipEntry entry, string folder)
    {
        if (IsFolder(entry) || SafePath.Inside(folder, entry.Name) is not { } path) return false;
        using WholeFile file = new(path);
        Copy(archive, file, MostBytes);
        file.Keep();
        return true;
    }

    /// <returns>How many bytes may still come.</returns>
    static long Copy(Stream from, Stream to, long most)
    {
        byte[] block = new byte[65536];
        for (int read; (read = from.Read(block)) > 0; to.Write(block, 0, read))
            if ((most -= read) < 0) throw new InvalidDataException("an archive holds more than fits");
        return most;
    }

    public static bool IsFolder(ZipEntry entry) => entry.Name.EndsWith('/') || entry.Name.EndsWith('\\');
}
