using System.Numerics;

namespace Ostra.UI;

/// <summary>Tells scripts how the device turned in each frame.</summary>
public class GyroscopeInput : Component
{
    public delegate void GetGyroscopeInput(float x, float y, float z);

    [Runtime] public bool m_IsEnable;
    [Runtime] public GetGyroscopeInput? onGetGyroscopeInput;

    protected override void OnEnabled() => m_IsEnable = true;
    protected override void OnDisabled() => m_IsEnable = false;

    protected override void OnUpdate()
    {
        if (!m_IsEnable || onGetGyroscopeInput == null) return;
        Vector3 turn = Input.RotationRate * Clock.Delta;
        onGetGyroscopeInput(turn.X, turn.Y, turn.Z);
    }

    /// <summary>The device's attitude as a turn in the scene.</summary>
    public Quaternion GyroToTavune(Quaternion q) => new(q.X, q.Y, -q.Z, -q.W);
}
