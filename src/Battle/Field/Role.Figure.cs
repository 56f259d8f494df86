using System.Collections;

namespace Ostra.Battle;

// His figure, and the node where he stands.
public partial class Role : LoadingTask
{
    const string cache = CachedGameObjectPool.Cached_Type_Character;
    const float patience = 15; // seconds of game time without a byte until another figure stands in

    public SceneObject? roleGO;
    public BattlePlayer? player;
    public BattleActorNode? node;
    public Director? director;
    public SoundSource? audio;
    public bool isDefaultRes;

    /// <summary>The hero shown in place of one that never came.</summary>
    public static string? roleRes = "art/characters/stranger.prefab";
    public static SceneObject? roleProto;
    public static bool loadProto = true;

    static World? protoAskedIn; // while the answer is still to come

    string? requested; // what the pool has yet to deliver
    int loads;

    public Role(BattlePlayer? player)
    {
        this.player = player;
        if (player != null) player.EnableInterruptSkillBySelf = false;
    }

    // ---- its figure ----

    public void CollectLoadingTask(List<LoadingTask> taskList) => taskList.Add(this);
    public string? GetResourceName() => res;
    public bool IsLoaded() => loadingState == LoadingState.Loaded;

    public void Load()
    {
        if (loadingState == LoadingState.Loaded) return;
        if (string.IsNullOrEmpty(res))
        {
            loadingState = LoadingState.Loaded;
            Attach();
            return;
        }
        isDefaultRes = false;
        loadingState = LoadingState.Loading;
        loads++;
        LoadProto();
        if (player != null) player.StartRoutine(StandIn(loads));
        if (requested == res) return;
        string name = requested = res;
        GameObjectPool.GetAsyncWithCache(cache, name, null, instance => Arrive(name, instance as SceneObject), false);
    }

    void Arrive(string name, SceneObject? instance)
    {
        if (requested == name) requested = null;
        if (loadingState != LoadingState.Loading || name != res)
        {
            if (instance != null) GameObjectPool.ReleaseWithCache(cache, instance);
            return;
        }
        if (instance == null)
        {
            Log.Error($"there is no hero {name}");
            LoadDefault();
            return;
        }
        instance.Active = true;
        loadingState = LoadingState.Loaded; // first: whoever hears of him may clear the battle
        Attach(instance);
    }

    static void LoadProto()
    {
        if (!loadProto || roleProto != null || string.IsNullOrEmpty(roleRes) || protoAskedIn == World.Current) return;
        protoAskedIn = World.Current;
        AssetLoader.LoadAssetAsync(roleRes, null, static asset => (roleProto, protoAskedIn) = (asset as SceneObject, null));
    }

    /// <summary>
    /// A hero that nothing brings doesn't keep the others from fighting: he gets another's figure, or none. One that is still on his way is
    /// waited for.
    /// </summary>
    IEnumerator StandIn(int load)
    {
        float late = Clock.Now + patience;
        (long Got, long All) before = default;
        while (load == loads && loadingState == LoadingState.Loading)
        {
            yield return null;
            if (load != loads || loadingState != LoadingState.Loading) break;
            (long Got, long All) now = AssetBundleManager.GetDownloads();
            if (now.All == before.All && now.Got > before.Got) late = Clock.Now + patience; // else a download began or ended
            before = now;
            bool missing = requested != res;
            if (!missing && Clock.Now < late) continue;
            LoadDefault();
            if (load != loads || loadingState != LoadingState.Loading || Clock.Now < late && protoAskedIn == World.Current) continue;
            Log.Error($"{res} fights unseen: neither it nor {roleRes} could be loaded");
            loadingState = LoadingState.Loaded;
        }
    }

    public void LoadDefault()
    {
        if (roleProto == null || isDefaultRes) return;
        isDefaultRes = true;
        SceneObject instance = (SceneObject)PrefabObjectPool.Get(roleProto);
        instance.Active = true;
        loadingState = LoadingState.Loaded;
        Attach(instance);
    }

    void Attach(SceneObject go)
    {
        roleGO = go;
        node = player != null && player.hub != null && player.hub.actorManager != null
            ? player.hub.actorManager.GetBattleActionNode(position)
            : null;
        if (node == null)
        {
            Log.Warning($"the field has no place for {go.Name} at position {position}");
            go.Active = false;
            return;
        }
        node.AttachActor(go);
        node.AutoAssignRenderOrder();
        node.role = this;
        go.Active = true;
        (director, audio) = (node.Get<Director>(), node.Get<SoundSource>());
        if (node.Hud != null) node.Hud.SetData(hudData);
        player!.RoleLoaded(this);
    }

    /// <summary>Weapons, and all who have no figure of their own.</summary>
    void Attach()
    {
        node = player != null && player.hub != null && player.hub.weaponManager != null
            ? player.hub.weaponManager.GetBattleWeaponNode(id)
            : null;
        if (node == null) return;
        node.role = this;
        (director, audio) = (node.Get<Director>(), node.Get<SoundSource>());
    }

    public void Unload()
    {
        bool loaded = loadingState == LoadingState.Loaded;
        loadingState = LoadingState.Unloaded; // what is still under way goes back when it arrives
        if (loaded) Detach();
    }

    void Detach()
    {
        if (director != null) director.Timeline = null; // first: what a skill did to him is put back when it ends
        if (node != null && node.Hud != null) node.Hud.SetData(null);
        if (roleGO != null)
        {
            if (node != null)
            {
                if (node.card != null) node.card.MarkResetting(CardResetting.SortingLayer);
                node.Reset();
                node.ResetRenderOrder();
                node.DettachActor();
            }
            if (isDefaultRes) PrefabObjectPool.Release(roleGO, false);
            else GameObjectPool.ReleaseWithCache(cache, roleGO);
        }
        isDefaultRes = false;
        if (node != null) node.role = null;
        (roleGO, director, audio, node, res, position) = (null, null, null, null, null, 0);
    }

    // ---- what becomes of it ----

    public void SetState(State s)
    {
        if (s == State.Dead) NotifyDead();
        else roleState |= s;
    }

    public void NotifyDead()
    {
        roleState |= State.Dead;
        if (player != null && player.hub != null) player.hub.NotifyDead(this);
    }

    public void NotifyRevive()
    {
        roleState = State.Unknown;
        if (player != null && player.hub != null) player.hub.NotifyRevive(this);
    }

    public bool IsPlayingSkill() => director != null && director.Playing;
    public void StopAllDirector() { if (IsPlayingSkill()) director!.Stop(); }
    public void SetDirector(Director? director, SceneObject? node) => this.director = director;
    public Transform? GetRoleTransform() => director != null ? director.Transform : null;

    public void Reset()
    {
        if (node != null) node.Reset();
        roleState = State.Unknown;
    }

    /// <summary>Before it serves another battle.</summary>
    public void Clear()
    {
        Unload();
        bubbleData.valid = false;
        (res, position, roleState) = (null, 0, State.Unknown);
    }

    /// <summary>At each frame's end; for scripts to replace.</summary>
    public void LateUpdate() { }
}
