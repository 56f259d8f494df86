/*
 * Finds the two keys around a time by scanning from the first and blends them linearly, so keys
 * must be in order of time; nothing here sorts them.
 */
namespace Engine;

[Authored]
public struct GradientKey(float time, Color color)
{
    public float time = time;
    public Color color = color;
}

/// <summary>A colour over time, 0 to 1, blended between keys and held at both ends.</summary>
[Authored]
public sealed class Gradient
{
    public List<GradientKey> keys = [];

    public Gradient() { }
    public Gradient(Color from, Color to) => keys.AddRange([new(0, from), new(1, to)]);

    public Color Evaluate(float time)
    {
        if (keys.Count == 0) return Color.White;
        // With keys at 0 and 1, a time of 0.25 ends at i = 1.
        int i = 0;
        while (i < keys.Count && keys[i].time <= time) i++;
        if (i == 0) return keys[0].color;
        if (i == keys.Count) return keys[^1].color;
        GradientKey a = keys[i - 1], b = keys[i];
        // The divisor is above zero: the scan leaves a.time <= time < b.time.
        return Color.Lerp(a.color, b.color, (time - a.time) / (b.time - a.time));
    }
}
