#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Sets triggers of a hero's animator.</summary>
#if GAME_TRACKS
public class AnimationTriggerTrack : HitTrack
#else
public class AnimationTriggerTrack : EffectTrack
#endif
{
    public override Type BindsTo => typeof(Animator);

    protected override void HandDown(TimelineGraph graph)
    {
        Animator? animator = Bound<Animator>(graph);
        if (animator == null) return;
        foreach (AnimationTriggerClip clip in clips.OfType<AnimationTriggerClip>()) clip.animator = animator;
    }
}

public class AnimationTriggerClip : TimelineClip
{
    public AnimationTriggerBehaviour template = new();
    public Animator? animator { get; set; }

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        ((AnimationTriggerBehaviour)made.Behaviour).animator = animator;
        return made;
    }
}

/// <summary>Once in every playing, at the latest when that is stopped.</summary>
[Authored]
public class AnimationTriggerBehaviour : TimelineBehaviour
{
    /// <summary>False takes a trigger back that was set.</summary>
    public bool setOrReset = true;
    public string trigger = "";
    [Runtime] public Animator? animator;
    [Runtime] public bool excuted; // scripts spell it so

    public override void OnEnter(TimelineNode clip, TimelineFrame frame) => Execute();
    public override void OnGraphStop(TimelineNode clip) => Execute();

    void Execute()
    {
        if (excuted) return;
        excuted = true;
        ExeEvent();
    }

    public void ExeEvent()
    {
        if (animator == null) return;
        if (setOrReset) animator.SetTrigger(trigger);
        else animator.ResetTrigger(trigger);
    }
}
