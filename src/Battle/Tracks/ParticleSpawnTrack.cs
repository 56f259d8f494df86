#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Puts an effect on a hero, or on several.</summary>
public class ParticleSpawnTrack : HitTrack
{
    public TrackBindingStamp bindingStamp;
    /// <summary>In place of what is bound, if there are any.</summary>
    [Runtime] public List<Transform> parents = [];
    public override Type BindsTo => typeof(Transform);

    protected override void HandDown(TimelineGraph graph)
    {
        Transform? parent = Bound<Transform>(graph);
        foreach (ParticleSpawnClip clip in clips.OfType<ParticleSpawnClip>()) (clip.parent, clip.parents) = (parent, parents);
    }
}

public class ParticleSpawnClip : TimelineClip
{
    public ParticleSpawnBehaviour template = new();
    [Runtime] public Transform? parent;
    [Runtime] public List<Transform> parents = [];

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        ParticleSpawnBehaviour behaviour = (ParticleSpawnBehaviour)made.Behaviour;
        (behaviour.parent, behaviour.parents, behaviour.drivers) = (parent, parents, []);
        return made;
    }
}

[Authored]
public class ParticleSpawnBehaviour : ParticleBehaviour
{
    public Vector3 offset;
    [Runtime] public List<Transform> parents = [];

    public override void OnGraphStart(TimelineNode clip)
    {
        foreach (Transform place in parents) Add(clip).Attach(place, offset);
        if (parents.Count == 0 && parent != null) Add(clip).Attach(parent, offset);
    }
}
