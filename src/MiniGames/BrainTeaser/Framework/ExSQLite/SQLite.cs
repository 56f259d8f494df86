namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>
/// A database file, open to read, with one running statement. All that are open are known by name: the program closes them while it is
/// paused and when the game ends. Whoever still holds one then may go on asking: it opens again.
/// </summary>
public class SQLite
{
    // ReSharper disable InconsistentNaming: the library's own names and values.
    public const int SQLITE_OPEN_READONLY = 1, SQLITE_OPEN_READWRITE = 2, SQLITE_OPEN_CREATE = 4, SQLITE_OPEN_DELETEONCLOSE = 8,
        SQLITE_OPEN_EXCLUSIVE = 16, SQLITE_OPEN_AUTOPROXY = 32, SQLITE_OPEN_URI = 64, SQLITE_OPEN_MEMORY = 128, SQLITE_OPEN_MAIN_DB = 256,
        SQLITE_OPEN_TEMP_DB = 512, SQLITE_OPEN_TRANSIENT_DB = 1024, SQLITE_OPEN_MAIN_JOURNAL = 2048, SQLITE_OPEN_TEMP_JOURNAL = 4096,
        SQLITE_OPEN_SUBJOURNAL = 8192, SQLITE_OPEN_MASTER_JOURNAL = 16384, SQLITE_OPEN_NOMUTEX = 32768, SQLITE_OPEN_FULLMUTEX = 65536,
        SQLITE_OPEN_SHAREDCACHE = 131072, SQLITE_OPEN_PRIVATECACHE = 262144, SQLITE_OPEN_WAL = 524288;

    public const int SQLITE_OK = 0, SQLITE_ERROR = 1, SQLITE_INTERNAL = 2, SQLITE_PERM = 3, SQLITE_ABORT = 4, SQLITE_BUSY = 5,
        SQLITE_LOCKED = 6, SQLITE_NOMEM = 7, SQLITE_READONLY = 8, SQLITE_INTERRUPT = 9, SQLITE_IOERR = 10, SQLITE_CORRUPT = 11,
        SQLITE_NOTFOUND = 12, SQLITE_FULL = 13, SQLITE_CANTOPEN = 14, SQLITE_PROTOCOL = 15, SQLITE_EMPTY = 16, SQLITE_SCHEMA = 17,
        SQLITE_TOOBIG = 18, SQLITE_CONSTRAINT = 19, SQLITE_MISMATCH = 20, SQLITE_MISUSE = 21, SQLITE_NOLFS = 22, SQLITE_AUTH = 23,
        SQLITE_FORMAT = 24, SQLITE_RANGE = 25, SQLITE_NOTADB = 26, SQLITE_ROW = 100, SQLITE_DONE = 101;

    static readonly HashSet<SQLite> s_allSQLite = [];
    static readonly Dictionary<string, SQLite> s_allMapSQLite = [];

    TableFile? m_sqlite;
    bool m_isPause;
    string m_pathOrName = "";

    /// <summary>None if there is no such file, or it can't be opened.</summary>
    public static SQLite? Create(string path)
    {
        if (s_allMapSQLite.TryGetValue(path, out SQLite? known)) return known;
        SQLite made = new();
        return made.Init(path) ? made : null;
    }

    public bool Init(string path)
    {
        Dispose();
        (m_pathOrName, m_isPause) = (path, false);
        string full = FileUtils.Instance.FullPathForFilename(path);
        if (full.Length == 0) return false;
        m_sqlite = TableFile.Open(full);
        if (m_sqlite is null)
        {
            Log.Warning($"SQLite can not open {path}");
            return false;
        }
        s_allSQLite.Add(this);
        s_allMapSQLite.TryAdd(path, this);
        return true;
    }

    /// <summary>Lets go of the file alone.</summary>
    public void Dispose()
    {
        m_sqlite?.Close();
        m_sqlite = null;
    }

    public void Close()
    {
        Dispose();
        s_allSQLite.Remove(this);
        if (s_allMapSQLite.GetValueOrDefault(m_pathOrName) == this) s_allMapSQLite.Remove(m_pathOrName);
    }

    /// <summary>Ends the running statement.</summary>
    public void Finalized() => m_sqlite?.EndStatement();

    TableFile? Ready() => m_sqlite is not null || m_pathOrName.Length > 0 && Init(m_pathOrName) ? m_sqlite : null;

    public int Excute(string sql) => Ready()?.Run(sql) ?? SQLITE_CANTOPEN;

    /// <param name="values">They take the places of the question marks, in order.</param>
    public int Prepare(string sql, params string[] values) => Ready()?.Prepare(sql, values) ?? SQLITE_CANTOPEN;

    public int Step() => m_sqlite?.Step() ?? SQLITE_MISUSE;

    public int ColumnInt(int index) => m_sqlite?.Int(index) ?? 0;
    public double ColumnDouble(int index) => m_sqlite?.Double(index) ?? 0;
    public long ColumnLong(int index) => m_sqlite?.Long(index) ?? 0;
    public string? ColumnText(int index) => m_sqlite?.Text(index);
    public int ColumnCount() => m_sqlite?.Columns ?? 0;

    public void Pause()
    {
        Dispose();
        m_isPause = true;
    }

    public void Resume()
    {
        if (m_isPause) Init(m_pathOrName);
        m_isPause = false;
    }

    public static void PauseAll()
    {
        foreach (SQLite each in s_allSQLite) each.Pause();
    }

    public static void ResumAll()
    {
        foreach (SQLite each in s_allSQLite.ToArray()) each.Resume();
    }

    public static void CloseAll()
    {
        foreach (SQLite each in s_allSQLite) each.Dispose();
        s_allSQLite.Clear();
        s_allMapSQLite.Clear();
    }

    /// <summary>Whoever asks for the name next gets one of his own.</summary>
    public static void RemoveSingleDB(string path) => s_allMapSQLite.Remove(path);
}
