using System.Runtime.CompilerServices;

/// <summary>Slows the whole game down, or speeds it up.</summary>
public class BulletTimeClip : TimelineClip
{
    public BulletTimePlayable template = new();
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => graph.Add(template);
}

/// <summary>
/// The time scale stays where a clip led it: another clip, or the game, leads it back. Only a timeline that is stopped before its end puts
/// back what it found, unless somebody else has changed the scale since.
/// </summary>
[Authored]
public class BulletTimePlayable : TimelineBehaviour
{
    /// <summary>What the bullet times of one playing found and made.</summary>
    sealed class Change
    {
        public float Before, Now;
    }

    static readonly ConditionalWeakTable<TimelineGraph, Change> changes = [];

    public float BulletTimeTimeScale;
    float _originalTimeScale = 1;

    public override void OnEnter(TimelineNode clip, TimelineFrame frame) => _originalTimeScale = Clock.Scale;

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        if (clip.Time <= 0) return;
        if (!changes.TryGetValue(clip.Graph, out Change? change)) changes.Add(clip.Graph, change = new() { Before = _originalTimeScale });
        float part = Math.Clamp((float)(clip.Time / clip.Duration), 0, 1);
        Clock.Scale = change.Now = _originalTimeScale + (BulletTimeTimeScale - _originalTimeScale) * part;
    }

    public override void OnGraphStop(TimelineNode clip)
    {
        if (!changes.TryGetValue(clip.Graph, out Change? change)) return;
        changes.Remove(clip.Graph);
        bool over = clip.Graph.Time >= clip.Graph.Timeline.Length - 0.0001;
        if (!over && Clock.Scale == change.Now) Clock.Scale = change.Before;
    }
}
