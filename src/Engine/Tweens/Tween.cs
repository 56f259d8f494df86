namespace Engine;

/// <summary>
/// A change that takes some time, from what there is to what is wanted:
/// <code>Tween.Move(coin, purse.Position, 0.4f).Eased(Ease.InBack).OnDone(Collect);</code>
/// It starts by itself, runs by game time and slows down towards its end, unless told otherwise. At its end it sets exactly what was
/// asked for, then calls <see cref="OnDone"/>; one that is killed, or whose target is destroyed, calls nobody.
/// </summary>
public abstract class Tween
{
    double wait, passed;
    int runs = 1, run;
    bool backAndForth, realTime, begun, paused, over, killed;
    Ease ease = Ease.OutQuad;
    Curve? curve;
    Action? onStep, onDone;
    EngineObject? target;
    readonly int born;

    private protected Tween(EngineObject? target, double seconds)
    {
        this.target = target;
        Seconds = Math.Max(seconds, 0);
        World.Current.Tweens.Add(this);
        born = Clock.Frame;
    }

    private protected double Seconds { get; set; } // of one run

    /// <summary>With its wait and all its runs.</summary>
    internal double Total => wait + (runs < 0 ? double.PositiveInfinity : Seconds * runs);

    /// <summary>Neither finished nor killed.</summary>
    public bool Alive => !over && !killed;
    public bool Playing => Alive && !paused;

    // ---- what there is to change; targets are objects or components ----

    /// <summary>To a place in the world.</summary>
    public static Tween Move(EngineObject target, Vector3 to, float seconds) => new Change(Place(target), "Position", new(to, 0), seconds);
    public static Tween MoveLocal(EngineObject target, Vector3 to, float seconds) =>
        new Change(Place(target), "LocalPosition", new(to, 0), seconds);

    /// <summary>Of an element of the user interface, relative to its anchors.</summary>
    public static Tween MoveAnchored(EngineObject target, Vector2 to, float seconds) =>
        new Change(Place(target), "AnchoredPosition", new(to, 0, 0), seconds);

    /// <summary>Along points in the world, from where the target is, at even speed.</summary>
    public static Tween MoveAlong(EngineObject target, IReadOnlyList<Vector3> points, float seconds, bool curved = true) =>
        new Way(Place(target), points, curved, false, seconds);
    public static Tween MoveAlongLocal(EngineObject target, IReadOnlyList<Vector3> points, float seconds, bool curved = true) =>
        new Way(Place(target), points, curved, true, seconds);

    /// <summary>Throws the target about its place, ever less; strength is the farthest it gets along each axis.</summary>
    public static Tween Shake(EngineObject target, Vector3 strength, float seconds, int timesASecond = 10) =>
        new Tremor(Place(target), strength, seconds, timesASecond);

    public static Tween Scale(EngineObject target, float to, float seconds) => Scale(target, new Vector3(to), seconds);
    public static Tween Scale(EngineObject target, Vector3 to, float seconds) =>
        new Change(Place(target), "LocalScale", new(to, 0), seconds);

    /// <summary>To angles in the world, the short way round.</summary>
    public static Tween Turn(EngineObject target, Vector3 angles, float seconds) =>
        new Change(Place(target), "Rotation", Numbers(angles), seconds);
    public static Tween TurnLocal(EngineObject target, Vector3 angles, float seconds) =>
        new Change(Place(target), "LocalRotation", Numbers(angles), seconds);

    /// <summary>Through all degrees from the present local angles to these: 720 is two full turns.</summary>
    public static Tween Spin(EngineObject target, Vector3 angles, float seconds) =>
        new Change(Place(target), "LocalAngles", new(angles, 0), seconds);

    /// <summary>The alpha of a component; of an object, that of its group, graphic or sprite.</summary>
    public static Tween Fade(EngineObject target, float alpha, float seconds) =>
        Find(target, "Alpha") != null ? new Change(Having(target, "Alpha"), "Alpha", new(alpha, 0, 0, 0), seconds)
        : new Change(Having(target, "Color"), "Color", new(0, 0, 0, alpha), seconds, 3);

    public static Tween Tint(EngineObject target, Color color, float seconds) =>
        new Change(Having(target, "Color"), "Color", color.ToVector(), seconds);

    /// <summary>How much of a filled image shows.</summary>
    public static Tween Fill(EngineObject target, float amount, float seconds) =>
        new Change(Having(target, "FillAmount"), "FillAmount", new(amount, 0, 0, 0), seconds);

    /// <summary>A field as animation clips name it: <c>position.y</c>, <c>Text.fontSize</c>.</summary>
    public static Tween Field(EngineObject target, string field, float to, float seconds)
    {
        Transform at = Place(target);
        return Pose.Resolve(at, field) is var (owner, found, part) ? new Change(owner, found, new(to), seconds, part)
            : throw Nothing(target, $"'{field}'");
    }

