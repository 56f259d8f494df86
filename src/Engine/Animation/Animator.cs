using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Plays the states of an <see cref="AnimatorController"/> on its object and all below it. A hidden object forgets its state and its
/// parameters: it begins anew when it is shown, and what is set in between is lost. Switching the component off only halts it.
/// </summary>
public sealed class Animator : Component
{
    /// <summary>A state that plays; while states fade into one another there are several, the newest last.</summary>
    struct Voice
    {
        public StateMachine.State State;
        public double Runs; // 1 is the end of the first one
        public float Fade, Faded; // seconds, of the cross-fade that brought it
        public bool New, Begun;
        public readonly float Share => Faded >= Fade - (float)Clock.Slack ? 1 : Faded / Fade;
    }

    /// <summary>What others are told once the pose stands.</summary>
    readonly record struct Notice(AnimationEvent? Event, StateMachine.State? State = null, int Layer = 0, bool Enters = false);

    const int MostVoices = 6; // more can't be told apart

    internal int slot = -1;
    [Authored] AnimatorController? controller;
    [Authored] List<BodyBone> bones = [];
    StateMachine? machine;
    Pose? pose;
    int showing; // the SceneObject.showings that the state belongs to
    float[] parameters = [];
    float[] weights = [];
    List<Voice>[] layers = [];
    readonly List<Notice> notices = [];
    int told = -1; // the notice being told

    /// <summary>How fast everything runs; 0 holds the pose.</summary>
    [Authored] public float Speed { get; set; } = 1;

    /// <summary>After each frame's pose was set, before its events: what this changes is what shows.</summary>
    public event Action? Posed;

    public AnimatorController? Controller
    {
        get => controller;
        set
        {
            if (ReferenceEquals(controller, value)) return;
            pose?.Release();
            controller = value;
            machine = null;
        }
    }

    /// <summary>Bones and parts are looked for anew, after some were exchanged, and the first state begins.</summary>
    public void Rebind()
    {
        pose = null;
        machine = null;
    }

    /// <summary>A bone by what it is in the body; none if the figure has no such part. It may be turned in <see cref="Posed"/>.</summary>
    public Transform? GetBone(BodyPart part)
    {
        foreach (ref readonly BodyBone b in CollectionsMarshal.AsSpan(bones))
            if (b.part == part) return b.bone is { dead: false } ? b.bone : null;
        return null;
    }

    // ---- parameters ----

    public void SetTrigger(string name) => Set(name, ParameterKind.Trigger, 1);
    public void ResetTrigger(string name) => Set(name, ParameterKind.Trigger, 0);
    public void SetBool(string name, bool value) => Set(name, ParameterKind.Bool, value ? 1 : 0);
    public void SetInt(string name, int value) => Set(name, ParameterKind.Int, value);
    public void SetFloat(string name, float value) => Set(name, ParameterKind.Float, value);
    public bool GetBool(string name) => Read(name, ParameterKind.Bool) != 0;
    public int GetInt(string name) => (int)Read(name, ParameterKind.Int);
    public float GetFloat(string name) => Read(name, ParameterKind.Float);

    void Set(string name, ParameterKind kind, float value)
    {
        if (Ready && machine!.Find(name, kind, this) is >= 0 and var i) parameters[i] = value;
    }

    float Read(string name, ParameterKind kind) => Ready && machine!.Find(name, kind, this) is >= 0 and var i ? parameters[i] : 0;

    // ---- states ----

    /// <summary>The state that plays; while one fades into another, the old one.</summary>
    public AnimatorStateInfo GetState(int layer = 0) => Info(layer, next: false);

    /// <summary>The state that is being faded in; without a name when there is none.</summary>
    public AnimatorStateInfo GetNextState(int layer = 0) => Info(layer, next: true);

