namespace Engine;

/// <summary>
/// Plays animation clips on the bound object and below it, over what its animator does. Where clips end, their last pose stays; when
/// the timeline stops, all goes back to what it was.
/// </summary>
public sealed class AnimationTrack : TimelineTrack
{
    public override Type BindsTo => typeof(Animator);
    public override TimelineNode CreateMixer(TimelineGraph graph, SceneObject owner, int inputs) => graph.Add(new AnimationMixer(), inputs);
}

public sealed class AnimationPart : TimelineClip
{
    public AnimationClip? clip;

    public AnimationPart() => duration = 0; // as long as the animation

    public override double Length => duration > 0 || clip == null ? duration : clip.Length / speed;
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) =>
        clip == null ? null : graph.Add(new AnimationPlay(clip));
}

/// <summary>Raises the clip's events; the pose is the mixer's.</summary>
sealed class AnimationPlay(AnimationClip clip) : TimelineBehaviour
{
    readonly List<AnimationEvent> passed = [];
    double last;
    bool begun;

    public AnimationClip Clip => clip;

    public override void OnEnter(TimelineNode node, TimelineFrame frame) => (last, begun) = (node.Time, node.Time > 0);

    public override void OnFrame(TimelineNode node, TimelineFrame frame, EngineObject? bound)
    {
        if (frame.Kind == FrameKind.Playback && AnimationMixer.ObjectOf(bound) is { dead: false } target)
        {
            passed.Clear();
            clip.Pass(last, node.Time, false, !begun, passed, static e => e);
            begun = true;
            for (int i = 0; i < passed.Count && target.ActiveInHierarchy; i++) passed[i].Call(target);
        }
        last = node.Time;
    }
}

sealed class AnimationMixer : TimelineBehaviour
{
    Pose? pose;

    public static SceneObject? ObjectOf(EngineObject? bound) => bound switch
    {
        SceneObject { dead: false } o => o,
        Component { dead: false } c => c.SceneObject,
        _ => null,
    };

    public override void OnFrame(TimelineNode node, TimelineFrame frame, EngineObject? bound)
    {
        if (ObjectOf(bound) is not { dead: false } target) return;
        pose ??= new(target);
        pose.Begin();
        foreach (TimelineNode? clip in node.Inputs)
        {
            if (clip is null || node.Time < clip.Start - Clock.Slack) continue;
            pose.Add(((AnimationPlay)clip.Behaviour).Clip, Math.Min((node.Time - clip.Start) * clip.Speed, clip.Duration), 1);
            pose.EndLayer(1); // over those before it
        }
        pose.Apply();
    }

    public override void OnGraphStop(TimelineNode node) => pose?.Release();
}
