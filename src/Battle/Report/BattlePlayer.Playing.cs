using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Ostra.Battle;

// Loading, playing, and all ways out of both. Handlers and episodes may call any of these: work that was ended in its midst finds that
// another one has begun, or none, and leaves.
public partial class BattlePlayer
{
    int loads, plays; // the loading and the playing of now
    bool hasPlayed;
    bool deaf; // skills are ended, not played: what they still had to tell comes too late
    Episode? around; // the one of prelude or postlude that plays

    /// <summary>Ends all work of the player: loading, playing and the dim plane's fade.</summary>
    void EndTasks()
    {
        loads++;
        plays++;
        StopAllRoutines();
    }

    /// <summary>Another one after the battle was stopped, skipped, cleared or begun.</summary>
    internal int PlayingNumber => plays;

    /// <summary>
    /// Another one after the battle was begun anew or cleared, but not after it was stopped: whoever plays several episodes in a row leaves
    /// off then.
    /// </summary>
    internal int ShowNumber { get; private set; }

    // ---- loading ----

    /// <summary>Again and again if wanted; only the last one goes on.</summary>
    public void Load() => StartRoutine(LoadWork());

    public IEnumerator LoadWork()
    {
        int mine = ++loads;
        loadingTask.Clear();
        BattleEvent.Tell(BattleEvent.OnLoadingBegin, static tell => tell());
        if (mine != loads) yield break;
        CollectTasks();
        yield return null;

        if (mine != loads) yield break;
        TellProgress(0);
        int total = loadingTask.Count;
        if (total > 0 && mine == loads)
        {
            LoadingTask first = loadingTask[0]; // the field, on which all others stand
            first.Load();
            while (mine == loads && !first.IsLoaded()) yield return null;
        }
        if (mine != loads) yield break;
        if (hub != null) hub.LayoutLoaded();
        if (mine != loads) yield break;
        TellProgress(total > 0 ? 1f / total : 1);

        Array.Clear(concurrent);
        int done = 1, next = 1;
        bool changed = true;
        while (mine == loads && done < total)
        {
            for (int i = 0; mine == loads && i < concurrent.Length; i++) // who has just come is told of
            {
                if (concurrent[i] is not { } task)
                {
                    if (next >= loadingTask.Count) continue;
                    concurrent[i] = loadingTask[next++];
                    concurrent[i]!.Load();
                }
                else if (task.IsLoaded())
                {
                    done++;
                    changed = true;
                    concurrent[i] = null;
                }
            }
            if (mine != loads) yield break;
            if (changed) TellProgress((float)done / total);
            changed = false;
            yield return null;
        }
        if (mine != loads) yield break;

        if (hub != null) hub.IniatilaizeAfterLoad();
        random?.SavePlayState();
        if (UICanvas != null && hub != null) UICanvas.Camera = hub.battleCamera;
        yield return null;

        if (mine != loads) yield break;
        BattleEvent.Tell(BattleEvent.OnLoadingCompleted, static tell => tell());
        if (!needSaveTimeDataDic) yield break;
        needSaveTimeDataDic = false;
        ExecuteBattleDuration();
    }

    static void TellProgress(float progress) => BattleEvent.Tell(BattleEvent.OnLoadingProgressChanged, tell => tell(progress));

    void CollectTasks()
    {
        layoutLoader.CollectLoadingTask(loadingTask);
        backgroundLoader.CollectLoadingTask(loadingTask);
        foreach (Role role in roles.Values) role.CollectLoadingTask(loadingTask);
        foreach (Episode episode in prelude.Concat(episodes).Concat(postlude)) episode.CollectLoadingTask(loadingTask);
        foreach (Role weapon in weapons.Values) weapon.CollectLoadingTask(loadingTask);
    }

    // ---- playing ----

    public void Play()
    {
        PlayCoroutin?.Stop();
        hasPlayed = true;
        PlayCoroutin = StartRoutine(PlayWork());
    }

