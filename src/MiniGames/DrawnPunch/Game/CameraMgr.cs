namespace DovrikEnter;

/// <summary>Shows the whole level first, and follows the hero once the battle has begun.</summary>
public class CameraMgr : Singleton<CameraMgr>
{
    const float Slack = 2.5f; // he may go so far before the camera moves

    public Camera? camera;
    public Transform? cameraTR;
    public Vector3 defalutPos, lastPos;
    public float time = 0.2f, curTime, MoveStartTime = 0.85f;
    public bool isMove;
    /// <summary>From the hero to the camera, whose height stays; where it stands before a battle in level 16, and in the others.</summary>
    public Vector3 PosDefault = new(0, 22.37f, -24.48f), Pos16 = new(0, 46.84f, -53.83f), Pos17 = new(0, 35.73f, -43.3f);

    public void Init()
    {
        if (DovrikEnter.Instance.gameObj is { Alive: true } root && root.Transform.Find("Main Camera") is { Alive: true } found)
            (cameraTR, camera) = (found, found.Get<Camera>());
        else Log.Error("The game's root has no child 'Main Camera'");
        defalutPos = PosDefault;
        (isMove, curTime) = (false, 0);
        Place();
        Send.RegisterMsg(SendType.RestartGame, OnRestartGame);
    }

    public void Clear()
    {
        isMove = false;
        Send.UnregisterMsg(SendType.RestartGame, OnRestartGame);
    }

    void Place()
    {
        lastPos = LevelMgr.Instance.m_level == 16 ? Pos16 : Pos17;
        if (cameraTR is { Alive: true } place) place.Position = lastPos;
    }

    void OnRestartGame(object[] _objs)
    {
        isMove = false;
        Place();
    }

    public void OnUpdate()
    {
        if (isMove)
        {
            if (cameraTR is { Alive: true } place)
                place.Position = Vector3.Lerp(place.Position, GetSyncPos(), ToolMgr.Instance.DampenFactor(1 / time, Clock.Delta));
            return;
        }
        curTime += Clock.Delta;
        if (curTime >= MoveStartTime) (curTime, isMove) = (0, true);
    }

    /// <summary>Where the camera belongs: beside the hero, unless he moved only a little.</summary>
    public Vector3 GetSyncPos()
    {
        if (PlayerMgr.Instance.ItemView?.BodyTR is not { Alive: true } hero) return lastPos;
        Vector3 place = new(hero.Position.X + defalutPos.X, defalutPos.Y, hero.Position.Z + defalutPos.Z);
        if (Vector3.Distance(lastPos, place) > Slack) lastPos = place;
        return lastPos;
    }
}
