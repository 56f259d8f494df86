using System.Text;
using ICSharpCode.SharpZipLib.Zip;
using Ostra.Common;

namespace Ostra.Script;

// Zip archives, with the format's traditional passwords.
public partial class Utility
{
    const int Utf8Name = 2048; // flag of an entry whose name is UTF-8

    /// <summary>The code page of names that are not marked as UTF-8, for every archive opened from now on.</summary>
    public static void SetFlintZipDefaultCodePage(int codePage)
    {
        Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);
#pragma warning disable CS0618 // scripts open archives of their own, so that the page can't be given to each
        ZipStrings.CodePage = codePage;
#pragma warning restore CS0618
    }

    /// <summary>Extracts every entry below the folder, and none outside of it.</summary>
    public static bool DecompressFile(ZipInputStream zipInputStream, string zipedFilePath, string saveDirectoryPath)
    {
        try
        {
            while (zipInputStream.GetNextEntry() is { } entry)
            {
                if (Unpacker.IsFolder(entry)) Log.Warning("decompressPath fileName is empty:" + entry.Name);
                else if (!Unpacker.Extract(zipInputStream, entry, saveDirectoryPath))
                    Log.Warning("decompressPath leads out of the folder:" + entry.Name);
            }
            return true;
        }
        catch (Exception e)
        {
            Log.Error("DecompressFile Exception:" + e);
            return false;
        }
    }

    /// <summary>Archives the listed files that exist, under their names below the root folder.</summary>
    public static void CreateZip(string outPathName, string? password, string rootDirPath, string[] fileList, int zipLevel,
        FileAccess access, FileShare share)
    {
        WriteZip(outPathName, password, zipLevel, zip =>
        {
            byte[] buffer = new byte[4096];
            foreach (string file in fileList) CompressFile(rootDirPath, zip, buffer, file, access, share);
        });
    }

    /// <summary>Archives a folder with all that it holds, but for the archive itself.</summary>
    public static void CreateZip(string outPathName, string? password, string folderName, int zipLevel, FileAccess access, FileShare share)
    {
        folderName = Path.GetFullPath(folderName);
        int offset = folderName.Length + (folderName.EndsWith('/') || folderName.EndsWith('\\') ? 0 : 1);
        WriteZip(outPathName, password, zipLevel, zip => CompressFolder(folderName, zip, offset, access, share));
    }

    public static void CompressFile(string rootDirPath, ZipOutputStream zipStream, byte[] buffer, string filePath,
        FileAccess access, FileShare share)
    {
        FileInfo file = new(Path.Combine(rootDirPath, filePath));
        if (file.Exists) AddFile(zipStream, file, filePath, Utf8Name, buffer, access, share);
    }

    /// <param name="folderOffset">How many characters of each full path are not part of the entry's name.</param>
    public static void CompressFolder(string path, ZipOutputStream zipStream, int folderOffset, FileAccess access, FileShare share)
    {
        if (!Directory.Exists(path)) throw new DirectoryNotFoundException($"there is no folder {path}");
        byte[] buffer = new byte[4096];
        foreach (string file in GameFiles.List(path))
            AddFile(zipStream, new FileInfo(file), file[folderOffset..], 0, buffer, access, share);
        foreach (string folder in GameFiles.ListFolders(path))
            CompressFolder(folder, zipStream, folderOffset, FileAccess.Read, FileShare.ReadWrite);
    }

    sealed class Archive(WholeFile target, string path) : ZipOutputStream(target)
    {
        readonly string path = Path.GetFullPath(path), beside = Path.GetFullPath(target.Name);

        public bool Is(FileInfo file) => file.FullName == path || file.FullName == beside;
    }

    static void WriteZip(string path, string? password, int level, Action<ZipOutputStream> fill)
    {
        using WholeFile file = new(path);
        using (Archive zip = new(file, path) { IsStreamOwner = false })
        {
            zip.SetLevel(level);
            zip.Password = string.IsNullOrEmpty(password) ? null : password;
            fill(zip);
        }
        file.Keep();
    }

    static void AddFile(ZipOutputStream zip, FileInfo file, string name, int flags, byte[] buffer, FileAccess access, FileShare share)
    {
        if (zip is Archive archive && archive.Is(file)) return;
        using FileStream source = GameFiles.Open(file.FullName, FileMode.Open, access, share);
        ZipEntry entry = new(ZipEntry.CleanName(name)) { DateTime = file.LastWriteTime, Size = source.Length };
        entry.Flags |= flags;

        // The exact time in its own field. Widespread tools also believe the UTF-8 mark only of entries that have such fields.
        ZipExtraData fields = new();
        fields.AddEntry(new ExtendedUnixData
        {
            Include = ExtendedUnixData.Flags.ModificationTime,
            ModificationTime = file.LastWriteTimeUtc,
        });
        entry.ExtraData = fields.GetEntryData();
        zip.PutNextEntry(entry);

        // A log may grow meanwhile; the entry holds what was there when it was opened.
        for (long left = entry.Size; left > 0;)
        {
            int count = source.Read(buffer, 0, (int)Math.Min(left, buffer.Length));
            if (count == 0) break;
            zip.Write(buffer, 0, count);
            left -= count;
        }
        zip.CloseEntry();
    }
}
