namespace ryxTessolin.Scripts.Common;

/// <summary>How panels ask for advertisements between two levels, and for banners, of which there are none.</summary>
public static class AdU
{
    /// <summary>Without anybody who plays it, it is over at once.</summary>
    public static void PlayInterstitialAd(string code, bool init) =>
        ADCenter.Instance.PlayInterstitialAD(code, static error =>
        {
            if (GameMgr.Instance is { Alive: true } game) game.OnLoadInterstitialADCallback(error);
        });

    public static void PlayBannerAd(string code, int nWidth, int nHeight, bool init) { }
}
