/*
 * Plays reward, interstitial and banner advertisements through the default adapter and tells the
 * game when one is over. A request first stores its details in the centre's information, because
 * the adapter's play methods take no such arguments, and then calls the adapter. The adapter
 * answers through the CallDid methods, which all end in Hear: it either calls the waiting
 * listeners or turns the event into a report for AnalysisCenter.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;

/// <summary>Advertisements. Without an adapter each is over at once, as if it had been seen.</summary>
public class ADCenter : BaseCenter<ADCenter>
{
    public enum ADEvent { LoadedSuccess, LoadedFail, PlayStart, PlayFail, PlayEnd, Click, Reward, CallFinish }
    public enum ADBannerDir { Top, Bottom }
    public enum ECustomEvent { Other }

    public static class ADConst
    {
        public const string ParamVideoOrientation = nameof(ParamVideoOrientation), ParamUserID = nameof(ParamUserID),
            ParamVideoName = nameof(ParamVideoName), ParamVideoInit = nameof(ParamVideoInit), ParamCustomData = nameof(ParamCustomData),
            ParamBannerDir = nameof(ParamBannerDir), ParamBannerDestroy = nameof(ParamBannerDestroy),
            NativeParamBannerHeightDP = nameof(NativeParamBannerHeightDP);
    }

    /// <summary>
    /// Listeners of the advertisement now playing; CallFinish empties the slot, so a listener hears
    /// one ending for each time it was bound.
    /// </summary>
    Action<Error?>? m_didGameRewardAdFinished, m_didGameInterstitialAdFinished;

    /// <summary>
    /// Null if no adapter was added, and also if the default one is not an ADSDK; both count as
    /// having no adapter.
    /// </summary>
    ADSDK? Default => GetDefault() as ADSDK;

    public override void OnEnter() { }
    public void CallDidOtherFinished(ECustomEvent customEvent) { }

    /// <param name="preload">The adapter is to load it, not to show it.</param>
    void Describe(string adName, bool preload)
    {
        // These keys are shared by all kinds of advertisement and keep their values until
        // overwritten, so they are set anew before each adapter call.
        SetOtherInfo(ADConst.ParamVideoName, adName);
        SetOtherInfo(ADConst.ParamVideoInit, preload ? "true" : "false");
    }

    public void PreloadRewardAD(string adName)
    {
        Describe(adName, preload: true);
        // Preloading goes through the same adapter method as playing; ParamVideoInit, "true" here,
        // is what tells the two apart.
        Default?.PlayRewardAD();
    }

    /// <summary>
    /// True without an adapter, so that a game which waits for loading goes on to play, where the
    /// advertisement is over at once.
    /// </summary>
    public bool IsRewardADLoaded(string adName) => Default?.IsRewardADLoaded(adName) ?? true;

    public void PlayRewardAD(string adName, bool isHorizontal, string userId, Action<Error?>? callback)
    {
        // Bound before anything is played: without an adapter the ending comes before this method
        // returns.
        Bind(ref m_didGameRewardAdFinished, callback);
        Describe(adName, preload: false);
        SetOtherInfo(ADConst.ParamVideoOrientation, isHorizontal ? "true" : "false");
        SetOtherInfo(ADConst.ParamUserID, userId);
        if (Default is { } adapter) adapter.PlayRewardAD();
        else CallDidGameRewardADEvent(ADEvent.CallFinish, null, true);
    }

    public void PreloadInterstitialAD(string adName)
    {
        Describe(adName, preload: true);
        Default?.PlayInterstitialAD();
    }

    public bool IsInterstitialADLoaded(string adName) => Default?.IsInterstitialADLoaded(adName) ?? true;

    public void PlayInterstitialAD(string adName, Action<Error?>? callback)
    {
        Bind(ref m_didGameInterstitialAdFinished, callback);
        Describe(adName, preload: false);
        if (Default is { } adapter) adapter.PlayInterstitialAD();
        else CallDidGameInterstitialADEvent(ADEvent.CallFinish, null, true);
    }

    public bool IsBannerADLoaded(string adName) => Default?.IsBannerADLoaded(adName) ?? true;

    public void PlayBannerAD(string adName)
    {
        Describe(adName, preload: false);
        Default?.PlayBannerAD();
    }

    public void RemoveBannerAD(string adName, bool isDestroy)
    {
        SetOtherInfo(ADConst.ParamVideoName, adName);
        SetOtherInfo(ADConst.ParamBannerDestroy, $"{isDestroy}");
        Default?.RemoveBannerAD();
    }

    /// <summary>Whoever goes no longer wants to hear how an advertisement ended.</summary>
    public void ClearByTarget(object target)
    {
        // A listener is matched by its delegate's Target, so the target has to be the very object
        // whose method was bound; static methods have none and stay.
        Forget(ref m_didGameRewardAdFinished);
        Forget(ref m_didGameInterstitialAdFinished);

        void Forget(ref Action<Error?>? slot)
        {
            // Delegates are immutable, so the loop walks the old list while the slot is replaced.
            // An empty slot gives no rounds.
            foreach (Action<Error?> each in Delegate.EnumerateInvocationList(slot))
                if (ReferenceEquals(each.Target, target)) slot -= each;
        }
    }

    // ---- for adapters to call ----

    public void CallDidGameRewardADEvent(ADEvent adEvent, Error? error, bool isReport) =>
        Hear(adEvent, error, isReport, ref m_didGameRewardAdFinished, AnalysisType.RewardADLoaded);

    public void CallDidGameInterstitialADEvent(ADEvent adEvent, Error? error, bool isReport) =>
        Hear(adEvent, error, isReport, ref m_didGameInterstitialAdFinished, AnalysisType.InterstitialLoaded);

    public void CallDidGameBannerADEvent(ADEvent adEvent, Error? error, bool isReport)
    {
        Action<Error?>? nobody = null;
        // Banners have no PlayEnd report: BannerLoaded + 3 would be CompletedTutorial. Nobody
        // waits for a banner either, so CallFinish has no effect.
        if (adEvent != ADEvent.PlayEnd) Hear(adEvent, error, isReport, ref nobody, AnalysisType.BannerLoaded);
    }

    /// <param name="loaded">The first of this kind's four reports.</param>
    static void Hear(ADEvent adEvent, Error? error, bool isReport, ref Action<Error?>? finished, AnalysisType loaded)
    {
        if (adEvent == ADEvent.CallFinish)
        {
            Action<Error?>? all = finished;
            finished = null; // first: one of them may play the next
            all?.Invoke(error);
            return;
        }
        // The place in this list is the distance from the kind's Loaded member: PlayStart is 1,
        // and InterstitialLoaded + 1 is InterstitialPlayStart. LoadedFail, PlayFail and Reward
        // give -1 and are not reported.
        int report = Array.IndexOf([ADEvent.LoadedSuccess, ADEvent.PlayStart, ADEvent.Click, ADEvent.PlayEnd], adEvent);
        if (isReport && report >= 0) AnalysisCenter.Instance.OnCustomEvent(loaded + report);
    }
}