    AnimatorStateInfo Info(int layer, bool next)
    {
        if (!Has(layer) || layers[layer].Count <= (next ? 1 : 0)) return default;
        Voice v = next ? layers[layer][^1] : layers[layer][0];
        return new(v.State.Name, v.State.Hash, (float)v.Runs, (float)LengthOf(v.State), v.State.Motions[0].clip is { loop: true });
    }

    public float GetLayerWeight(int layer) => Has(layer) ? weights[layer] : 0;
    public void SetLayerWeight(int layer, float weight)
    {
        if (Has(layer)) weights[layer] = weight;
    }

    bool Has(int layer)
    {
        if (!Ready) return false;
        if ((uint)layer < layers.Length) return true;
        Log.Warning(
            $"{SceneObject.Path}: the animator controller '{controller!.Name}' has no layer {layer}, only 0 to {layers.Length - 1}");
        return false;
    }

    /// <summary>The number by which a state can be known: that of "Layer.State".</summary>
    public static int Hash(string text) => StateMachine.HashOf(text);

    /// <summary>Goes to a state at once.</summary>
    /// <param name="normalizedTime">Where in it: 0 is its beginning, 1 its end.</param>
    public void Play(string state, int layer = 0, float normalizedTime = 0) => CrossFade(state, 0, layer, normalizedTime);

    /// <summary>Goes to a state while the present pose fades out over some seconds.</summary>
    public void CrossFade(string state, float seconds, int layer = 0, float normalizedTime = 0)
    {
        if (!Has(layer)) return;
        StateMachine.State[] states = machine!.Layers[layer].States;
        if (Array.Find(states, s => s.Name == state) is { } found) Enter(layer, found, seconds, normalizedTime, now: false);
        else
            Log.Warning(
                $"{SceneObject.Path}: the animator controller '{controller!.Name}' has no state '{state}' in layer {layer}; it has {string.Join(", ", states.Select(s => s.Name))}");
    }

    /// <summary>Sets the pose of this moment without waiting for the frame: after <see cref="Play"/>, for code that reads it.</summary>
    public void Evaluate() => Advance(0);

    // ---- the frame ----

    protected internal override void OnEnabled() => World.Current.Animators.Add(this);

    protected internal override void OnDisabled()
    {
        World.Current.Animators.Remove(this);
        if (!SceneObject.activeInHierarchy && !SceneObject.tearingDown && SceneObject.showings == showing) pose?.Release();
    }

    internal void Step() => Advance(Clock.ExactDelta * Math.Abs(Speed));

    /// <summary>False for a hidden object, and without a controller. The first call after it was shown begins anew.</summary>
    bool Ready
    {
        get
        {
            if (controller == null || !SceneObject.activeInHierarchy) return false;
            if (machine is not null && showing == SceneObject.showings) return true;
            showing = SceneObject.showings;
            machine = controller.Machine;
            pose ??= new(SceneObject);
            pose.Forget();
            notices.Clear();
            told = -1; // a listener hid and showed it: what comes now is told from the beginning
            parameters = [.. machine.Parameters.Select(p => p.Value)];
            weights = [.. machine.Layers.Select(l => l.Weight)];
            layers = [.. machine.Layers.Select(_ => new List<Voice>(4))];
            for (int i = 0; i < layers.Length; i++)
                if (machine.Layers[i].States is [var first, ..]) Enter(i, first, 0, controller.scattered ? OwnPoint : 0, now: false);
            return true;
        }
    }

    /// <summary>0 to 1: the golden section keeps objects apart that were made one after the other.</summary>
    float OwnPoint => (float)(SceneObject.Id * 0.6180339887 % 1);

    void Advance(double seconds)
    {
        if (!Ready) return;
        pose!.Begin();
        for (int i = 0; i < layers.Length; i++)
        {
            if (layers[i].Count == 0) continue;
            Advance(i, seconds);
            AddLayer(i);
        }
        pose.Apply();
        try { Posed?.Invoke(); }
        catch (Exception e) { Log.Exception(e, this); }
        Tell();
    }

