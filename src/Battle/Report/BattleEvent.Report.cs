namespace Ostra.Battle;

public partial class BattleEvent
{
    public delegate void RoundActionBindHandler(Director director, Timeline timeline, EpisodeAction e);
    /// <summary>A skill is about to play: whoever knows its tracks binds them to the actors.</summary>
    public static RoundActionBindHandler? OnRoundActionBind;
}
