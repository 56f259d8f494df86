/*
 * Moves levels between JSON and the scene. LoadLevel takes the player's own file if it can be read
 * and otherwise asks the host's loader, whose answer may come later; both end in Build, which
 * prepares the managers and then creates hanger, places, ropes and lock. Places come before ropes,
 * because each rope looks up the place its plug sits in. Snapshot goes the other way and collects
 * the scene into a Level, which SaveCurMeshState writes to the path that LoadLevel reads first.
 */
using System.Text;

namespace SnarvelMiniGame;

/// <summary>Turns level files into the scene, and the scene into level files. What the player saved goes first.</summary>
public sealed class LevelsManager : PembleSingleton<LevelsManager>
{
    /// <summary>
    /// The folder starts and ends with a slash because PlaceOf joins the parts as they are: level 7
    /// becomes the persistent folder, then this path, then level7.json.
    /// </summary>
    public const string _saveLevelDirectory = "/CasualGame/Snarvel/Game/Art/Levels/", _levelExtension = ".json";

    int asked; // the latest request's number: answers to an older one come too late

    /// <summary>
    /// True from the request until Build begins, so that others can tell a level on its way from
    /// one that is there.
    /// </summary>
    internal bool IsComing { get; private set; }

    static string LevelFolder => ContentFolders.Current.Persistent + _saveLevelDirectory;
    static string PlaceOf(int level) => $"{LevelFolder}level{level}{_levelExtension}";

    /// <summary>Whether the player has saved a level of that number.</summary>
    internal static bool HasOwn(int level) => SavedFile.Read(PlaceOf(level)) is not null;
    internal static void ForgetOwn(int level) => SavedFile.Save(PlaceOf(level), null);

    // ---- reading ----

    public void LoadLevel(int level)
    {
        // Taken even when the player's own file is used, so a loader answer to an earlier request
        // can't build over it.
        int mine = ++asked;
        IsComing = true;
        string path = $"casualgame/snarvel/game/art/levels/level{level}{_levelExtension}";
        Log.Info("LoadSaveLevel: " + path);
        // A saved file that can't be parsed gives null here, and the loader's level is used
        // instead.
        if (SavedFile.Read(PlaceOf(level)) is { } saved && Read(GameFiles.TextOf(saved)) is { } own) Build(own);
        else SnarvelEnter.Instance.Loader?.Invoke(path, asset =>
        {
            // If level 3 is asked for and then level 4, asked is 2 when the answer for 3 arrives
            // with mine at 1, and it is dropped.
            if (mine == asked && Alive) Build(Parse(asset is TextAsset { Alive: true } text ? text.Text : null));
        });
    }

    /// <summary>
    /// Reads a level from the resources and only returns it; nothing in the scene changes.
    /// Resources are named without their extension, so it is cut off again: Levels/Level3.json is
    /// loaded as Levels/Level3.
    /// </summary>
    public Level LoadSaveLevel(int level)
    {
        string name = $"Levels/Level{level}{_levelExtension}";
        Log.Info("LoadSaveLevel: " + name);
        return Parse(Resources.Load<TextAsset>(name.Replace(_levelExtension, "")) is { Alive: true } text ? text.Text : null);
    }

    /// <summary>
    /// Missing or unreadable text becomes an empty level with the default 5 moves, so Build needs
    /// no null check.
    /// </summary>
    static Level Parse(string? text)
    {
        if (text == null)
        {
            Log.Info("no levelSaveJson:");
            return new();
        }
        Log.Info("levelSaveJson: " + text);
        return Read(text) ?? new();
    }

    /// <summary>
    /// Null tells the caller that the text was malformed, which lets LoadLevel fall back to another
    /// source where Parse settles for an empty level.
    /// </summary>
    static Level? Read(string text)
    {
        try { return JsonText.Parse<Level>(text); }
        catch (System.Text.Json.JsonException e)
        {
            Log.Error($"This level can't be read: {e.Message}");
            return null;
        }
    }

    void Build(Level level)
    {
        IsComing = false;
        // The managers are prepared before anything is created, as the Load methods below add to
        // them.
        if (HangerManager.instance is { Alive: true } hangers) hangers.Init();
        if (PlugPlacesManager.instance is { Alive: true } places) places.Init();
        if (RopeManager.instance is { Alive: true } ropes) ropes.Init();
        if (LockManager.instance is { Alive: true } locks) locks.Init();
        LoadHanger(level);
        LoadPlugPlaces(level);
        LoadRopes(level);
        LoadLock(level);
        TarrowGameUtilities.NumberOfStepsCurrent = level._numberOfSteps;
        if (MenuMain.instance is { Alive: true } menu) menu.Explain(level);
    }

    public void LoadHanger(Level level)
    {
        if (level._levelHanger is { } hanger) HangerManager.instance!.InstantiateNewHanger(hanger.ID, hanger.pos);
    }

    public void LoadPlugPlaces(Level level)
    {
        // The count in the file is a limit: 4 records with a count of 3 make 3 places, and a count
        // above the array's length does no harm.
        foreach (LevelPlugPlace place in level._levelPlugPlace.Take(level._numberOfPlugPlace))
            PlugPlacesManager.instance!.InstantiateNewPlugPlace(place.ID, place.colorID, place.pos);
    }

