/*
 * Plays a timeline on the player's eventDirector together with a list of sub-episodes, and counts
 * as playing while either goes on. Load fetches the timeline asynchronously, and request tells the
 * answer that is wanted from those that Unload or a newer Load has made stale. Play notes the
 * time, from which PlayComplete works out how long a prelude took. The director is shared, so
 * Clear takes the timeline off it only if it is still this episode's own.
 */
namespace Ostra.Battle;

/// <summary>What the whole scene plays before the first round or after the last, on the player's own director.</summary>
public class EpisodeLudus : Episode
{
    public string? res;
    public Timeline? timeline;
    public List<Episode> subAction = [];
    public float playTime;
    bool arrived;
    int request; // answers to earlier ones are given back

    public override void AppendSubEpisode(Episode sub, int segment) => subAction.Add(sub);

    public override void Play(bool main)
    {
        playTime = Clock.Now;
        Director? director = player!.eventDirector;
        // Without a timeline or a director the sub-episodes still play.
        if (timeline != null && director != null)
        {
            director.Timeline = timeline;
            BindDirector(director, timeline);
            director.Play();
        }
        PlayAll(subAction);
    }

    /// <summary>Animations move the field, and transforms the player.</summary>
    public void BindDirector(Director director, Timeline timeline)
    {
        foreach (TimelineTrack track in timeline.tracks)
        {
            // Tracks that bind to other types are left as they are.
            if (track.BindsTo == typeof(Animator)) director.Bind(track, player!.hub != null ? player.hub.Get<Animator>() : null);
            else if (track.BindsTo == typeof(Transform)) director.Bind(track, player!.Transform);
        }
    }

    /// <summary>Also while the director plays what scripts gave it: the scene isn't ready for the next episode.</summary>
    public override bool IsPlaying() =>
        player!.eventDirector is { Alive: true, Playing: true } || AnyPlaying(subAction, false);

    public override void Stop()
    {
        if (player!.eventDirector is { Alive: true } director) director.Stop();
        StopAll(subAction);
    }

    /// <summary>
    /// Counts the timeline alone; sub-episodes may go on for longer.
    /// </summary>
    public override double GetDuration() => timeline != null ? timeline.Length : 0;

    public override void PlayComplete()
    {
        // A prelude begun at 12 and completed at 15.5 adds 3.5. Episodes outside the prelude add
        // nothing.
        if (player!.prelude.Contains(this)) player.realTimeOfBattle += Clock.Now - playTime;
    }

    public override void Load()
    {
        // A second Load before the answer asks again; only the newest request is then accepted.
        if (string.IsNullOrEmpty(res) || arrived) return;
        int asked = ++request;
        string name = res;
        AssetLoader.LoadAssetAsync(name, null, asset =>
        {
            // Load asks with 1 and Unload raises request to 2: answer 1 no longer fits, so its
            // bundle is given back at once.
            if (asked != request)
            {
                AssetLoader.UnloadAssetBundle(name, false);
                return;
            }
            // Set even if the asset turns out to be no timeline: loading is over, and Unload still
            // has a bundle to give back.
            arrived = true;
            timeline = asset as Timeline;
            if (timeline == null) Log.Error($"{name} has no timeline for the battle to play");
        });
    }

    public override void Unload()
    {
        // Makes a pending answer stale; that one releases its own bundle, so only an arrived one
        // is released here.
        request++;
        if (arrived) AssetLoader.UnloadAssetBundle(res!, false);
        (timeline, arrived) = (null, false);
    }

    public override bool IsLoaded() => string.IsNullOrEmpty(res) || arrived;

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        taskList.Add(this);
        CollectAll(subAction, taskList);
    }

    public override string? GetResourceName() => res;

    public override void Clear()
    {
        Director? director = player!.eventDirector;
        // Must come before Unload, which sets timeline to null and would leave nothing to compare.
        if (director != null && timeline != null && director.Timeline == timeline) director.Timeline = null;
        player.ClearEpisodes(subAction);
        Unload();
        base.Clear();
    }
}