    public IEnumerator PlayWork()
    {
        int mine = ++plays;
        ShowNumber++;
        lightTargetsSet.Clear();
        if (dimPlaneRenderer != null) dimPlaneRenderer.SetBattlePlayer(this);
        if (hub != null) hub.NotifyBattleBegin();
        SetMaskEnable(false);
        BattleEvent.Tell(BattleEvent.OnBattleEvent, static tell => tell("BattleBegin"));

        yield return PlayAround(prelude, mine, true);
        for (int i = 0; mine == plays && i < episodes.Count; i++) // may grow while it plays
        {
            canPlayNext = false;
            Episode episode = episodes[i];
            episode.Play(true);
            if (mine != plays) yield break;
            playingAction = episode;
            while (mine == plays && episode.IsPlaying() && !MayOverlap(episode, i + 1)) yield return null;
            if (mine != plays) yield break;
            episode.PlayComplete();
        }
        for (int i = 0; mine == plays && i < episodes.Count; i++)
            while (mine == plays && episodes[i].HasAnyEpisodePlaying()) yield return null;
        yield return PlayAround(postlude, mine, true);
        if (mine != plays) yield break;
        End("BattleEnd");
        if (mine == plays) playingAction = null;
    }

    bool MayOverlap(Episode episode, int next) =>
        episode.ValidateEarlyPlay(next < episodes.Count ? episodes[next] : null) && canPlayNext;

    public IEnumerator PlayPostlude()
    {
        int mine = ++plays;
        yield return PlayAround(postlude, mine, false);
        if (mine == plays) End("BattleEnd");
    }

    /// <summary>Prelude or postlude, one after the other.</summary>
    /// <param name="known">Others are told what plays.</param>
    IEnumerator PlayAround(List<Episode> list, int mine, bool known)
    {
        for (int i = 0; mine == plays && i < list.Count; i++)
        {
            Episode episode = around = list[i];
            episode.Play(true);
            if (mine == plays && known) playingAction = episode;
            while (mine == plays && episode.IsPlaying()) yield return null;
            if (mine != plays) yield break;
            around = null;
            if (list == prelude) episode.PlayComplete();
        }
    }

    void End(string how)
    {
        if (hub != null) hub.NotifyBattleEnd();
        BattleEvent.Tell(BattleEvent.OnBattleEvent, tell => tell(how));
    }

    public Episode? GetPlayingEpisode() => playingAction;

    public void SetMaskEnable(bool enable)
    {
        if (mask != null) mask.Active = enable;
    }

    // ---- ways out ----

    /// <summary>From the beginning, with the same draws, also in the midst of playing.</summary>
    public void Replay()
    {
        deaf = true;
        try { StopEpisodes(); }
        finally { deaf = false; }
        random?.LoadPlayState();
        if (hub != null) hub.Reset();
        foreach (Role role in roles.Values) role.Reset();
        Play();
    }

    /// <summary>Does nothing for a player that never played.</summary>
    public void Stop()
    {
        if (!hasPlayed || !StopEpisodes()) return;
        EndTasks();
        End("BattleSkip");
    }

    public void SkipToPostlude()
    {
        if (hasPlayed)
        {
            if (!StopEpisodes()) return;
            EndTasks();
            if (hub != null) hub.NotifyBattleEnd();
        }
        hasPlayed = true;
        PlayCoroutin = StartRoutine(PlayPostlude());
    }

    /// <summary>The player is no longer wanted. <see cref="Instance"/> is none then, also if others live.</summary>
    public void Close()
    {
        if (hasPlayed)
        {
            StopEpisodes();
            EndTasks();
            if (hub != null) hub.NotifyBattleEnd();
            BattleEvent.OnBattleEvent = null;
        }
        activeList.Remove(this);
        Instance = null;
    }

    /// <summary>False if whoever heard what they still had to tell has ended the battle by himself, or begun it anew.</summary>
    bool StopEpisodes()
    {
        int mine = plays;
        for (int i = 0; mine == plays && i < episodes.Count; i++) episodes[i].Stop();
        if (mine == plays) around?.Stop();
        if (mine != plays) return false;
        around = null;
        return true;
    }

    /// <summary>Gives back all that the battle had; the player is ready for the next one.</summary>
    public void ClearBattle()
    {
        ShowNumber++;
        StopDirectors();
        if (UICanvas != null) UICanvas.Camera = UICanvas.GetInChildren<Camera>(includeInactive: true);
        if (hub != null) hub.Clear();
        Unload();
        ClearEpisodes(prelude);
        ClearEpisodes(episodes);
        ClearEpisodes(postlude);
        ClearRoles(roles);
        ClearRoles(weapons);
        loadingTask.Clear();
        EndTasks();
        random?.Dispose();
        random = null;
        lightTargetsSet.Clear();
        if (dimPlaneRenderer != null) dimPlaneRenderer.Clear();
        Forget();
    }

