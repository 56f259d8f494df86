namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk;

/// <summary>Leads to a service of one kind; its centre calls it, and it answers there.</summary>
public abstract class ISDK
{
    public bool IsDefault { get; set; }

    public abstract void Clear();
    public virtual void OnEnter() { }
    public virtual void OnApplicationPause(bool pause) { }
    public virtual void OnApplicationFocus(bool focus) { }
    public virtual void OnApplicationQuit() { }
}

/// <summary>What to play, and how, stands in the centre's information.</summary>
public abstract class ADSDK : ISDK
{
    public virtual bool IsRewardADLoaded(string adName) => false;
    public virtual void PlayRewardAD() { }
    public virtual bool IsInterstitialADLoaded(string adName) => false;
    public virtual void PlayInterstitialAD() { }
    public virtual bool IsBannerADLoaded(string adName) => false;
    public virtual void PlayBannerAD() { }
    public virtual void RemoveBannerAD() { }
    public virtual void OnCustomEvent(int customEvent) { }
}

public abstract class AccountSDK : ISDK
{
    public virtual void Login() { }
    public virtual void Logout() { }
    public virtual void OnCustomEvent(int customEvent) { }
}

public abstract class AnalysisSDK : ISDK
{
    public virtual void OnCustomEvent(AnalysisType type) { }
}

public abstract class PurchaseSDK : ISDK
{
    public virtual void StartPurchase() { }
    public virtual void OnCustomEvent(int customEvent) { }
}

public abstract class PushSDK : ISDK
{
    public virtual void CancelPush(string key) { }
    public virtual void LocalPush(string key, string content, string time, int pushType, int repeatUnit) { }
}

public abstract class ShareSDK : ISDK;
