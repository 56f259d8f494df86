/*
 * Names the reports that AnalysisCenter passes to its adapters, with the keys under which it first
 * stores their details as text.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk;

/// <summary>What the game reports about how it is played.</summary>
public enum AnalysisType
{
    OpenLoading, OpenMain, CompletedRegistration, LoginSuccess, LevelStart, LevelRestart, LevelEnd, LevelTip, EndlessLevelStart,
    /// <summary>
    /// The order matters: ADCenter finds a report by adding 0 to 3 to a kind's Loaded member, so
    /// Loaded, PlayStart, Click and PlayEnd must stay in a row. RewardADLoaded + 2 is
    /// RewardADClick.
    /// </summary>
    EndlessLevelEnd, LevelSkip, LevelGetReward, RewardADLoaded, RewardADPlayStart, RewardADClick, RewardADPlayEnd, InterstitialLoaded,
    InterstitialPlayStart, InterstitialClick, InterstitialPlayEnd, BannerLoaded, BannerPlayStart, BannerClick, CompletedTutorial,
    ActionEvent, Exit, Custom,
}

/// <summary>Under these names the centre keeps the details.</summary>
public static class AnalysisConst
{
    /// <summary>
    /// ParamCustom is the one key here whose text differs from its name; YES and NO are what
    /// AnalysisCenter writes for a bool.
    /// </summary>
    public const string ParamCustom = "ParamType", ParamGUID = nameof(ParamGUID), ParamOpenID = nameof(ParamOpenID),
        ParamLevel = nameof(ParamLevel), ParamIsMultiple = nameof(ParamIsMultiple), ParamLevelTime = nameof(ParamLevelTime),
        ParamRes = nameof(ParamRes), ParamSex = nameof(ParamSex), ParamScore = nameof(ParamScore), ParamGold = nameof(ParamGold),
        ParamCity = nameof(ParamCity), ParamPhoneNum = nameof(ParamPhoneNum), ParamADSDK = nameof(ParamADSDK),
        ParamADPlacement = nameof(ParamADPlacement), ParamRegisterMethod = nameof(ParamRegisterMethod),
        ParamTutorialID = nameof(ParamTutorialID), ParamTutorialRes = nameof(ParamTutorialRes), ActionId = nameof(ActionId),
        Param1 = nameof(Param1), Param2 = nameof(Param2), Param3 = nameof(Param3),
        SexUnknown = "0", SexMale = "1", SexFemale = "2", YES = "1", NO = "0";
}
