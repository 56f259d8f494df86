using static SnarvelMiniGame.GameConfig;

namespace SnarvelMiniGame;

/// <summary>The ropes of the level, by their numbers from 0 to 3.</summary>
public sealed class RopeManager : PembleSingleton<RopeManager>
{
    internal const int Most = 4;
    const float StillAfter = 1; // seconds after a move ropes hardly swing any more

    readonly Dictionary<int, Rope> _ropes = [];
    Tween? hanging; // begins when the last move's ropes are still

    /// <summary>Only the first serves.</summary>
    public List<SceneObject> ropePref = [];
    [Authored] List<Color> _materialRopeColors = [];

    public Dictionary<int, Rope> ropes => _ropes;

    /// <summary>What ropes, places and the lock wear.</summary>
    internal static Color ColorOf(int colorID) =>
        instance is { Alive: true } all && (uint)colorID < (uint)all._materialRopeColors.Count ? all._materialRopeColors[colorID]
            : Color.White;

    public void Init() => RemoveAll();

    public void RemoveAll()
    {
        hanging?.Kill();
        foreach (Rope rope in _ropes.Values)
            if (rope != null) Remove(rope);
        _ropes.Clear();
    }

    /// <summary>Spreads the ropes under the hanger and puts every plug into its place. Particles stay where they are.</summary>
    public void RestPosition()
    {
        int[] present = [.. Enumerable.Range(0, Most).Where(_ropes.ContainsKey)];
        if (_ropes.Count is > 0 and <= Most)
            for (int i = 0; i < present.Length; i++) _ropes[present[i]].Transform.LocalPosition = RopePosInfo[_ropes.Count - 1].vector3s[i];
        foreach (Rope rope in _ropes.Values) rope.SetPluggedAbs();
    }

    /// <summary>Where ropes hang now, bombs hide neither keys nor the places at which ropes cross.</summary>
    /// <param name="seconds">That bombs take to slide there.</param>
    internal void HangBombs(float seconds = 0)
    {
        const float touching = 0.1f; // nearer than that, ropes cross
        Vector2[][] ways = [.. _ropes.Values.Select(static rope =>
            Array.ConvertAll(rope.PhysicsRope.Places.ToArray(), static place => place.AsVector2()))];
        List<Vector2> inSight = [.. _ropes.Values.SelectMany(static rope => rope.KeyPlaces)];
        foreach (Vector2[] way in ways)
            inSight.AddRange(way.Where(here => ways.Any(other => other != way && other.Any(p => Vector2.Distance(p, here) < touching))));
        foreach (Rope rope in _ropes.Values) rope.HangBomb(inSight, seconds);
    }

    /// <summary>The same after a move.</summary>
    internal void HangBombsWhenStill()
    {
        hanging?.Kill();
        hanging = Tween.After(StillAfter, () => HangBombs(seconds: 0.5f)).For(this);
    }

    // ---- new ropes ----

    public Rope? InstantiateNewRope(int ID, ActorState? actorState, int colorID, RopeLock? ropeLock, int explosionCountdown,
        PlugPlace plugPlace, Vector3 pos)
    {
        if (Make(ID) is not { Alive: true } rope) return null;
        Log.Info("IDIDIDIDID" + ID);
        rope.Init(ID, actorState, colorID, ropeLock, explosionCountdown, plugPlace, pos);
        RestPosition();
        return rope;
    }

    public Rope? InstantiateNewRope(Rope rope) => rope.curPlugPlace is not { Alive: true } place ? null
        : InstantiateNewRope(rope.ID, rope.actorState, rope.colorID, rope.ropeLock, rope.explosionCountdown, place,
            rope.Transform.Position);

    /// <summary>A new rope in the editor: it hangs before the others.</summary>
    public void AddRope(int colorID, RopeLock ropeLock, int explosionCountdown)
    {
        int id = Enumerable.Range(0, Most + 1).First(i => i == Most || !_ropes.ContainsKey(i));
        if (PlugPlacesManager.instance is not { Alive: true } places || places.GetLeftOverPlugPlace() is not { Alive: true } place)
        {
            Log.Info("不可添加 无位置可放");
            return;
        }
        if (Make(id) is not { Alive: true } rope) return;
        rope.Init(id, null, colorID, ropeLock, explosionCountdown, place, new(id * 0.4f - 0.75f, 0, 2.11f));
        rope.SetPluggedAbs();
        RestPosition();
        rope.Straighten(0.3f);
    }

    Rope? Make(int id)
    {
        if (HangerManager.instance is not { Alive: true } manager || manager._curHanger is not { Alive: true } hanger)
        {
            Log.Info("没有杆子 无位置可放");
            return null;
        }
        SceneObject made = Copy(ropePref[0], hanger.solver!.Transform)!;
        Rope rope = made.Get<Rope>()!;
        _ropes[id] = rope;
        rope.Reset();
        rope.ropeChecker.isCheckFree = SnarvelGame.WatchesNewRopes;
        made.Active = true;
        return rope;
    }

    public void RemoveRope(int ID)
    {
        if (!_ropes.Remove(ID, out Rope? rope) || rope == null) return;
        if (rope.curPlugPlace != null) rope.curPlugPlace.curRopePlugger = null;
        Destroy(rope.SceneObject);
    }

    public Rope GetRope(int ID) => _ropes[ID];
    public int GetRopeColorID(int ID) => _ropes[ID].colorID;

    // ---- the editor's tools ----

    public void SetLocks(List<int> LockIndexs, int keyIndex)
    {
        foreach (int id in LockIndexs) GetRope(id).SetLocked(null);
        GetRope(keyIndex).SetLocked(LockIndexs);
    }

    public void ClearLocks()
    {
        foreach (Rope rope in _ropes.Values) rope.SetUnLocked();
        if (LockManager.instance is { Alive: true } locks) locks.Init();
    }

    /// <summary>Lets taps hit the ropes themselves.</summary>
    public void DeleteRopeStatus()
    {
        foreach (Rope rope in _ropes.Values)
        {
            SceneObject shown = rope.PhysicsRope.SceneObject;
            MeshCollider3D? shape = shown.Get<MeshCollider3D>();
            if (shape == null) shape = shown.Add<MeshCollider3D>();
            else shape.Mesh = null; // its rope has moved
            shape.Enabled = true;
        }
    }

    public void RestDeleteRopeStatus()
    {
        foreach (Rope rope in _ropes.Values)
            if (rope.PhysicsRope.Get<MeshCollider3D>() is { Alive: true } shape) shape.Enabled = false;
    }
}
