/*
 * Unpacks zip archives into a folder and packs files and folders into one, on top of SharpZipLib's
 * streams. The unpacking overloads lead to the one that takes a stream, which goes through the
 * entries in their order. Zip opens the target and hands each path to ZipDirectory or ZipFile;
 * ZipDirectory calls ZipFile for its files and itself for its subfolders, with one output stream
 * shared by them all. A callback can refuse single entries and is told the outcome, and exceptions
 * that are caught on the way are logged and become false.
 */
using ICSharpCode.SharpZipLib.Zip;

namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>Hears of each entry on its way into an archive.</summary>
public interface ZipCallback
{
    /// <summary>False leaves it out.</summary>
    bool OnPreZip(ZipEntry entry);
    void OnPostZip(ZipEntry entry);
    void OnFinished(bool result);
}

/// <summary>Hears of each entry on its way out of an archive.</summary>
public interface UnzipCallback
{
    /// <summary>False leaves it out.</summary>
    bool OnPreUnzip(ZipEntry entry);
    void OnPostUnzip(ZipEntry entry);
    void OnFinished(bool result);
}

public static class ZipHelper
{
    static bool Told(bool result, Action<bool>? finished)
    {
        finished?.Invoke(result);
        return result;
    }

    // ---- out of archives ----

    public static bool UnzipFile(string? zipFilePath, string? outPath, string? password = null, UnzipCallback? callback = null)
    {
        Action<bool>? finished = callback is null ? null : callback.OnFinished;
        if (string.IsNullOrEmpty(zipFilePath) || string.IsNullOrEmpty(outPath)) return Told(false, finished);
        using FileStream file = GameFiles.Open(zipFilePath);
        return UnzipFile(file, outPath, password, callback);
    }

    /// <summary>
    /// Null bytes are passed on as a null stream, so that the overload below refuses them and tells
    /// the callback.
    /// </summary>
    public static bool UnzipFile(byte[]? bytes, string? outPath, string? password = null, UnzipCallback? callback = null) =>
        UnzipFile(bytes is null ? null : new MemoryStream(bytes), outPath, password, callback);

    /// <summary>False if an entry is damaged or leads out of the folder; those before it stay.</summary>
    public static bool UnzipFile(Stream? stream, string? outPath, string? password = null, UnzipCallback? callback = null)
    {
        Action<bool>? finished = callback is null ? null : callback.OnFinished;
        if (stream is null || string.IsNullOrEmpty(outPath)) return Told(false, finished);
        try
        {
            GameFiles.CreateFolder(outPath);
            using ZipInputStream zip = new(stream) { IsStreamOwner = false, Password = password };
            while (zip.GetNextEntry() is { } entry)
            {
                // Nothing has to be read past a refused entry: GetNextEntry skips what is left of
                // its data.
                if (entry.Name.Length == 0 || callback?.OnPreUnzip(entry) == false) continue;
                // Null means that the name has no place inside outPath. The throw ends in the
                // catch below, so unpacking stops before this entry writes anything.
                if (SafePath.Inside(outPath, entry.Name) is not { } path)
                    throw new InvalidDataException($"'{entry.Name}' leads out of its folder");
                if (Unpacker.IsFolder(entry))
                {
                    // A folder's entry has no data to write. Its callback hears OnPreUnzip but not
                    // OnPostUnzip.
                    GameFiles.CreateFolder(path);
                    continue;
                }
                // The zip stream reports its end at the end of the current entry, so this copies
                // one entry and not the rest of the archive.
                WholeFile.Write(path, zip);
                callback?.OnPostUnzip(entry);
            }
        }
        catch (Exception e)
        {
            Log.Error($"[UnzipFile]: {e}");
            return Told(false, finished);
        }
        return Told(true, finished);
    }

    // ---- into archives ----

