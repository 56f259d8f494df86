namespace Ostra.Hotfix;

/// <summary>Sits beside a battle's player and binds each skill before it plays, as scripts have told.</summary>
public class BattleAssistant : Component
{
    static readonly BattleTracksBinding trackbinding = new();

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
        foreach (TimelineTrack track in timeline.tracks) trackbinding.Bind(director, track, e);
    }
}
