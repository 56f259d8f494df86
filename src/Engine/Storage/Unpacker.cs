using System.ComponentModel;
using System.IO.Hashing;
using ICSharpCode.SharpZipLib.Zip;

namespace Engine;

/// <summary>Takes files out of zip archives, whose names for them are never trusted.</summary>
[Browsable(false)]
public static class Unpacker
{
    /// <summary>All files of an archive.</summary>
    /// <exception cref="InvalidDataException">One leads out of the folder: nothing is written then.</exception>
    public static void Extract(Stream archive, string folder, string? password = null)
    {
        using ZipFile zip = new(archive, leaveOpen: true) { Password = password };
        (ZipEntry Entry, string Path)[] files = [.. zip.Cast<ZipEntry>().Where(entry => !IsFolder(entry)).Select(entry =>
            (entry, SafePath.Inside(folder, entry.Name) ?? throw new InvalidDataException($"'{entry.Name}' leads out of its folder")))];
        foreach ((ZipEntry entry, string path) in files)
        {
            using WholeFile file = new(path);
            using (Stream content = zip.GetInputStream(entry)) content.CopyTo(file);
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
        WholeFile.Write(path, archive);
        return true;
    }

    public static bool IsFolder(ZipEntry entry) => entry.Name.EndsWith('/') || entry.Name.EndsWith('\\');
}
