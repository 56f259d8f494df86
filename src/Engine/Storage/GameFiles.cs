using System.ComponentModel;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>
/// This program's way to the disk. Many paths come from scripts, and these over the network: elsewhere they could change other programs
/// and read what the player keeps to himself. So the program writes below one folder only, and reads there, in its own folders and
/// where the player pointed to.
/// </summary>
[Browsable(false)] // not for scripts to choose
public static class GameFiles
{
    static (string Folder, bool Write)[]? places; // folders end in a separator; none lets everything through

    /// <summary>Until then, as in tests and tools, files are read and written anywhere. Null lets go again.</summary>
    /// <param name="read">More folders, for reading alone.</param>
    public static void Confine(string? folder, params ReadOnlySpan<string> read)
    {
        places = null;
        if (folder is null) return;
        List<(string, bool)> all = [(Closed(folder), true)];
        foreach (string each in read) all.Add((Closed(each), false));
        places = [.. all];
    }

    /// <summary>The player chose this file or folder for the game to read, or to write as well.</summary>
    public static void Choose(string path, bool write = false)
    {
        if (places is not null) places = [.. places, (Closed(path), write)];
    }

    public static bool CanWrite(string path) => Own(path, toWrite: true) is not null;
    public static bool CanRead(string path) => Own(path, toWrite: false) is not null;

    /// <summary>The full path if it may be used. Whoever goes on with another form of it could mean another file.</summary>
    static string? Own(string path, bool toWrite)
    {
        string full = Path.GetFullPath(path);
        if (places is not { } all) return full;
        string closed = Closed(full);
        bool inside = Array.Exists(all, place => (place.Write || !toWrite) && closed.StartsWith(place.Folder, StringComparison.Ordinal));
        return inside ? full : null;
    }

    /// <summary>Gives the full path, for whoever is about to write there by a way of his own.</summary>
    /// <exception cref="UnauthorizedAccessException">It lies elsewhere.</exception>
    public static string ToWrite(string path) => Own(path, toWrite: true)
        ?? throw new UnauthorizedAccessException($"{path} can't be written: the game keeps its files below {places![0].Folder}");

    /// <inheritdoc cref="ToWrite"/>
    public static string ToRead(string path) => Own(path, toWrite: false)
        ?? throw new UnauthorizedAccessException($"{path} can't be read: it is none of the game's files");

    // ---- reading ----

    /// <summary>Whether the file is there for the game: of what it may not read it learns nothing.</summary>
    public static bool Exists(string? path) => !string.IsNullOrEmpty(path) && File.Exists(Own(path, toWrite: false));

    public static byte[] Read(string path) => File.ReadAllBytes(ToRead(path));
    public static string ReadText(string path) => File.ReadAllText(ToRead(path));

    /// <summary>The text of a file that was read as bytes: UTF-8, unless it begins with the mark of another encoding.</summary>
    public static string TextOf(byte[] content) => new StreamReader(new MemoryStream(content)).ReadToEnd();

    /// <summary>To read, also while somebody writes or replaces it.</summary>
    public static FileStream Open(string path) =>
        new(ToRead(path), FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);

    /// <summary>To read from several threads.</summary>
    public static SafeFileHandle OpenHandle(string path) =>
        File.OpenHandle(ToRead(path), share: FileShare.ReadWrite | FileShare.Delete);

    /// <summary>The full paths of the files in a folder; none if it isn't there.</summary>
    public static string[] List(string folder, string pattern = "*", SearchOption option = SearchOption.TopDirectoryOnly)
    {
        ToRead(Path.Combine(folder, Path.GetDirectoryName(pattern) ?? "")); // a pattern may lead to another folder
        return Directory.Exists(folder = ToRead(folder)) ? Directory.GetFiles(folder, pattern, option) : [];
    }

    public static string[] ListFolders(string folder) => Directory.Exists(folder = ToRead(folder)) ? Directory.GetDirectories(folder) : [];

    // ---- changes; what replaces a file is a WholeFile ----

    /// <summary>With the folders above it.</summary>
    public static void CreateFolder(string path) => Directory.CreateDirectory(ToWrite(path));

    /// <summary>One without which the program can't start: a file in its place is set aside.</summary>
    public static void ClaimFolder(string path)
    {
        try { CreateFolder(path); }
        catch (IOException) when (FileAmong(path) is { } file)
        {
            SetAside(file);
            CreateFolder(path);
        }
    }

