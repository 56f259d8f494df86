#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Watches over a track's clips and mixes nothing: each clip acts by itself.</summary>
public class DefaultMixerBehaviour : TimelineBehaviour;
