using System.Text;
using ICSharpCode.SharpZipLib.Zip;
using Ostra.Common;

namespace Ostra.Script;

// Zip archives, with the format's traditional passwords.
public partial class Utility
{
    const int Utf8Name = 2048; // flag of an entry whose name is UTF-8
    const string Unfinished = ".new"; // behind a file's name until it is whole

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
                if (entry.Name.EndsWith('/') || entry.Name.EndsWith('\\'))
                {
                    Log.Warning("decompressPath fileName is empty:" + entry.Name);
                    continue;
                }
                if (SafePath.Inside(saveDirectoryPath, entry.Name) is not { } path)
                {
                    Log.Warning("decompressPath leads out of the folder:" + entry.Name);
                    continue;
                }
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                if (!Extract(zipInputStream, path)) return false;
            }
            return true;
        }
        catch (Exception e)
        {
            Log.Error("DecompressFile Exception:" + e);
            return false;
        }
    }

    static bool Extract(ZipInputStream entry, string path)
    {
        FileStream file = File.Create(GameFiles.ToWrite(path) + Unfinished);
        try
        {
            using (file) entry.CopyTo(file);
            File.Move(file.Name, path, overwrite: true);
            return true;
        }
        catch (Exception e)
        {
            Log.Error("DecompressFile read Exception:" + e);
            File.Delete(file.Name);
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
        byte[] buffer = new byte[4096];
        foreach (string file in Directory.GetFiles(path))
            AddFile(zipStream, new FileInfo(file), file[folderOffset..], 0, buffer, access, share);
        foreach (string folder in Directory.GetDirectories(path))
            CompressFolder(folder, zipStream, folderOffset, FileAccess.Read, FileShare.ReadWrite);
    }

    sealed class Archive(string path) : ZipOutputStream(File.Create(path + Unfinished))
    {
        readonly string path = Path.GetFullPath(path);

        public bool Is(FileInfo file) => file.FullName == path || file.FullName == path + Unfinished;
    }

    static void WriteZip(string path, string? password, int level, Action<ZipOutputStream> fill)
    {
        GameFiles.ToWrite(path);
        try
        {
            using (Archive zip = new(path))
            {
                zip.SetLevel(level);
                zip.Password = string.IsNullOrEmpty(password) ? null : password;
                fill(zip);
            }
            File.Move(path + Unfinished, path, overwrite: true);
        }
        catch
        {
            File.Delete(path + Unfinished);
            throw;
        }
    }

    static void AddFile(ZipOutputStream zip, FileInfo file, string name, int flags, byte[] buffer, FileAccess access, FileShare share)
    {
        if (zip is Archive archive && archive.Is(file)) return;
        using FileStream source = file.Open(FileMode.Open, access, share);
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
