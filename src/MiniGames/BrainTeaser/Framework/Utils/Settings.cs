/*
 * Reads strings that the build wrote into the assembly's metadata attributes, one key for each
 * property. They are filled when the type is initialised and stay the same from then on.
 */
using System.Reflection;

namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>What the build gives the game.</summary>
static class Settings
{
    public static string Key { get; } = Read("BrainTeaserKey");
    public static string Vector { get; } = Read("BrainTeaserVector");
    public static string Server { get; } = Read("BrainTeaserServer");
    public static string PrivacyPage { get; } = Read("BrainTeaserPrivacyPage");

    // The advertising account's places, and the shops' name for playing without advertisements.
    public static string RewardPlace { get; } = Read("BrainTeaserRewardPlace");
    public static string BannerPlace { get; } = Read("BrainTeaserBannerPlace");
    public static string InterstitialPlace { get; } = Read("BrainTeaserInterstitialPlace");
    public static string Subscription { get; } = Read("BrainTeaserSubscription");

    /// <summary>
    /// Single throws if a key is absent or stands twice. As this runs in static initialisers, one
    /// bad key makes the whole class unusable, whichever property was asked for.
    /// </summary>
    static string Read(string name) =>
        typeof(Settings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(setting => setting.Key == name).Value!;
}
