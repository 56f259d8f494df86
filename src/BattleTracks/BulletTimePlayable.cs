/// <summary>Slows the whole game down, or speeds it up.</summary>
public class BulletTimeClip : TimelineClip
{
    public BulletTimePlayable template = new();
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => graph.Add(template);
}

/// <summary>
/// Clips count from the pace that the game had before any of them: 1 leads back to it. The time scale stays where a clip led it until
/// another one, or the game, leads it elsewhere. Only a timeline that is stopped before its end puts the pace back, unless somebody else
/// has changed the scale since.
/// </summary>
[Authored]
public class BulletTimePlayable : TimelineBehaviour
{
    static float pace = 1, now = 1; // the game's own, and where clips have led it from there
    static TimelineGraph? last; // who did

    public float BulletTimeTimeScale;
    float _originalTimeScale = 1;

    public override void OnEnter(TimelineNode clip, TimelineFrame frame)
    {
        _originalTimeScale = Clock.Scale;
        if (Clock.Scale != now) pace = now = Clock.Scale;
    }

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        if (clip.Time <= 0) return;
        Clock.Scale = now = _originalTimeScale + (BulletTimeTimeScale * pace - _originalTimeScale) * clip.Part;
        last = clip.Graph;
    }

    public override void OnGraphStop(TimelineNode clip)
    {
        if (last != clip.Graph) return;
        last = null;
        bool over = clip.Graph.Time >= clip.Graph.Timeline.Length - 0.0001;
        if (!over && Clock.Scale == now) Clock.Scale = now = pace;
    }
}