    void Advance(int layer, double seconds)
    {
        // What code or the first showing began stands at its start in this frame, however long that was.
        if (layers[layer][^1].New) seconds = 0;
        for (int i = 0; i < 8; i++) // a long frame passes through several states; in a circle of empty ones it ends here
        {
            Voice newest = layers[layer][^1];
            (StateMachine.Transition? next, double wait) = Next(newest, seconds);
            Move(layer, next is null ? seconds : wait);
            if (next is null) return;
            seconds -= wait;
            foreach (StateMachine.Condition c in next.When)
                if (c.Kind == ParameterKind.Trigger) parameters[c.Parameter] = 0;
            Enter(layer, next.To, next.Fade, 0, now: true);
        }
    }

    /// <summary>The transition that comes first within these seconds, and when.</summary>
    (StateMachine.Transition?, double) Next(in Voice from, double seconds)
    {
        StateMachine.Transition? next = null;
        double soonest = seconds, rate = RateOf(from.State);
        foreach (StateMachine.Transition t in from.State.Transitions)
        {
            bool holds = true;
            foreach (StateMachine.Condition c in t.When) holds &= c.Holds(parameters[c.Parameter]);
            if (!holds) continue;
            double wait = t.After < 0 ? 0 : Until(t.After, from, rate);
            if (wait > soonest + Clock.Slack || next is not null && wait >= soonest) continue;
            (next, soonest) = (t, Math.Min(wait, seconds));
        }
        return (next, soonest);
    }

    /// <summary>Seconds until a state has run through so often; backwards it counts from the end.</summary>
    static double Until(double after, in Voice voice, double rate)
    {
        double done = rate < 0 ? 1 - voice.Runs : voice.Runs, slack = Math.Abs(rate) * Clock.Slack;
        if (after < 1 && voice.State.Motions[0].clip is { loop: true })
        {
            after += Math.Floor(done);
            if (after < done - slack) after++;
        }
        return done >= after - slack ? 0 : rate == 0 ? double.PositiveInfinity : (after - done) / Math.Abs(rate);
    }

    void Enter(int layer, StateMachine.State state, float fade, float runs, bool now)
    {
        List<Voice> voices = layers[layer];
        if (fade <= 0) LeaveAll(layer, voices.Count);
        else if (voices.Count == MostVoices) LeaveAll(layer, 1);
        voices.Add(new() { State = state, Fade = fade, Runs = runs, New = !now });
        foreach (StateMachine.Transition next in state.Transitions)
            if (next.When.Length == 0) // it comes by itself, perhaps while nothing else happens
                foreach (AnimatorMotion m in next.To.Motions)
                    if (m.clip is { dead: false } clip) pose!.Prepare(clip);
        if (state.Source.behaviours.Count > 0) notices.Add(new(null, state, layer, true));
    }

    void LeaveAll(int layer, int count)
    {
        for (int i = 0; i < count; i++)
            if (layers[layer][i].State is { Source.behaviours.Count: > 0 } left) notices.Add(new(null, left, layer));
        layers[layer].RemoveRange(0, count);
    }

    void Move(int layer, double seconds)
    {
        Span<Voice> voices = CollectionsMarshal.AsSpan(layers[layer]);
        int over = 0; // those that the newest whole one covers
        for (int i = 0; i < voices.Length; i++)
        {
            ref Voice v = ref voices[i];
            double rate = RateOf(v.State), runs = v.Runs + seconds * rate;
            if (Loudest(v.State) is { dead: false } clip)
            {
                double length = clip.Length > 0 ? clip.Length : 1;
                clip.Pass(v.Runs * length, runs * length, rate < 0, !v.Begun, notices, static e => new Notice(e));
            }
            v.Runs = runs;
            v.Begun = true;
            v.New = false;
            v.Faded += (float)seconds;
            if (v.Share >= 1) over = i;
        }
        if (over > 0) LeaveAll(layer, over);
    }

    // ---- what a state plays ----

