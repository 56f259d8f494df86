#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Tints a hero's card.</summary>
public class SpriteColorTrack : HitTrack
{
    public TrackBindingStamp bindingStamp;
    /// <summary>The card's layers that are tinted.</summary>
    public int mask = -1;
    public override Type BindsTo => typeof(BattleActorNode);

    protected override void HandDown(TimelineGraph graph)
    {
        BattleActorNode? node = Bound<BattleActorNode>(graph);
        foreach (SpriteColorClip clip in clips.OfType<SpriteColorClip>()) (clip.node, clip.mask) = (node, mask);
    }
}

public class SpriteColorClip : TimelineClip
{
    public SpriteColorBehaviour template = new();
    [Runtime] public BattleActorNode? node;
    [Runtime] public int mask = -1;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        SpriteColorBehaviour behaviour = (SpriteColorBehaviour)made.Behaviour;
        (behaviour.node, behaviour.mask) = (node, mask);
        return made;
    }
}

/// <summary>The card keeps the last colour: the end of a skill or of the battle puts it back.</summary>
[Authored]
public class SpriteColorBehaviour : TimelineBehaviour
{
    public Color sourceColor = Color.White, destColor = new(1, 1, 1, 0);
    public Curve curve = Curve.Ease(0, 0, 1, 1);
    [Runtime] public BattleActorNode? node;
    [Runtime] public int mask = -1;

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound) => Tint(clip.Part);

    public override void OnLeave(TimelineNode clip, TimelineFrame frame)
    {
        if (frame.Running) Tint(1);
    }

    public override void OnGraphStop(TimelineNode clip) => Tint(1);

    void Tint(float u)
    {
        if (node == null || node.card == null) return;
        node.card.SetSpriteColor(Color.Lerp(sourceColor, destColor, Math.Clamp(curve.Evaluate(u), 0, 1)), mask);
    }
}
