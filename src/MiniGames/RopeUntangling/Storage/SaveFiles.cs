using System.Text;
using Scripting.Replacement;

namespace SnarvelMiniGame;

/// <summary>Settings of one kind, which the player's folder has in a file of their own. They are read when first asked for.</summary>
[Replaceable(false)]
public abstract class Serializable<T> : Ostra.Base.Serializable where T : new()
{
    static T? saved;

    public static T instance => saved ??= FileManager.Open<T>();
    public static void Save() => FileManager.Save(instance);
}

/// <summary>One file for each type of settings. Settings that can't be kept are no reason to stop the game.</summary>
public static class FileManager
{
    /// <summary>The saved settings, or a file with new ones. What can't be read is set aside.</summary>
    public static T Open<T>() where T : new()
    {
        string path = Preferences.GetSaveFilePath<T>();
        T opened = new();
        try
        {
            if (SavedFile.Read(path) is { } content) opened = Parse<T>(content, path);
            else Write(path, opened);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Exception(e); }
        Log.Info($"{"Opened Path: ".Color(0, 255, 255, 255)}: {path}");
        return opened;
    }

    static T Parse<T>(byte[] content, string path) where T : new()
    {
        try { return JsonText.Parse<T>(GameFiles.TextOf(content)) ?? throw new FormatException("there is nothing in it"); }
        catch (Exception e) when (e is FormatException or System.Text.Json.JsonException)
        {
            Log.Warning($"{path} can't be read and is set aside; the settings begin anew: {e.Message}");
            GameFiles.Move(path, path + ".damaged");
            return new();
        }
    }

    /// <summary>Returns at once.</summary>
    public static void Save<T>(T obj)
    {
        string path = Preferences.GetSaveFilePath<T>();
        Write(path, obj);
        Log.Info($"{"Saved Path: ".Color(0, 255, 0, 255)}: {path}");
    }

    static void Write<T>(string path, T obj)
    {
        try { SavedFile.Save(path, Encoding.UTF8.GetBytes(JsonText.Of(obj))); }
        catch (Exception e) { Log.Exception(e); } // some values have no text
    }
}
