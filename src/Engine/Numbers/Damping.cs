namespace Engine;

/// <summary>Lets a value follow another like a spring that never swings back: soft at the start and at the end.</summary>
public static class Damping
{
    /// <param name="speed">Kept by the caller from one call to the next; 0 at first.</param>
    /// <param name="lag">About the seconds that it takes to arrive.</param>
    /// <param name="seconds">Since the last call.</param>
    public static Vector3 Follow(Vector3 value, Vector3 goal, ref Vector3 speed, float lag, float seconds)
    {
        float stiffness = 2 / MathF.Max(lag, 0.0001f), x = stiffness * seconds;
        float rest = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x); // e to the -x, nearly
        Vector3 way = value - goal, pull = (speed + stiffness * way) * seconds;
        speed = (speed - stiffness * pull) * rest;
        Vector3 next = goal + (way + pull) * rest;
        if (Vector3.Dot(goal - value, next - goal) <= 0) return next;
        speed = default; // it would go past
        return goal;
    }

    public static float Follow(float value, float goal, ref float speed, float lag, float seconds)
    {
        Vector3 v = new(speed, 0, 0);
        float next = Follow(new(value, 0, 0), new(goal, 0, 0), ref v, lag, seconds).X;
        speed = v.X;
        return next;
    }
}
