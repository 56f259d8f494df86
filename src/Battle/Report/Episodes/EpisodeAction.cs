using System.Runtime.CompilerServices;

namespace Ostra.Battle;

/// <summary>What a role's timeline shows: its own skill, or that it was hit.</summary>
public enum SkillType { Unknown, OnHit }

/// <summary>
/// One skill of one caster, and all that follows from it. Its timeline tells when a hit strikes (<see cref="OnHit"/>); what is filed under
/// that hit is shown then: bars, texts, and how the targets take it, which are actions themselves.
/// </summary>
public class EpisodeAction : Episode
{
    const uint FirstWeapon = 13;

    public string? res;
    public Timeline? skill;
    /// <summary>Up to 12 one of the player's roles, from 13 on one of its weapons.</summary>
    public uint caster;
    /// <summary>The caster, once the action played.</summary>
    public Role? role;
    /// <summary>For each hit the roles that it strikes.</summary>
    public List<List<uint>> targets = [];
    public List<List<Episode>> onHitAction = [];
    /// <summary>They begin together with the action.</summary>
    public List<Episode>? viceAction;
    /// <summary>They play at every hit.</summary>
    public List<Episode> multiSegmentAction = [];
    /// <summary>Those of <see cref="viceAction"/> that dim the field: they end with the action.</summary>
    public List<Episode> episodeDimList = [];
    public List<List<Episode>> onReviveAction = [];
    readonly Dictionary<string, int> skillPropertySet = [];
    public LoadingState loadState;
    public EpisodePlayState playState = EpisodePlayState.Stop;
    bool isMain;
    public float playTime;
    int request; // what arrives for an earlier one comes too late

    // ---- what the report says ----

    /// <param name="key">"die" with 1 tells that the caster dies of it.</param>
    public void SetSkillProperty(string key, int value) => skillPropertySet[key] = value;
    public int GetSkillProperty(string key) => skillPropertySet.GetValueOrDefault(key);

    bool Dies => GetSkillProperty("die") == 1;

    public override void AppendSubEpisode(Episode subEpisode, int segment) => File(onHitAction, subEpisode, segment);
    public override void AppendReviveEpisode(Episode episode, int segment) => File(onReviveAction, episode, segment);

    void File(List<List<Episode>> segments, Episode episode, int segment)
    {
        segments.Reach(segment);
        segments[segment].Add(episode);
        episode.parent = this;
    }

    public override void AppendViceEpisode(Episode vice) => (viceAction ??= []).Add(vice);
    public override void AppendMultiSegmentEpisode(Episode episode) => (multiSegmentAction ??= []).Add(episode);

    public override void AppendDimEpisode(Episode subEpisode, int segment)
    {
        AppendViceEpisode(subEpisode);
        episodeDimList.Add(subEpisode);
    }

    public Role? GetRole(bool printWarning) =>
        caster < FirstWeapon ? player!.GetRole(caster, printWarning) : player!.GetWeapon(caster, printWarning);

    public void SetRoleState(Role.State state) => GetRole(true)?.SetState(state);

    // ---- playing ----

