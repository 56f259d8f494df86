using ryx;

namespace ryxTessolin.Scripts.BC;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>The brain-teaser as its host sees it.</summary>
public class TessolinEnter : GameEntry
{
    public static TessolinEnter Instance { get; } = new();

    List<SceneObject> _list = [];

    protected override string RootPath => "casualgame/tessolin/res/level/root.prefab";

    static readonly string[] spare =
        ["level/errorx", "level/right", "particle/particlecamera", "ui/uicamera", "ui/levelitem"];

    public override bool BeginsWithout(string path) =>
        Array.Exists(spare, name => path == $"casualgame/tessolin/res/{name}.prefab");

    protected override bool IsComing => GameMgr.Instance is { Alive: true, LacksPanels: true };

    public override void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        LevelMgr.Check(levelId);
        base.Open(levelId, loader, messager);
    }

    protected override void OnOpened() => ResMgr.Instance.SetLoadFun(Load);

    /// <summary>The tables come first: they tell which levels there are.</summary>
    protected override void LoadRoot() => LevelConfig.Prepare(() =>
    {
        if (levelID <= LevelMgr.maxLevel)
        {
            base.LoadRoot();
            return;
        }
        Log.Error($"There is no riddle {levelID}");
        Close();
    });

    protected override void OnRoot(SceneObject root)
    {
        state = GAME_STATE.LOADING; // until the first riddle stands
        GameDataMgr.Instance.Init();
        GameDataMgr.Instance.LevelIndex = levelID;
        ResourceLoad.CurLang = Language;
    }

    /// <summary>The one that was chosen in the game, or else the program's, or else the device's.</summary>
    internal static LanguageType Language => (LanguageType)Preferences.GetInt("_language") switch
    {
        >= LanguageType.zh_cn and <= LanguageType.pt_pt and var chosen => chosen,
        _ => Preferences.GetText("language", Device.Profile.Locale) switch
        {
            ['z', 'h', ..] => LanguageType.zh_cn,
            ['e', 's', ..] => LanguageType.es_es,
            ['p', 't', ..] => LanguageType.pt_pt,
            _ => LanguageType.en_us,
        },
    };

    protected override void OnClosed()
    {
        LevelMgr.Existing?.CloseNow(); // before the managers that it knows
        if (GameMgr.Instance is { Alive: true } game) game.StopAllRoutines();
        ResMgr.Instance.SetLoadFun(null);
    }

    public override void Reset()
    {
        if (state != GAME_STATE.LOADING) base.Reset(); // otherwise it is about to begin anyway
    }

    protected override void Restart(SceneObject root)
    {
        UIManager.Instance.Close([UIDefine.ResultPanel, UIDefine.ShopPanel]);
        UIManager.Instance.Show(UIDefine.GamePanel);
        LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
        EventManager.Instance.TriggerEvent(EventDefine.HIDE_Hint);
    }

    protected override bool TellWin()
    {
        if (GameMgr.Instance is not { Alive: true } game || !game.CountWin()) return false;
        Report("Finish", true, true, 0);
        return true;
    }

    public override void Fail()
    {
        LevelMgr.Existing?.CloseCur(); // first: the host may open another one inside the result
        base.Fail();
    }

    protected override void Lose() => Report("Fail", false, false, 0);

    /// <summary>The player has won and goes home.</summary>
    public void Finish()
    {
        Log.Info($"state{state}");
        if (state is GAME_STATE.NONE or GAME_STATE.FINISH) return;
        LevelMgr.Existing?.CloseCur();
        Report("Finish", true, true, 0);
    }

    public override void Suspend() => Enter(GAME_STATE.SUSPEND, "Suspend");
    public void SetState(int value) => state = (GAME_STATE)value;
    public void ResetAll() => DestroyRoot();

    // Things of the host that are hidden while the game is played.
    public void SetList(List<SceneObject> list) => _list = list;
    public void HideThing() => Show(false);
    public void ResetThing() => Show(true);

    void Show(bool shown)
    {
        foreach (SceneObject thing in _list)
            if (thing) thing.Active = shown;
    }
}
