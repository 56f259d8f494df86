using System.ComponentModel;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// Small values that outlive the program: whole numbers, floats and texts by key, one value for each key. Reading a key as another
/// kind than it was written gives the default. Usable from any thread.
/// <para>Several programs can share the file. Each writes what it has changed itself and leaves the rest as it finds it; of a value that
/// two have changed, the later one stays. What others wrote is seen a moment later.</para>
/// </summary>
public static class Preferences
{
    const int CalmSeconds = 2; // between a change and its way to the disk, off the main thread
    const int LookMilliseconds = 500; // between looks for what others wrote
    static readonly TimeSpan patience = TimeSpan.FromSeconds(2); // with another program, which needs some milliseconds unless it hangs

    /// <summary>After a write that failed.</summary>
    internal static TimeSpan Pause = TimeSpan.FromSeconds(10);

    static readonly Lock gate = new(), writing = new();
    static readonly Timer later = new(_ => Background.Run(Save));
    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true, IncludeFields = true, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
    static Dictionary<string, object> values = [];
    static Changes changes = new();
    static string? file;
    static DateTime known; // the file's time when it was last read or written
    static long nextLook;
    static bool failing, hanging;

    /// <summary>Reads a file and keeps it up to date from now on. Without one, as in tests, values live as long as the program.</summary>
    [Browsable(false)] // not for scripts
    public static void Open(string? path)
    {
        lock (writing)
        {
            Save();
            lock (gate)
            {
                (file, values, changes, failing) = (path, [], new(), false);
                if (path is null) return;
                try
                {
                    GameFiles.ClaimFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
                    using FileStream? turn = TakeTurn(path);
                    if (Directory.Exists(path)) GameFiles.SetAside(path);
                    known = File.GetLastWriteTimeUtc(path);
                    values = Read(path) ?? [];
                }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException)
                {
                    file = null; // what can't be read must not be replaced
                    Log.Error($"The preferences can't be read, and nothing will be saved: {e.Message}");
                }
            }
        }
    }

    public static int GetInt(string key, int otherwise = 0) => Get(key, otherwise);
    public static float GetFloat(string key, float otherwise = 0) => Get(key, otherwise);
    public static string GetText(string key, string otherwise = "") => Get(key, otherwise);

    public static void SetInt(string key, int value) => Set(key, value);
    public static void SetFloat(string key, float value) => Set(key, value);
    public static void SetText(string key, string? value) => Set(key, value ?? "");

    public static bool Has(string key)
    {
        lock (gate) return Newest().ContainsKey(key);
    }

    public static string[] Keys
    {
        get
        {
            lock (gate) return [.. Newest().Keys];
        }
    }

    public static void Delete(string key)
    {
        lock (gate)
            if (Newest().ContainsKey(key)) Change(key, null);
    }

    public static void DeleteAll()
    {
        lock (gate)
        {
            SaveLater();
            changes = new() { FromNothing = true };
            values.Clear();
        }
    }

    /// <summary>Writes changes now; they are also written by themselves soon after they are made, and at exit.</summary>
    public static void Save()
    {
        lock (writing) // an older state never replaces a newer one, and the file stays the same
        {
            string path;
            lock (gate)
            {
                if (file is null || changes.None) return;
                path = file;
            }
            using FileStream? turn = TakeTurn(path); // from here on nobody looks into the file, which lacks what is being saved
            Changes mine;
            lock (gate) (mine, changes) = (changes, new());
            try
            {
                Dictionary<string, object>? there = Read(path);
                lock (gate) there ??= new(values); // whoever damaged or deleted the file, nothing is lost
                mine.ApplyTo(there);
                WholeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(
                    new Stored(Of<int>(there), Of<float>(there), Of<string>(there)), format));
                lock (gate)
                {
                    changes.ApplyTo(there);
                    (values, known, failing) = (there, File.GetLastWriteTimeUtc(path), false);
                }
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                lock (gate)
                {
                    changes = mine.Then(changes);
                    later.Change(Pause, Timeout.InfiniteTimeSpan);
                    if (!failing) Log.Error($"The preferences can't be saved to {path}, which is tried again: {e.Message}");
                    failing = true;
                }
            }
        }
    }

    static T Get<T>(string key, T otherwise)
    {
        lock (gate) return Newest().TryGetValue(key, out object? value) && value is T t ? t : otherwise;
    }

    static void Set<T>(string key, T value) where T : notnull
    {
        lock (gate)
            if (!Newest().TryGetValue(key, out object? old) || !old.Equals(value)) Change(key, value);
    }

    static void Change(string key, object? value)
    {
        SaveLater();
        changes.Add(key, value);
        Put(values, key, value);
    }

    /// <param name="value">None deletes it.</param>
    static void Put(Dictionary<string, object> all, string key, object? value)
    {
        if (value is null) all.Remove(key);
        else all[key] = value;
    }

    static void SaveLater()
    {
        if (file is not null && changes.None) later.Change(TimeSpan.FromSeconds(CalmSeconds), Timeout.InfiniteTimeSpan);
    }

    // ---- the file ----

    /// <summary>The values, with what others have written meanwhile.</summary>
    static Dictionary<string, object> Newest()
    {
        if (file is null || Environment.TickCount64 < nextLook) return values;
        nextLook = Environment.TickCount64 + LookMilliseconds;
        if (File.GetLastWriteTimeUtc(file) == known) return values;
        try
        {
            using FileStream? turn = GameFiles.TryTurn(file, TimeSpan.Zero);
            if (turn is null) return values;
            known = File.GetLastWriteTimeUtc(file);
            if (Read(file) is not { } there) return values;
            changes.ApplyTo(there);
            return values = there;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return values; // saving will tell
        }
    }

    /// <summary>While it is open, no other program reads or writes the file. None if one hangs: that is waited for once.</summary>
    static FileStream? TakeTurn(string path)
    {
        FileStream? turn = GameFiles.TryTurn(path, hanging ? TimeSpan.Zero : patience);
        hanging = turn is null;
        return turn;
    }

    /// <summary>None if there is no file, or a damaged one.</summary>
    static Dictionary<string, object>? Read(string path)
    {
        if (!File.Exists(path)) return null;
        try
        {
            Dictionary<string, Dictionary<string, JsonElement>?> stored =
                JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, JsonElement>?>>(File.ReadAllBytes(path), format)
                ?? throw new JsonException("it holds nothing");
            Dictionary<string, object> all = [];
            Take<int>(stored.GetValueOrDefault(nameof(Stored.Ints)), all);
            Take<float>(stored.GetValueOrDefault(nameof(Stored.Floats)), all);
            Take<string>(stored.GetValueOrDefault(nameof(Stored.Texts)), all);
            return all;
        }
        catch (JsonException e)
        {
            string kept = path + ".broken";
            File.Move(path, kept, overwrite: true);
            Log.Warning($"{path} is damaged ({e.Message}), and kept as {kept}");
            return null;
        }
    }

    /// <summary>One that is no such value costs none of the others.</summary>
    static void Take<T>(Dictionary<string, JsonElement>? stored, Dictionary<string, object> all)
    {
        foreach ((string key, JsonElement value) in stored ?? [])
            try { all[key] = value.Deserialize<T>(format) ?? throw new JsonException("it is null"); }
            catch (JsonException e) { Log.Warning($"The preference {key} can't be read, and counts as missing: {e.Message}"); }
    }

    static Dictionary<string, T> Of<T>(Dictionary<string, object> all) =>
        all.Where(v => v.Value is T).OrderBy(v => v.Key, StringComparer.Ordinal).ToDictionary(v => v.Key, v => (T)v.Value);

    sealed record Stored(Dictionary<string, int>? Ints, Dictionary<string, float>? Floats, Dictionary<string, string>? Texts);

    /// <summary>What this program has changed since it last wrote.</summary>
    sealed class Changes
    {
        readonly Dictionary<string, object?> byKey = [];

        /// <summary>All that was there before is deleted.</summary>
        public bool FromNothing { get; init; }
        public bool None => !FromNothing && byKey.Count == 0;

        public void Add(string key, object? value) => byKey[key] = value;

        public void ApplyTo(Dictionary<string, object> all)
        {
            if (FromNothing) all.Clear();
            foreach ((string key, object? value) in byKey) Put(all, key, value);
        }

        /// <summary>These with later ones upon them.</summary>
        public Changes Then(Changes next)
        {
            if (next.FromNothing) return next;
            foreach ((string key, object? value) in next.byKey) byKey[key] = value;
            return this;
        }
    }
}
