using System.ComponentModel;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// Small values that outlive the program: whole numbers, floats and texts by key, one value for each key. Reading a key as another
/// kind than it was written gives the default. Usable from any thread.
/// </summary>
public static class Preferences
{
    const int CalmSeconds = 2; // between a change and its way to the disk, off the main thread

    static readonly Lock gate = new(), writing = new();
    static readonly Timer later = new(_ => Background.Run(Save));
    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true, IncludeFields = true, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
    static Dictionary<string, object> values = [];
    static string? file;
    static bool changed;

    /// <summary>Reads a file and keeps it up to date from now on. Without one, as in tests, values live as long as the program.</summary>
    [Browsable(false)] // not for scripts
    public static void Open(string? path)
    {
        Save();
        lock (gate)
        {
            (file, values, changed) = (path, [], false);
            if (path is not null) Read(path);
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
        lock (gate) return values.ContainsKey(key);
    }

    public static string[] Keys
    {
        get
        {
            lock (gate) return [.. values.Keys];
        }
    }

    public static void Delete(string key)
    {
        lock (gate)
            if (values.Remove(key)) Changed();
    }

    public static void DeleteAll()
    {
        lock (gate)
        {
            values.Clear();
            Changed();
        }
    }

    /// <summary>Writes changes now; they are also written by themselves soon after they are made, and at exit.</summary>
    public static void Save()
    {
        lock (writing) // an older state never replaces a newer one
        {
            string path;
            byte[] bytes;
            lock (gate)
            {
                if (file is null || !changed) return;
                path = file;
                bytes = JsonSerializer.SerializeToUtf8Bytes(new Stored(Of<int>(), Of<float>(), Of<string>()), format);
                changed = false;
            }
            try { WholeFile.Write(path, bytes); }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"The preferences can't be saved to {path}: {e.Message}");
                lock (gate) changed |= path == file; // the next chance is tried too
            }
        }
    }

    static T Get<T>(string key, T otherwise)
    {
        lock (gate) return values.TryGetValue(key, out object? value) && value is T t ? t : otherwise;
    }

    static void Set<T>(string key, T value) where T : notnull
    {
        lock (gate)
        {
            if (values.TryGetValue(key, out object? old) && old.Equals(value)) return;
            values[key] = value;
            Changed();
        }
    }

    static void Changed()
    {
        if (file is not null && !changed) later.Change(TimeSpan.FromSeconds(CalmSeconds), Timeout.InfiniteTimeSpan);
        changed = true;
    }

    static Dictionary<string, T> Of<T>() =>
        values.Where(v => v.Value is T).OrderBy(v => v.Key, StringComparer.Ordinal).ToDictionary(v => v.Key, v => (T)v.Value);

    static void Read(string path)
    {
        try
        {
            GameFiles.ClaimFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
            if (Directory.Exists(path)) GameFiles.SetAside(path);
            if (!File.Exists(path)) return;
            Dictionary<string, Dictionary<string, JsonElement>?> stored =
                JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, JsonElement>?>>(File.ReadAllBytes(path), format)
                ?? throw new JsonException("it holds nothing");
            Take<int>(stored.GetValueOrDefault(nameof(Stored.Ints)));
            Take<float>(stored.GetValueOrDefault(nameof(Stored.Floats)));
            Take<string>(stored.GetValueOrDefault(nameof(Stored.Texts)));
        }
        catch (JsonException e)
        {
            string kept = path + ".broken";
            File.Move(path, kept, overwrite: true);
            Log.Warning($"{path} is damaged ({e.Message}): the preferences start anew, the damaged file is kept as {kept}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            file = null; // what can't be read must not be replaced
            Log.Error($"The preferences can't be read, and nothing will be saved: {e.Message}");
        }
    }

    /// <summary>One that is no such value costs none of the others.</summary>
    static void Take<T>(Dictionary<string, JsonElement>? stored)
    {
        foreach ((string key, JsonElement value) in stored ?? [])
            try { values[key] = value.Deserialize<T>(format) ?? throw new JsonException("it is null"); }
            catch (JsonException e) { Log.Warning($"The preference {key} can't be read, and counts as missing: {e.Message}"); }
    }

    sealed record Stored(Dictionary<string, int>? Ints, Dictionary<string, float>? Floats, Dictionary<string, string>? Texts);
}