    public void LoadRopes(Level level)
    {
        // Only ropes that were really made are counted. If the file has 5 and one lacks its place,
        // made is 4, and the win comes at 4; with the file's number it could never be reached.
        int made = 0;
        foreach (LevelRope r in level._levelRope.Take(level._numberOfRope))
        {
            if (PlugPlacesManager.instance!.GetPlugPlaceByID(r.pluggerID) is not { Alive: true } place)
            {
                Log.Error($"Rope {r.ID} of this level is left out: there is no place {r.pluggerID} for its plug");
                continue;
            }
            Rope? rope = RopeManager.instance!.InstantiateNewRope(r.ID, r.actorState, r.colorID, r.ropeLock, r.explosionCountdown, place,
                r.pos);
            if (rope == null) continue;
            // The saved particles replace the shape in which the rope was created.
            if (r.actorState is { } state) LoadActorState(rope.PhysicsRope, state);
            made++;
        }
        // Ropes without particles hang straight, the first before all others.
        int behind = 0;
        // Goes from the last rope to the first with a growing offset: of three such ropes the
        // third gets 0.3, the second 0.6 and the first 0.9.
        foreach (Rope rope in RopeManager.instance!.ropes.Values.Reverse())
            if (rope.actorState is not { positions.Count: > 0 }) rope.Straighten(0.3f * ++behind);
        foreach (Rope rope in RopeManager.instance!.ropes.Values) rope.PhysicsRope.ShowNow(); // each new rope has moved the others' objects
        // Bombs are hung after the ropes have their final shape and are shown there.
        RopeManager.instance!.HangBombs();
        if (SnarvelGame.instance is { Alive: true } game) game._numberOfRope = made;
    }

    public void LoadLock(Level level)
    {
        if (level._levelLock is { } found) LockManager.instance!.InstantiateNewLocker(found.ID, found.pos);
    }

    /// <summary>
    /// Writes only as many particles as the rope, the positions and the velocities all have: with
    /// 20 particles and 18 saved ones, the last 2 stay as they were. Orientations and angular
    /// velocities are tested separately, since they may be empty.
    /// </summary>
    public void LoadActorState(RopeBody actor, ActorState state)
    {
        RopeSolver solver = actor.Solver!;
        for (int i = 0; i < Math.Min(actor.ParticleCount, Math.Min(state.positions.Count, state.velocities.Count)); i++)
        {
            // The solver keeps particles under its own indexes, so the rope's index i has to be
            // translated first.
            int at = actor.SolverIndex(i);
            (solver.Positions[at], solver.Velocities[at]) = (new(state.positions[i], 0), new(state.velocities[i], 0));
            if (i < state.orientations.Count) solver.Orientations[at] = state.orientations[i];
            if (i < state.angularVelocities.Count) solver.AngularVelocities[at] = new(state.angularVelocities[i], 0);
        }
    }

    // ---- writing ----

    public ActorState SaveActorState(RopeBody actor) => StateOf(actor);

    /// <summary>
    /// Adds to all four lists for each particle, so they have equal length and the order that
    /// LoadActorState expects.
    /// </summary>
    static ActorState StateOf(RopeBody actor)
    {
        ActorState state = new();
        RopeSolver solver = actor.Solver!;
        for (int i = 0; i < actor.ParticleCount; i++)
        {
            int at = actor.SolverIndex(i);
            state.positions.Add(solver.Positions[at].AsVector3());
            state.velocities.Add(solver.Velocities[at].AsVector3());
            state.orientations.Add(solver.Orientations[at]);
            state.angularVelocities.Add(solver.AngularVelocities[at].AsVector3());
        }
        return state;
    }

    /// <summary>
    /// A rope that sits in no place is written with pluggerID -1. The bomb's number is
    /// explosionCountdown, not ExplosionCountdownCurrent, which SwapPlugPlace counts down during
    /// play.
    /// </summary>
    internal static LevelRope RecordOf(Rope rope) => new()
    {
        ID = rope.ID,
        actorState = StateOf(rope.PhysicsRope),
        colorID = rope.colorID,
        pluggerID = rope.curPlugPlace != null ? rope.curPlugPlace.ID : -1,
        ropeLock = rope.ropeLock,
        explosionCountdown = rope.explosionCountdown,
        pos = rope.Transform.LocalPosition,
    };

    /// <summary>Saves what is there as a level of that number, for this player.</summary>
    /// <returns>What went wrong, or none.</returns>
    public Task<Exception?> SaveCurMeshState(int level, int numberOfSteps)
    {
        Log.Info("@LOG LevelsManager-SaveCurMeshState: " + LevelFolder);
        string path = PlaceOf(level);
        Log.Info("@LOG LevelsManager-SaveCurMeshState path: " + path);
        return SavedFile.Save(path, Encoding.UTF8.GetBytes(JsonText.Of(Snapshot(numberOfSteps))));
    }

    /// <summary>
    /// Without a hanger or lock an untouched record is written instead of null; its position is the
    /// origin, which for a lock means that the level has none. Both counts are taken from the
    /// finished arrays, so they agree with what LoadRopes and LoadPlugPlaces read.
    /// </summary>
    internal static Level Snapshot(int numberOfSteps)
    {
        Hanger? hanger = HangerManager.instance!._curHanger;
        Lock? locked = LockManager.instance!._curLocker;
        Level all = new()
        {
            _levelHanger = hanger == null ? new() : new() { ID = hanger.ID, pos = hanger.Transform.LocalPosition },
            _levelLock = locked == null ? new() : new() { ID = locked.ID, pos = locked.Transform.LocalPosition },
            _levelRope = [.. RopeManager.instance!.ropes.Values.Select(RecordOf)],
            _levelPlugPlace = [.. PlugPlacesManager.instance!.plugPlaces.Values.Select(place => new LevelPlugPlace
            {
                colorID = place.colorID, ID = place.ID, pos = place.Transform.LocalPosition,
            })],
            _numberOfSteps = numberOfSteps,
        };
        (all._numberOfRope, all._numberOfPlugPlace) = (all._levelRope.Length, all._levelPlugPlace.Length);
        return all;
    }
}
