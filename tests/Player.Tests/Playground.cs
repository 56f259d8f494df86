using System.Diagnostics;
using System.Reflection;

namespace Player.Tests;

/// <summary>A folder of its own for the program, where it finds scripts and keeps its files.</summary>
sealed class Playground : IDisposable
{
    public static readonly string Program = Known("Player");

    public string Folder { get; } = Directory.CreateTempSubdirectory("player").FullName;

    public static string Known(string name) =>
        typeof(Playground).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == name).Value!;

    public void Dispose() => Directory.Delete(Folder, recursive: true);

    public Process Start(string arguments, params (string Name, string Value)[] settings)
    {
        ProcessStartInfo start = new("dotnet", $"exec \"{Program}\" {arguments}")
            { RedirectStandardOutput = true, RedirectStandardError = true, WorkingDirectory = Folder };
        start.Environment["XDG_DATA_HOME"] = Folder; // where it keeps its preferences
        start.Environment.Remove("DISPLAY");
        start.Environment.Remove("WAYLAND_DISPLAY");
        start.Environment["XDG_RUNTIME_DIR"] = Folder; // without one, Wayland's library has its own word on it
        foreach ((string name, string value) in settings) start.Environment[name] = value;
        return Process.Start(start)!;
    }

    public void Write(string name, string text) => File.WriteAllText(Path.Combine(Folder, name), text);
}
