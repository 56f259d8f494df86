using System.Runtime.InteropServices;
using Scripting.Replacement;
using SQLitePCL;

namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>
/// A database file that the library has open to read, with one running statement. Files and statements also come from scripts, and the
/// library would open files of the machine for them, or call code at an address that they name: they read and write tables, and no
/// replaced method stands between them and what sees to it.
/// </summary>
[Replaceable(false)]
sealed class TableFile
{
    /// <summary>Of functions, those that only calculate.</summary>
    static readonly HashSet<string> functions = new(StringComparer.OrdinalIgnoreCase)
    {
        "abs", "avg", "coalesce", "count", "date", "datetime", "glob", "group_concat", "ifnull", "iif", "instr", "length", "like", "lower",
        "ltrim", "max", "min", "nullif", "random", "replace", "round", "rtrim", "strftime", "substr", "substring", "sum", "time", "total",
        "trim", "typeof", "unicode", "upper",
    };

    static readonly strdelegate_authorizer authorizer = Authorize;

    readonly sqlite3 file;
    sqlite3_stmt? statement;

    static TableFile() => Batteries_V2.Init();

    TableFile(sqlite3 file)
    {
        this.file = file;
        DropModules(file, 0);
        raw.sqlite3_limit(file, raw.SQLITE_LIMIT_ATTACHED, 0);
        raw.sqlite3_set_authorizer(file, authorizer, null);
    }

    /// <summary>None if the library can't open it.</summary>
    public static TableFile? Open(string path)
    {
        int result = raw.sqlite3_open_v2(GameFiles.ToRead(path), out sqlite3 file, SQLite.SQLITE_OPEN_READONLY, null);
        if (result == SQLite.SQLITE_OK) return new(file);
        raw.sqlite3_close_v2(file);
        return null;
    }

    /// <summary>Modules of the library keep tables as they like, and trust what lies in the file.</summary>
    [DllImport("e_sqlite3", EntryPoint = "sqlite3_drop_modules")]
    static extern int DropModules(sqlite3 file, nint but);

    static int Authorize(object? _, int action, string? first, string? second, string? database, string? within) => action switch
    {
        raw.SQLITE_SELECT or raw.SQLITE_READ or raw.SQLITE_INSERT or raw.SQLITE_UPDATE or raw.SQLITE_DELETE or raw.SQLITE_TRANSACTION =>
            raw.SQLITE_OK,
        raw.SQLITE_FUNCTION when second is not null && functions.Contains(second) => raw.SQLITE_OK,
        _ => raw.SQLITE_DENY,
    };

    public void Close()
    {
        EndStatement();
        raw.sqlite3_close_v2(file);
    }

    public int Run(string sql) => raw.sqlite3_exec(file, sql);

    public int Prepare(string sql, string[] values)
    {
        EndStatement();
        int result = raw.sqlite3_prepare_v2(file, sql, out sqlite3_stmt made);
        if (result != SQLite.SQLITE_OK) return result;
        statement = made;
        for (int i = 0; i < values.Length; i++) raw.sqlite3_bind_text(made, i + 1, values[i]);
        return result;
    }

    public void EndStatement()
    {
        if (statement is null) return;
        raw.sqlite3_finalize(statement);
        statement = null;
    }

    public int Step() => statement is null ? SQLite.SQLITE_MISUSE : raw.sqlite3_step(statement);

    public int Int(int column) => statement is null ? 0 : raw.sqlite3_column_int(statement, column);
    public double Double(int column) => statement is null ? 0 : raw.sqlite3_column_double(statement, column);
    public long Long(int column) => statement is null ? 0 : raw.sqlite3_column_int64(statement, column);
    public string? Text(int column) => statement is null ? null : raw.sqlite3_column_text(statement, column).utf8_to_string();
    public int Columns => statement is null ? 0 : raw.sqlite3_column_count(statement);
}