    /// <summary>Hands each value on the way to a function.</summary>
    public static Tween Number(float from, float to, float seconds, Action<float> set) => new Count(from, to, seconds, set);

    /// <summary>Calls later.</summary>
    public static Tween After(float seconds, Action call) => new Delayed(seconds).OnDone(call);

    public static TweenSequence Sequence() => new();

    /// <summary>Ends all tweens of a component, or of an object and all its components, where they stand.</summary>
    public static void KillAll(EngineObject? target) => World.Current.Tweens.Kill(target);

    // ---- how; each gives the tween itself, so that calls can be joined ----

    public Tween Eased(Ease ease) { this.ease = ease; curve = null; return this; }
    /// <param name="curve">The share of the way over the time, both from 0 to 1.</param>
    public Tween Eased(Curve curve) { this.curve = curve; return this; }

    /// <summary>Seconds before it begins; the values it starts from are those of that moment.</summary>
    public Tween Delay(float seconds) { wait = seconds; return this; }

    /// <param name="times">-1 for ever.</param>
    /// <param name="backAndForth">Every second run leads back.</param>
    public Tween Repeat(int times, bool backAndForth = false) { runs = times; this.backAndForth = backAndForth; return this; }

    /// <summary>Goes on at full speed while the game is slowed down or halted.</summary>
    public Tween RealTime() { realTime = true; return this; }

    /// <summary>Ends with this object, and when all its tweens are killed.</summary>
    public Tween For(EngineObject owner) { target = owner; return this; }

    /// <summary>After each change.</summary>
    public Tween OnStep(Action call) { onStep += call; return this; }
    public Tween OnDone(Action call) { onDone += call; return this; }

    // ---- while it runs ----

    public void Pause() => paused = true;
    public void Resume() => paused = false;
    public void Kill() => killed = true;

    /// <summary>Jumps to the end, which is told as if it had come by itself. One that repeats for ever ends with its present run.</summary>
    public void Complete()
    {
        if (!Alive) return;
        if (runs < 0) runs = run + 1;
        Seek(Total);
    }

    // ---- inside ----

    /// <summary>Takes the values that it starts from.</summary>
    private protected virtual void Begin() { }

    /// <summary>Shows a share of the way, which may lie outside 0 to 1.</summary>
    private protected abstract void Show(float share);

    /// <summary>A run is over and the next begins.</summary>
    private protected virtual void NextRun() { }
    private protected bool BackAndForth => backAndForth;

    /// <summary>Whether the present run leads back.</summary>
    private protected bool Returning => backAndForth && (run & 1) == 1;

    /// <summary>A sequence moves it.</summary>
    internal bool Nested { get; set; }

    /// <summary>Killed, or without its target.</summary>
    internal bool Lost => killed || target is { dead: true };

    internal virtual void KillFor(EngineObject owner)
    {
        if (ReferenceEquals(target, owner) || target is Component { dead: false } c && ReferenceEquals(c.SceneObject, owner)) Kill();
    }

    internal void Step()
    {
        if (paused || born == Clock.Frame) return; // what begins in this frame still shows where it came from
        Seek(passed + (realTime ? Clock.ExactUnscaledDelta : Clock.ExactDelta));
    }

    /// <summary>Goes to a time since it was made. Within a sequence that may be an earlier one than before.</summary>
    internal void Seek(double time)
    {
        passed = time;
        killed |= Lost;
        time = Math.Max(time - wait, 0);
        if (killed || time == 0 && passed < wait && !begun) return;
        try
        {
            if (!begun) Begin();
            begun = true;
            bool atEnd = passed >= Total - Clock.Slack;
            int now = atEnd ? Math.Max(runs, 1) - 1 : Seconds > 0 ? (int)((time + Clock.Slack) / Seconds) : run;
            for (; run < now && !killed; run++) NextRun();
            run = now;
            double share = atEnd || Seconds == 0 ? 1 : Math.Max(time / Seconds - now, 0);
            if (Returning) share = 1 - share;
            Show(curve is not null ? curve.Evaluate((float)share) : Easing.At(ease, (float)share));
            if (killed || over) return; // by what the change set off
            onStep?.Invoke();
            if (!atEnd || killed || over) return;
            over = true;
            onDone?.Invoke();
        }
        catch (Exception e)
        {
            killed = true; // it would fail each frame
            Log.Exception(e, target);
        }
    }

    /// <summary>Its sequence runs again: it can end once more.</summary>
    internal void Revive() => over = false;

