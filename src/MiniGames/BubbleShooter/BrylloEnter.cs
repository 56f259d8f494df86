using ryx;

[assembly: GameFolder("casualgame/bryllo")]

namespace BrylloEnter;

/// <summary>
/// The bubble shooter as its host sees it. The first opening loads what every level needs; after that a level only takes its scene. Sounds
/// and the texts of the other levels come while it is played. While layer 0 is the falling balls' own, nothing on it collides with itself.
/// </summary>
public class BrylloEnter : GameEntry
{
    const string Folder = "casualgame/bryllo/", Prefabs = Folder + "prefabs/";

    public static BrylloEnter Instance { get; } = new();

    /// <summary>The first load has begun, and is still under way.</summary>
    public bool isInFirstLoading, isInvalid;
    /// <summary>Carries the <see cref="GameEvent"/>.</summary>
    public SceneObject? brylloManangerObject;
    public SceneObject? MenuObject, MusicObject, SoundObject, LeveleditorBaseObject;
    /// <summary>Holds what flies about for a moment; gone with the level.</summary>
    public SceneObject? tempInstanceObjects;
    public int instancecount = 4, loadinstancecount;
    public int levelcount = 105, loadlevelCount;
    public readonly Dictionary<int, string> levelStringDic = [];

    readonly HashSet<string> asked = []; // and not answered
    bool waits; // everything was asked for, and the level begins when it has what it needs
    (bool In3D, bool In2D)? collisioncache; // whether layer 0 collided with itself before

    /// <summary>The scene of the level.</summary>
    public SceneObject? gameMainObject => gameObj;

    protected override string RootPath => Prefabs + "bryllogame.prefab";

