/*
 * Runs timed steps, alone or arranged on a sequence. Run puts a step on the list of the scene's
 * ClownController, whose next update starts it through InnerRun. From then on the step counts its
 * own time in Update until IsOver holds, then calls back, and the controller removes and destroys
 * it. A ClownSequence is itself such a step: it starts its steps directly when their time comes,
 * without the controller, and destroys them along with itself. The builder merely wraps one
 * sequence for chained calls.
 */
using System.Runtime.CompilerServices;

namespace Morvane;

/// <summary>A step that does something when it starts, and then counts as busy for a while.</summary>
public interface IClown
{
    /// <summary>
    /// In Clown this turns true at the start and stays so after the end; it tells that the step was
    /// started, not that it is still busy.
    /// </summary>
    bool IsRunning { get; }
    /// <summary>
    /// True after Kill too, which is how the controller finds killed steps.
    /// </summary>
    bool IsCompleted { get; }
    float SequenceStartTime { get; set; }
    float SequenceEndTime { get; set; }
    /// <summary>How long it is busy, in seconds.</summary>
    float BlockTime { get; }
    /// <summary>Starts with the controller's next frame.</summary>
    void Run();
    void OnComplete(Action? callback);
    /// <summary>Ends it without the callback.</summary>
    void Kill();
}

/// <summary>
/// The controller and the sequences cast their steps to this, so a step has to implement it besides
/// IClown, as Clown does.
/// </summary>
interface IInnerClown
{
    void Destroy();
    void InnerRun();
}

public interface IClownController
{
    bool IsEmpty { get; }
    void Run(IClown clown);
}

/// <summary>Steps on a line of time.</summary>
public interface IClownSequence
{
    IClownSequence Append(IClown clown);
    IClownSequence Insert(float time, IClown clown);
    IClownSequence AppendInterval(float seconds);
    IClownSequence AppendCallback(Action callback);
    IClownSequence InsertCallback(float time, Action callback);
}

public class Clown : SceneObject, IClown, IInnerClown, IUpdate
{
    /// <summary>
    /// Seconds since the start; the frames spent waiting don't count.
    /// </summary>
    float m_time;
    Action? onComplete;

    public bool IsRunning { get; private set; }
    public bool IsCompleted { get; private set; }
    public float SequenceStartTime { get; set; }
    public float SequenceEndTime { get; set; }
    public virtual float BlockTime { get; protected set; }

    protected float Time => m_time;
    protected virtual bool IsOver => m_time >= BlockTime;

    protected virtual void Excute() { }
    protected virtual void OnCompleted() { }
    protected virtual void OnKill() { }

    public void Run() => ClownController.Current.Run(this);
    /// <summary>
    /// Replaces an earlier callback rather than adding to it.
    /// </summary>
    public void OnComplete(Action? callback) => onComplete = callback;

    public void InnerRun()
    {
        // Set before Excute, so that a step that fails there is not started again in the next
        // frame.
        IsRunning = true;
        Excute();
        // A step with a BlockTime of 0 is over here, in the same call that started it.
        CheckEnd();
    }

    /// <summary>Some time has passed.</summary>
    protected virtual void Advance() { }

    public void Update()
    {
        if (!IsRunning || IsCompleted) return;
        m_time += Clock.Delta;
        // Comes before CheckEnd, so that a long frame which passes the end of a sequence still
        // starts the steps due by then. With an end at 6 and a frame from 5.9 to 6.1, a callback
        // at 6 is still made.
        Advance();
        CheckEnd();
    }

    void CheckEnd()
    {
        if (IsCompleted || !IsOver) return;
        // Set before the callbacks, so that they run once even if one of them throws or kills the
        // step.
        IsCompleted = true;
        OnCompleted();
        onComplete?.Invoke();
    }

    /// <summary>
    /// Leaves the step on the controller's list, where the next pass removes and destroys it. A
    /// step killed before its start is never started.
    /// </summary>
    public void Kill()
    {
        OnKill();
        IsCompleted = true;
    }

    public override void Destroy()
    {
        // Finds nothing for a step inside a sequence, which was never on the list, and does no
        // harm after the controller's own removal.
        ClownController.Instance?.Remove(this);
        base.Destroy();
    }
}

public class CallbackClown(Action _callback) : Clown
{
    protected override void Excute() => _callback();
}

/// <summary>Ends when its line of time has run out, whether or not its steps have.</summary>
public class ClownSequence : Clown, IClownSequence
{
    readonly List<IClown> sequencedClowns = [];
    /// <summary>
    /// The end of the line so far, in seconds: where Append puts the next step, and the length of
    /// the whole sequence.
    /// </summary>
    float latestInsertTime;

    /// <summary>For whoever goes through all of them: a sequence may have been put into itself.</summary>
    List<IClown> Steps
    {
        get
        {
            // Throws an exception that can be caught, where endless recursion would overflow the
            // stack and end the process.
            RuntimeHelpers.EnsureSufficientExecutionStack();
            return sequencedClowns;
        }
    }

