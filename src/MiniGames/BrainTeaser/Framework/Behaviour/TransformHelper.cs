/*
 * Takes the local scale, position and rotation once, on creation; the getters and the reset all go
 * by that copy.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Remembers how its object stood at first.</summary>
public class TransformHelper : Component
{
    Vector3 _initScale, _initPosition;
    Quaternion _initQuaternion;

    /// <summary>
    /// These are relative to the parent, so after a change of parent a reset places the object by
    /// the new one.
    /// </summary>
    protected override void OnCreated() =>
        (_initScale, _initPosition, _initQuaternion) = (Transform.LocalScale, Transform.LocalPosition, Transform.LocalRotation);

    public Vector3 GetInitScale() => _initScale;
    public Vector3 GetInitPos() => _initPosition;
    public Quaternion GetInitQua() => _initQuaternion;

    /// <summary>At once, whatever the time.</summary>
    public void ResetTransform(float time = 0) =>
        (Transform.LocalPosition, Transform.LocalScale, Transform.LocalRotation) = (_initPosition, _initScale, _initQuaternion);
}
