using System.Text;
using System.Text.RegularExpressions;

namespace SnarvelMiniGame;

/// <summary>Files in the player's folder; a path is taken from there unless it is said to be absolute. What fails gives nothing.</summary>
public static class FileUtilities
{
    internal static string Folder => ContentFolders.Current.Persistent;

    public static string GetWritablePath(string relativePath) => Folder + Path.DirectorySeparatorChar + relativePath;

    static string Resolve(string path, bool isAbsolutePath) => isAbsolutePath ? path : GetWritablePath(path);

    public static byte[]? LoadFile(string path, bool isAbsolutePath = false) =>
        IsFileExist(path, isAbsolutePath) ? GameFiles.Read(Resolve(path, isAbsolutePath)) : null;

    public static bool IsFileExist(string path, bool isAbsolutePath = false) => !string.IsNullOrEmpty(path)
        && GameFiles.Exists(Resolve(path, isAbsolutePath));

    public static string? SaveFile(byte[] bytes, string path, bool isAbsolutePath = false)
    {
        if (string.IsNullOrEmpty(path)) return null;
        string full = Resolve(path, isAbsolutePath);
        WholeFile.Write(full, bytes);
        return full;
    }

    public static void DeleteFile(string path, bool isAbsolutePath = false)
    {
        if (!string.IsNullOrEmpty(path)) GameFiles.Delete(Resolve(path, isAbsolutePath));
    }

    // ---- with a password ----

    public static string? LoadFileWithPassword(string path, string? password, bool isAbsolutePath = false)
    {
        if (LoadFile(path, isAbsolutePath) is not { } bytes) return null;
        string text = GameFiles.TextOf(bytes);
        return string.IsNullOrEmpty(password) ? text : Cipher.Unseal(text, password);
    }

    public static string? SaveFileWithPassword(string text, string path, string? password, bool isAbsolutePath = false) =>
        SaveFile(Encoding.UTF8.GetBytes(string.IsNullOrEmpty(password) ? text : Cipher.Seal(text, password)), path, isAbsolutePath);

    // ---- objects ----

    public static string? SerializeObjectToFile(object? obj, string fileName, string? password = null, bool isAbsoluteFilePath = false) =>
        obj is null ? null : SaveFileWithPassword(JsonText.Of(obj), fileName, password, isAbsoluteFilePath);

    public static T? DeserializeObjectFromText<T>(string? text)
    {
        if (!string.IsNullOrEmpty(text)) return JsonText.Parse<T>(text);
        Log.Warning("Trying to de-serialize object from empty text");
        return default;
    }

    public static T? DeserializeObjectFromFile<T>(string fileName, string? password = null, bool isAbsolutePath = false)
    {
        if (!IsFileExist(fileName, isAbsolutePath))
        {
            Log.Info(fileName + " not exist, returning null");
            return default;
        }
        if (LoadFileWithPassword(fileName, password, isAbsolutePath) is { Length: > 0 } text) return JsonText.Parse<T>(text);
        Log.Warning("Can't decrypt file " + fileName);
        return default;
    }

    // ---- names ----

    /// <summary>Without what the system forbids in names, without dots at the end, and without accents.</summary>
    public static string SanitizeFileName(string name)
    {
        string forbidden = "[" + Regex.Escape(new string(Path.GetInvalidFileNameChars())) + "]";
        return StripVietnameseAccent(Regex.Replace(name, $@"{forbidden}*\.+$|{forbidden}+", "_"));
    }

    public static string StripVietnameseAccent(string text) => StripVietnameseAccentExtensions.StripVietnameseAccent(text);
}
