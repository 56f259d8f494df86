#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>An effect on each of several heroes. Whoever binds the track chooses them.</summary>
public class FlashTrack : HitTrack
{
    public TrackBindingStamp bindingStamp;
    public override Type BindsTo => typeof(BattleActorNode);
}

public class FlashClip : TimelineClip
{
    public FlashBehaviour template = new();
    /// <summary>Carries the effect where there are no heroes; for scripts to set.</summary>
    [Runtime] public Transform? parent;
    [Runtime] public List<BattleActorNode> nodes = [];

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        FlashBehaviour behaviour = (FlashBehaviour)made.Behaviour;
        (behaviour.parent, behaviour.nodes, behaviour.drivers) = (parent, nodes, []);
        return made;
    }
}

[Authored]
public class FlashBehaviour : ParticleBehaviour
{
    [Runtime] public List<BattleActorNode> nodes = [];

    public override void OnGraphStart(TimelineNode clip)
    {
        foreach (BattleActorNode _ in nodes) Add(clip);
        if (nodes.Count == 0 && parent != null) Add(clip).Attach(parent, Vector3.Zero);
    }

    protected override void Place(ParticleSystemDriver driver, int index)
    {
        if (index < nodes.Count) driver.Attach(nodes[index]);
    }
}
