/*
 * Moves a rig, this component's Transform, which carries the camera as its child "Main Camera".
 * While it follows, SetCameraPos messages put the rig at the rider's point and set the child's
 * wanted local place, and OnLateUpdate eases the child towards it. SetRotCamera switches to
 * circling, which lasts until a Reset. Init has to find the camera before its call of Reset can
 * place it.
 */
namespace VelkorEnter;

public enum CameraMoveType { Follow, Rot }

/// <summary>Follows the rider, from further away the longer his legs are; after a win it goes round him.</summary>
public class CameraCtrl : SingletonComponent<CameraCtrl>
{
    const float HEAD = 2, // above the seat
        EDGE = 0.85f; // how far up in the picture the head may be, 1 for its upper edge

    [Runtime] public Camera? mainCamera;
    [Runtime] public Dictionary<GameType, PointData> defaultPosDic = [];
    [Runtime] public GameType curType;
    [Runtime] public PointData targetPoint = new();
    [Runtime] public Vector3 velocity;
    public float smoothTime = 0.1f;
    [Runtime] public Vector3 cameraTargetPos;
    [Runtime] public CameraMoveType moveType;
    [Runtime] public float rotAngle;
    public float rotSpeed = 30;
    [Runtime] public Vector3 lastPos, centerPos;

    protected override void OnCreated()
    {
        base.OnCreated();
        Init();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.TotalReset, Reset), (SendType.SelectGame, Reset), (SendType.SetCameraPos, SetCameraPos),
        (SendType.SetRotCamera, SetRotCamera),
    ];

    public void Init()
    {
        mainCamera = Util.GetChildControl<Camera>(SceneObject, "Main Camera");
        defaultPosDic[GameType.Quenlar] = new(new(6.7f, 13.15f, -11.18f), new(9.744f, -7.678f, 0));
        Reset();
        Send.RegisterMsg(Heard);
    }

    protected override void OnDestroyed() => Send.UnregisterMsg(Heard);

    PointData Default => defaultPosDic.GetValueOrDefault(curType) ?? new();

    void Reset(object[] _objs) => Reset();

    public void Reset()
    {
        (moveType, rotAngle, curType, velocity) = (CameraMoveType.Follow, 0, BattleCtrl.Instance.curGameType, default);
        targetPoint = new();
        // Default looks up curType, so the type has to be set before this reads it.
        cameraTargetPos = Default.pos;
        if (mainCamera is not { Alive: true } camera) return;
        (camera.Transform.LocalPosition, camera.Transform.LocalAngles) = (Default.pos, Default.euler);
    }

    void SetCameraPos(object[] _objs)
    {
        targetPoint = (PointData)_objs[0];
        // The lift raises only the child's aim, which is eased, while the rig goes to its point at
        // once.
        cameraTargetPos = Default.pos + new Vector3(0, (float)_objs[1], 0);
        if (moveType == CameraMoveType.Follow) Stand(); // in the rider's own step, or the picture trembles
    }

    void SetRotCamera(object[] _objs) => (moveType, centerPos) = (CameraMoveType.Rot, (Vector3)_objs[0]);

    void Stand() => (Transform.Position, Transform.WorldAngles, lastPos) = (targetPoint.pos, targetPoint.euler, targetPoint.pos);

    protected override void OnLateUpdate()
    {
        if (moveType == CameraMoveType.Rot)
        {
            rotAngle += rotSpeed * Clock.Delta;
            // Reckoned from lastPos and the whole angle, not from the place of the last frame.
            // Stand no longer runs while circling, so lastPos keeps the last place of the ride.
            Transform.Position = ToolMgr.Instance.GetRotPos(lastPos, centerPos, rotAngle, true);
            Transform.Rotation = Angles.Looking(centerPos - Transform.Position, Transform.Up);
            return;
        }
        Stand();
        if (mainCamera is not { Alive: true } camera) return;
        Transform eye = camera.Transform;
        eye.LocalPosition = Damping.Follow(eye.LocalPosition, cameraTargetPos - Step(camera), ref velocity, smoothTime, Clock.Delta);
    }

    /// <summary>How far back the camera has to go to see the rider's head.</summary>
    Vector3 Step(Camera camera)
    {
        if (PlayerCtrl.Instance.Current is not { human.Alive: true } rider) return default;
        Transform eye = camera.Transform;
        // Measured from the wanted place, not from where the easing has brought the eye so far, or
        // the result would change with the camera's own movement.
        Vector3 head = Vector3.Transform(rider.human.Position + new Vector3(0, HEAD, 0) - Transform.TransformPoint(cameraTargetPos),
            Quaternion.Inverse(eye.Rotation));
        // In the eye's axes Z is depth, and after going back the head must meet Y / (Z + away) =
        // EDGE * tan(half the view). With a view of 90 degrees, Y 17 and Z 15 this is 17 / 0.85 -
        // 15 = 5. A negative result means the head is in the picture already and counts as 0.
        float away = head.Y / (EDGE * MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians)) - head.Z;
        return Vector3.Transform(new(0, 0, MathF.Max(away, 0)), eye.LocalRotation);
    }
}
