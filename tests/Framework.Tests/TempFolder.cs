namespace Framework.Tests;

/// <summary>An empty folder that goes away with the test.</summary>
sealed class TempFolder : IDisposable
{
    /// <summary>As the program writes paths on every system.</summary>
    public string Path { get; } = Directory.CreateTempSubdirectory("ostra-test-").FullName.Replace('\\', '/');

    public string this[string name] => $"{Path}/{name}";

    public string Write(string name, string text)
    {
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(this[name])!);
        File.WriteAllText(this[name], text);
        return this[name];
    }

    public void Dispose()
    {
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                Directory.Delete(Path, true);
                return;
            }
            catch (IOException) when (attempt < 50)
            {
                Thread.Sleep(20); // a thread that is ending may still write its last file
            }
        }
    }
}
