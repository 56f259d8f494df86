/*
 * Turns the game's analysis events into reports for VemDataGA. OnEnter sets up the sender,
 * OnCustomEvent picks the report type and its fields for each event, and Send fetches their values
 * from AnalysisCenter and commits the report. Values such as the level or the result must
 * therefore be in AnalysisCenter before the event is raised. An event without a case sends
 * nothing.
 */
using static ryxTessolin.Plugins.Corvane.VemCore.Sdk.AnalysisConst;

namespace ryxTessolin.Plugins.Corvane.VemCore.VemAnalysis;

/// <summary>Sends what happens in the game to the framework's own server, with the details that the centre keeps.</summary>
public class VemAnalysis : AnalysisSDK
{
    /// <summary>As which game reports are sent; the configured one's unless somebody says otherwise.</summary>
    public string appKey = "";

    /// <summary>
    /// Init sends a first report by itself, so appKey has to be set before this; a later change
    /// waits for the next OnEnter.
    /// </summary>
    public override void OnEnter()
    {
        base.OnEnter();
        VemDataGA.Instance.Init(appKey.Length > 0 ? appKey : UrlManager.Instance.GetGameKey());
    }

    /// <summary>Time that is spent from now on is nobody's business.</summary>
    public override void Clear() => VemDataGA.Instance.End();

    public override void OnCustomEvent(AnalysisType type)
    {
        const string id = VemGAParam.OpenID, level = VemGAParam.Level, time = VemGAParam.LevelDuration;
        switch (type)
        {
            case AnalysisType.OpenLoading: Send(EVemGAType.OpenLoading); break;
            case AnalysisType.OpenMain: Send(EVemGAType.OpenMain, (id, ParamOpenID)); break;
            case AnalysisType.LoginSuccess:
                Send(EVemGAType.LoginSuccess, (id, ParamOpenID), (level, ParamLevel), (VemGAParam.Gold, ParamGold));
                break;
            case AnalysisType.LevelStart: Send(EVemGAType.LevelStart, (id, ParamOpenID), (level, ParamLevel)); break;
            case AnalysisType.LevelRestart: // a level that was lost, and one that begins
                // LevelEnd reads ParamRes at the moment it is sent, so the result must be set
                // first.
                AnalysisCenter.Instance.SetOtherInfo(ParamRes, NO);
                OnCustomEvent(AnalysisType.LevelEnd);
                OnCustomEvent(AnalysisType.LevelStart);
                break;
            case AnalysisType.LevelEnd:
                Send(EVemGAType.LevelEnd, (id, ParamOpenID), (level, ParamLevel), (VemGAParam.res, ParamRes), (time, ParamLevelTime));
                break;
            case AnalysisType.LevelTip: Send(EVemGAType.LevelTip, (id, ParamOpenID), (level, ParamLevel), (time, ParamLevelTime)); break;
            case AnalysisType.LevelSkip: Send(EVemGAType.LevelSkip, (id, ParamOpenID), (level, ParamLevel), (time, ParamLevelTime)); break;
            case AnalysisType.LevelGetReward:
                Send(EVemGAType.LevelGetReward, (id, ParamOpenID), (level, ParamLevel), (VemGAParam.IsMultiple, ParamIsMultiple));
                break;
            // Needs AnalysisType to number these events without gaps and in the table's order: the
            // one after RewardADLoaded has index 1 and is sent as RewardADPlayStart.
            case >= AnalysisType.RewardADLoaded and <= AnalysisType.BannerClick:
                Send(advertisements[type - AnalysisType.RewardADLoaded], (id, ParamOpenID));
                break;
            case AnalysisType.ActionEvent:
                Send(EVemGAType.ActionEvent, (id, ParamOpenID), (VemGAParam.ActionId, ActionId), (VemGAParam.Param1, Param1),
                    (VemGAParam.Param2, Param2), (VemGAParam.Param3, Param3));
                break;
            case AnalysisType.Exit: Send(EVemGAType.EXIT, (id, ParamOpenID)); break;
        }
    }

    /// <summary>
    /// Indexed by the distance from AnalysisType.RewardADLoaded, so the order counts. A plain
    /// offset wouldn't do for the report numbers, which jump from 503 to 510 and from 513 to 520.
    /// </summary>
    static readonly EVemGAType[] advertisements =
    [
        EVemGAType.RewardADLoaded, EVemGAType.RewardADPlayStart, EVemGAType.RewardADClick, EVemGAType.RewardADPlayEnd,
        EVemGAType.InterstitialADLoaded, EVemGAType.InterstitialADPlayStart, EVemGAType.InterstitialADClick,
        EVemGAType.InterstitialADPlayEnd, EVemGAType.BannerADLoaded, EVemGAType.BannerADPlayStart, EVemGAType.BannerADClick,
    ];

    /// <summary>
    /// The details join whatever AddData has already put into the pending report. Commit sends it
    /// all and begins an empty one, so nothing carries over to the next event.
    /// </summary>
    static void Send(EVemGAType type, params ReadOnlySpan<(string Field, string Key)> details)
    {
        foreach ((string field, string key) in details) VemDataGA.Instance.AddData(field, AnalysisCenter.Instance.GetOtherInfo(key));
        VemDataGA.Instance.Commit(type);
    }
}
