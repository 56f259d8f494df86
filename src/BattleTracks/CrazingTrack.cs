/// <summary>Cracks over a hero, within his cell. Only with <see cref="Config.EnableCrazingBehaviour"/>.</summary>
public class CrazingTrack : HitTrack
{
    [Runtime] public BattleActorNode? source;
    public override Type BindsTo => typeof(Transform);

    /// <summary>
    /// Clips hand their source on to the behaviour as their node is made, so a hero set here after
    /// CreateNode no longer reaches it.
    /// </summary>
    protected override void HandDown(TimelineGraph graph)
    {
        foreach (CrazingClip clip in clips.OfType<CrazingClip>()) clip.source = source;
    }
}

public class CrazingClip : TimelineClip
{
    public CrazingBehaviour template = new();
    [Runtime] public BattleActorNode? source;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        TimelineNode made = graph.Add(template);
        // The list starts empty for each node, and OnGraphStart fills it.
        CrazingBehaviour behaviour = (CrazingBehaviour)made.Behaviour;
        (behaviour.source, behaviour.drivers) = (source, []);
        return made;
    }
}

/// <summary>The cracks stay until the skill ends.</summary>
[Authored]
public class CrazingBehaviour : ParticleBehaviour
{
    [Runtime] public BattleActorNode? source;

    bool Shows => source != null && Config.EnableCrazingBehaviour;

    public override void OnGraphStart(TimelineNode clip)
    {
        // Shows also vouches for source, which is used below without a further null check.
        if (!Shows) return;
        ParticleSystemStencilDriver driver = new(templateObject);
        driver.PrepareParticleSystem((float)clip.Duration);
        // It records the renderers of the instance, so it comes after the preparation, and
        // SetStencil reaches only recorded renderers, so it comes last.
        driver.InitStencilData();
        // A MaskID of 3 gives 1 << 3 = 8: the cracks are drawn only where the stencil holds 8, and
        // Keep leaves the stencil as it is.
        driver.SetStencil(1 << source!.MaskID, CompareFunction.Equal, StencilOperation.Keep);
        drivers.Add(driver);
    }

    protected override void Place(ParticleSystemDriver driver, int index)
    {
        if (Shows) driver.Attach(source!, source!, index == 0);
    }

    /// <summary>
    /// Empty on purpose of the effect: leaving the clip must not end the cracks before the graph
    /// stops.
    /// </summary>
    public override void OnLeave(TimelineNode clip, TimelineFrame frame) { }
}
