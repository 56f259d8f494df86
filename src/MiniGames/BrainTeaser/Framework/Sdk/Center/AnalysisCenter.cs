/*
 * Reports how the game is played to every adapter that is an AnalysisSDK, not just to the default
 * one. The public methods each pick a type and its details and hand them to Tell, which stores the
 * details as text in the centre's information and then sends the type alone. ADCenter skips Tell
 * and calls OnCustomEvent itself, as its reports have no details.
 */
using static ryxTessolin.Plugins.Corvane.VemCore.Sdk.AnalysisConst;

namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;

/// <summary>How the game is played. Adapters read the details of a report from the centre's information.</summary>
public class AnalysisCenter : BaseCenter<AnalysisCenter>
{
    /// <summary>
    /// Sends the type without touching the stored details; adapters of another class are passed
    /// over.
    /// </summary>
    public void OnCustomEvent(AnalysisType type) => Each(adapter => (adapter as AnalysisSDK)?.OnCustomEvent(type));

    void Tell(AnalysisType type, params ReadOnlySpan<(string Key, object Value)> details)
    {
        // Stored before the report is sent, since adapters look the details up during the call.
        // Keys that this report doesn't set keep the values of earlier ones. A bool becomes "1" or
        // "0", anything else its usual text.
        foreach ((string key, object value) in details) SetOtherInfo(key, value is bool yes ? yes ? YES : NO : $"{value}");
        OnCustomEvent(type);
    }

    public override void OnApplicationQuit()
    {
        // The adapters hear of the quitting first and get the Exit report after it.
        base.OnApplicationQuit();
        OnCustomEvent(AnalysisType.Exit);
    }

    public void OnFirstEnterLoading() => Tell(AnalysisType.OpenLoading);
    public void OnFirstEnterMain() => Tell(AnalysisType.OpenMain);

    public void OnRegisterSuccess(string guid, string openid, string method) =>
        Tell(AnalysisType.CompletedRegistration, (ParamGUID, guid), (ParamOpenID, openid), (ParamRegisterMethod, method));

    public void OnLoginSuccess(string guid, string openid, int level, int gold) =>
        Tell(AnalysisType.LoginSuccess, (ParamGUID, guid), (ParamOpenID, openid), (ParamLevel, level), (ParamGold, gold));

    public void OnLevelStart(string level) => Tell(AnalysisType.LevelStart, (ParamLevel, level));
    /// <summary>
    /// Gives the same detail as the overload for text: 7 and "7" are both stored as "7".
    /// </summary>
    public void OnLevelStart(int level) => Tell(AnalysisType.LevelStart, (ParamLevel, level));
    public void OnLevelRestart(int level, int time) => Tell(AnalysisType.LevelRestart, (ParamLevel, level), (ParamLevelTime, time));

    /// <summary>
    /// OnLevelEnd(3, true, 40) stores "3" as ParamLevel, "40" as ParamLevelTime and "1" as
    /// ParamRes.
    /// </summary>
    public void OnLevelEnd(int level, bool isWin, int time) =>
        Tell(AnalysisType.LevelEnd, (ParamLevel, level), (ParamLevelTime, time), (ParamRes, isWin));

    public void OnLevelTip(int level, int time) => Tell(AnalysisType.LevelTip, (ParamLevel, level), (ParamLevelTime, time));
    public void OnLevelSkip(int level, int time) => Tell(AnalysisType.LevelSkip, (ParamLevel, level), (ParamLevelTime, time));

    /// <summary>
    /// The flag for a reward from an advertisement is stored under ParamIsMultiple, so adapters
    /// have to look for it there.
    /// </summary>
    public void OnLevelGetReward(int level, bool isADReward) =>
        Tell(AnalysisType.LevelGetReward, (ParamLevel, level), (ParamIsMultiple, isADReward));

    public void OnCompletedTutorial(string tutorialID, bool isSuccess) =>
        Tell(AnalysisType.CompletedTutorial, (ParamTutorialID, tutorialID), (ParamTutorialRes, isSuccess));

    /// <summary>
    /// Turns the three numbers into text and leaves the rest to the overload below, so both forms
    /// report alike.
    /// </summary>
    public void OnActionEvent(int action, int param1, int param2, int param3) => OnActionEvent(action, $"{param1}", $"{param2}", $"{param3}");

    public void OnActionEvent(int action, string param1, string param2, string param3) =>
        Tell(AnalysisType.ActionEvent, (ActionId, action), (Param1, param1), (Param2, param2), (Param3, param3));

    /// <summary>
    /// ADCenter sends these advertisement types too when an adapter passes isReport as true;
    /// calling both for one event reports it twice.
    /// </summary>
    public void OnRewardADLoaded() => Tell(AnalysisType.RewardADLoaded);
    public void OnRewardADPlayStart() => Tell(AnalysisType.RewardADPlayStart);
    public void OnRewardADClick() => Tell(AnalysisType.RewardADClick);
    public void OnRewardADPlayEnd() => Tell(AnalysisType.RewardADPlayEnd);
    public void OnInterstitialADLoaded() => Tell(AnalysisType.InterstitialLoaded);
    public void OnInterstitialADPlayStart() => Tell(AnalysisType.InterstitialPlayStart);
    public void OnInterstitialADClick() => Tell(AnalysisType.InterstitialClick);
    public void OnInterstitialADPlayEnd() => Tell(AnalysisType.InterstitialPlayEnd);
    public void OnBannerLoaded() => Tell(AnalysisType.BannerLoaded);
    public void OnBannerPlayStart() => Tell(AnalysisType.BannerPlayStart);
    public void OnBannerClick() => Tell(AnalysisType.BannerClick);
}
