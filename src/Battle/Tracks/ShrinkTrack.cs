#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>A hero is squashed and springs back.</summary>
public class ShrinkTrack : NodeTrack;

public class ShrinkClip : TimelineClip
{
    public ShrinkBehaviour template = new();
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => graph.Add(template);
}

[Authored]
public class ShrinkBehaviour : TimelineBehaviour
{
    public enum ShrinkType { custom, attack, suffer }

    public static Curve attackCurve = new(new(0, 1), new(0.078125f, 0.8925696f), new(0.15625f, 1), new(0.234375f, 0.8925696f),
        new(0.3125f, 1), new(0.6875f, 1), new(0.734375f, 0.862918f), new(1, 1));
    public static Curve sufferCurve = new(new(0, 1), new(0.12820514f, 0.77472f), new(0.33333334f, 1.08878f), new(0.5641026f, 0.85357f),
        new(1, 1));

    public ShrinkType shrink;
    /// <summary>The scale over the clip's length, for <see cref="ShrinkType.custom"/>.</summary>
    public Curve animation = new();
    [Runtime] public BattleActorNode? node;

    public override void OnGraphStart(TimelineNode clip)
    {
        if (clip.Duration <= 0) Log.Error("A shrink clip cannot have a duration of zero.");
        animation = shrink switch { ShrinkType.attack => attackCurve, ShrinkType.suffer => sufferCurve, _ => animation };
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        if (node == null) node = bound as BattleActorNode;
        if (node != null && clip.Duration > 0) node.SetScale(animation.Evaluate(clip.Part));
    }

    public override void OnLeave(TimelineNode clip, TimelineFrame frame)
    {
        if (frame.Running) Restore();
    }

    public override void OnGraphStop(TimelineNode clip) => Restore();

    void Restore()
    {
        if (node != null) node.SetScale(1);
    }
}
