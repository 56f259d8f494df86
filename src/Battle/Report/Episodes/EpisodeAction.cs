namespace Ostra.Battle;

/// <summary>What a role's timeline shows: its own skill, or that it was hit.</summary>
public enum SkillType { Unknown, OnHit }

/// <summary>One skill of one caster, and all that follows from it, hit by hit.</summary>
public class EpisodeAction : Episode
{
    public string? res;
    public Timeline? skill;
    /// <summary>Up to 12 one of the player's roles, from 13 on one of its weapons.</summary>
    public uint caster;
    public Role? role;
    /// <summary>For each hit the roles that it strikes.</summary>
    public List<List<uint>> targets = [];
    public List<List<Episode>> onHitAction = [];
    public List<Episode>? viceAction;
    public List<Episode> multiSegmentAction = [];
    public List<Episode> episodeDimList = [];
    public List<List<Episode>> onReviveAction = [];
    public LoadingState loadState;
    public EpisodePlayState playState = EpisodePlayState.Stop;
    public float playTime;

    /// <summary>The report knows so many hits; tracks of later ones stay silent.</summary>
    public bool IsTrackValid(int segment) => onHitAction.Count == 0 || segment < onHitAction.Count;
}
