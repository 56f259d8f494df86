/*
 * Builds the rope puzzle from markup and lets tests play it as a host would, opening levels,
 * tapping plugs and stepping the world. Write puts level texts into Levels, Open hands the game
 * Load to fetch its scene and levels, and the messages that reach Host.Hear are read back through
 * Said. Saved files go to a temporary folder of the table's own, which Dispose removes. Referee,
 * Rope and Place reach into the open game and need a loaded level.
 */
using ContentBuilder;
using ryx;
using SnarvelMiniGame;

namespace MiniGames.Tests;

/// <summary>The rope puzzle without its pictures, opened by a host and played by taps.</summary>
sealed class RopeTable : IDisposable
{
    /// <summary>
    /// Lets the markup below name the components of the game's assembly; one catalog serves all
    /// tables.
    /// </summary>
    static readonly TypeCatalog types = new([typeof(SnarvelEnter).Assembly]);

    readonly string folder = Directory.CreateTempSubdirectory("ropes").FullName;
    /// <summary>
    /// Taken before the constructor's body replaces the current folders, so Dispose can put them
    /// back.
    /// </summary>
    readonly ContentFolders folders = ContentFolders.Current;
    public readonly Host Host = new();
    /// <summary>The text of each level's file by its path.</summary>
    public readonly Dictionary<string, string> Levels = [];
    /// <summary>What was asked for and isn't answered, while that is wanted.</summary>
    public readonly List<Action> Late = [];
    /// <summary>
    /// While true, Load puts its answers into Late and the test calls them when it likes, even
    /// after closing.
    /// </summary>
    public bool AnswersLate;

    public RopeTable() => ContentFolders.Current = folders with { Persistent = folder };

    public void Dispose()
    {
        // The game closes first, while its host and folder still exist. Finish has to come before
        // Delete, or a pending save could still be writing into the folder.
        Game.Close();
        Host.Dispose();
        ContentFolders.Current = folders;
        SavedFile.Finish();
        Directory.Delete(folder, recursive: true);
    }

    public static SnarvelEnter Game => SnarvelEnter.Instance;
    public static SnarvelGame Referee => SnarvelGame.instance!;
    public static Rope Rope(int id) => RopeManager.instance!.GetRope(id);
    public static PlugPlace Place(int id) => PlugPlacesManager.instance!.GetPlugPlaceByID(id)!;

    static SceneObject Make(string markup) => Markup.Make<SceneObject>(markup, types);

    /// <summary>
    /// Makes a new tree at each call, so no game gets objects that an earlier one has used or
    /// destroyed. Templates for ropes, places, hangers and locks are made apart and assigned
    /// afterwards, so they don't stand in the scene themselves.
    /// </summary>
    static SceneObject Root()
    {
        SceneObject root = Make("""
            <object name="game">
              <SnarvelGame/><GameController/><LevelsManager/><AudioManager/>
              <RopeManager _materialRopeColors="#fff; #f00; #0f0; #00f"/>
              <PlugPlacesManager plugPlaceParents="#places"/>
              <HangerManager hangerParents="#hangers"/>
              <LockManager/>
              <MenuMain _plain="#plain" _colours="#colours" _bomb="#bomb" _key="#key"/><MenuEditor/>
              <object name="plain"/><object name="colours"/><object name="bomb"/><object name="key"/>
              <object name="places"/><object name="hangers"/><object name="manager"><GameManager/></object>
            </object>
            """);
        // The bomb rides at 0.42 of the rope and the key at 0.62, so they start apart; both are
        // inactive until a level asks for them.
        root.Get<RopeManager>()!.ropePref = [Make("""
            <object>
              <Rope physicsRope="#string" _ropePlugger="#Plugger" _ropeChecker="#string" ropeLengthController="#string" Key="#key" boomer="#bomb"/>
              <object name="string">
                <RopeBody points="0 0 0; 0 -3.6 0" particles="30" length="3" radius="0.1" friction="0.1" stretch="0.03"/>
                <RopePin/><RopeCursor/><RopeLengthController speed="8"/><RopeChecker _hostRope="#/"/>
              </object>
              <object name="Plugger"><RopePlugger _rodHost="#/"/><RopePin rope="#string" at="1"/></object>
              <object name="bomb" active="false"><Boomer rope="#/"/><RopeRider rope="#string" at="0.42"/></object>
              <object name="key" active="false"><RopeRider rope="#string" at="0.62"/></object>
            </object>
            """)];
        root.Get<RopeManager>()!.ropePref[0].GetInChildren<RopeChecker>(true)!.boxTemplate =
            Make("""<object><RopeCheckBoxCollider2D _bc2D="#/"/><BoxCollider2D trigger="true"/></object>""");
        // The two child objects mark where a plug sits and where it hovers when lifted, one unit
        // higher and shifted in depth.
        root.Get<PlugPlacesManager>()!.plugPlacePref = [Make("""
            <object><PlugPlace _pluggedPlace="#down" _unplugPlace="#up"/><object name="down"/><object name="up" position="0 1 -1.4"/></object>
            """)];
        root.Get<HangerManager>()!._hangerPref = [Make("""
            <object><Hanger/><object name="Solver" position="0 0 -2.11"><RopeSolver damping="4" collisionLayerMask="0"/></object></object>
            """)];
        root.Get<LockManager>()!.locker = Make("<object><Lock/></object>").Get<SnarvelMiniGame.Lock>();
        return root;
    }

