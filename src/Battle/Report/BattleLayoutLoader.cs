namespace Ostra.Battle;

/// <summary>Brings the field of a battle: a given one, or the one that holds its heroes with the fewest empty places.</summary>
public class BattleLayoutLoader : LoadingTask
{
    public const string Auto = "auto";

    /// <summary>For scripts.</summary>
    public static string RESOLVE_FMT = "art/maps/battle/layout/{0}v{1}.prefab";

    public BattlePlayer? player;
    /// <summary>The bundle of the layout, or <see cref="Auto"/>.</summary>
    public string? path;
    /// <summary>From 1 on, one of the layouts for bosses.</summary>
    public int layoutID;
    public SceneObject? battle;
    public LoadingState loadingState;
    /// <summary>Which positions somebody stands on.</summary>
    public bool[] layout = new bool[12];

    public void Load()
    {
        if (path == Auto) path = Choose();
        if (loadingState != LoadingState.Unloaded) return;
        loadingState = LoadingState.Loading;
        string? wanted = path;
        if (string.IsNullOrEmpty(wanted)) Arrive(wanted, null);
        else GameObjectPool.GetAsync(wanted, null, instance => Arrive(wanted, instance), false);
    }

    string? Choose()
    {
        if (player!.layoutDirectory is not { Alive: true } directory) return null;
        return layoutID < 1
            ? directory.SelectBattleLayout(layout, player.random)
            : directory.SelectBattleBossLayout(layout, layoutID, player.random);
    }

    // A battle without field is loaded as well: nobody would ever get out of its loading screen.
    void Arrive(string? from, EngineObject? instance)
    {
        if (loadingState != LoadingState.Loading || from != path)
        {
            if (instance != null) GameObjectPool.Release(instance);
            if (loadingState != LoadingState.Loading) return;
            loadingState = LoadingState.Unloaded; // somebody has named another one meanwhile
            Load();
            return;
        }
        loadingState = LoadingState.Loaded;
        battle = instance as SceneObject;
        if (battle == null)
        {
            Log.Error($"the battle has no field: there is no layout '{path}'");
            return;
        }
        battle.Active = true;
        battle.Transform.SetParent(player!.Transform, false);
        battle.Transform.LocalPosition = default;
        player.hub = battle.Get<BattleComponentHub>();
        if (player.hub == null)
        {
            Log.Error($"the layout '{path}' has no {nameof(BattleComponentHub)}");
            return;
        }
        player.hub.player = player;
        if (player.hub.actorManager != null) player.hub.actorManager.RemapNodePosition(layout);
    }

    public void Unload()
    {
        if (battle != null) GameObjectPool.Release(battle);
        battle = null;
        player!.hub = null;
        loadingState = LoadingState.Unloaded;
        Array.Clear(layout);
    }

    public bool IsLoaded() => loadingState == LoadingState.Loaded;
    public string? GetResourceName() => path;

    public void CollectLoadingTask(List<LoadingTask> taskList)
    {
        if (path is not null) taskList.Add(this);
    }

    public void OccupiedPosition(int pos)
    {
        if (pos is >= 0 and < 12) layout[pos] = true;
        else Log.Warning("Position is out of range");
    }
}
