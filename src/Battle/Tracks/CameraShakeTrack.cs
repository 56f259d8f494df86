#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Sets a trigger of the battle's own animator, which shakes what it likes.</summary>
public class CameraShakeTrack : EffectTrack
{
    public override Type BindsTo => typeof(Animator);

    protected override void HandDown(TimelineGraph graph)
    {
        Animator? animator = Bound<Animator>(graph);
        foreach (CameraShakeClip clip in clips.OfType<CameraShakeClip>()) clip.animator = animator;
    }
}

public class CameraShakeClip : TimelineClip
{
    public CameraShakeBehaviour template = new();
    [Runtime] public Animator? animator;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        ((CameraShakeBehaviour)made.Behaviour).animator = animator;
        return made;
    }
}

[Authored]
public class CameraShakeBehaviour : TimelineBehaviour
{
    public string trigger = "";
    [Runtime] public Animator? animator;

    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        if (!string.IsNullOrEmpty(trigger) && animator != null) animator.SetTrigger(trigger);
    }
}
