/*
 * Shows a number behind a prefix and runs it evenly from the shown value to a new one. SetTarget
 * only notes start and goal; OnUpdate then moves curValue frame by frame and Show writes it.
 * Disabling the text makes the next SetTarget jump.
 */
namespace Ulvane;

/// <summary>A text that counts to its number.</summary>
public abstract class AnimText<T> : Text where T : AnimText<T>
{
    public string headStr = "";
    public float animTime = 0.5f;
    /// <summary>Smaller changes are shown at once.</summary>
    public int skipNumLimit = 3;
    /// <summary>So is the first number after the text appears.</summary>
    public bool skipAnim = true;
    /// <summary>
    /// Starts beyond any animTime, so OnUpdate rests until SetTarget puts it to 0.
    /// </summary>
    float curAnimTime = float.MaxValue;
    long targetValue, curValue, lastValue;

    public void SetHeadStr(string _headStr) => headStr = _headStr;
    public void SetAnimTime(float _animTime) => animTime = _animTime;

    public void SetTarget(long _targetValue)
    {
        if (skipAnim || Math.Abs(curValue - _targetValue) <= skipNumLimit)
        {
            (curValue, lastValue, targetValue) = (_targetValue, _targetValue, _targetValue);
            (skipAnim, curAnimTime) = (false, animTime);
            Show();
        }
        else (lastValue, targetValue, curAnimTime) = (curValue, _targetValue, 0);
    }

    protected override void OnUpdate()
    {
        if (curAnimTime >= animTime) return;
        curAnimTime += Clock.Delta;
        float part = curAnimTime / animTime;
        // From 100 to 200 with half the time gone this gives 150; the end takes targetValue
        // itself, so rounding can't miss it.
        curValue = part >= 1 ? targetValue : (long)(lastValue + (targetValue - lastValue) * part);
        Show();
    }

    void Show() => text = headStr + Write(curValue);

    /// <summary>How this game writes numbers.</summary>
    protected virtual string Write(long value) => $"{value}";

    protected override void OnDisabled()
    {
        skipAnim = true;
        base.OnDisabled();
    }
}
