using System.Diagnostics;

namespace Framework.Tests;

/// <summary>A test that compares with a program of the system, and is skipped where that is missing.</summary>
public sealed class ToolFactAttribute : FactAttribute
{
    public ToolFactAttribute(params string[] tools)
    {
        string[] missing = tools.Where(tool => !Tool.Exists(tool)).ToArray();
        if (missing.Length > 0) Skip = "not installed: " + string.Join(", ", missing);
    }
}

/// <summary>A test that compares with a module of the system's Python, and is skipped where that is missing.</summary>
public sealed class PythonFactAttribute : FactAttribute
{
    public const string Python = "/usr/bin/python3"; // others don't see the system's modules

    public PythonFactAttribute(string module)
    {
        if (!File.Exists(Python) || !Has(module)) Skip = "not installed: Python's " + module;
    }

    static bool Has(string module)
    {
        using Process process = Process.Start(new ProcessStartInfo(Python, ["-c", "import " + module]) { RedirectStandardError = true })!;
        process.StandardError.ReadToEnd();
        process.WaitForExit();
        return process.ExitCode == 0;
    }
}

static class Tool
{
    public static bool Exists(string name) =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator)
            .Any(folder => File.Exists(Path.Combine(folder, name)) || File.Exists(Path.Combine(folder, name + ".exe")));

    public static byte[] Run(string name, byte[] input, params string[] arguments)
    {
        ProcessStartInfo start = new(name, arguments)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["LC_ALL"] = "C.UTF-8"; // tools write file names in the system's encoding
        using Process process = Process.Start(start)!;
        Task<string> errors = process.StandardError.ReadToEndAsync();
        Task feeding = Task.Run(() =>
        {
            process.StandardInput.BaseStream.Write(input);
            process.StandardInput.Close();
        });
        MemoryStream output = new();
        process.StandardOutput.BaseStream.CopyTo(output);
        feeding.Wait();
        process.WaitForExit();
        Assert.True(process.ExitCode == 0, name + ": " + errors.Result);
        return output.ToArray();
    }
}
