namespace TraxenEnter;

/// <summary>Leads the level's camera from field to field, and shakes it.</summary>
public class CameraCtrl : Singleton<CameraCtrl>
{
    const float MOVE_TIME = 2, SHAKE_TIME = 1;

    public Vector3 cameraMovePos;
    public Transform? cameraTF;
    public Tween? tweener;

    /// <summary>The next field has been reached by the soldiers, and its points aren't laid out yet.</summary>
    public bool IsOnWay { get; private set; }

    public void Init()
    {
        InitMsg();
        if (LevelMgr.Instance is not { camera: { Alive: true } camera, CurLevelInfo: { } level }) return;
        cameraTF = camera.Transform;
        cameraMovePos = level.PlaceOf("CameraMovePos");
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.CameraMove, OnCameraMove), (SendType.ToNextPhase, OnToNextPhase), (SendType.SmashFloor, OnSmashFloor),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear() => ClearMsg();

    public void Refresh()
    {
        tweener?.Kill();
        IsOnWay = false;
        if (LevelMgr.Instance is not { camera: { Alive: true } camera, CurLevelInfo: { } level }) return;
        camera.Transform.Position = level.PlaceOf("CameraPos1");
        Log.Info($"{camera.Transform.Position}");
    }

    /// <summary>The next field's points are laid out when the camera is there and the last field's line is gone.</summary>
    public void OnToNextPhase(object[] _objs)
    {
        if (cameraTF is not { Alive: true } node || LevelMgr.Instance.CurLevelInfo is not { } level) return;
        tweener?.Kill();
        IsOnWay = true;
        tweener = MoveTo(node, level.PlaceOf("CameraPos" + SoldierMgr.Instance.curPhase))
            .OnStep(() => Send.SendMsg(SendType.ClearPoint))
            .OnDone(() =>
            {
                Send.SendMsg(SendType.MoveOver);
                LevelTime.Run(LayOut());
            });
    }

    IEnumerator LayOut()
    {
        yield return Wait.While(static () => StrokePaint.Instance.IsLineLeft);
        IsOnWay = false;
        if (DrawRangeContrl.Instance.IsFinal) yield break; // those who came along have won that field, too
        Send.SendMsg(SendType.ClearPoint);
        Send.SendMsg(SendType.CreatePoint);
    }

    public void OnCameraMove(object[] _objs)
    {
        if (cameraTF is { Alive: true } node) MoveTo(node, cameraMovePos);
    }

    static Tween MoveTo(Transform node, Vector3 place) => LevelTime.Keep(Tween.Move(node, place, MOVE_TIME).Eased(Ease.OutSine));

    public void OnSmashFloor(object[] _objs)
    {
        if (cameraTF is not { Alive: true } node || EnemyMgr.Instance.BossItem is not { } boss) return;
        LevelTime.Keep(Tween.Shake(node, new(0, boss.HP * 0.5f / BossItemView.MAX_HP, 0), SHAKE_TIME));
    }
}
