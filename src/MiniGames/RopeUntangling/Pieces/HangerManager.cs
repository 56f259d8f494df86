namespace SnarvelMiniGame;

public sealed class HangerManager : PembleSingleton<HangerManager>
{
    [Runtime] public Hanger? _curHanger;
    /// <summary>By the number of the hanger.</summary>
    public List<SceneObject> _hangerPref = [];
    public SceneObject? hangerParents;

    public void Init() => RemoveAll();

    public void RemoveAll()
    {
        if (_curHanger != null) Remove(_curHanger);
        _curHanger = null;
    }

    /// <summary>Takes the place of the old one. Its ropes come along as they are.</summary>
    public Hanger InstantiateNewHanger(int ID, Vector3 pos)
    {
        SceneObject template = _hangerPref[ID]; // first: where there is none, nothing is lost
        Level kept = KeepRopes(); // while their particles can still be read
        RemoveAll();
        Log.Info("InstantiateNewHanger" + ID);
        SceneObject made = Copy(template, hangerParents!.Transform)!;
        _curHanger = made.Get<Hanger>()!;
        made.Active = true;
        _curHanger.Init(ID, pos);
        if (RopeManager.instance is { Alive: true } ropes) ropes.RemoveAll();
        if (LevelsManager.instance is { Alive: true } levels) levels.LoadRopes(kept);
        return _curHanger;
    }

    static Level KeepRopes()
    {
        Level level = new();
        if (RopeManager.instance is { Alive: true } ropes) level._levelRope = [.. ropes.ropes.Values.Select(LevelsManager.RecordOf)];
        level._numberOfRope = level._levelRope.Length;
        return level;
    }
}
