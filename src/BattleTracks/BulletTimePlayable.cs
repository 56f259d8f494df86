/// <summary>Slows the whole game down, or speeds it up.</summary>
public class BulletTimeClip : TimelineClip
{
    public BulletTimePlayable template = new();
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => graph.Add(template);
}

/// <summary>
/// The time scale stays where a clip led it: another clip, or the game, leads it back. Only a timeline that is stopped before its end puts
/// back what was there before any of them, unless somebody else has changed the scale since.
/// </summary>
[Authored]
public class BulletTimePlayable : TimelineBehaviour
{
    static readonly Dictionary<TimelineGraph, float> found = []; // the scale before those that changed it and still play
    static TimelineGraph? last; // who changed it, and to what
    static float now;

    public float BulletTimeTimeScale;
    float _originalTimeScale = 1, before;

    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        _originalTimeScale = Clock.Scale;
        before = found.Count > 0 && Clock.Scale == now ? found.Values.First() : Clock.Scale;
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        if (clip.Time <= 0) return;
        found.TryAdd(clip.Graph, before);
        Clock.Scale = now = _originalTimeScale + (BulletTimeTimeScale - _originalTimeScale) * clip.Part;
        last = clip.Graph;
    }

    public override void OnGraphStop(TimelineNode clip)
    {
        if (!found.Remove(clip.Graph, out float earlier) || last != clip.Graph) return;
        bool over = clip.Graph.Time >= clip.Graph.Timeline.Length - 0.0001;
        if (!over && Clock.Scale == now) Clock.Scale = earlier;
    }
}
