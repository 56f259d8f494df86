namespace Ostra.Battle;

// What he plays.
public partial class Role
{
    public void SetSkillType(Episode? episode, SkillType skillType) => roleState |= State.OnHit;

    /// <param name="bind">Says who the skill's tracks act on.</param>
    public void PlayDirector(EpisodeAction action, SkillType skillType, Action<Director, Timeline?> bind)
    {
        RemoveState(State.OnHit);
        if (director == null) return;
        int playing = player != null ? player.PlayingNumber : 0;
        director.Timeline = action.skill;
        bind(director, action.skill);
        bool left = player != null && player.PlayingNumber != playing; // scripts heard of it
        if (!left && director != null) director.Play();
    }

    public void StopDirector(Episode? episode) => StopAllDirector();
}
