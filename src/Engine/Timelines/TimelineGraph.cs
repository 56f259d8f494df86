namespace Engine;

/// <summary>One playing of a timeline. Every call of a behaviour may end it, so each is followed by the question whether it has.</summary>
public sealed class TimelineGraph
{
    enum Call { Created, Destroyed, GraphStart, GraphStop, Wait, Enter, Leave, Prepare, Frame }

    /// <summary>A clip's start or end.</summary>
    readonly record struct Edge(double Time, int Rank, TimelineNode Node, bool Enters);

    readonly List<TimelineNode> nodes = []; // as they were made: each track's mixer, then its clips
    readonly List<(TimelineNode? Mixer, TimelineNode?[] Clips)> tracks = [];
    readonly double length;
    Edge[] edges = [];
    int next; // the edge ahead
    bool live, begun, jumped;

    internal TimelineGraph(Director director, Timeline timeline, double time)
    {
        Director = director;
        Timeline = timeline;
        length = timeline.Length;
        Time = Math.Clamp(time, 0, length);
    }

    public Director Director { get; }
    public Timeline Timeline { get; }
    public double Time { get; private set; }
    public bool Ended { get; private set; }

    /// <summary>Makes a node with a copy of the behaviour.</summary>
    /// <param name="inputs">The number of clips that it watches over, for a mixer.</param>
    public TimelineNode Add(TimelineBehaviour template, int inputs = 0)
    {
        TimelineNode node = new(this, template.Copy(), inputs);
        nodes.Add(node);
        Tell(node, Call.Created);
        return node;
    }

    /// <summary>The object that the director knows by this name.</summary>
    public EngineObject? Resolve(ExposedReference reference) =>
        Director.GetReference(reference.name) is { dead: false } known ? known : reference.otherwise;

    internal void Build()
    {
        SceneObject owner = Director.SceneObject;
        foreach (TimelineTrack track in Timeline.tracks)
        {
            if (track == null || track.muted) continue;
            EngineObject? bound = Director.BindingOf(track);
            TimelineNode? mixer = null;
            try { mixer = track.CreateMixer(this, owner, track.clips.Count); }
            catch (Exception e) { Log.Exception(e, Director); }
            if (mixer is not null) (mixer.Bound, mixer.Duration) = (bound, length);

            TimelineNode?[] clips = new TimelineNode?[track.clips.Count];
            for (int i = 0; i < clips.Length; i++)
            {
                TimelineClip clip = track.clips[i];
                try { clips[i] = clip.CreateNode(this, owner); }
                catch (Exception e) { Log.Exception(e, Director); }
                if (clips[i] is not { } node) continue;
                (node.Bound, node.Start, node.End, node.Speed) = (bound, clip.start, clip.start + clip.Length, clip.speed);
                node.Duration = clip.Length * clip.speed;
                if (i < mixer?.Inputs.Length) mixer.Inputs[i] = node;
            }
            tracks.Add((mixer, clips));
        }
        // Ends come before starts of the same moment, except for a clip without length, which starts first.
        edges = [.. tracks.SelectMany(t => t.Clips).OfType<TimelineNode>()
            .SelectMany(n => (Edge[])[new(n.Start, 1, n, true), new(n.End, n.End > n.Start ? 0 : 2, n, false)])
            .OrderBy(e => e.Time).ThenBy(e => e.Rank)];
        FindNextEdge();
    }

    /// <summary>False when somebody ended the graph.</summary>
    internal bool Start()
    {
        live = true;
        for (int i = 0; i < nodes.Count && !Ended; i++) StartOne(nodes[i]);
        return !Ended;
    }

    void StartOne(TimelineNode node)
    {
        if (node.Started) return;
        node.Started = true;
        Tell(node, Call.GraphStart);
    }

    // ---- a frame ----

    /// <summary>Goes on by some seconds. True when that reached the end of a timeline that stops there.</summary>
    internal bool Step(double seconds)
    {
        if (!begun || jumped) seconds = 0; // the first frame stands at the start, and the one after a jump where that led
        TimelineFrame frame = new(FrameKind.Playback, (float)seconds);
        if (!begun && !Begin(frame) || jumped && !Settle(new(FrameKind.Evaluation, 0))) return false;
        double to = Time + seconds;
        while (to >= length - Clock.Slack)
        {
            if (!Pass(length, frame)) return false;
            if (Director.wrap == TimelineWrap.Loop && length > 0)
            {
                if (!LeaveAll(frame) || !Begin(frame)) return false; // from the beginning, within the same graph
                to = Math.Max(to - length, 0);
                (Time, next) = (0, 0);
                continue;
            }
            Time = length;
            return Show(frame) && Director.wrap == TimelineWrap.Stop;
        }
        if (Pass(to, frame))
        {
            Time = to;
            Show(frame);
        }
        return false;
    }

    /// <summary>Mixers run from here on; clips that have to wait are told.</summary>
    bool Begin(TimelineFrame frame)
    {
        foreach ((TimelineNode? mixer, TimelineNode?[] clips) in tracks)
        {
            if (mixer is { Inside: false } && !Enter(mixer, frame)) return false;
            if (begun) continue;
            foreach (TimelineNode? clip in clips)
                if (clip is not null && clip.Start > Time && !Tell(clip, Call.Wait, frame)) return false;
        }
        return begun = true;
    }

