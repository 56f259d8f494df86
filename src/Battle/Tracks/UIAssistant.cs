using System.Collections;

#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Plays a timeline on a single figure of a screen, which stands for everybody whom the tracks act on.</summary>
public class UIAssistant : Component
{
    /// <summary>Hears "PlayBegin" and "PlayEnd".</summary>
    public delegate void EventHandler(string eventName);
    public delegate void BindingHandler(TimelineTrack track, UIAssistant assistant);

    static readonly Dictionary<Type, BindingHandler> bindings = new()
    {
        [typeof(AnimationSpeedTrack)] = BindingToNode,
        [typeof(AnimationTrack)] = BindingToAnimator,
        [typeof(AnimationTriggerTrack)] = BindingToAnimator,
        [typeof(SoundTrack)] = BindingAudioTrack,
        [typeof(CardDissolveTrack)] = BindingToNode,
        [typeof(EventTrack)] = BindingEventTrack,
        [typeof(FlashTrack)] = BindingFlashTrack,
        [typeof(GraynessTrack)] = BindingToNode,
        [typeof(JumpoutTrack)] = BindingToNode,
        [typeof(ParticleSpawnTrack)] = BindingParticleSpawnTrack,
        [typeof(ParticleAttackTrack)] = BindingParticleAttackTrack,
        [typeof(ShrinkTrack)] = BindingToNode,
        [typeof(SpriteColorTrack)] = BindingToNode,
        [typeof(TransformAnimationTrack)] = BindingToNode,
    };

    public Director? director;
    public BattleActorNode? node;
    public SoundSource? audioSource;
    [Runtime] public EventHandler? onEvent;
    [Runtime] public Routine? routine;

    public void RegisterHandler(EventHandler handler) => onEvent += handler;

    public void Play(Timeline timeline)
    {
        director!.Timeline = timeline;
        Bind(director, timeline);
        routine = StartRoutine(PlayWork());
    }

    public void Bind(Director director, Timeline timeline)
    {
        foreach (TimelineTrack track in timeline.tracks)
        {
            if (track is IHitTrack) track.muted = false; // the last battle may have had no such hit
            if (track != null && bindings.TryGetValue(track.GetType(), out BindingHandler? bind)) bind(track, this);
        }
    }

    public IEnumerator PlayWork()
    {
        BattleEvent.Tell(onEvent, static tell => tell("PlayBegin"));
        director!.Play();
        while (IsPlaying()) yield return null;
        BattleEvent.Tell(onEvent, static tell => tell("PlayEnd"));
    }

    public void Stop()
    {
        routine?.Stop();
        routine = null;
        if (!IsPlaying()) return;
        director!.Stop();
        director.Timeline = null;
    }

    public bool IsPlaying() => director != null && director.Playing;

    // Timelines are shared: each handler writes all that an earlier user may have left, also where it binds nothing.

    static void BindingToNode(TimelineTrack track, UIAssistant a) => a.director!.Bind(track, a.node);

    static void BindingToAnimator(TimelineTrack track, UIAssistant a)
    {
        foreach (AnimationTriggerClip clip in track.clips.OfType<AnimationTriggerClip>()) clip.animator = null;
        a.director!.Bind(track, a.node != null && a.node.card != null ? a.node.card.animator : null);
    }

    /// <summary>There is no battle that could hear.</summary>
    static void BindingEventTrack(TimelineTrack track, UIAssistant a)
    {
        ((EventTrack)track).bindEpisode = null;
        foreach (EventClip clip in track.clips.OfType<EventClip>()) clip.bindEvent = null;
    }

    static void BindingAudioTrack(TimelineTrack track, UIAssistant a) => a.director!.Bind(track, a.audioSource);

    static void BindingFlashTrack(TimelineTrack track, UIAssistant a)
    {
        foreach (FlashClip clip in track.clips.OfType<FlashClip>()) clip.nodes = [];
        a.director!.Bind(track, ((FlashTrack)track).bindingStamp is TrackBindingStamp.Binding_Src or TrackBindingStamp.Binding_SrcArea
            ? a.node : null);
    }

    static void BindingParticleSpawnTrack(TimelineTrack track, UIAssistant a)
    {
        ParticleSpawnTrack spawn = (ParticleSpawnTrack)track;
        spawn.parents = [];
        a.director!.Bind(track, spawn.bindingStamp is TrackBindingStamp.Binding_Default or TrackBindingStamp.Binding_Src && a.node != null
            ? a.node.Transform : null);
    }

    static void BindingParticleAttackTrack(TimelineTrack track, UIAssistant a)
    {
        ParticleAttackTrack attack = (ParticleAttackTrack)track;
        (attack.source, attack.dest) = (a.node, null);
        a.director!.Bind(track, a.director.Transform);
    }
}
