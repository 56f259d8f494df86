/*
 * Turns an AnimatorController's lists of named things into linked objects and parameter numbers
 * that can be run without looking up names. The constructor does it all in one pass: parameters
 * first, then the layers, whose states and conditions refer to those parameters by number, and
 * last the clips found in the finished layers. A faulty transition is logged and left out while
 * the rest goes on. The controller keeps the result, so later changes to its lists of parameters,
 * states or transitions don't reach it.
 */
using System.IO.Hashing;
using System.Text;

namespace Engine;

/// <summary>
/// The order matters: the condition reader takes everything up to Bool as a kind that is written
/// without a number.
/// </summary>
enum ParameterKind : byte { Trigger, Bool, Int, Float }

/// <summary>A controller as animators run it: names have become numbers, conditions are read. Mistakes in it are told once.</summary>
sealed class StateMachine
{
    public sealed class Layer(string name, float weight)
    {
        public readonly string Name = name;
        public readonly float Weight = weight;
        public State[] States = [];
    }

    public sealed class State(AnimatorState source, string layer)
    {
        public readonly AnimatorState Source = source;
        public readonly string Name = source.name;
        public readonly int Hash = Animator.Hash(layer + "." + source.name);
        /// <summary>
        /// Sorted by value, so that neighbours in the array are neighbours in the blend. A state
        /// without motions gets a single entry with its one clip, which may be null.
        /// </summary>
        public readonly AnimatorMotion[] Motions = source.motions.Count > 0
            ? [.. source.motions.OrderBy(m => m.at)]
            : [new() { clip = source.clip }];
        /// <summary>
        /// Indices into Parameters; -1 when the state names none or the name wasn't found.
        /// </summary>
        public int SpeedBy = -1, BlendBy = -1; // parameters
        public Transition[] Transitions = [];
    }

    public sealed record Transition(State To, Condition[] When, float After, float Fade);

    /// <summary>
    /// A bare bool or trigger is stored as '!' with 0 and holds when the value isn't 0; '!walking'
    /// is stored as '=' with 0.
    /// </summary>
    public readonly record struct Condition(int Parameter, ParameterKind Kind, char Test, float Value)
    {
        public bool Holds(float value) => Test switch { '>' => value > Value, '<' => value < Value, '=' => value == Value,
            _ => value != Value };
    }

    readonly AnimatorController source;
    readonly Dictionary<string, int> parameters = [];
    public readonly List<(string Name, ParameterKind Kind, float Value)> Parameters = [];
    public readonly Layer[] Layers;
    public readonly AnimationClip[] Clips;

    public StateMachine(AnimatorController controller)
    {
        source = controller;
        // Has to come before the layers are read, since they look parameters up by name.
        foreach (string trigger in controller.triggers) AddParameter(trigger, ParameterKind.Trigger, 0);
        foreach (AnimatorParameter p in controller.bools) AddParameter(p.name, ParameterKind.Bool, p.value);
        foreach (AnimatorParameter p in controller.ints) AddParameter(p.name, ParameterKind.Int, p.value);
        foreach (AnimatorParameter p in controller.floats) AddParameter(p.name, ParameterKind.Float, p.value);
        Layers = [Read("Base", 1, controller.states, controller.transitions),
            .. controller.layers.Select(l => Read(l.name, l.weight, l.states, l.transitions))];
        Clips = [.. Layers.SelectMany(l => l.States).SelectMany(s => s.Motions).Select(m => m.clip).OfType<AnimationClip>().Distinct()];
    }

    /// <summary>-1 after a message when there is no such parameter.</summary>
    public int Find(string name, ParameterKind kind, EngineObject asker)
    {
        // A parameter of the right name but another kind counts as missing.
        if (parameters.TryGetValue(name, out int i) && Parameters[i].Kind == kind) return i;
        string others = string.Join(", ", Parameters.Where(p => p.Kind == kind).Select(p => p.Name));
        string place = asker is Component c ? c.SceneObject.Path + ": " : "";
        Log.Warning(
            $"{place}the animator controller '{source.Name}' has no {kind.ToString().ToLowerInvariant()} '{name}'{(others.Length > 0 ? "; it has " + others : "")}");
        return -1;
    }

