#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Watches over a track's clips and mixes nothing: each clip acts by itself.</summary>
public class DefaultMixerBehaviour : TimelineBehaviour;

/// <summary>What a skill's timeline consists of: clips of one kind that act on the heroes.</summary>
public abstract class EffectTrack : TimelineTrack
{
    public override TimelineNode? CreateMixer(TimelineGraph graph, SceneObject owner, int inputs)
    {
        HandDown(graph);
        return graph.Add(new DefaultMixerBehaviour(), inputs);
    }

    /// <summary>The place to tell the clips whom they act on: their nodes are made next.</summary>
    protected virtual void HandDown(TimelineGraph graph) { }

    /// <summary>What the director bound to this track, if it is of that kind.</summary>
    protected T? Bound<T>(TimelineGraph graph) where T : EngineObject
    {
        T? bound = graph.Director.BindingOf(this) as T;
        return bound != null ? bound : null;
    }
}

/// <summary>A track of one hit of a skill.</summary>
public abstract class HitTrack : EffectTrack, IHitTrack
{
    /// <summary>The hit's number, from 0 on.</summary>
    public int segment;
    int IHitTrack.Segment => segment;
}

/// <summary>A track that acts on a hero's node.</summary>
public abstract class NodeTrack : EffectTrack
{
    public override Type BindsTo => typeof(BattleActorNode);

    protected override void HandDown(TimelineGraph graph)
    {
        BattleActorNode? node = Bound<BattleActorNode>(graph);
        foreach (NodeClip clip in clips.OfType<NodeClip>()) clip.node = node;
    }
}

public abstract class NodeClip : TimelineClip
{
    [Runtime] public BattleActorNode? node;
}

/// <summary>A clip whose behaviour knows the node from the beginning, before its time has come.</summary>
public abstract class NodeClip<T> : NodeClip where T : NodeBehaviour, new()
{
    public T template = new();

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        ((T)made.Behaviour).node = node;
        return made;
    }
}

[Authored]
public abstract class NodeBehaviour : TimelineBehaviour
{
    [Runtime] public BattleActorNode? node;
}
