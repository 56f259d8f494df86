namespace Engine;

/// <summary>What happens while a clip plays. All calls are optional; docs/timelines.md tells when each comes.</summary>
[Authored]
public abstract class TimelineBehaviour
{
    public virtual void OnCreated(TimelineNode node) { }
    public virtual void OnDestroyed(TimelineNode node) { }
    public virtual void OnGraphStart(TimelineNode node) { }
    public virtual void OnGraphStop(TimelineNode node) { }
    public virtual void OnWait(TimelineNode node, TimelineFrame frame) { }
    public virtual void OnEnter(TimelineNode node, TimelineFrame frame) { }
    public virtual void OnLeave(TimelineNode node, TimelineFrame frame) { }
    public virtual void OnPrepareData(TimelineNode node, TimelineFrame frame) { }
    public virtual void OnPrepare(TimelineNode node, TimelineFrame frame) { }

    /// <param name="bound">What the director bound to the track; none if that was destroyed.</param>
    public virtual void OnFrame(TimelineNode node, TimelineFrame frame, EngineObject? bound) { }

    /// <summary>Shares lists and curves with the original: nobody changes them while they play.</summary>
    internal TimelineBehaviour Copy() => (TimelineBehaviour)MemberwiseClone();
}

public enum FrameKind { Evaluation, Playback }

/// <param name="Delta">Seconds since the last frame.</param>
/// <param name="Weight">Always 1: clips don't blend.</param>
public readonly record struct TimelineFrame(FrameKind Kind, float Delta, float Weight = 1)
{
    /// <summary>Time really runs: neither a jump nor a stop or pause. What a clip does at its end as a rule asks for this.</summary>
    public bool Running => Kind == FrameKind.Playback && Delta != 0;
}

/// <summary>A behaviour's place in a graph.</summary>
public sealed class TimelineNode
{
    internal TimelineNode(TimelineGraph graph, TimelineBehaviour behaviour, int inputs)
    {
        (Graph, Behaviour) = (graph, behaviour);
        Inputs = new TimelineNode?[inputs];
    }

    public TimelineGraph Graph { get; }

    /// <summary>This playing's own copy.</summary>
    public TimelineBehaviour Behaviour { get; }

    /// <summary>A mixer's clips, in the order of the track; null for one that plays nothing.</summary>
    public TimelineNode?[] Inputs { get; }

    /// <summary>Seconds on the timeline.</summary>
    public double Start { get; internal set; }

    /// <summary>Seconds since the clip began, by its own speed.</summary>
    public double Time { get; internal set; }

    /// <summary>What <see cref="Time"/> is at the clip's end.</summary>
    public double Duration { get; internal set; }

    /// <summary>How much of the clip has passed, from 0 to 1. One without length stands at its end.</summary>
    public float Part => Duration > 0 ? (float)(Time / Duration) : 1;

    internal EngineObject? Bound { get; set; }
    internal double End { get; set; } = double.PositiveInfinity; // a mixer runs as long as its graph
    internal double Speed { get; set; } = 1;
    internal bool Started { get; set; }
    internal bool Inside { get; set; }
}
