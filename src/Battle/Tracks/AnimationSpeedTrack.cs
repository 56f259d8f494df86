#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>A hero moves faster, slower, or stands still.</summary>
public class AnimationSpeedTrack : NodeTrack;

public class AnimationSpeedClip : TimelineClip
{
    public AnimationSpeedBehaviour template = new();
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => graph.Add(template);
}

[Authored]
public class AnimationSpeedBehaviour : TimelineBehaviour
{
    /// <summary>Over the clip's length; without keys <see cref="speed"/> holds.</summary>
    public Curve speedCurve = new();
    public float speed = 1;
    public bool revertWhenEnd = true;
    [Runtime] public float oldSpeed = 1, inverseDuration;
    [Runtime] public Animator? animator;

    public override void OnGraphStart(TimelineNode clip) => inverseDuration = clip.Duration > 0 ? 1 / (float)clip.Duration : 1;

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        BattleActorNode? node = bound as BattleActorNode;
        if (animator == null && node != null && node.card != null && node.card.animator != null)
        {
            animator = node.card.animator;
            oldSpeed = animator.Speed;
            node.card.MarkResetting(CardResetting.AnimationSpeed);
        }
        if (animator != null) animator.Speed = speedCurve.Keys.Count == 0 ? speed : speedCurve.Evaluate(inverseDuration * (float)clip.Time);
    }

    public override void OnGraphStop(TimelineNode clip)
    {
        if (revertWhenEnd && animator != null) animator.Speed = oldSpeed;
    }
}
