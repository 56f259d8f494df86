#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Fades a hero's bars while he does something great.</summary>
public class HudTrack : NodeTrack
{
    protected override void HandDown(TimelineGraph graph)
    {
        BattleActorNode? node = Bound<BattleActorNode>(graph);
        foreach (HudClip clip in clips.OfType<HudClip>()) clip.node = node;
    }
}

public class HudClip : TimelineClip
{
    public HudBehaviour template = new();
    [Runtime] public BattleActorNode? node;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        ((HudBehaviour)made.Behaviour).node = node;
        return made;
    }
}

[Authored]
public class HudBehaviour : TimelineBehaviour
{
    public Curve alpha = Curve.Ease(0, 1, 1, 0);
    [Runtime] public BattleActorNode? node;

    /// <summary>Buffs and warnings go for good.</summary>
    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        if (node != null && node.Hud != null) node.Hud.Clear();
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound) => Fade(alpha.Evaluate(clip.Part));

    public override void OnGraphStop(TimelineNode clip) => Fade(1);

    void Fade(float to)
    {
        if (node != null && node.Hud != null) node.Hud.SetAlpha(to);
    }
}
