using System.Reflection;

namespace Ostra.Common;

/// <summary>
/// Passphrases that the build gives this assembly; content must have been encrypted with the same ones.
/// </summary>
public static class BuildSettings
{
    public static string BundlePassphrase { get; } = Read("BundlePassphrase");
    public static string UpdatePassphrase { get; } = Read("UpdatePassphrase");
    public static string TextPassphrase { get; } = Read("TextPassphrase");
    /// <summary>For resource scripts in their encrypted container; a whole number of 32 bits.</summary>
    public static uint ScriptContainerKey { get; } = uint.Parse(Read("ScriptContainerKey"));

    static string Read(string name) =>
        typeof(BuildSettings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(setting => setting.Key == name).Value!;
}