    public override void Play(bool main)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        playState = EpisodePlayState.Play;
        isMain = main;
        playTime = Clock.Now;
        if (main) battle.SetCurrentAction(this);
        foreach (Episode text in multiSegmentAction ?? []) (text as EpisodeMultiSegmentFloatText)?.Restart();
        role = GetRole(true);
        if (role is not null && skill != null)
        {
            role.PlayDirector(this, SkillType.Unknown, Bind);
            if (show == battle.ShowNumber) ClearWeaponPower();
            if (show == battle.ShowNumber && Dies) TellDeath(role);
        }
        for (int i = 0; show == battle.ShowNumber && i < viceAction?.Count; i++)
        {
            Episode vice = viceAction[i];
            if (vice is EpisodeAction { Dies: true } dying && dying.GetRole(true) is { } dead) TellDeath(dead);
            if (show == battle.ShowNumber) vice.Play(false);
        }
    }

    static void TellDeath(Role role) => BattleEvent.Tell(BattleEvent.OnRoleDeadInfo, tell => tell(role.id));

    public void PlayRoleOnHit(bool main)
    {
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        Play(main);
        if (show == battle.ShowNumber) GetRole(true)?.SetSkillType(this, SkillType.OnHit);
    }

    public void ClearWeaponPower()
    {
        if (caster >= FirstWeapon) player!.FireWeaponPowerChanged(0, caster);
    }

    public override void Bind(Director director, Timeline? timeline)
    {
        if (timeline != null) BattleEvent.Tell(BattleEvent.OnRoundActionBind, bind => bind(director, timeline, this));
    }

    /// <summary>The skill strikes. Whoever is busy with a skill of his own shows no reaction, unless he dies of it.</summary>
    public void OnHit(int segment)
    {
        if (segment >= onHitAction.Count) return;
        List<Episode> struck = onHitAction[segment];
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        for (int i = 0; show == battle.ShowNumber && i < struck.Count; i++)
        {
            try
            {
                if (struck[i] is EpisodeAction reaction)
                {
                    Role? target = reaction.GetRole(true);
                    bool busy = target is not null && target.IsPlayingSkill() && !target.IsState(Role.State.OnHit);
                    if (!busy || reaction.GetSkillProperty("die") != 0) reaction.PlayRoleOnHit(false);
                }
                else if (role is not null && role.node != null) struck[i].Play(false);
            }
            catch (Exception e)
            {
                Log.Exception(e, battle);
            }
        }
        if (show == battle.ShowNumber) PlayAll(multiSegmentAction);
    }

    public void OnDie() => GetRole(true)?.NotifyDead();

    public void OnRevive(int segment)
    {
        if (segment < onReviveAction.Count) PlayAll(onReviveAction[segment]);
    }

    public override bool IsPlaying()
    {
        if (StillLoading)
        {
            if (!IsLoadResourceTimeOut()) return true;
            TimeOutCallback(this, res);
            return false;
        }
        if (GetRole(true) is not { } caster || !caster.IsLoaded()) return false;
        return caster.IsPlayingSkill() || HitsHoldIt() || IsPlaying(viceAction) || IsPlaying(multiSegmentAction);
    }

    public bool IsPlaying(List<Episode>? episodeList) => AnyPlaying(episodeList, true);

    bool HitsHoldIt()
    {
        foreach (List<Episode> struck in onHitAction)
            if (IsPlaying(struck)) return true;
        return false;
    }

    public override bool HasAnyEpisodePlaying()
    {
        if (GetRole(true) is not { } caster || !caster.IsLoaded()) return false;
        return caster.IsPlayingSkill() || onHitAction.Exists(Any) || Any(viceAction) || Any(multiSegmentAction);

        static bool Any(List<Episode>? list) => AnyPlaying(list, false);
    }

    /// <summary>Only another caster's skill may begin while this one ends, unless the scripts let one cut his own short.</summary>
    public override bool ValidateEarlyPlay(Episode? next) =>
        !HitsHoldIt() && next is EpisodeAction action && (player!.EnableInterruptSkillBySelf || action.caster != caster);

    public override void PlayComplete()
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (Episode dim in episodeDimList) dim.Stop();
        foreach (Episode vice in viceAction ?? []) (vice as EpisodeAction)?.PlayComplete(); // nobody else tells them
        if (player!.episodes.Contains(this)) player.realTimeOfBattle += Clock.Now - playTime;
    }

    public override void Stop()
    {
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        playState = EpisodePlayState.Stop;
        GetRole(false)?.StopDirector(this);
        List<Episode>?[] all = [.. onHitAction, .. onReviveAction, viceAction, multiSegmentAction];
        for (int i = 0; show == battle.ShowNumber && i < all.Length; i++) StopAll(all[i]);
    }

    // ---- the timeline ----

    /// <summary>The report knows so many hits; tracks of later ones stay silent.</summary>
    public bool IsTrackValid(int segment) => onHitAction.Count == 0 || segment < onHitAction.Count;

    /// <summary>Seconds until the next episode may begin.</summary>
    public override double GetDuration()
    {
        if (skill == null) return 0;
        double duration = skill.Length;
        foreach (TimelineTrack track in skill.tracks)
            foreach (TimelineClip clip in track.clips)
                if (clip is ISkillEvent { EventName: "OnNext" }) duration = Math.Min(duration, clip.start);
        return duration;
    }

    // ---- loading ----

    bool StillLoading => !ShouldWaitResourceLoad() && loadState == LoadingState.Loading;

    public override bool ShouldWait() => StillLoading;
    public override string? GetResourceName() => res;

    /// <summary>True as well if what came can't be played: the battle goes on without it.</summary>
    public override bool IsLoaded() => res is null || skill != null || loadState == LoadingState.Loaded || StillLoading;

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        taskList.Add(this);
        foreach (List<Episode> struck in onHitAction) CollectAll(struck, taskList);
        CollectAll(viceAction, taskList);
        CollectAll(multiSegmentAction, taskList);
    }

    public override void Load()
    {
        waitResourceLoad = false;
        if (res is not { } wanted || loadState != LoadingState.Unloaded) return;
        loadState = LoadingState.Loading;
        loadStartTime = Clock.RealTime;
        int mine = ++request;
        AssetLoader.LoadAssetAsync(wanted, null, asset => Arrive(mine, wanted, asset));
    }

    void Arrive(int from, string wanted, object? asset)
    {
        if (from != request || loadState != LoadingState.Loading)
        {
            AssetLoader.UnloadAssetBundle(wanted, false);
            return;
        }
        loadState = LoadingState.Loaded;
        if (skill == null) skill = asset as Timeline;
        if (skill == null) Log.Error("skill null :" + wanted);
        if (playState == EpisodePlayState.Play && !ShouldWaitResourceLoad()) Play(isMain);
    }

    public override void Unload()
    {
        if (res is not null && loadState == LoadingState.Loaded) AssetLoader.UnloadAssetBundle(res, false);
        if (res is not null) skill = null;
        loadStartTime = 0;
        loadState = LoadingState.Unloaded;
        playState = EpisodePlayState.Stop;
    }

    public override void Clear()
    {
        role = null;
        caster = 0;
        foreach (List<Episode> struck in onHitAction) GiveBack(struck);
        onHitAction.Clear();
        foreach (List<Episode> revived in onReviveAction) GiveBack(revived);
        onReviveAction.Clear();
        targets.Clear();
        GiveBack(viceAction);
        GiveBack(multiSegmentAction);
        episodeDimList.Clear();
        skillPropertySet.Clear();
        Unload();
        skill = null; // also one that somebody put there
        base.Clear();

        void GiveBack(List<Episode>? list)
        {
            if (list is not null) player!.ClearEpisodes(list);
        }
    }
}
