using ryx;

[assembly: GameFolder("casualgame/olmeth")]

namespace Olmeth;

/// <summary>The gold miner as its host sees it.</summary>
public class OlmethyEnter : GameEntry
{
    const string PanelPath = "casualgame/olmeth/prefabs/gamepanel.prefab", LoadingPath = "casualgame/olmeth/prefabs/loadingbar.prefab";
    const int Score = 51; // the host knows what it stands for

    public static OlmethyEnter Instance { get; } = new();

    /// <summary>Brings everything that the game needs; none while it is closed.</summary>
    public Action<string, Action<EngineObject?>>? resourceLoader { get => Load; set => Load = value; }

    protected override string RootPath => "casualgame/olmeth/prefabs/olmethyenter.prefab";

    /// <summary>Without its ores a level can't be played.</summary>
    protected override bool IsComing => !GameScene.Ready || GameManager.Instance is { levelManager.IsComing: true };

    /// <summary>The table of ores' numbers is for those who draw new levels.</summary>
    public override bool BeginsWithout(string path) => path == SummaryLevelConfig.SummaryConfig_path || PrefabConfig.IsEffect(path);

    protected override void OnRoot(SceneObject root)
    {
        state = GAME_STATE.LOADING; // there is nothing to play yet
        GI.Data.Level = levelID;
        ShowGame();
    }

    /// <summary>Loads the tables and the game's view, and begins the level.</summary>
    public void ShowGame()
    {
        InitConfig();
        Load?.Invoke(PanelPath, asset =>
        {
            if (asset is not SceneObject template)
            {
                Log.Error($"There is no object template '{PanelPath}'");
                return;
            }
            EngineObject.Copy(template, gameObj!.Transform);
            GI.UIMgr.InitCanvas();
            new GameScene().Init();
            state = GAME_STATE.PLAYING;
        });
    }

    /// <summary>As <see cref="ShowGame"/>, behind a bar that fills first.</summary>
    public void ShowLoading() => Load?.Invoke(LoadingPath, asset =>
    {
        SceneObject? made = asset is SceneObject template ? EngineObject.Copy(template, gameObj!.Transform) : null;
        if (made == null || made.Get<LoadingBarPanel>() is not { Alive: true } bar)
        {
            Log.Error($"There is no {nameof(LoadingBarPanel)} in '{LoadingPath}'");
            return;
        }
        bar.SetLodingEndDelegate(() =>
        {
            EngineObject.Destroy(made);
            ShowGame();
        });
    });

    public void InitConfig()
    {
        SummaryLevelConfig.LoadSummaryConfig();
        OreConfig.LoadOreConfig();
    }

    protected override void Restart(SceneObject root)
    {
        if (GameScene.Ready) GameManager.Instance!.levelManager.SetLevel(GI.Data.Level); // otherwise it is about to begin anyway
    }

    protected override bool TellWin() => GameScene.Ready && GameManager.Instance!.levelManager.TellWin();

    public void Success() => Report("Success", true, Score);
    protected override void Lose() => Report("Fail", false, Score);

    public override void Suspend() => Enter(GAME_STATE.SUSPEND, "Suspend");

    protected override void OnClosed()
    {
        GameScene.Ready = false;
        if (GameManager.Instance is { Alive: true } manager) manager.levelManager.ClearLevel();
        GI.AudioMgr?.StopBGM();
        GI.Effect.ClearEffects();
        UIManager.Instance.CloseAll();
    }
}
