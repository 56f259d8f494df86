namespace TraxenEnter;

/// <summary>A text that counts to its number.</summary>
public class AnimText : Text
{
    public string headStr = "";
    public float animTime = 0.5f;
    /// <summary>Smaller changes are shown at once.</summary>
    public int skipNumLimit = 3;
    /// <summary>So is the first number after the text appears.</summary>
    public bool skipAnim = true;
    float curAnimTime = float.MaxValue;
    int targetValue, curValue, lastValue;

    public void SetHeadStr(string _headStr) => headStr = _headStr;
    public void SetAnimTime(float _animTime) => animTime = _animTime;

    public void SetTarget(int _targetValue)
    {
        if (skipAnim || Math.Abs((long)curValue - _targetValue) <= skipNumLimit)
        {
            (curValue, lastValue, targetValue) = (_targetValue, _targetValue, _targetValue);
            (skipAnim, curAnimTime) = (false, animTime);
            Write();
        }
        else (lastValue, targetValue, curAnimTime) = (curValue, _targetValue, 0);
    }

    protected override void OnUpdate()
    {
        if (curAnimTime >= animTime) return;
        curAnimTime += Clock.Delta;
        curValue = curAnimTime >= animTime ? targetValue : (int)ToolMgr.Instance.Lerp(lastValue, targetValue, curAnimTime / animTime);
        Write();
    }

    void Write() => text = headStr + curValue;

    protected override void OnDisabled()
    {
        skipAnim = true;
        base.OnDisabled();
    }
}