    public override void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        Log.Info($"Bryllo  Open  levelId:{levelId}");
        if (isInvalid) return;
        Preferences.SetInt("OpenLevel", levelId);
        Preferences.Save();
        base.Open(levelId, loader, messager);
    }

    protected override void LoadRoot()
    {
        asked.Clear(); // an earlier opening gets no answers any more
        if (isInFirstLoading) ReloadLevel();
        else FirstLoad();
    }

    void FirstLoad()
    {
        isInFirstLoading = isInvalid = true;
        brylloManangerObject = new("brylloManangerObject");
        brylloManangerObject.Transform.LocalScale = default;
        brylloManangerObject.Add<GameEvent>();

        (Physics3D space, Physics2D plane) = (World.Current.Physics3D, World.Current.Physics2D);
        collisioncache = (space.LayersCollide(0, 0), plane.LayersCollide(0, 0));
        space.SetLayersCollide(0, 0, false);
        plane.SetLayersCollide(0, 0, false);

        loadinstancecount = loadlevelCount = 0;
        AskForNeeded();
    }

    /// <summary>The level begins when all of it is there.</summary>
    void AskForNeeded()
    {
        waits = false; // the host may answer at once
        if (!levelStringDic.ContainsKey(levelID)) AskForText(levelID, static () => { });
        if (LeveleditorBaseObject == null)
            Ask(Prefabs + "leveleditorbase.prefab", asset => Place(ref LeveleditorBaseObject, asset, "LevelEditorBase"));
        if (MenuObject == null) Ask(Prefabs + "canvasmenu.prefab", asset => Place(ref MenuObject, asset, "CanvasMenu"));
        waits = true;
        BeginWhenReady();
    }

    /// <summary>One after the other, so that they are in nobody's way.</summary>
    void AskForOtherTexts()
    {
        int next = 1;
        while (levelStringDic.ContainsKey(next)) next++;
        if (next <= levelcount) AskForText(next, AskForOtherTexts);
    }

    void AskForText(int level, Action then) => Ask($"{Folder}csv/{level}.txt", asset =>
    {
        loadlevelCount++;
        levelStringDic[level] = asset is TextAsset text ? text.Text : "";
        then();
    });

    /// <summary>Each question counts one answer, whatever it is.</summary>
    void Ask(string path, Action<EngineObject?> keep)
    {
        if (asked.Add(path)) LoadRes(path, asset =>
        {
            if (!asked.Remove(path)) return;
            if (asset == null) Log.Error($"The bubble shooter misses '{path}'");
            keep(asset);
            BeginWhenReady();
        });
    }

    void Place(ref SceneObject? slot, EngineObject? asset, string name)
    {
        loadinstancecount++;
        EngineObject.DestroyNow(slot);
        slot = asset is SceneObject template ? EngineObject.Copy(template) : null;
        if (slot == null) return;
        slot.Name = name;
        slot.Active = true;
    }

    void BeginWhenReady()
    {
        if (!waits || MenuObject == null || LeveleditorBaseObject == null || !levelStringDic.ContainsKey(levelID)) return;
        waits = isInvalid = false;
        EnterGamePlay();
    }

    /// <summary>Everything but the level's scene is there already.</summary>
    void ReloadLevel()
    {
        if (MenuManager.Instance is { Alive: true } menus) menus.Reset();
        GameEvent.Instance!.Reset();
        if (MusicObject != null) MusicObject.Active = true;
        SetRender(true);
        AskForNeeded();
    }

    void EnterGamePlay()
    {
        EngineObject.DestroyNow(tempInstanceObjects);
        DestroyRoot();
        if (levelStringDic[levelID] == "")
        {
            Log.Error($"The bubble shooter has no level {levelID}");
            return;
        }
        LevelData.LoadLevel(levelID);
        tempInstanceObjects = new("tempInstanceObjects");
        BoostVariables.ResetBoosts();
        base.LoadRoot();
    }

    protected override void OnRoot(SceneObject root)
    {
        if (MusicObject == null) Ask(Prefabs + "music.prefab", asset => Place(ref MusicObject, asset, "Music"));
        if (SoundObject == null) Ask(Prefabs + "soundbase.prefab", asset => Place(ref SoundObject, asset, "SoundBase"));
        AskForOtherTexts();
        GameEvent.Instance!.OnLevelFinishedLoading(0);
    }

    protected override void Restart(SceneObject root) => OpenAgain();

    public override void Pause()
    {
        if (isInvalid || state is GAME_STATE.NONE or GAME_STATE.LOADING) return;
        base.Pause();
        GameEvent game = GameEvent.Instance!;
        if (game.Playable || game.GameStatus == GameState.WaitAfterClose) game.GameStatus = GameState.Pause;
    }

    public override void Resume()
    {
        if (isInvalid || state is GAME_STATE.NONE or GAME_STATE.LOADING) return;
        base.Resume();
        if (GameEvent.Instance is not { GameStatus: GameState.Pause or GameState.WaitAfterClose } game) return;
        if (MenuManager.Instance is { Alive: true } menus) menus.Reset();
        game.GameStatus = GameState.Playing;
    }

    public override void Suspend()
    {
        if (isInvalid || state is GAME_STATE.NONE or GAME_STATE.LOADING) return;
        Log.Info("Suspend");
        base.Suspend();
        SetRender(false);
    }

    /// <summary>Puts the game where no camera of the host looks, or back.</summary>
    public void SetRender(bool away)
    {
        Vector3 place = away ? new(0, 9999, 0) : default;
        if (brylloManangerObject != null) brylloManangerObject.Transform.Position = place;
        if (gameMainObject is { Alive: true } scene) scene.Transform.Position = place;
    }

    protected override void Lose() => Report("Fail", 0, false, 0);

    public void Finish(int score, bool bWin)
    {
        if (isInvalid || state is GAME_STATE.NONE or GAME_STATE.LOADING) return;
        Report($"Finish bWin:{bWin} score:{score}", 0, bWin, 0);
    }

    protected override bool TellWin() => GameEvent.Instance is { Alive: true } game && game.CountWin();

    protected override void OnClosed()
    {
        if (isInvalid) OnDone(); // the first load was cut short, and begins anew
    }

    protected override void OnDone()
    {
        if (collisioncache is { } before)
        {
            World.Current.Physics3D.SetLayersCollide(0, 0, before.In3D);
            World.Current.Physics2D.SetLayersCollide(0, 0, before.In2D);
        }
        (collisioncache, isInFirstLoading, isInvalid, loadlevelCount) = (null, false, false, 0);
        levelStringDic.Clear();
        DestroyRoot();
        foreach (SceneObject? part in (SceneObject?[])[tempInstanceObjects, MenuObject, LeveleditorBaseObject, MusicObject, SoundObject,
            brylloManangerObject]) EngineObject.DestroyNow(part);
        tempInstanceObjects = MenuObject = LeveleditorBaseObject = MusicObject = SoundObject = brylloManangerObject = null;
    }

    /// <summary>Always 3: what menus and cameras do in other stages isn't part of this game.</summary>
    public int GetStage() => 3;

    public string GetLevelMapText(int level) => levelStringDic.GetValueOrDefault(level, "");

    public void LoadRes(string path, Action<EngineObject?> done) => Load?.Invoke(path, done);

    /// <summary>Leaves a passing thing to the end of the level.</summary>
    public void InsertTempPool(SceneObject passing) => passing.Transform.SetParent(tempInstanceObjects!.Transform);
}
