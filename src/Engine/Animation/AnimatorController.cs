namespace Engine;

/// <summary>
/// What an <see cref="Animator"/> plays and when it goes from one state to another:
/// <code>
/// &lt;AnimatorController bools="walking" triggers="hit"&gt;
///   &lt;state name="Idle" clip="./idle.xml"/&gt; &lt;state name="Walk" clip="./walk.xml"/&gt; &lt;state name="Hit" clip="./hit.xml"/&gt;
///   &lt;transition from="Idle" to="Walk" when="walking" fade="0.2"/&gt; &lt;transition from="Walk" to="Idle" when="!walking"
/// fade="0.2"/&gt;
///   &lt;transition to="Hit" when="hit"/&gt; &lt;transition from="Hit" to="Idle" after="1"/&gt;
/// &lt;/AnimatorController&gt;
/// </code>
/// </summary>
public sealed class AnimatorController : DataAsset
{
    public List<string> triggers = [];
    public List<AnimatorParameter> bools = [], ints = [], floats = [];

    /// <summary>Of the first layer; the first one is where it begins.</summary>
    public List<AnimatorState> states = [];
    public List<AnimatorTransition> transitions = [];

    /// <summary>Further ones, each over those before it.</summary>
    public List<AnimatorLayer> layers = [];

    /// <summary>Each object begins at a point of its own of the first state, so that a crowd doesn't move as one.</summary>
    public bool scattered;

    StateMachine? machine;
    internal StateMachine Machine => machine ??= new(this);

    /// <summary>Each clip that it can play, once.</summary>
    public IReadOnlyList<AnimationClip> Clips => Machine.Clips;
}

[Authored]
public struct AnimatorParameter
{
    public string name;
    /// <summary>What it is in the beginning; 1 for a bool that is on.</summary>
    public float value;
}

[Authored]
public sealed class AnimatorLayer
{
    public string name = "";
    /// <summary>How much of it shows over the layers below.</summary>
    public float weight = 1;
    public List<AnimatorState> states = [];
    public List<AnimatorTransition> transitions = [];
}

[Authored]
public sealed class AnimatorState
{
    public string name = "";
    public AnimationClip? clip;
    public float speed = 1;

    /// <summary>A float that the speed is multiplied by; negative runs backwards.</summary>
    public string speedBy = "";

    /// <summary>A float that mixes the two nearest of <see cref="motions"/>, which play instead of the one clip.</summary>
    public string blendBy = "";
    public List<AnimatorMotion> motions = [];

    public List<StateBehaviour> behaviours = [];
}

[Authored]
public struct AnimatorMotion
{
    /// <summary>The value at which this clip plays alone.</summary>
    public float at;
    public AnimationClip? clip;
}

[Authored]
public sealed class AnimatorTransition
{
    /// <summary>Empty for any state.</summary>
    public string from = "";
    public string to = "";

    /// <summary>
    /// All must hold: <c>walking</c>, <c>!walking</c>, <c>speed > 0.5</c>, <c>lives = 0</c>, or a trigger, which this uses up.
    /// </summary>
    public List<string> when = [];

    /// <summary>How often the clip must have run through: 1 for its end. Less than 1 counts in each loop.</summary>
    public float after = -1;

    /// <summary>Seconds of cross-fade.</summary>
    public float fade;
}

/// <summary>Code that belongs to a state. One object serves all animators that use the controller.</summary>
[Authored]
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, string state, int layer) { }
    public virtual void OnLeave(Animator animator, string state, int layer) { }
}