    void AddParameter(string name, ParameterKind kind, float value)
    {
        // The number of a parameter is its place in the list, so both grow together. Names are
        // shared by all kinds; of two equal ones the first stays.
        if (parameters.TryAdd(name, Parameters.Count)) Parameters.Add((name, kind, value));
        else Complain($"two parameters are called '{name}'");
    }

    void Complain(string problem) => Log.Error($"animator controller '{source.Name}': {problem}");

    Layer Read(string name, float weight, List<AnimatorState> states, List<AnimatorTransition> transitions)
    {
        // All states exist before any transition is read, because transitions point to the state
        // objects themselves.
        Layer layer = new(name, weight) { States = [.. states.Select(s => new State(s, name))] };
        foreach (State s in layer.States)
        {
            s.SpeedBy = s.Source.speedBy.Length > 0 ? Find(s.Source.speedBy, ParameterKind.Float, source) : -1;
            s.BlendBy = s.Source.blendBy.Length > 0 ? Find(s.Source.blendBy, ParameterKind.Float, source) : -1;
        }
        ILookup<string, Transition> all = transitions.Select(t => (t.from, Read(t, layer))).Where(t => t.Item2 is not null)
            .ToLookup(t => t.from, t => t.Item2!);
        // A state's own transitions stand before those from any state, each group in written
        // order.
        foreach (State s in layer.States)
            // A state doesn't begin anew for a condition that goes on holding; a trigger holds once.
            s.Transitions = [.. all[s.Name], .. all[""].Where(t => t.To != s || t.When.Any(c => c.Kind == ParameterKind.Trigger))];
        return layer;
    }

    Transition? Read(AnimatorTransition t, Layer layer)
    {
        string place = $"the transition from {(t.from.Length > 0 ? t.from : "any state")} to {t.to}";
        State? to = Array.Find(layer.States, s => s.Name == t.to);
        if (to is null || t.from.Length > 0 && !Array.Exists(layer.States, s => s.Name == t.from))
        {
            Complain($"{place} names a state that isn't there");
            return null;
        }
        Condition[] conditions = new Condition[t.when.Count];
        for (int i = 0; i < conditions.Length; i++)
        {
            if (Read(t.when[i], n => parameters.TryGetValue(n, out int p) ? (p, Parameters[p].Kind) : null, out _) is not { } condition)
            {
                Complain($"{place}: '{t.when[i]}' is no condition; {ConditionForm}");
                return null;
            }
            conditions[i] = condition;
        }
        // Without conditions and a time it would have nothing to wait for, so it waits for the
        // clip's end: after -1 becomes 1. With a condition, -1 stays.
        return new(to, conditions, conditions.Length == 0 && t.after < 0 ? 1 : t.after, t.fade);
    }

    public const string ConditionForm = "it takes a bool or trigger, '!bool', or an int or float with >, < or = and a number";

    /// <param name="name">Of the parameter that it asks.</param>
    public static Condition? Read(string text, Func<string, (int Number, ParameterKind Kind)?> find, out string name)
    {
        text = text.Trim();
        int sign = text.IndexOfAny(['>', '<', '=']);
        bool not = text.StartsWith('!');
        // The name is set even when the result is null. 'speed > 0.5' gives 'speed', '!walking'
        // gives 'walking'.
        name = (sign < 0 ? text : text[..sign])[(not ? 1 : 0)..].Trim();
        if (find(name) is not var (p, kind)) return null;
        if (kind <= ParameterKind.Bool) return sign >= 0 || not && kind == ParameterKind.Trigger ? null : new(p, kind, not ? '=' : '!', 0);
        // Only the first sign counts, so 'speed >= 1' fails: '= 1' is left over and is no number.
        return !not && sign > 0 && float.TryParse(text.AsSpan(sign + 1), out float value) ? new(p, kind, text[sign], value) : null;
    }

    public static int HashOf(string text) => (int)Crc32.HashToUInt32(Encoding.UTF8.GetBytes(text));
}
