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

    static string Read(string name) =>
        typeof(BuildSettings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(setting => setting.Key == name).Value!;
}
