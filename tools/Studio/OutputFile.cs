namespace ContentBuilder;

static class OutputFile
{
    /// <summary>Writes beside the file and renames: whoever reads it meanwhile sees the old one or the new one, whole.</summary>
    public static void Write(string path, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (FileStream file = File.Create(path + "~")) write(file);
        File.Move(path + "~", path, overwrite: true);
    }

    public static void Write(string path, byte[] data) => Write(path, file => file.Write(data));
}
