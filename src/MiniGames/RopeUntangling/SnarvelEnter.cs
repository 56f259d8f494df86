using ryx;
using ryx.MiniGameBase;
using static SnarvelMiniGame.GameConfig;

[assembly: GameFolder("casualgame/snarvel")]

namespace SnarvelMiniGame;

/// <summary>
/// The rope puzzle as its host sees it. It keeps time in its own way as long as it is open, and stays from one opening to the next until it
/// is closed.
/// </summary>
public class SnarvelEnter : GameEntry, IEventSink
{
    const string Sounds = "casualgame/snarvel/game/art/sounds/";

    public static SnarvelEnter Instance => Singleton<SnarvelEnter>.Instance;

    public sealed class EngineTime(float fixedDeltaTime = 0.02f, float maximumDeltaTime = 0.3333333f, float timeScale = 1,
        float maximumParticleDeltaTime = 0.03f)
    {
        public float fixedDeltaTime = fixedDeltaTime, maximumDeltaTime = maximumDeltaTime, timeScale = timeScale;
        public float maximumParticleDeltaTime = maximumParticleDeltaTime;

        public static EngineTime Current => new(Clock.FixedStep, Clock.LongestFrame, Clock.Scale, World.Current.Particles.LongestStep);

        public void Apply()
        {
            (Clock.FixedStep, Clock.LongestFrame, Clock.Scale) = (fixedDeltaTime, maximumDeltaTime, timeScale);
            World.Current.Particles.LongestStep = maximumParticleDeltaTime;
        }
    }

    public GAME_STATE curGameState { get => state; set => state = value; }
    public SceneObject? snarvelRoot { get => gameObj; set => gameObj = value; }
    public Action<string, Action<EngineObject?>>? Loader { get => Load; set => Load = value; }
    /// <summary>What the host had before the game was opened.</summary>
    public EngineTime? startEngineTime;

    bool hostStaysAwake;

    static readonly SnarvelEnter_MsgCode[] answered =
        [SnarvelEnter_MsgCode.GAME_SUCCESS, SnarvelEnter_MsgCode.GAME_FAIL, SnarvelEnter_MsgCode.GAME_CLOSE];

    protected override string RootPath => "casualgame/snarvel/game/snarvelgame.prefab";

    protected override void OnOpened()
    {
        Log.Info("SnarvelEnter:Open");
        Send(SnarvelEnter_MsgCode.STAGE_OPEM);
        foreach (SnarvelEnter_MsgCode code in answered) EventMessager.RegisterEvent((int)code, this);
        (startEngineTime, hostStaysAwake) = (EngineTime.Current, Screen.NeverSleeps);
        new EngineTime().Apply();
    }

    protected override void LoadRoot()
    {
        if (gameObj is not { Alive: true } root)
        {
            base.LoadRoot();
            return;
        }
        state = GAME_STATE.PLAYING;
        OnRoot(root);
    }

    protected override void OnRoot(SceneObject root)
    {
        root.Active = true;
        Load?.Invoke(Sounds + "music.wav", static music =>
        {
            if (AudioManager.musicSubscriber is { Alive: true } player) player.MusicPlay(music as SoundClip, true);
        });
        if (root.GetInChildren<SnarvelGame>(true) is { Alive: true } game) game.LoginInToGame(levelID);
        else Log.Error($"{root.Path}: there is no {nameof(SnarvelGame)} in it");
    }

    /// <summary>Until its level is there, the board is empty.</summary>
    protected override bool IsComing => LevelsManager.instance is { Alive: true, IsComing: true };

    protected override void OnClosed()
    {
        foreach (SnarvelEnter_MsgCode code in answered) EventMessager.UnRegisterEvent((int)code, this);
        if (startEngineTime is null) return;
        startEngineTime.Apply();
        Screen.NeverSleeps = hostStaysAwake;
        startEngineTime = null;
    }

    protected override void OnDone()
    {
        Send(SnarvelEnter_MsgCode.STAGE_CLOSE);
        messager = null; // this game doesn't answer: the host knows by itself that it closed it
    }

    public override void Close()
    {
        if (state == GAME_STATE.NONE) return;
        base.Close();
        if (state == GAME_STATE.NONE) state = GAME_STATE.FINISH;
    }

    protected override void Restart(SceneObject root) => Send(SnarvelEnter_MsgCode.STAGE_RESET);

    public override void Pause()
    {
        base.Pause();
        Send(SnarvelEnter_MsgCode.STAGE_PAUSE);
    }

    public override void Resume()
    {
        base.Resume();
        Send(SnarvelEnter_MsgCode.STAGE_RESUME);
    }

    /// <summary>The game goes on to another level by itself, which has a result of its own.</summary>
    internal void BeginNext() => told = false;

    protected override bool TellWin() => SnarvelGame.instance is { Alive: true } game && game.TellWin();

    protected override void Lose()
    {
        Report("Fail:", 0, false, 0);
        Send(SnarvelEnter_MsgCode.STAGE_FAIL);
    }

    public void OnExcute(int code, object? context)
    {
        if (code == (int)SnarvelEnter_MsgCode.GAME_CLOSE) messager?.Invoke("Close", null);
        else if (code == (int)SnarvelEnter_MsgCode.GAME_FAIL) Tell(0, false, 0);
        else if (code == (int)SnarvelEnter_MsgCode.GAME_SUCCESS) Tell(0, true, 100);
    }

    internal static void Send(SnarvelEnter_MsgCode code) => EventMessager.SendEvent((int)code, null);

    /// <summary>Brings a sound of the game and plays it over those that already sound.</summary>
    internal static void PlaySound(string name, bool stopPrevious = false) =>
        Instance.LoadEffect($"{Sounds}{name}.wav", clip =>
        {
            if (AudioManager.sfxSubscriber is { Alive: true } player) player.SFXPlayOneShot(clip, stopPrevious);
        });
}
