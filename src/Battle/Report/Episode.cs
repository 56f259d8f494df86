using System.Runtime.CompilerServices;

namespace Ostra.Battle;

public enum EpisodePlayState { Play, Stop, Pause }

/// <summary>
/// A unit of what a battle shows. Episodes are used again with all their fields as they were: whoever creates one sets every field that
/// it relies on. Nobody is told when an episode ends; the player asks each frame.
/// </summary>
public abstract class Episode : LoadingTask
{
    public BattlePlayer? player;
    /// <summary>The episode that this one follows from; none for those of the player's lists.</summary>
    public Episode? parent;
    /// <summary>The battle doesn't begin before this episode's assets are there.</summary>
    public bool waitResourceLoad = true;
    /// <summary>In real time; 0 while it isn't loading.</summary>
    public float loadStartTime;
    public int reportIndex;

    /// <summary>Episodes that allow it may begin before their assets are there.</summary>
    public static bool CanExecuteBeforeResLoad;
    /// <summary>Seconds that such an episode waits when its turn has come.</summary>
    public static float loadResourceTimeOut = 5;
    public static Action<Episode, string?>? playEpisodeTimeOut;

    /// <param name="main">The player plays it from one of its lists; otherwise it follows from another episode.</param>
    public virtual void Play(bool main) { }
    public virtual bool IsPlaying() => false;
    public virtual double GetDuration() => 0;
    /// <summary>As <see cref="IsPlaying()"/>, and also what follows from it and nobody waits for.</summary>
    public virtual bool HasAnyEpisodePlaying() => IsPlaying();
    public virtual void Stop() { }
    /// <summary>Whoever started it waits for its end.</summary>
    public virtual bool ShouldWait() => false;

    public virtual bool IsLoadResourceTimeOut() =>
        !ShouldWaitResourceLoad() && loadStartTime > 0 && Clock.RealTime - loadStartTime > loadResourceTimeOut;

    public virtual bool ShouldWaitResourceLoad() => !CanExecuteBeforeResLoad || waitResourceLoad;

    public virtual void Bind(Director director, Timeline? timeline) { }

    public virtual void AppendSubEpisode(Episode subEpisode, int segment) { }
    public virtual void AppendViceEpisode(Episode vice) { }
    public virtual void AppendMultiSegmentEpisode(Episode episode) { }
    public virtual void AppendDimEpisode(Episode subEpisode, int segment) { }
    public virtual void AppendReviveEpisode(Episode episode, int segment) { }

    /// <summary>The next episode may begin while this one still plays.</summary>
    public virtual bool ValidateEarlyPlay(Episode? next) => false;
    /// <summary>The player no longer waits for it.</summary>
    public virtual void PlayComplete() { }
    public virtual void Clear() => parent = null;

    public virtual void Load() { }
    public virtual void Unload() { }
    public virtual bool IsLoaded() => true;
    public virtual void CollectLoadingTask(List<LoadingTask> taskList) { }
    public virtual string? GetResourceName() => null;

    // ---- what follows from an episode; scripts may have put it into itself ----

    /// <summary>Begins all that follows from this episode at a moment, unless what it tells ends this show of the battle.</summary>
    protected void PlayAll(List<Episode>? list)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        for (int i = 0; show == battle.ShowNumber && i < list?.Count; i++) list[i].Play(false);
    }

    protected void StopAll(List<Episode>? list)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        for (int i = 0; show == battle.ShowNumber && i < list?.Count; i++) list[i].Stop();
    }

    /// <param name="awaited">Only those that somebody waits for.</param>
    protected static bool AnyPlaying(List<Episode>? list, bool awaited)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        for (int i = 0; i < list?.Count; i++)
            if ((!awaited || list[i].ShouldWait()) && list[i].IsPlaying()) return true;
        return false;
    }

    protected static void CollectAll(List<Episode>? list, List<LoadingTask> taskList)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (Episode episode in list ?? []) episode.CollectLoadingTask(taskList);
    }

    public static void TimeOutCallback(Episode episode, string? des) => BattleEvent.Tell(playEpisodeTimeOut, tell => tell(episode, des));
}