    public void Load(string path, Action<EngineObject?> answer)
    {
        // Any prefab path gets the whole scene, a known level path its text and an unknown one
        // null, which is how a missing level is played. The asset is made at the request, even if
        // the answer is held back.
        EngineObject? asset = path.EndsWith(".prefab", StringComparison.Ordinal) ? Root()
            : Levels.TryGetValue(path, out string? text) ? new TextAsset(System.Text.Encoding.UTF8.GetBytes(text)) : null;
        if (AnswersLate) Late.Add(() => answer(asset));
        else answer(asset);
    }

    public void Open(int level) => Game.Open(level, Load, Host.Hear);

    /// <summary>A level whose ropes hang straight down to their places.</summary>
    public void Write(int level, int steps, (int Color, int Place, int Bomb, RopeLock? Lock)[] ropes, params int[] places) =>
        Levels[$"casualgame/snarvel/game/art/levels/level{level}.json"] = JsonText.Of(new Level
        {
            _numberOfSteps = steps,
            _levelHanger = new() { pos = new(0, 3.6f, 0) },
            _numberOfRope = ropes.Length,
            _levelRope = [.. ropes.Select((r, i) =>
                new LevelRope { ID = i, colorID = r.Color, pluggerID = r.Place, explosionCountdown = r.Bomb, ropeLock = r.Lock })],
            _numberOfPlugPlace = places.Length,
            _levelPlugPlace = [.. places.Select((color, i) =>
                new LevelPlugPlace { ID = i, colorID = color, pos = GameConfig.PlugPlacePosInfo[places.Length - 1].vector3s[i] })],
        });

    /// <summary>
    /// The short run between opening and StartGame lets the level be built, as the referee is only
    /// there once the scene is loaded.
    /// </summary>
    public void Play(int level)
    {
        Open(level);
        Run(0.1f);
        Referee.StartGame();
    }

    public void Run(float seconds)
    {
        // Takes 50 steps of 0.02 for each second, and a started step counts whole: Run(2) makes
        // 100, Run(0.02f) one.
        for (int i = 0; i < seconds * 50; i++) Host.World.Step(0.02);
    }

    /// <summary>Lifts a plug and puts it into a place.</summary>
    public void Move(int rope, int place)
    {
        Rope(rope).ropePlugger.OnClicked();
        // The plug has to be up before the place is tapped, and the second wait lets it settle
        // there before the test goes on.
        Run(0.3f);
        Place(place).OnClicked();
        Run(0.3f);
    }

    /// <summary>
    /// Empty as long as the host has heard nothing; several results stand in the order in which
    /// they came.
    /// </summary>
    public string Said => string.Join("; ", Host.Messages);
}