    /// <summary>Passes the starts and ends up to a time, in their order. False when somebody ended the graph.</summary>
    bool Pass(double to, TimelineFrame frame)
    {
        bool holds = Director.wrap == TimelineWrap.Hold;
        while (next < edges.Length && edges[next].Time <= to + Clock.Slack)
        {
            Edge edge = edges[next++];
            if (edge.Enters == edge.Node.Inside || !edge.Enters && holds && edge.Time >= length - Clock.Slack) continue;
            edge.Node.Time = edge.Enters ? 0 : edge.Node.Duration;
            if (edge.Enters ? !Enter(edge.Node, frame)
                : !Tell(edge.Node, Call.Prepare, frame) || edge.Node.Inside && !Tell(edge.Node, Call.Frame, frame)
                || edge.Node.Inside && !Leave(edge.Node, frame)) return false;
        }
        return true;
    }

    /// <summary>The frame itself, for all clips that the time stands in, and then for the mixers.</summary>
    bool Show(TimelineFrame frame)
    {
        foreach ((TimelineNode? mixer, TimelineNode?[] clips) in tracks)
        {
            if (mixer is { Inside: true })
            {
                mixer.Time = Time;
                if (!Tell(mixer, Call.Prepare, frame)) return false;
            }
            foreach (TimelineNode? clip in clips)
            {
                if (clip is not { Inside: true }) continue;
                clip.Time = Math.Clamp((Time - clip.Start) * clip.Speed, 0, clip.Duration);
                if (!Tell(clip, Call.Prepare, frame)) return false;
            }
        }
        foreach ((TimelineNode? mixer, TimelineNode?[] clips) in tracks)
        {
            foreach (TimelineNode? clip in clips)
                if (clip is { Inside: true } && !Tell(clip, Call.Frame, frame)) return false;
            if (mixer is { Inside: true } && !Tell(mixer, Call.Frame, frame)) return false;
        }
        return true;
    }

    bool Enter(TimelineNode node, TimelineFrame frame)
    {
        node.Inside = true;
        return Tell(node, Call.Enter, frame);
    }

    bool Leave(TimelineNode node, TimelineFrame frame)
    {
        node.Inside = false;
        return Tell(node, Call.Leave, frame);
    }

    // ---- jumps, pauses, the end ----

    void FindNextEdge()
    {
        for (next = 0; next < edges.Length && edges[next].Time < Time - Clock.Slack;) next++;
    }

    internal void Jump(double to)
    {
        Time = Math.Clamp(to, 0, length);
        FindNextEdge();
        jumped = true;
    }

    /// <summary>Leaves and enters clips by where the time stands now, without playing what lies between.</summary>
    bool Settle(TimelineFrame frame)
    {
        if (!Start()) return false; // one start may ask for a picture before the others came
        jumped = false;
        for (int i = 0; i < nodes.Count; i++)
            if (nodes[i].Inside && !StandsIn(nodes[i]) && !Leave(nodes[i], frame)) return false;
        for (int i = 0; i < nodes.Count; i++)
            if (!nodes[i].Inside && StandsIn(nodes[i]) && !Enter(nodes[i], frame)) return false;
        return begun = true;
    }

    /// <summary>Whether the time lies in a clip; if so, the clip is told where.</summary>
    bool StandsIn(TimelineNode node)
    {
        if (Time < node.Start - Clock.Slack || Time >= node.End - Clock.Slack) return false;
        node.Time = Math.Max(Time - node.Start, 0) * node.Speed;
        return true;
    }

    internal void Evaluate()
    {
        TimelineFrame frame = new(FrameKind.Evaluation, 0);
        if (Settle(frame)) Show(frame);
    }

    internal void Pause() => LeaveAll(new(FrameKind.Playback, 0));

    internal void Resume()
    {
        if (begun) Settle(new(FrameKind.Playback, 0));
    }

    bool LeaveAll(TimelineFrame frame)
    {
        for (int i = 0; i < nodes.Count; i++)
            if (nodes[i].Inside && !Leave(nodes[i], frame)) return false;
        return true;
    }

    /// <summary>Everybody hears of the stop, and before it of the start, even if it was somebody's start that ended the graph.</summary>
    internal void End(TimelineFrame frame)
    {
        if (Ended) return;
        Ended = true;
        for (int i = 0; live && i < nodes.Count; i++) StartOne(nodes[i]);
        for (int i = 0; i < nodes.Count; i++)
            if (nodes[i].Inside) Leave(nodes[i], frame);
        for (int i = 0; live && i < nodes.Count; i++) Tell(nodes[i], Call.GraphStop);
        for (int i = 0; i < nodes.Count; i++) Tell(nodes[i], Call.Destroyed);
    }

    /// <summary>Calls a behaviour; its error stops nobody else. False when the graph has ended since.</summary>
    bool Tell(TimelineNode node, Call call, TimelineFrame frame = default)
    {
        Nesting.Guard(Director, (node, call, frame), static a => Tell(a.node.Behaviour, a.node, a.call, a.frame));
        return !Ended;
    }

    static void Tell(TimelineBehaviour b, TimelineNode node, Call call, TimelineFrame frame)
    {
        switch (call)
        {
            case Call.Created: b.OnCreated(node); break;
            case Call.Destroyed: b.OnDestroyed(node); break;
            case Call.GraphStart: b.OnGraphStart(node); break;
            case Call.GraphStop: b.OnGraphStop(node); break;
            case Call.Wait: b.OnWait(node, frame); break;
            case Call.Enter: b.OnEnter(node, frame); break;
            case Call.Leave: b.OnLeave(node, frame); break;
            case Call.Prepare: b.OnPrepareData(node, frame); b.OnPrepare(node, frame); break;
            case Call.Frame: b.OnFrame(node, frame, node.Bound is { dead: false } bound ? bound : null); break;
        }
    }
}
