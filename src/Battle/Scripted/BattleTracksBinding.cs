namespace Ostra.Hotfix;

/// <summary>Binds the tracks that scripts know of to the heroes of a skill.</summary>
public class BattleTracksBinding
{
    public delegate void BindingHandler(Director director, TimelineTrack track, EpisodeAction action);

    /// <summary>By a track's very type; scripts fill it.</summary>
    public static Dictionary<Type, BindingHandler> bindings = [];

    public static Dictionary<Type, BindingHandler> GetAllBindings() => bindings;

    public void Bind(Director director, TimelineTrack track, EpisodeAction action)
    {
        if (track != null) BattleEvent.Tell(bindings.GetValueOrDefault(track.GetType()), bind => bind(director, track, action));
    }
}
