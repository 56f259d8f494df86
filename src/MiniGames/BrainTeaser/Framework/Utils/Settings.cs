using System.Reflection;

namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>What the build gives the game.</summary>
static class Settings
{
    public static string Key { get; } = Read("BrainTeaserKey");
    public static string Vector { get; } = Read("BrainTeaserVector");
    public static string Server { get; } = Read("BrainTeaserServer");
    public static string PrivacyPage { get; } = Read("BrainTeaserPrivacyPage");

    static string Read(string name) =>
        typeof(Settings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(setting => setting.Key == name).Value!;
}
