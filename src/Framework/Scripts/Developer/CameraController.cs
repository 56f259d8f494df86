using System.Numerics;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>A camera that follows somebody; the mouse, held in the window meanwhile, turns it around them.</summary>
[Replaceable(false)]
public class CameraController : Component
{
    public Transform? ZOVRoot;
    public float distance = 10;
    /// <summary>The part of the way to its place that the camera goes in each physics step, 0 to 1.</summary>
    public float smoothness = 0.15f;
    /// <summary>Whether the mouse turns the camera; else it keeps the side on which it began.</summary>
    public bool rotateCamera = true;
    public float rotateSpeed = 5;
    public float minAngle = -45;
    public float maxAngle = -10;
    /// <summary>The main camera where content names none.</summary>
    public Camera? cam;

    float currentX, currentY;
    Vector3 offset;

    protected override void OnStart()
    {
        Input.MouseLocked = true;
        if (!cam) cam = Camera.Main;
        offset = cam!.Transform.Position;
    }

    protected override void OnUpdate()
    {
        currentX += Input.Axis("Mouse X") * rotateSpeed;
        currentY = Math.Clamp(currentY + Input.Axis("Mouse Y") * rotateSpeed, minAngle, maxAngle);
    }

    protected override void OnFixedUpdate()
    {
        Transform eye = cam!.Transform;
        Vector3 target = ZOVRoot!.Position;
        float step = Math.Clamp(smoothness, 0, 1);
        if (rotateCamera)
        {
            Vector3 back = Vector3.Transform(new Vector3(0, 0, -distance), Angles.ToRotation(-currentY, currentX, 0));
            eye.Position = Vector3.Lerp(eye.Position, target + back, step);
            eye.LookAt(target);
        }
        else
        {
            Quaternion look = Angles.Looking(target - eye.Position, Vector3.UnitY);
            eye.Position = Vector3.Lerp(eye.Position, target + offset, step);
            eye.Rotation = Quaternion.Slerp(eye.Rotation, look, step);
        }
    }

    protected override void OnDestroyed() => Input.MouseLocked = false;
}
