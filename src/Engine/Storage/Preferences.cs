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
    const int LookMilliseconds = 500; // between looks for what others wrote
    static readonly TimeSpan calm = TimeSpan.FromSeconds(2); // between a change and its way to the disk

    /// <summary>After a write that failed.</summary>
    internal static TimeSpan Pause = TimeSpan.FromSeconds(10);

    static readonly Lock gate = new(); // nobody logs with it in his hands: a script that hears the log may want a preference
    static readonly Timer later = new(static _ => Save());
    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true, IncludeFields = true, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
    static Dictionary<string, object> values = [];
    static Changes changes = new(), leaving = new(); // the latter are on their way to the file
    static (Dictionary<string, object> Values, byte[] Content) written; // with them
    static string? file;
    static byte[]? known; // the file's content that the values are from
    static DateTime seen; // the file's time at the last look
    static long nextLook;
    static bool asked, failing; // a save is to begin; the last one failed

    /// <summary>Reads a file and keeps it up to date from now on. Without one, as in tests, values live as long as the program.</summary>
    [Browsable(false)] // not for scripts
    public static void Open(string? path)
    {
        SavedFile.Finish();
        byte[]? content = null;
        if (path is not null)
            try
            {
                GameFiles.ClaimFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
                using FileStream? turn = GameFiles.TryTurn(path, TimeSpan.FromSeconds(2));
                if (Directory.Exists(path)) GameFiles.SetAside(path);
                content = SavedFile.ReadThere(path);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                path = null; // what can't be read must not be replaced
                Log.Error($"The preferences can't be read, and nothing will be saved: {e.Message}");
            }
        Dictionary<string, object> found = content is null ? [] : Parse(content) ?? [];
        lock (gate)
        {
            (file, values, known, seen) = (path, found, content, default);
            (changes, leaving, asked, failing) = (new(), new(), false, false);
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

    /// <summary>
    /// Begins to write changes, and returns; they are also written by themselves soon after they are made, and the program's end waits for
    /// them.
    /// </summary>
    public static void Save()
    {
        string path;
        lock (gate)
        {
            if (file is null || asked || changes.None && leaving.None) return;
            (path, asked) = (file, true);
        }
        SavedFile.Save(path, Merge, Saved);
    }

    static byte[] Merge(byte[]? there)
    {
        Dictionary<string, object>? all = there is null ? null : Parse(there);
        if (there is not null && all is null) WholeFile.Write(file + ".broken", there);
        lock (gate)
        {
            (asked, leaving, changes) = (false, leaving.Then(changes), new());
            all ??= new(values); // whoever damaged or deleted the file, nothing is lost
            leaving.ApplyTo(all);
        }
        written = (all, JsonSerializer.SerializeToUtf8Bytes(new Stored(Of<int>(all), Of<float>(all), Of<string>(all)), format));
        return written.Content;
    }

    static void Saved(Exception? error)
    {
        lock (gate)
        {
            failing = error is not null;
            if (!failing)
            {
                changes.ApplyTo(written.Values);
                (values, known, seen, leaving) = (written.Values, written.Content, default, new());
                if (!changes.None) later.Change(calm, Timeout.InfiniteTimeSpan); // made meanwhile
                return;
            }
            asked = false;
            later.Change(Pause, Timeout.InfiniteTimeSpan);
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
        if (file is not null && changes.None && !failing) later.Change(calm, Timeout.InfiniteTimeSpan);
    }

    // ---- the file ----

    /// <summary>The values, with what others have written meanwhile.</summary>
    static Dictionary<string, object> Newest()
    {
        if (file is null || Environment.TickCount64 < nextLook) return values;
        nextLook = Environment.TickCount64 + LookMilliseconds;
        DateTime time = File.GetLastWriteTimeUtc(file);
        if (time == seen) return values;
        try
        {
            using FileStream? turn = GameFiles.TryTurn(file, TimeSpan.Zero);
            if (turn is null) return values;
            byte[]? there = SavedFile.ReadThere(file);
            seen = time;
            if (there is null || SavedFile.Same(there, known) || Parse(there) is not { } all) return values;
            leaving.ApplyTo(all);
            changes.ApplyTo(all);
            known = there;
            return values = all;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return values; // saving will tell
        }
    }

    /// <summary>None if it is damaged.</summary>
    static Dictionary<string, object>? Parse(byte[] content)
    {
        try
        {
            Dictionary<string, Dictionary<string, JsonElement>?> stored =
                JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, JsonElement>?>>(GameFiles.TextOf(content), format)
                ?? throw new JsonException("it holds nothing");
            Dictionary<string, object> all = [];
            Take<int>(stored.GetValueOrDefault(nameof(Stored.Ints)), all);
            Take<float>(stored.GetValueOrDefault(nameof(Stored.Floats)), all);
            Take<string>(stored.GetValueOrDefault(nameof(Stored.Texts)), all);
            return all;
        }
        catch (JsonException e)
        {
            Tell($"The preferences are damaged ({e.Message}), and kept as {file}.broken");
            return null;
        }
    }

    /// <summary>Whoever hears the log may take his time.</summary>
    static void Tell(string warning) => ThreadPool.QueueUserWorkItem(_ => Log.Warning(warning));

    /// <summary>One that is no such value costs none of the others.</summary>
    static void Take<T>(Dictionary<string, JsonElement>? stored, Dictionary<string, object> all)
    {
        foreach ((string key, JsonElement value) in stored ?? [])
            try { all[key] = value.Deserialize<T>(format) ?? throw new JsonException("it is null"); }
            catch (JsonException e)
            {
                Tell($"The preference {key} can't be read, and counts as missing: {e.Message}");
            }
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
