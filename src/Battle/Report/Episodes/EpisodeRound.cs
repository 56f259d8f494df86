/*
 * Plays the episodes of a round's turn side by side, as one episode. AppendSubEpisode fills
 * actions first; Play then stamps playedTime and starts them, and IsPlaying and GetDuration ask
 * them in turn. PlayComplete adds the time since that stamp to the player's realTimeOfBattle, so
 * it has to follow Play.
 */
using System.Runtime.CompilerServices;

namespace Ostra.Battle;

/// <summary>The turn of a round: all that it changes is shown at once.</summary>
public abstract class EpisodeRound : Episode
{
    public List<Episode>? actions;
    public float playedTime;
    public double duration;

    public override void AppendSubEpisode(Episode subEpisode, int segment)
    {
        (actions ??= []).Add(subEpisode);
        subEpisode.parent = this;
    }

    public override void Play(bool main)
    {
        playedTime = Clock.Now;
        PlayAll(actions);
    }

    public override bool IsPlaying() => AnyPlaying(actions, true);

    public override double GetDuration()
    {
        // Actions may nest; this throws an exception that can be caught before deep recursion
        // overflows the stack.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        // The longest action counts: 0.5 and 1.2 give 1.2. A result above zero is kept until
        // Clear, so append beforehand.
        if (duration <= 0 && actions is { Count: > 0 }) duration = actions.Max(static episode => episode.GetDuration());
        return duration;
    }

    public override void Stop() => StopAll(actions);
    public override void PlayComplete() => player!.realTimeOfBattle += Clock.Now - playedTime;

    public override void Clear()
    {
        if (actions is not null) player!.ClearEpisodes(actions);
        duration = 0;
        base.Clear();
    }

    public override void CollectLoadingTask(List<LoadingTask> taskList) => CollectAll(actions, taskList);
}

public class EpisodeRoundStart : EpisodeRound
{
    const float Shortest = 0.2f; // seconds to see what the turn of the round changed

    public int round;

    public override void Play(bool main)
    {
        playedTime = Clock.Now;
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        battle.FireRoundStart(round);
        // If a listener made ShowNumber change, this round's actions are left unplayed.
        if (show == battle.ShowNumber) base.Play(main);
    }

    public override bool IsPlaying() => base.IsPlaying() || actions is { Count: > 0 } && Clock.Now - playedTime < Shortest;
    /// <summary>
    /// An action of 0.05 seconds still takes 0.2; a round without actions takes none.
    /// </summary>
    public override double GetDuration() => actions is { Count: > 0 } ? Math.Max(base.GetDuration(), Shortest) : 0;

    public override void PlayComplete()
    {
        // A round that is no longer among the player's episodes adds no time.
        if (player!.episodes.Contains(this)) base.PlayComplete();
    }
}

public class EpisodeRoundEnd : EpisodeRound;
