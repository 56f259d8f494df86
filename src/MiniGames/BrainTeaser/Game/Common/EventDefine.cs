namespace ryxTessolin.Scripts.Common;

/// <summary>The game's events. Each is called like its constant.</summary>
public static class EventDefine
{
    // The game's course.
    public const string RES_LOADED = nameof(RES_LOADED), START_GAME = nameof(START_GAME), START_LEVEL = nameof(START_LEVEL),
        LEVELLOAD = nameof(LEVELLOAD), LEVEL_PASSED = nameof(LEVEL_PASSED), CANCEL_LEVEL = nameof(CANCEL_LEVEL),
        START_NEXT_LEVEL = nameof(START_NEXT_LEVEL), OPEN_RESULT_PANEL = nameof(OPEN_RESULT_PANEL), UPDATE_TITLE = nameof(UPDATE_TITLE);

    // Pieces that move to a target, and lines between items: with an argument.
    public const string ONTARGET = nameof(ONTARGET), RESTART_TARGET_MOVE = nameof(RESTART_TARGET_MOVE), STARTCONNECT = nameof(STARTCONNECT),
        ONCONNECT = nameof(ONCONNECT), ENDCONNECT = nameof(ENDCONNECT), OVERCONNECT = nameof(OVERCONNECT),
        EAT_MAINITEM_END = nameof(EAT_MAINITEM_END);

    // What is shown, and the settings.
    public const string SHOW_HINT = nameof(SHOW_HINT), SHOW_TITLE = nameof(SHOW_TITLE), HIDE_TITLE = nameof(HIDE_TITLE),
        CHANGE_MUSIC = nameof(CHANGE_MUSIC), CHANGE_SOUND = nameof(CHANGE_SOUND), CHANGE_SHAKE = nameof(CHANGE_SHAKE),
        CHANGE_LANGUAGE = nameof(CHANGE_LANGUAGE), MONEY_GET = nameof(MONEY_GET), TOPBAR_MOVE_END = nameof(TOPBAR_MOVE_END),
        HIDE_Hint = nameof(HIDE_Hint);
}

/// <summary>The panels; their templates and classes are called so, too.</summary>
public static class UIDefine
{
    public const string GamePanel = nameof(GamePanel), ResultPanel = nameof(ResultPanel), MainPanel = nameof(MainPanel),
        HintPanel = nameof(HintPanel), TopBarPanel = nameof(TopBarPanel), SignInPanel = nameof(SignInPanel),
        LevelPanel = nameof(LevelPanel), LoadingPanel = nameof(LoadingPanel), SettingPanel = nameof(SettingPanel),
        AdLoadingPanel = nameof(AdLoadingPanel), AdMaskPanel = nameof(AdMaskPanel), ShopPanel = nameof(ShopPanel);
}

public static class ParticleDefine
{
    /// <summary>Confetti.</summary>
    public const string CaiDai = "PS_CaiDai";
    public const string PS_BaoZa = "PS_BaoZa02";
}
