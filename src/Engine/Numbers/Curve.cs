namespace Engine;

[Authored]
public struct CurveKey(float time, float value, float inTangent = 0, float outTangent = 0)
{
    public float Time = time, Value = value;
    /// <summary>Slopes before and after the key; an infinite one holds the value until the next key.</summary>
    public float InTangent = inTangent, OutTangent = outTangent;
}

/// <summary>A value over time through keys with tangents, held at both ends.</summary>
[Authored]
public sealed class Curve
{
    public List<CurveKey> Keys = [];

    public Curve() { }
    public Curve(params ReadOnlySpan<CurveKey> keys) => Keys.AddRange(keys);

    public static Curve Line(float fromTime, float fromValue, float toTime, float toValue)
    {
        float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
        return new(new(fromTime, fromValue, slope, slope), new(toTime, toValue, slope, slope));
    }

    /// <summary>Slow at both ends.</summary>
    public static Curve Ease(float fromTime, float fromValue, float toTime, float toValue) =>
        new(new(fromTime, fromValue), new(toTime, toValue));

    public float Duration => Keys.Count == 0 ? 0 : Keys[^1].Time;

    /// <summary>Inserts a key at its place in time and gives its index.</summary>
    public int Add(CurveKey key)
    {
        int i = Keys.Count;
        while (i > 0 && Keys[i - 1].Time > key.Time) i--;
        Keys.Insert(i, key);
        return i;
    }

    public float Evaluate(float time)
    {
        ReadOnlySpan<CurveKey> keys = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Keys);
        if (keys.Length == 0) return 0;
        if (time <= keys[0].Time) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        int low = 0, high = keys.Length - 1;
        while (high - low > 1)
        {
            int middle = (low + high) / 2;
            if (keys[middle].Time <= time) low = middle;
            else high = middle;
        }
        ref readonly CurveKey a = ref keys[low];
        ref readonly CurveKey b = ref keys[high];
        if (float.IsInfinity(a.OutTangent) || float.IsInfinity(b.InTangent)) return a.Value;
        float span = b.Time - a.Time, t = (time - a.Time) / span, t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.OutTangent
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.InTangent;
    }
}
