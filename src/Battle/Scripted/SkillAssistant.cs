namespace Ostra.Battle;

/// <summary>Sits beside a battle's player and binds each skill's tracks before it plays. Every set of tracks has one of its own.</summary>
public abstract class SkillAssistant : Component
{
    [Runtime] public BattlePlayer? player;

    protected override void OnCreated() => player = Get<BattlePlayer>();

    protected override void OnEnabled()
    {
        BattleEvent.OnRoundActionBind -= OnActionBind;
        BattleEvent.OnRoundActionBind += OnActionBind;
    }

    protected override void OnDestroyed() => BattleEvent.OnRoundActionBind -= OnActionBind;

    public void OnActionBind(Director director, Timeline timeline, EpisodeAction e)
    {
        foreach (TimelineTrack track in timeline.tracks) Bind(director, track, e);
    }

    protected abstract void Bind(Director director, TimelineTrack track, EpisodeAction e);
}
