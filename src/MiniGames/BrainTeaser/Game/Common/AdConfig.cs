namespace ryxTessolin.Scripts.Common;

/// <summary>Where advertisements are due, and by which numbers the advertising account knows their places.</summary>
public static class AdConfig
{
    /// <summary>The levels below 30 that none follows.</summary>
    public static readonly int[] AD_INTERSTITIAL = [6, 9, 12, 15, 17, 19, 21, 23, 25, 27, 29];

    public static readonly Dictionary<string, string> AD_ID_DICT = new(
    [
        .. At(610001, 7, Settings.RewardPlace), .. At(600001, 5, Settings.BannerPlace), .. At(620001, 7, Settings.InterstitialPlace),
    ]);

    static IEnumerable<KeyValuePair<string, string>> At(int first, int count, string place) =>
        Enumerable.Range(first, count).Select(key => KeyValuePair.Create($"{key}", place));
}

/// <summary>What the advertisement centre calls them.</summary>
public static class ADNameConst
{
    public const string RewardAd = "reward", InterstitialAd = "interstitial", Banner = "banner";
}
