/*
 * Treats its sub-episodes as one, to be started, stopped, loaded and cleared together, and calls
 * action after starting them, without waiting for their end.
 */
namespace Ostra.Battle;

/// <summary>Episodes that begin together, and a call that comes once.</summary>
public class EpisodeContainer : Episode
{
    public List<Episode>? viceAction;
    public Action? action;

    public override void Play(bool main)
    {
        BattlePlayer battle = player!;
        int show = battle.ShowNumber;
        PlayAll(viceAction);
        // Playing the sub-episodes can change ShowNumber; the call would then come in another
        // show, so it is left out.
        if (show != battle.ShowNumber) return;
        Action? once = action;
        // Emptied before the call, so that an action which plays this container again isn't called
        // twice, and one that it assigns meanwhile is kept.
        action = null;
        BattleEvent.Tell(once, static call => call());
    }

    public override bool IsPlaying() => AnyPlaying(viceAction, false);

    public override void Stop()
    {
        Director? director = player!.eventDirector;
        StopAll(viceAction);
        if (director != null) director.Stop();
    }

    public override void AppendSubEpisode(Episode vice, int segment)
    {
        (viceAction ??= []).Add(vice);
        vice.parent = this;
    }

    public override void Clear()
    {
        if (viceAction is not null) player!.ClearEpisodes(viceAction);
        Unload();
        base.Clear();
    }

    public override void CollectLoadingTask(List<LoadingTask> taskList) => CollectAll(viceAction, taskList);
}