    /// <summary>A file that grows or is changed in place, in a folder that is made if need be.</summary>
    public static FileStream Open(string path, FileMode mode, FileAccess access, FileShare share = FileShare.Read, int bufferSize = 4096)
    {
        path = ToOpen(path, mode, access);
        if (mode != FileMode.Open) CreateFolderFor(path);
        return new(path, mode, access, share, bufferSize);
    }

    /// <summary>All modes but one make a file that isn't there, also to read it.</summary>
    internal static string ToOpen(string path, FileMode mode, FileAccess access) =>
        mode == FileMode.Open && access == FileAccess.Read ? ToRead(path) : ToWrite(path);

    /// <summary>
    /// A file that one program has at a time: the others wait, for so long. Whoever ends, however he does, has it no more.
    /// </summary>
    internal static FileStream OpenAlone(string path, TimeSpan patience)
    {
        for (long end = Environment.TickCount64 + (long)patience.TotalMilliseconds;; Thread.Sleep(5))
        {
            try { return Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None); }
            catch (IOException e) when (IsTaken(e) && Environment.TickCount64 < end) { }
        }
    }

    /// <summary>
    /// For a file that several programs read and write anew: while this is open, it is nobody else's turn. None if another one keeps
    /// its turn for longer than that.
    /// </summary>
    internal static FileStream? TryTurn(string path, TimeSpan patience)
    {
        try { return OpenAlone(path + ".lock", patience); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>By the codes of Windows, Linux and macOS.</summary>
    static bool IsTaken(IOException e) => e.HResult is unchecked((int)0x80070020) or 11 or 35;

    public static void Append(string path, string text)
    {
        using FileStream file = OpenAlone(path, TimeSpan.FromSeconds(2));
        file.Seek(0, SeekOrigin.End);
        file.Write(Encoding.UTF8.GetBytes(text));
    }

    /// <summary>Also if there is none.</summary>
    public static void Delete(string file)
    {
        if (File.Exists(file = ToWrite(file))) File.Delete(file);
    }

    /// <summary>With all that is in it; also if there is none.</summary>
    public static void DeleteFolder(string folder)
    {
        if (Directory.Exists(folder = ToWrite(folder))) Directory.Delete(folder, recursive: true);
    }

    /// <summary>A file, in place of one that has the new name already, or a folder.</summary>
    public static void Move(string from, string to)
    {
        (from, to) = (ToWrite(from), CreateFolderFor(to));
        if (Directory.Exists(from)) Directory.Move(from, to);
        else Replace(from, to);
    }

    /// <summary>Windows refuses it for the moment in which somebody else, a virus scanner perhaps, has one of the files open.</summary>
    internal static void Replace(string from, string to)
    {
        for (long end = Environment.TickCount64 + 1000;; Thread.Sleep(5))
        {
            try
            {
                File.Move(from, to, overwrite: true);
                return;
            }
            catch (Exception e) when (OperatingSystem.IsWindows() && Environment.TickCount64 < end && !Directory.Exists(to)
                && (e is UnauthorizedAccessException || e is IOException taken && IsTaken(taken))) { }
        }
    }

    /// <returns>The file's full path.</returns>
    internal static string CreateFolderFor(string file)
    {
        file = ToWrite(file);
        if (Path.GetDirectoryName(file) is { } folder) Directory.CreateDirectory(folder);
        return file;
    }

    /// <summary>The file in the place of a folder, or of one above it. Elsewhere than among the game's files it is somebody's.</summary>
    static string? FileAmong(string path)
    {
        string? folder = Path.GetFullPath(path);
        while (folder is not null && !File.Exists(folder)) folder = Path.GetDirectoryName(folder);
        return folder is not null && CanWrite(folder) ? folder : null;
    }

    /// <summary>For what stands in the place of something else, and would be in the way at every start.</summary>
    internal static void SetAside(string path)
    {
        string aside = path + ".aside";
        for (int i = 2; Path.Exists(aside); i++) aside = $"{path}.aside{i}";
        Directory.Move(path, aside);
        Log.Warning($"{path} was in the way, and is {Path.GetFileName(aside)} now");
    }

    static string Closed(string folder) => Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
}
