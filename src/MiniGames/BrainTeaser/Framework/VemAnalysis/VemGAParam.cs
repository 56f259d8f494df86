/*
 * Holds the vocabulary of the reports: numbers for what a report is about, and names for its
 * fields. VemAnalysis chooses from both, while VemDataGA writes the number into "type" and fills
 * in fields of its own, such as "gamekey" and "timestamp". Changing a value here changes what the
 * server receives.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.VemAnalysis;

/// <summary>What a report is about, as the server knows it.</summary>
public enum EVemGAType
{
    /// <summary>
    /// Commit sends the number as text, LevelStart as "200", so a member can be renamed freely but
    /// not renumbered.
    /// </summary>
    Init = 100, OpenLoading = 101, OpenMain = 102, LoginSuccess = 103, LevelStart = 200, LevelEnd = 201, LevelTip = 202,
    EndlessLevelStart = 203, EndlessLevelEnd = 204, LevelSkip = 205, LevelGetReward = 206, OnlineTime = 300, RewardADLoaded = 500,
    RewardADPlayStart = 501, RewardADClick = 502, RewardADPlayEnd = 503, InterstitialADLoaded = 510, InterstitialADPlayStart = 511,
    InterstitialADClick = 512, InterstitialADPlayEnd = 513, BannerADLoaded = 520, BannerADPlayStart = 521, BannerADClick = 522,
    ActionEvent = 600, EXIT = 9000,
}

/// <summary>A report's fields.</summary>
public static class VemGAParam
{
    /// <summary>
    /// These become keys of the report's JSON, where case counts. OnlineTime goes out as
    /// "duration", the whole seconds since the last report, and is not the level's "levelDuration".
    /// </summary>
    public const string Type = "type", GameKey = "gamekey", DeviceId = "deviceId", DeviceModel = "deviceModel", DeviceSystem = "deviceSystem",
        DeviceBrand = "deviceBrand", GUID = "guid", OpenID = "openid", Timestap = "timestamp", AppVersion = "appVersion",
        AppBuild = "appBuild", Level = "level", IsMultiple = "isMultiple", res = "res", SEX = "sex", City = "city", PhoneNum = "phone",
        Gold = "gold", MAC = "mac", NET = "net", OnlineTime = "duration", LevelDuration = "levelDuration", ActionId = "actionId",
        Param1 = "param1", Param2 = "param2", Param3 = "param3";
}

/// <summary>Names that games use for their own events.</summary>
public static class GAOtherInfo
{
    /// <summary>
    /// AnalysisParamCommitType has its own name as its value, so renaming it changes the string
    /// too.
    /// </summary>
    public const string AnalysisEventName = "name", AnalysisParamCommitType = nameof(AnalysisParamCommitType),
        AnalysisViewLoading = "analysis_view_loading", AnalysisViewIndex = "analysis_view_index", AnalysisLv = "analysis_lv",
        AnalysisLvBegin = "analysis_lv_begin", AnalysisLvEnd = "analysis_lv_end", AnalysisLvCancel = "analysis_lv_cancel",
        AnalysisLvTime = "analysis_lv_time", AnalysisLvTip = "analysis_lv_tip", AnalysisLvSkip = "analysis_lv_skip",
        AnalysisSign = "analysis_sign", AnalysisSignDay = "analysis_sign_day", AnalysisShop = "analysis_shop",
        AnalysisShopThing = "analysis_shop_thing", AnalysisResult = "analysis_result", AnalysisResultReward = "analysis_result_reward",
        AnalysisAdReward = "analysis_ad_reward", AnalysisAdRewardShow = "analysis_ad_reward_show",
        AnalysisAdInterstitial = "analysis_ad_interstitial", AnalysisExit = "analysis_exit";
}
