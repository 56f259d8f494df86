namespace Engine;

/// <summary>
/// A file as scripts open it, under the name of System.IO.FileStream: to read where <see cref="GameFiles"/> lets them, to write where the
/// game keeps its files.
/// </summary>
public class ScriptFile(string path, FileMode mode, FileAccess access, FileShare share)
    : FileStream(GameFiles.ToOpen(path, mode, access), mode, access, share)
{
    public ScriptFile(string path, FileMode mode) : this(path, mode, AccessFor(path, mode)) { }
    public ScriptFile(string path, FileMode mode, FileAccess access) : this(path, mode, access, FileShare.Read) { }

    static FileAccess AccessFor(string path, FileMode mode) =>
        mode == FileMode.Append ? FileAccess.Write
        : mode == FileMode.Open && !GameFiles.CanWrite(path) ? FileAccess.Read
        : FileAccess.ReadWrite;
}
