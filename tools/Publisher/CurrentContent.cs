using System.Diagnostics;

namespace Publisher;

/// <summary>Builds the content of now, beside this tool: the game's own copy stays what it is, as on a player's device.</summary>
static class CurrentContent
{
    /// <returns>The folder of the bundles; none when something is wrong with the content, which the builder has told.</returns>
    public static string? Build()
    {
        string output = Path.Combine(AppContext.BaseDirectory, "content");
        Console.WriteLine("The content is being packed.");
        string[] arguments = ["exec", Known.Value("Builder"), Known.Value("Content"), Known.Value("Player"), Known.Value("Cache"),
            .. Known.Value("Art").Split('|')];
        ProcessStartInfo start = new("dotnet", arguments);
        start.Environment["CONTENT_OUTPUT"] = output;
        start.Environment["BUNDLE_PASSPHRASE"] = Known.Value("BundlePassphrase");
        using Process builder = Process.Start(start)!;
        builder.WaitForExit();
        return builder.ExitCode == 0 ? Path.Combine(output, "package", "AssetBundles", "Android") : null;
    }
}
