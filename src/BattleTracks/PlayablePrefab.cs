/// <summary>Shows a copy of a template while it plays.</summary>
public class PlayablePrefabAsset : TimelineClip
{
    public PlayablePrefabBehaviour template = new();
    /// <summary>What it hangs on.</summary>
    public ExposedReference source;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        // If the reference leads to no SceneObject, source stays null and the copy is asked for
        // without a parent.
        TimelineNode made = graph.Add(template);
        ((PlayablePrefabBehaviour)made.Behaviour).source = graph.Resolve(source) as SceneObject;
        return made;
    }
}

[Authored]
public class PlayablePrefabBehaviour : TimelineBehaviour
{
    public SceneObject? templateObject;
    [Runtime] public SceneObject? source, instance;

    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        GiveBack(); // time may enter the clip more than once
        if (templateObject == null) return;
        instance = GameObjectPool.GetPrefabPoolGameObject(templateObject, PoolType.ParticleSystemDriver,
            source != null ? source.Transform : null);
        if (instance != null) instance.Active = true;
    }

    /// <summary>
    /// Nothing here gives the copy back when the clip is left: it goes when the graph stops, or
    /// when the clip is entered again.
    /// </summary>
    public override void OnGraphStop(TimelineNode clip) => GiveBack();

    void GiveBack()
    {
        // It must go back under the same pool type it was taken from. Forgetting it afterwards
        // keeps a second call from releasing it twice.
        if (instance != null) GameObjectPool.ReleasePrefabPoolGameObject(PoolType.ParticleSystemDriver, instance);
        instance = null;
    }
}
