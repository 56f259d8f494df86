using System.Diagnostics;
using System.Reflection;
using Ostra.Common;

namespace Publisher;

/// <summary>The program as players get it: with all that it needs, for a system that needn't be this one.</summary>
static class CurrentProgram
{
    /// <param name="system">As .NET names it: "win-x64".</param>
    /// <returns>Its folder; none when it can't be built, which the compiler has told.</returns>
    public static string? Build(string system)
    {
        string output = Path.Combine(AppContext.BaseDirectory, "program");
        if (Directory.Exists(output)) Directory.Delete(output, recursive: true);
        // The settings that this tool was built with hold for the program, too: its version is the one under which it is offered.
        IEnumerable<string> settings = typeof(BuildSettings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .Select(static setting => $"-p:{setting.Key}={setting.Value!.Replace("%", "%25").Replace(";", "%3B")}");
        string[] arguments = ["publish", Known.Value("Project"), "-r", system, "-o", output, "-v", "quiet", "-nologo", .. settings];
        using Process publish = Process.Start(new ProcessStartInfo("dotnet", arguments))!;
        publish.WaitForExit();
        return publish.ExitCode == 0 ? output : null;
    }
}