    /// <summary>Keeps the field and those of the lower side, for the next who come against them.</summary>
    public void ClearBattleRightPals()
    {
        ShowNumber++;
        StopDirectors();
        if (hub != null && hub.fxManager != null) hub.fxManager.Reset();
        foreach (List<Episode> list in (ReadOnlySpan<List<Episode>>)[prelude, episodes, postlude]) UnloadEpisodes(list);
        foreach (List<Episode> list in (ReadOnlySpan<List<Episode>>)[prelude, episodes, postlude]) ClearEpisodes(list);
        loadingTask.RemoveAll(static task => task is Episode); // what followed from the others is gone as well
        RemoveUpperSide(roles);
        RemoveUpperSide(weapons);
        EndTasks();
        Forget();
    }

    /// <summary>Episodes that were given back are others' soon.</summary>
    void Forget() => currentAction = playingAction = around = null;

    /// <summary>While nobody listens: late hits would strike cleared bars, in the name of episodes that are already others'.</summary>
    void StopDirectors()
    {
        deaf = true;
        try
        {
            foreach (Role role in roles.Values) role.StopAllDirector();
            foreach (Role weapon in weapons.Values) weapon.StopAllDirector();
            if (eventDirector != null) eventDirector.Stop();
        }
        finally { deaf = false; }
    }

    void ClearRoles(Dictionary<uint, Role> all)
    {
        foreach (Role role in all.Values)
        {
            role.Clear();
            factory.Destroy(role);
        }
        all.Clear();
    }

    void RemoveUpperSide(Dictionary<uint, Role> all)
    {
        foreach ((uint id, Role role) in all)
        {
            if (role.position < 6) continue;
            role.Unload();
            role.Clear();
            loadingTask.Remove(role);
            all.Remove(id);
        }
    }

    public void UnloadEpisodes(List<Episode> episodes)
    {
        foreach (Episode episode in episodes)
        {
            episode.Unload();
            loadingTask.Remove(episode);
        }
    }

    public void ClearEpisodes(List<Episode> episodes)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (Episode episode in episodes)
        {
            episode.Clear();
            factory.DestroyEpisode(episode);
        }
        episodes.Clear();
    }

    public void Unload()
    {
        for (int i = loadingTask.Count - 1; i >= 0; i--) loadingTask[i].Unload();
    }

    // ---- what timelines tell ----

    /// <summary>What a skill's timeline tells: "OnHit", "OnDie", "OnNext", "OnRevive" or "OnLuaCallback".</summary>
    public void OnEventEpisode(string eventName, string? param, Episode ep)
    {
        if (deaf || !SceneObject.ActiveInHierarchy) return; // skills also end because all is hidden
        if (internalHandlers.TryGetValue(eventName, out InternalEventHandler? handler)) handler(param, ep);
        else
        {
            string hint = Nearest.Hint(eventName, internalHandlers.Keys);
            Log.Warning($"the skill {(ep as EpisodeAction)?.res} tells '{eventName}', which no battle knows{hint}");
        }
    }

    public void InitializeInternalHandler()
    {
        internalHandlers["OnHit"] = OnHitHandler;
        internalHandlers["OnDie"] = OnDieHandler;
        internalHandlers["OnNext"] = OnNextHandler;
        internalHandlers["OnRevive"] = OnRevive;
        internalHandlers["OnLuaCallback"] = OnLuaCallbackHandler;
    }

    public void OnHitHandler(string? param, Episode ep) => (ep as EpisodeAction)?.OnHit(Number(param));
    public void OnDieHandler(string? param, Episode ep) => (ep as EpisodeAction)?.OnDie();
    public void OnRevive(string? param, Episode ep) => (ep as EpisodeAction)?.OnRevive(Number(param));

    public void OnNextHandler(string? param, Episode ep)
    {
        if (ep == playingAction) canPlayNext = true;
    }

    public void OnLuaCallbackHandler(string? param, Episode ep)
    {
        if (ep is EpisodeAction { role: { } role } action)
        {
            param += $"#{role.id}";
            if (action.targets.Count > 0) param += "#" + string.Join(',', action.targets[0]);
        }
        BattleEvent.Tell(BattleEvent.OnBattleLuaCallBack, tell => tell(param ?? ""));
    }

    static int Number(string? text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;
}