    public override float BlockTime => latestInsertTime;
    /// <summary>
    /// Strictly later, unlike in Clown: a sequence of length 0 is not over when it starts, but with
    /// the first update that adds time.
    /// </summary>
    protected override bool IsOver => Time > latestInsertTime;

    public IClownSequence Append(IClown clown) => Insert(latestInsertTime, clown);

    /// <summary>
    /// Reads BlockTime now, so a nested sequence that grows afterwards doesn't move the end.
    /// Appending 2 seconds, an interval of 1 and then 3 seconds gives starts at 0 and 3 and an end
    /// at 6; inserting 1 second at time 1 then leaves the end at 6.
    /// </summary>
    public IClownSequence Insert(float time, IClown clown)
    {
        (clown.SequenceStartTime, clown.SequenceEndTime) = (time, time + clown.BlockTime);
        latestInsertTime = Math.Max(latestInsertTime, clown.SequenceEndTime);
        sequencedClowns.Add(clown);
        return this;
    }

    public IClownSequence AppendInterval(float seconds)
    {
        latestInsertTime += seconds;
        return this;
    }

    public IClownSequence AppendCallback(Action callback) => InsertCallback(latestInsertTime, callback);

    /// <summary>Makes the sequence no longer: a call behind its end never comes.</summary>
    public IClownSequence InsertCallback(float time, Action callback)
    {
        sequencedClowns.Add(new CallbackClown(callback) { SequenceStartTime = time, SequenceEndTime = time });
        return this;
    }

    /// <summary>
    /// Steps at time 0 thus start together with the sequence instead of a frame later.
    /// </summary>
    protected override void Excute() => Advance();

    protected override void Advance()
    {
        // IsRunning stays true after a step has ended, so no step is started twice.
        foreach (IClown clown in Steps)
            if (!clown.IsRunning && !clown.IsCompleted && clown.SequenceStartTime <= Time) ((IInnerClown)clown).InnerRun();
    }

    protected override void OnKill()
    {
        // Steps that have not started need no kill: once the sequence is completed, its Update
        // returns before it could start them.
        foreach (IClown clown in Steps)
            if (clown.IsRunning && !clown.IsCompleted) clown.Kill();
    }

    public override void Destroy()
    {
        foreach (IClown clown in Steps) ((IInnerClown)clown).Destroy();
        base.Destroy();
    }
}

public interface IClownSequenceBuilder
{
    IClownSequenceBuilder Append(IClown clown);
    IClownSequenceBuilder Insert(float time, IClown clown);
    IClownSequenceBuilder AppendInterval(float seconds);
    IClownSequenceBuilder AppendCallback(Action callback);
    IClownSequenceBuilder InsertCallback(float time, Action callback);
    IClownSequenceBuilder OnComplete(Action? callback);
    IClownSequence Build();
}

public class ClownSequenceBuilder : IClownSequenceBuilder
{
    readonly ClownSequence sequence = new();

    public IClownSequenceBuilder Append(IClown clown) => After(sequence.Append(clown));
    public IClownSequenceBuilder Insert(float time, IClown clown) => After(sequence.Insert(time, clown));
    public IClownSequenceBuilder AppendInterval(float seconds) => After(sequence.AppendInterval(seconds));
    public IClownSequenceBuilder AppendCallback(Action callback) => After(sequence.AppendCallback(callback));
    public IClownSequenceBuilder InsertCallback(float time, Action callback) => After(sequence.InsertCallback(time, callback));

    public IClownSequenceBuilder OnComplete(Action? callback)
    {
        sequence.OnComplete(callback);
        return this;
    }

    /// <summary>
    /// Gives the same sequence at each call, not a copy, so later calls on the builder still change
    /// it. The sequence is not started here.
    /// </summary>
    public IClownSequence Build() => sequence;

    /// <summary>
    /// Takes the result only so that the call is made first, and returns the builder for the next
    /// one.
    /// </summary>
    ClownSequenceBuilder After(IClownSequence _) => this;
}

/// <summary>Starts the steps that it is given, and destroys them when they are done.</summary>
public class ClownController : SceneObject, IClownController, IUpdate
{
    /// <summary>The present scene's; none outside of one.</summary>
    public static ClownController? Instance { get; set; }

    internal static ClownController Current => Instance ?? throw new MorvaneFrameworkException("the scene has no clown controller");

    readonly List<IClown> clownList = [];

    public bool IsEmpty => clownList.Count == 0;
    public void Run(IClown clown) => clownList.Add(clown);
    internal void Remove(IClown clown) => clownList.Remove(clown);

    public void Update()
    {
        // Goes through a copy, because a starting step may run or destroy others and so change the
        // list. What is added meanwhile starts in the next frame.
        foreach (IClown clown in clownList.ToArray())
        {
            if (!clown.IsRunning && !clown.IsCompleted) ((IInnerClown)clown).InnerRun();
            // Checked after the start, so a step without duration is started, removed and
            // destroyed in one pass.
            if (!clown.IsCompleted) continue;
            clownList.Remove(clown);
            ((IInnerClown)clown).Destroy();
        }
    }
}
