namespace Ostra.Hotfix;

/// <summary>Binds each skill before it plays, as scripts have told.</summary>
public class BattleAssistant : SkillAssistant
{
    static readonly BattleTracksBinding trackbinding = new();

    protected override void Bind(Director director, TimelineTrack track, EpisodeAction e) => trackbinding.Bind(director, track, e);
}