    static Transform Place(EngineObject target) => target switch
    {
        SceneObject o => o.Transform,
        Component c => c.Transform,
        _ => throw Nothing(target, "place in a scene"),
    };

    static EngineObject? Find(EngineObject target, string field)
    {
        if (target is not SceneObject o) return AnimatedField.Find(target.GetType(), field) is null ? null : target;
        foreach (Component c in o.Components)
            if (AnimatedField.Find(c.GetType(), field) is not null) return c;
        return null;
    }

    static EngineObject Having(EngineObject target, string field) =>
        Find(target, field) is { dead: false } found ? found : throw Nothing(target, field);
    static ArgumentException Nothing(EngineObject target, string what) => new($"{target} has no {what} to change over time");
    static Vector4 Numbers(Vector3 angles) => Angles.ToRotation(angles) is var q ? new(q.X, q.Y, q.Z, q.W) : default;

    /// <summary>A field of an object, or one part of it.</summary>
    sealed class Change(EngineObject owner, AnimatedField field, Vector4 to, float seconds, int part = -1) : Tween(owner, seconds)
    {
        readonly EngineObject owner = owner;
        Vector4 from;

        public Change(EngineObject owner, string field, Vector4 to, float seconds, int part = -1)
            : this(owner, AnimatedField.Find(owner.GetType(), field) ?? throw Nothing(owner, field), to, seconds, part) { }

        private protected override void Begin()
        {
            from = field.Read(owner);
            if (field.IsTurn && Vector4.Dot(from, to) < 0) from = -from;
        }

        private protected override void Show(float share)
        {
            Vector4 value = share == 1 ? to : Vector4.Lerp(from, to, share);
            if (field.IsTurn && share != 1)
            {
                Quaternion q = Quaternion.Slerp(new(from.X, from.Y, from.Z, from.W), new(to.X, to.Y, to.Z, to.W), share);
                value = new(q.X, q.Y, q.Z, q.W);
            }
            if (part >= 0)
            {
                float one = value[part];
                value = field.Read(owner); // the other parts belong to others
                value[part] = one;
            }
            field.Write(owner, value);
        }
    }

    sealed class Way(Transform place, IReadOnlyList<Vector3> points, bool curved, bool local, float seconds) : Tween(place, seconds)
    {
        SplineShape? shape;
        private protected override void Begin() => shape = new([local ? place.LocalPosition : place.Position, .. points], curved);

        private protected override void Show(float share)
        {
            Vector3 now = shape!.Sample(share * shape.Length).Position;
            if (local) place.LocalPosition = now;
            else place.Position = now;
        }
    }

    sealed class Tremor(Transform place, Vector3 strength, float seconds, int timesASecond) : Tween(place, seconds)
    {
        Vector3 from;
        private protected override void Begin() => from = place.LocalPosition;

        private protected override void Show(float share)
        {
            float swings = MathF.Max(MathF.Round(timesASecond * seconds), 1), at = share * swings;
            int last = (int)at;
            place.LocalPosition = share >= 1 ? from : from + Vector3.Lerp(Far(last), Far(last + 1), Easing.At(Ease.InOutSine, at - last));

            // To one side and the other, by a different amount each time; the first and the last one are at rest.
            Vector3 Far(int swing)
            {
                if (swing == 0 || swing >= swings) return default;
                uint noise = (uint)(swing * 2654435761) ^ (uint)swing * 40503;
                Vector3 amount = new Vector3(noise & 255, noise >> 8 & 255, noise >> 16 & 255) / 510 + new Vector3(0.5f);
                return strength * amount * ((swing & 1) == 0 ? 1 : -1) * (1 - swing / swings);
            }
        }
    }

    sealed class Count(float from, float to, float seconds, Action<float> set) : Tween(null, seconds)
    {
        private protected override void Show(float share) => set(share == 1 ? to : from + (to - from) * share);
    }

    sealed class Delayed(float seconds) : Tween(null, seconds)
    {
        private protected override void Show(float share) { }
    }
}

/// <summary>All tweens that run by themselves.</summary>
sealed class Tweens
{
    readonly List<Tween> all = [];

    public void Add(Tween tween) => all.Add(tween);

    public void Run()
    {
        int kept = 0;
        for (int i = 0, count = all.Count; i < count; i++) // what begins meanwhile waits for the next frame
            if (all[i] is { Alive: true, Nested: false } t) t.Step();
        for (int i = 0; i < all.Count; i++)
            if (all[i] is { Alive: true, Nested: false } t) all[kept++] = t;
        all.RemoveRange(kept, all.Count - kept);
    }

    public void Kill(EngineObject? owner)
    {
        if (owner == null) return;
        foreach (Tween t in all) t.KillFor(owner);
    }
}
