using System.Collections;
using System.Numerics;

namespace Ostra.Common;

public delegate void OnTouchHander(int objectId);

/// <summary>
/// An object that can be touched and tells its number: at once, and again after a short grow-and-shrink pulse.
/// </summary>
public class SelectableObjectBase : Component
{
    const float PulseSeconds = 0.2f;
    const float PulseGrowth = 1.2f;

    /// <summary>At the end of the pulse. Without a listener there is no pulse.</summary>
    public OnTouchHander? onTouch;
    public OnTouchHander? onTouchedDown;
    [Runtime] public int _objectId;
    [Runtime] public Vector3 _originScale = Vector3.One;
    public Routine? _currentCoroutine;

    public int ObjectId
    {
        get => _objectId;
        set => _objectId = value;
    }

    protected override void OnCreated() => _originScale = Transform.LocalScale;

    protected override void OnDisabled()
    {
        StopRoutine(_currentCoroutine);
        _currentCoroutine = null;
    }

    public void OnTouched()
    {
        onTouchedDown?.Invoke(_objectId);
        if (onTouch == null) return;
        StopRoutine(_currentCoroutine);
        _currentCoroutine = StartRoutine(ObjectTouched(PulseSeconds, _originScale.X * PulseGrowth));
    }

    public IEnumerator ObjectTouched(float fTime, float scale)
    {
        Log.Info("0SelectableObject ObjectTouched:" + _objectId);
        Vector3 peak = new(scale);
        float half = fTime * 0.5f;
        for (float elapsed = Clock.Delta; elapsed <= fTime; elapsed += Clock.Delta)
        {
            Transform.LocalScale = elapsed <= half
                ? Vector3.Lerp(_originScale, peak, elapsed / half)
                : Vector3.Lerp(peak, _originScale, (elapsed - half) / half);
            yield return null;
        }
        Transform.LocalScale = _originScale;
        Log.Info("SelectableObject ObjectTouched:" + _objectId);
        onTouch?.Invoke(_objectId);
    }
}
