#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Sends an effect from a hero to each of his targets.</summary>
public class ParticleAttackTrack : HitTrack
{
    [Runtime] public BattleActorNode? source;
    [Runtime] public List<BattleActorNode>? dest;
    public override Type BindsTo => typeof(Transform);

    protected override void HandDown(TimelineGraph graph)
    {
        Transform? parent = Bound<Transform>(graph);
        if (parent == null) return;
        foreach (ParticleAttackClip clip in clips.OfType<ParticleAttackClip>())
            (clip.parent, clip.source, clip.dest) = (parent, source, dest);
    }
}

public class ParticleAttackClip : TimelineClip
{
    public ParticleAttackBehaviour template = new();
    [Runtime] public Transform? parent;
    [Runtime] public BattleActorNode? source;
    [Runtime] public List<BattleActorNode>? dest;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        ParticleAttackBehaviour behaviour = (ParticleAttackBehaviour)made.Behaviour;
        (behaviour.parent, behaviour.source, behaviour.dest, behaviour.drivers) = (parent, source, dest, []);
        return made;
    }
}

/// <summary>
/// The first of the effects is whole; the others show what copies may repeat. Without targets the one effect both begins and ends at the
/// source.
/// </summary>
[Authored]
public class ParticleAttackBehaviour : ParticleBehaviour
{
    [Runtime] public BattleActorNode? source;
    [Runtime] public List<BattleActorNode>? dest;

    public override void OnGraphStart(TimelineNode clip)
    {
        foreach (BattleActorNode _ in dest ?? []) Add(clip);
        if (dest is { Count: > 0 }) return;
        if (source != null) Add(clip);
        else if (parent != null) Add(clip).Attach(parent, Vector3.Zero);
    }

    protected override void Place(ParticleSystemDriver driver, int index)
    {
        if (dest is { Count: > 0 }) driver.Attach(source!, dest[index], index == 0);
        else if (source != null) driver.Attach(source, source, index == 0);
    }
}
