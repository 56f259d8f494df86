namespace Ostra.Battle;

/// <summary>Binds each skill to the heroes before it plays.</summary>
public class BattleAssistant : SkillAssistant
{
    static readonly BattleTracksBinding trackbinding = new();

    protected override void Bind(Director director, TimelineTrack track, EpisodeAction e) => trackbinding.Bind(director, track, e);
}
