namespace Ostra.UI;

static class Smoothing
{
    /// <summary>One step of a spring that comes to rest without swinging.</summary>
    /// <param name="seconds">About how long the whole way takes.</param>
    public static float Step(float from, float to, ref float velocity, float seconds, float time)
    {
        float stiffness = 2 / MathF.Max(0.0001f, seconds), decay = MathF.Exp(-stiffness * time);
        float distance = from - to, push = (velocity + stiffness * distance) * time;
        velocity = (velocity - stiffness * push) * decay;
        return to + (distance + push) * decay;
    }
}
