using System.Collections;

namespace Olmeth;

/// <summary>Moves the game's scene on in each frame, and keeps what the player has. It outlives the plays.</summary>
public class GameManager : Component
{
    static GameManager? m_ins;
    public static GameManager? Instance => m_ins is { Alive: true } ? m_ins : null;

    /// <summary>That of the present play.</summary>
    [Runtime] public GameCanvas? gameCanvas;
    ISceneController m_sceneController = null!;

    public LevelGManager levelManager => field ??= new();

    protected override void OnCreated()
    {
        m_ins = this;
        SceneObject.KeepAcrossScenes();
        m_sceneController = SceneController.Instance;
        ArchiveLocalRWTool.TryReadArchive();
    }

    protected override void OnUpdate() => m_sceneController.CurScene?.Update();
    protected override void OnAppPause(bool paused) => ArchiveLocalRWTool.AsyncSaveArchive();
    protected override void OnAppQuit() => ArchiveLocalRWTool.AsyncSaveArchive();
}

/// <summary>Begins the level as soon as everything is there.</summary>
public class GameScene
{
    /// <summary>Whether levels can be built.</summary>
    internal static bool Ready { get; set; }

    public void Init()
    {
        GameManager.Instance!.gameCanvas = SceneObject.Find("GameCanvas")!.Get<GameCanvas>();
        GI.CoroutineMgr!.StartCoroutine(Start());
    }

    static IEnumerator Start()
    {
        Ready = false;
        PrefabConfig.InitOrefabs();
        PrefabConfig.InitEffectPrefabs();
        while (!OreConfig.HasLoaded) yield return null;
        if (GameManager.Instance!.gameCanvas is not { Alive: true }) yield break; // closed meanwhile
        Ready = true;
        GI.AudioMgr?.PlayBGM(AudioConfig.BGM, true);
        GameManager.Instance.levelManager.SetLevel(GI.Data.Level);
    }
}

/// <summary>For a scene of the game's own.</summary>
public class MainScene : UniformScene
{
    public override void Init()
    {
        base.Init();
        StartCoroutine(LoadAtlas());
    }

    IEnumerator LoadAtlas()
    {
        GI.SpriteMgr.LoadAtlas(ABConfig.Atlas, "Common");
        OnLoaded();
        yield break;
    }

    void OnLoaded() { }
}