    /// <param name="zipLevel">0 stores, 9 is smallest.</param>
    /// <param name="recordTime">Without it the same files always make the same archive.</param>
    public static bool Zip(string[]? fileOrDirArray, string? zipFilePath, string? password = null, ZipCallback? callback = null,
        int zipLevel = 6, bool recordTime = true)
    {
        Action<bool>? finished = callback is null ? null : callback.OnFinished;
        if (fileOrDirArray is null || string.IsNullOrEmpty(zipFilePath)) return Told(false, finished);
        using WholeFile file = new(zipFilePath);
        // This inner block has to close before Keep: disposing the zip stream writes the archive's
        // central directory. IsStreamOwner is false so that the file below it is still open then.
        using (ZipOutputStream zip = new(file) { IsStreamOwner = false, Password = password })
        {
            zip.SetLevel(zipLevel);
            foreach (string path in fileOrDirArray)
            {
                // The empty parent puts each path at the archive's root under its last name:
                // "data/levels" becomes "levels/". A path that is neither folder nor file counts
                // as a failure.
                bool done = Directory.Exists(path) ? ZipDirectory(path, "", zip, callback, recordTime)
                    : File.Exists(path) && ZipFile(path, "", zip, callback, recordTime);
                // Leaves without reaching Keep, so one failed path gives up the whole archive.
                if (!done) return Told(false, finished);
            }
        }
        file.Keep();
        return Told(true, finished);
    }

    static ZipEntry Entry(string name, bool recordTime) => new(name) { DateTime = recordTime ? DateTime.Now : default };

    public static bool ZipDirectory(string dirPath, string parentPath, ZipOutputStream zipStream, ZipCallback? callback = null,
        bool recordTime = true)
    {
        // parentPath is empty or ends in a slash, as GetDirName adds one: "levels/" and "easy"
        // give "levels/easy/". The slash at the end is what marks a zip entry as a folder.
        string name = parentPath + GetDirName(dirPath);
        ZipEntry entry = Entry(name, recordTime);
        entry.Size = 0;
        // Refusing a folder leaves out all that is in it. It still counts as success, so that the
        // caller goes on with the next one.
        if (callback?.OnPreZip(entry) == false) return true;
        try
        {
            zipStream.PutNextEntry(entry);
            zipStream.Flush();
            // File systems promise no order of names. Ordinal sorting gives the same order of
            // entries whatever the disk or the language.
            foreach (string file in GameFiles.List(dirPath).Order(StringComparer.Ordinal))
                ZipFile(file, name, zipStream, callback, recordTime);
        }
        catch (Exception e)
        {
            Log.Error($"[ZipDirectory]: {e}");
            return false;
        }
        foreach (string folder in GameFiles.ListFolders(dirPath).Order(StringComparer.Ordinal))
            if (!ZipDirectory(folder, name, zipStream, callback, recordTime)) return false;
        // Comes after the files and subfolders, so the callback hears of a folder's end later than
        // of its contents.
        callback?.OnPostZip(entry);
        return true;
    }

    public static bool ZipFile(string fileName, string parentPath, ZipOutputStream zipStream, ZipCallback? callback = null,
        bool recordTime = true)
    {
        ZipEntry entry = Entry(parentPath + Path.GetFileName(fileName), recordTime);
        if (callback?.OnPreZip(entry) == false) return true;
        try
        {
            // The file is read whole before its entry begins: its size is then known for the
            // header, and a file that can't be read leaves no half-written entry behind.
            byte[] bytes = GameFiles.Read(fileName);
            entry.Size = bytes.Length;
            zipStream.PutNextEntry(entry);
            zipStream.Write(bytes);
        }
        catch (Exception e)
        {
            Log.Error($"[ZipUtility.ZipFile]: {e}");
            return false;
        }
        callback?.OnPostZip(entry);
        return true;
    }

    /// <summary>The last name of a folder's path, with a slash; empty if there is no such folder.</summary>
    public static string GetDirName(string path) =>
        Directory.Exists(path) ? path.Replace('\\', '/').Split('/', StringSplitOptions.RemoveEmptyEntries)[^1] + "/" : "";
}
