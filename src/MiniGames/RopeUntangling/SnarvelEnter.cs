using ryx;
using ryx.MiniGameBase;
using static SnarvelMiniGame.GameConfig;

[assembly: GameFolder("casualgame/snarvel")]

namespace SnarvelMiniGame;

/// <summary>
/// The rope puzzle as its host sees it. It keeps time in its own way as long as it is open.
/// </summary>
public class SnarvelEnter : Singleton<SnarvelEnter>, IFGame, IEventSink
{
    const string RootPath = "casualgame/snarvel/game/snarvelgame.prefab";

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

    public Action<string, object[]?>? messager;
    public GAME_STATE curGameState;
    public SceneObject? snarvelRoot;
    /// <summary>What the host had before the game was opened.</summary>
    public EngineTime? startEngineTime;

    /// <summary>
    /// The host's; everything that the game loads comes through it. Answers that come after <see cref="Close"/> or the next
    /// <see cref="Open"/> are dropped.
    /// </summary>
    public Action<string, Action<EngineObject?>>? Loader { get; set; }

    Opening? opening; // the latest one
    bool hostStaysAwake;

    public void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        opening?.End();
        opening = new(loader);
        (this.messager, Loader) = (messager, opening.Load);
        Log.Info("SnarvelEnter:Open");
        Send(SnarvelEnter_MsgCode.STAGE_OPEM);
        curGameState = GAME_STATE.LOADING;
        if (snarvelRoot == null) Loader(RootPath, asset => Arrive(levelId, asset));
        else LogIn(levelId);
        foreach (SnarvelEnter_MsgCode code in answered) EventMessager.RegisterEvent((int)code, this);
        if (startEngineTime is null) (startEngineTime, hostStaysAwake) = (EngineTime.Current, Screen.NeverSleeps);
        new EngineTime().Apply();
    }

    static readonly SnarvelEnter_MsgCode[] answered =
        [SnarvelEnter_MsgCode.GAME_SUCCESS, SnarvelEnter_MsgCode.GAME_FAIL, SnarvelEnter_MsgCode.GAME_CLOSE];

    void Arrive(int levelId, EngineObject? asset)
    {
        Log.Info("SnarvelEnter:loader");
        if (asset is not SceneObject template)
        {
            Log.Error($"The rope puzzle can't be opened: there is no object template '{RootPath}'");
            return;
        }
        if (snarvelRoot == null) snarvelRoot = EngineObject.Copy(template);
        LogIn(levelId);
    }

    void LogIn(int levelId)
    {
        snarvelRoot!.Active = true;
        SnarvelGame? game = snarvelRoot.GetInChildren<SnarvelGame>(true);
        if (game == null) Log.Error($"{snarvelRoot.Path}: there is no {nameof(SnarvelGame)} in it");
        else game.LoginInToGame(levelId);
        curGameState = GAME_STATE.PLAYING;
    }

    public GAME_STATE State() => curGameState;

    public void Reset() => Enter(GAME_STATE.PLAYING, "Reset", SnarvelEnter_MsgCode.STAGE_RESET);
    public void Pause() => Enter(GAME_STATE.PAUSE, "Pause", SnarvelEnter_MsgCode.STAGE_PAUSE);
    public void Resume() => Enter(GAME_STATE.PLAYING, "Resume", SnarvelEnter_MsgCode.STAGE_RESUME);

    void Enter(GAME_STATE next, string log, SnarvelEnter_MsgCode told)
    {
        Log.Info(log);
        curGameState = next;
        Send(told);
    }

    public void Fail()
    {
        Log.Info("Fail:");
        messager?.Invoke("Finish", [0, false, 0]);
        curGameState = GAME_STATE.FINISH;
        Send(SnarvelEnter_MsgCode.STAGE_FAIL);
    }

    /// <summary>Isn't answered: the host knows by itself that it closed the game.</summary>
    public void Close()
    {
        Log.Info("Close");
        curGameState = GAME_STATE.FINISH;
        opening?.End();
        SceneObject? root = snarvelRoot;
        (snarvelRoot, Loader) = (null, null);
        EngineObject.Destroy(root); // at the end of the frame: its parts still hear the next line
        Send(SnarvelEnter_MsgCode.STAGE_CLOSE);
        foreach (SnarvelEnter_MsgCode code in answered) EventMessager.UnRegisterEvent((int)code, this);
        if (startEngineTime is null) return;
        startEngineTime.Apply();
        Screen.NeverSleeps = hostStaysAwake;
        startEngineTime = null;
    }

    public void OnExcute(int code, object? context)
    {
        if (code == (int)SnarvelEnter_MsgCode.GAME_CLOSE) messager?.Invoke("Close", null);
        else if (code == (int)SnarvelEnter_MsgCode.GAME_FAIL) messager?.Invoke("Finish", [0, false, 0]);
        else if (code == (int)SnarvelEnter_MsgCode.GAME_SUCCESS) messager?.Invoke("Finish", [0, true, 100]);
    }

    internal static void Send(SnarvelEnter_MsgCode code) => EventMessager.SendEvent((int)code, null);

    /// <summary>Brings a sound of the game and plays it over those that already sound.</summary>
    internal static void PlaySound(string name, bool stopPrevious = false) =>
        Instance.Loader?.Invoke($"casualgame/snarvel/game/art/sounds/{name}.wav", asset =>
        {
            if (AudioManager.sfxSubscriber is { Alive: true } player) player.SFXPlayOneShot(asset as SoundClip, stopPrevious);
        });
}
