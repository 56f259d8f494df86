namespace Engine;

/// <summary>Tracks of clips that a <see cref="Director"/> plays. docs/timelines.md tells the rules.</summary>
public sealed class Timeline : DataAsset
{
    public List<TimelineTrack> tracks = [];

    /// <summary>Seconds; 0 to end with the last clip.</summary>
    public double duration;

    public double Length
    {
        get
        {
            if (duration > 0) return duration;
            double end = 0;
            foreach (TimelineTrack track in tracks)
                foreach (TimelineClip clip in track.clips) end = Math.Max(end, clip.start + clip.Length);
            return end;
        }
    }
}

/// <summary>Clips that act on one object. A kind of effect that hands things down to its clips derives its own.</summary>
public class TimelineTrack : DataAsset
{
    public List<TimelineClip> clips = [];

    /// <summary>Has no part in graphs that are built from now on.</summary>
    public bool muted;

    /// <summary>What the track acts on: a component type. An object that is bound stands for its component of that type.</summary>
    public virtual Type? BindsTo => null;

    /// <summary>
    /// Called inside <see cref="Director.Play()"/> before the track's clips make their nodes: the place to tell them what to act on.
    /// Gives the node that watches over all of them, or none.
    /// </summary>
    /// <param name="owner">The object that carries the director.</param>
    public virtual TimelineNode? CreateMixer(TimelineGraph graph, SceneObject owner, int inputs) => null;
}

/// <summary>Something that happens for a while: when, and all its settings. Every playing works on a copy of its behaviour.</summary>
public abstract class TimelineClip : DataAsset
{
    /// <summary>Seconds on the timeline.</summary>
    public double start, duration = 1;

    /// <summary>How fast the clip's own time runs.</summary>
    public double speed = 1;

    /// <summary>Seconds that it takes on the timeline.</summary>
    public virtual double Length => duration;

    /// <summary>
    /// As a rule <c>graph.Add(template)</c>, and what this playing needs told to the new node's behaviour. None plays nothing.
    /// </summary>
    public abstract TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner);
}

/// <summary>An object that a clip asks its director for by name.</summary>
[Authored]
public struct ExposedReference
{
    public string name;
    /// <summary>If the director knows none of the name.</summary>
    public EngineObject? otherwise;
}
