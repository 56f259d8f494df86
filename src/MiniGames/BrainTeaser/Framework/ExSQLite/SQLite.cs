using SQLitePCL;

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

    sqlite3? m_sqlite;
    sqlite3_stmt? m_stmt;
    int m_openFlag;
    bool m_isPause;
    string m_pathOrName = "";

    /// <summary>Of functions, those that only calculate.</summary>
    static readonly HashSet<string> s_functions = new(StringComparer.OrdinalIgnoreCase)
    {
        "abs", "avg", "coalesce", "count", "date", "datetime", "glob", "group_concat", "ifnull", "iif", "instr", "length", "like", "lower",
        "ltrim", "max", "min", "nullif", "random", "replace", "round", "rtrim", "strftime", "substr", "substring", "sum", "time", "total",
        "trim", "typeof", "unicode", "upper",
    };

    static readonly strdelegate_authorizer s_authorizer = Authorize;

    static SQLite() => Batteries_V2.Init();

    /// <summary>
    /// Statements also come from scripts. They read and write tables and nothing else: the library would open files of the machine for
    /// them, or call code at an address that they name.
    /// </summary>
    static int Authorize(object? _, int action, string? first, string? second, string? database, string? within) => action switch
    {
        raw.SQLITE_SELECT or raw.SQLITE_READ or raw.SQLITE_INSERT or raw.SQLITE_UPDATE or raw.SQLITE_DELETE or raw.SQLITE_TRANSACTION =>
            raw.SQLITE_OK,
        raw.SQLITE_FUNCTION when second is not null && s_functions.Contains(second) => raw.SQLITE_OK,
        _ => raw.SQLITE_DENY,
    };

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
        (m_openFlag, m_pathOrName, m_isPause) = (SQLITE_OPEN_READONLY, path, false);
        string full = FileUtils.Instance.FullPathForFilename(path);
        if (full.Length == 0) return false;
        if (raw.sqlite3_open_v2(GameFiles.ToRead(full), out m_sqlite, m_openFlag, null) != SQLITE_OK || HasModules())
        {
            Log.Warning($"SQLite can not open {path}");
            Dispose();
            return false;
        }
        raw.sqlite3_limit(m_sqlite, raw.SQLITE_LIMIT_ATTACHED, 0);
        raw.sqlite3_set_authorizer(m_sqlite, s_authorizer, null);
        s_allSQLite.Add(this);
        s_allMapSQLite.TryAdd(path, this);
        return true;
    }

    /// <summary>Tables that modules of the library keep as they like: those trust what lies in the file.</summary>
    bool HasModules()
    {
        const string asked = "select 1 from sqlite_master where sql like 'create%virtual%'";
        int result = raw.sqlite3_prepare_v2(m_sqlite, asked, out sqlite3_stmt found);
        if (result != SQLITE_OK) return false; // told by whoever asks for a table
        using (found) return raw.sqlite3_step(found) == SQLITE_ROW;
    }

    /// <summary>Lets go of the file alone.</summary>
    public void Dispose()
    {
        Finalized();
        if (m_sqlite is null) return;
        raw.sqlite3_close_v2(m_sqlite);
        m_sqlite = null;
    }

    public void Close()
    {
        Dispose();
        s_allSQLite.Remove(this);
        if (s_allMapSQLite.GetValueOrDefault(m_pathOrName) == this) s_allMapSQLite.Remove(m_pathOrName);
    }

    /// <summary>Ends the running statement.</summary>
    public void Finalized()
    {
        if (m_stmt is null) return;
        raw.sqlite3_finalize(m_stmt);
        m_stmt = null;
    }

    bool Ready() => m_sqlite is not null || m_pathOrName.Length > 0 && Init(m_pathOrName);

    public int Excute(string sql) => Ready() ? raw.sqlite3_exec(m_sqlite, sql) : SQLITE_CANTOPEN;

    /// <param name="values">They take the places of the question marks, in order.</param>
    public int Prepare(string sql, params string[] values)
    {
        Finalized();
        if (!Ready()) return SQLITE_CANTOPEN;
        int result = raw.sqlite3_prepare_v2(m_sqlite, sql, out m_stmt);
        if (result != SQLITE_OK)
        {
            m_stmt = null;
            return result;
        }
        for (int i = 0; i < values.Length; i++) raw.sqlite3_bind_text(m_stmt, i + 1, values[i]);
        return result;
    }

    public int Step() => m_stmt is null ? SQLITE_MISUSE : raw.sqlite3_step(m_stmt);

    public int ColumnInt(int index) => m_stmt is null ? 0 : raw.sqlite3_column_int(m_stmt, index);
    public double ColumnDouble(int index) => m_stmt is null ? 0 : raw.sqlite3_column_double(m_stmt, index);
    public long ColumnLong(int index) => m_stmt is null ? 0 : raw.sqlite3_column_int64(m_stmt, index);
    public string? ColumnText(int index) => m_stmt is null ? null : raw.sqlite3_column_text(m_stmt, index).utf8_to_string();
    public int ColumnCount() => m_stmt is null ? 0 : raw.sqlite3_column_count(m_stmt);

    public void Pause()
    {
        Dispose();
        m_isPause = true;
    }

    public void Resume()
    {
        if (m_isPause && m_openFlag == SQLITE_OPEN_READONLY) Init(m_pathOrName);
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
