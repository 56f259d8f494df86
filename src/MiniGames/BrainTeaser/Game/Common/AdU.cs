namespace ryxTessolin.Scripts.Common;

/// <summary>
/// How panels ask for advertisements. There are no banners; one between two levels is the advertisement centre's. Those that bring a
/// reward are asked of the centre itself.
/// </summary>
public static class AdU
{
    public static void PlayRewardAd(string code, bool isHorizontal, string userId, bool init) { }

    /// <summary>Without anybody who plays it, it is over at once.</summary>
    public static void PlayInterstitialAd(string code, bool init) => ADCenter.Instance.PlayInterstitialAD(code, OnInterstitialComplete);

    public static void OnInterstitialComplete(Error? error)
    {
        if (GameMgr.Instance is { Alive: true } game) game.OnLoadInterstitialADCallback(error);
    }

    public static void PlayBannerAd(string code, int nWidth, int nHeight, bool init) { }
    public static string? GetAdKey(string adId) => null;
}
