using System.Reflection;

namespace Ostra.Common;

/// <summary>
/// Settings that the build gives this assembly. Content must have been encrypted with the same passphrases.
/// </summary>
public static class BuildSettings
{
    public static string BundlePassphrase { get; } = Read("BundlePassphrase");
    public static string UpdatePassphrase { get; } = Read("UpdatePassphrase");
    public static string TextPassphrase { get; } = Read("TextPassphrase");
    /// <summary>For resource scripts in their encrypted container; a whole number of 32 bits.</summary>
    public static uint ScriptContainerKey { get; } = uint.Parse(Read("ScriptContainerKey"));
    /// <summary>The publisher's login service, whose address tells the area that the player is in.</summary>
    public static string LoginHost { get; } = Read("LoginHost");

    public static string ProgramVersion { get; } = Read("ProgramVersion");
    /// <summary>By this byte servers scramble their configuration, where they do.</summary>
    public static byte UpdateScramble { get; } = byte.Parse(Read("UpdateScramble"));
    /// <summary>The file of the program's update configuration, encrypted unless it is "update.json".</summary>
    public static string UpdateConfigName { get; } = Read("UpdateConfigName");
    /// <summary>Under this name the attribution service hears of a failed update.</summary>
    public static string UpdateFailedEvent { get; } = Read("UpdateFailedEvent");

    /// <summary>As phones name this program among others.</summary>
    public static string PackageName { get; } = Read("PackageName");
    /// <summary>By these the analytics service knows the game and its trials, and here it listens.</summary>
    public static string AnalyticsId { get; } = Read("AnalyticsId");
    public static string AnalyticsDebugId { get; } = Read("AnalyticsDebugId");
    public static string AnalyticsServer { get; } = Read("AnalyticsServer");
    /// <summary>By these the crash reporter knows the game where its content names no other.</summary>
    public static string CrashReportIdForAndroid { get; } = Read("CrashReportIdForAndroid");
    public static string CrashReportIdForiOS { get; } = Read("CrashReportIdForiOS");

    /// <summary>
    /// The taps by which a tester makes the bundle manager tell its state: thirds of the screen from left to right, 1 to 3.
    /// </summary>
    public static int[] DebugTaps { get; } = [.. Read("DebugTaps").Select(column => column - '0')];

    static string Read(string name) =>
        typeof(BuildSettings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(setting => setting.Key == name).Value!;
}
