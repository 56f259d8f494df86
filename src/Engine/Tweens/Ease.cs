namespace Engine;

/// <summary>How a change speeds up and slows down. The numbers are what scripts and data may hold.</summary>
public enum Ease
{
    Linear = 1,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce,
}

public static class Easing
{
    /// <summary>
    /// The share of the way at a share of the time, both from 0 to 1; some go beyond on their way. At 0 and 1 it is exact.
    /// </summary>
    public static float At(Ease ease, float time)
    {
        if (time <= 0 || time >= 1) return time <= 0 ? 0 : 1;
        if (ease <= Ease.Linear) return time;
        int family = ((int)ease - 2) / 3;
        return (((int)ease - 2) % 3) switch
        {
            0 => In(family, time),
            1 => 1 - In(family, 1 - time),
            _ => time < 0.5f ? In(family, time * 2) / 2 : 1 - In(family, 2 - time * 2) / 2,
        };
    }

    static float In(int family, float t)
    {
        switch (family)
        {
            case 0: return 1 - MathF.Cos(t * MathF.PI / 2);
            case 1: return t * t;
            case 2: return t * t * t;
            case 3: return t * t * t * t;
            case 4: return t * t * t * t * t;
            case 5: return MathF.Pow(2, 10 * (t - 1));
            case 6: return 1 - MathF.Sqrt(1 - t * t);
            case 7: return -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f);
            case 8: return t * t * (2.70158f * t - 1.70158f); // a tenth beyond
            default: // bounces of a ball, the last one the highest
                float rest = 1 - t;
                if (rest < 1 / 2.75f) return 1 - 7.5625f * rest * rest;
                (float middle, float height) = rest < 2 / 2.75f ? (1.5f, 0.75f) : rest < 2.5f / 2.75f
                    ? (2.25f, 0.9375f)
                    : (2.625f, 0.984375f);
                rest -= middle / 2.75f;
                return 1 - (7.5625f * rest * rest + height);
        }
    }
}
