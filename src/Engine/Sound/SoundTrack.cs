namespace Engine;

/// <summary>Plays sounds through the bound source, on top of its own.</summary>
public class SoundTrack : TimelineTrack
{
    public override Type BindsTo => typeof(SoundSource);
}

public sealed class SoundPart : TimelineClip
{
    public SoundClip? clip;
    public float volume = 1;

    public SoundPart() => duration = 0; // as long as the sound

    public override double Length => duration > 0 || clip == null ? duration : clip.Length / speed;
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) =>
        clip == null ? null : graph.Add(new SoundPlay(clip, volume));
}

sealed class SoundPlay(SoundClip clip, float volume) : TimelineBehaviour
{
    Voice? voice;

    public override void OnFrame(TimelineNode node, TimelineFrame frame, EngineObject? bound)
    {
        if (voice is not null || frame.Kind != FrameKind.Playback || clip.dead
            || bound is not SoundSource { ActiveAndEnabled: true } source) return;
        voice = World.Current.Sound.Start(source, clip, single: true, volume, (float)node.Speed);
        // entered in its middle; a frame late it still begins with its first wave
        if (voice is not null && node.Time is > 0.05 and var time && time < node.Duration) World.Current.Sound.Move(voice, (float)time);
    }

    public override void OnLeave(TimelineNode node, TimelineFrame frame)
    {
        bool over = frame.Running && node.Duration >= clip.Length - 0.01; // it rings out by itself
        if (!over) voice?.Leave();
        voice = null;
    }
}