    /// <summary>The two motions that mix now, and the share of the second.</summary>
    (AnimationClip? First, AnimationClip? Second, float Share) Mix(StateMachine.State state)
    {
        AnimatorMotion[] motions = state.Motions;
        float value = state.BlendBy < 0 ? motions[0].at : parameters[state.BlendBy];
        int i = 0;
        while (i < motions.Length - 2 && motions[i + 1].at <= value) i++;
        if (motions.Length == 1) return (motions[0].clip, null, 0);
        return (motions[i].clip, motions[i + 1].clip, Math.Clamp((value - motions[i].at) / (motions[i + 1].at - motions[i].at), 0, 1));
    }

    AnimationClip? Loudest(StateMachine.State state) => Mix(state) is var (first, second, share) && share > 0.5f ? second : first;

    /// <summary>Seconds; a state without a clip, or with a single pose, lasts one.</summary>
    double LengthOf(StateMachine.State state)
    {
        (AnimationClip? first, AnimationClip? second, float share) = Mix(state);
        double length = (first != null ? first.Length * (1 - share) : 0) + (second != null ? second.Length * share : 0);
        return length > 0 ? length : 1;
    }

    /// <summary>Runs a second, by the state's own speed; <see cref="Speed"/> is in the seconds already, but for its sign.</summary>
    double RateOf(StateMachine.State state) =>
        MathF.Sign(Speed) * state.Source.speed * (state.SpeedBy < 0 ? 1 : parameters[state.SpeedBy]) / LengthOf(state);

    void AddLayer(int layer)
    {
        float above = 1; // what the newer states leave to this one
        for (int i = layers[layer].Count - 1; i >= 0; i--)
        {
            Voice v = layers[layer][i];
            float weight = above * (i == 0 ? 1 : v.Share);
            (AnimationClip? first, AnimationClip? second, float share) = Mix(v.State);
            if (first != null) pose!.Add(first, v.Runs * first.Length, weight * (1 - share));
            if (second != null) pose!.Add(second, v.Runs * second.Length, weight * share);
            above -= weight;
        }
        pose!.EndLayer(weights[layer]);
    }

    // ---- events ----

    /// <summary>Tells in order what the frame passed. A listener may change anything; a hidden object hears no more.</summary>
    void Tell()
    {
        if (told >= 0) return; // a listener evaluated: the outer loop goes on with what that added
        for (told = 0; told < notices.Count && SceneObject.activeInHierarchy; told++)
        {
            Notice n = notices[told];
            if (n.Event is not null) n.Event.Call(SceneObject);
            else
                foreach (StateBehaviour b in n.State!.Source.behaviours)
                    try
                    {
                        if (n.Enters) b.OnEnter(this, n.State.Name, n.Layer);
                        else b.OnLeave(this, n.State.Name, n.Layer);
                    }
                    catch (Exception e) { Log.Exception(e, this); }
        }
        notices.Clear();
        told = -1;
    }
}

/// <summary>A state that an animator plays.</summary>
public readonly struct AnimatorStateInfo(string name, int hash, float normalizedTime, float length, bool loops)
{
    public string Name => name ?? "";

    /// <summary>That of "Layer.State"; 0 when there is no state.</summary>
    public int Hash => hash;

    /// <summary>1 at the end of the first run, 2 at that of the second; negative when it ran backwards past its beginning.</summary>
    public float NormalizedTime => normalizedTime;

    /// <summary>Seconds of one run.</summary>
    public float Length => length;
    public bool Loops => loops;
    public bool Is(string state) => Name == state;
}

/// <summary>All animators that are shown and switched on.</summary>
sealed class Animators : HookList
{
    private protected override ref int Slot(Component c) => ref ((Animator)c).slot;
    private protected override void Run(ReadOnlySpan<Component?> items, ref int next)
    {
        while (next < items.Length)
            if (items[next++] is Animator { dead: false } a) a.Step();
    }
}
