namespace Engine;

/// <summary>Something that a routine can wait for; asked once a frame.</summary>
public interface IWait
{
    bool Waiting { get; }
}

/// <summary>
/// What a routine can yield, besides null (the next frame), another routine, an <see cref="Operation"/> or any <see cref="IWait"/>.
/// </summary>
public static class Wait
{
    /// <summary>Seconds of game time, which the time scale stretches.</summary>
    public static object Seconds(float seconds) => new WaitSeconds(seconds, false);
    public static object RealSeconds(float seconds) => new WaitSeconds(seconds, true);
    public static object EndOfFrame { get; } = WaitFor.EndOfFrame;
    public static object PhysicsStep { get; } = WaitFor.PhysicsStep;
    public static object Until(Func<bool> condition) => new WaitCondition(condition, true);
    public static object While(Func<bool> condition) => new WaitCondition(condition, false);
}

enum WaitFor : byte { Frame, PhysicsStep, EndOfFrame }

sealed record WaitSeconds(float Seconds, bool Real);

sealed record WaitCondition(Func<bool> Condition, bool Wanted) : IWait
{
    public bool Waiting => Condition() != Wanted;
}
