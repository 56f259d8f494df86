namespace Ostra.Base;

/// <summary>Hands out the one write stream of a file, to one holder at a time. Main thread only.</summary>
public class FSMgr
{
    public static Dictionary<string, FileStreamVO?> cacheDic = [];
    static FSMgr? instance;

    public static FSMgr Instance => instance ??= new();

    /// <summary>None when somebody holds the file or it can't be opened; the log tells which.</summary>
    public FileStream? Get(string? path)
    {
        if (string.IsNullOrEmpty(path)) return null;
        if (!cacheDic.TryGetValue(path, out FileStreamVO? entry) || entry is null) cacheDic[path] = entry = new();
        if (entry.mReference >= 1)
        {
            ScriptLog.Error("FilsStream Get mReference >= 1：" + path);
            return null;
        }
        if (entry.mFs is { CanWrite: false })
        {
            entry.mFs.Close();
            entry.mFs = null;
        }
        if (entry.mFs is null)
        {
            try
            {
                if (Directory.Exists(path)) GameFiles.DeleteFolder(path); // else it keeps the file away for good
                // Pieces are large: a buffer would only copy them once more.
                entry.mFs = GameFiles.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read, bufferSize: 0);
            }
            catch (Exception e)
            {
                Log.Error(e.ToString());
                return null;
            }
        }
        entry.mReference++;
        return entry.mFs;
    }

    public void Return(string path, FileStream? fs)
    {
        if (!cacheDic.TryGetValue(path, out FileStreamVO? entry) || entry is null)
        {
            Log.Info($"Return false:{path}");
            return;
        }
        if (--entry.mReference > 0) return;
        entry.mFs?.Close();
        cacheDic[path] = null;
    }

    public bool isOccupate(string path) => cacheDic.TryGetValue(path, out FileStreamVO? entry) && entry is { mReference: 0 };

    public void Dispose()
    {
        foreach (FileStreamVO? entry in cacheDic.Values) entry?.mFs?.Close();
        cacheDic.Clear();
    }

    public void Print()
    {
        foreach (FileStreamVO? entry in cacheDic.Values)
            if (entry?.mFs is { } fs) Log.Error($"Fsmgr error:{fs.Name}:{entry.mReference}");
    }
}

public class FileStreamVO
{
    public int mReference;
    public FileStream? mFs;
}
