/*
 * Holds a rider's place on the road as a piece, curRoadID, and a distance on it, curDis. Init
 * finds the parts of the model, SetRoad chooses the road, Reset sets the starting distance and
 * Spawn shows the result. Move then advances the rider in each physics step, sends the camera's
 * point and the progress, and calls Complete at the end. Subclasses supply m_Update, which has to
 * call Move.
 */
namespace VelkorEnter;

/// <summary>
/// A won run goes from Idle to Move, then Complete for the way behind the road, perhaps RewardTime,
/// and Idle again.
/// </summary>
public enum PlayerState { Idle, Move, Dead, Complete, RewardTime }

/// <summary>Rides along the pieces of a road, and the camera with it.</summary>
public class PlayerProxy : Component
{
    [Runtime] public Transform ctrlParent = null!, human = null!, itemParent = null!;
    [Runtime] public RoadProxy roadProxy = null!;
    [Runtime] public PlayerState playerState;
    public float startDis = 15, maxDis = 1, curDis, curTotalDis, totalDis, speed = 20;
    [Runtime] public int curRoadID;
    [Runtime] public Spline curSpline = null!;

    public virtual void Init()
    {
        ctrlParent = Transform.Find("Ctrl")!;
        human = Transform.Find("Ctrl/model/human")!;
        itemParent = Transform.Find("Ctrl/model/item")!;
    }

    public virtual void Spawn()
    {
        SetPlayerPos();
        SetCameraPos();
    }

    public virtual void Reset()
    {
        (curRoadID, curDis, curTotalDis) = (0, startDis, 0);
        ctrlParent.LocalPosition = default;
        SwitchState(PlayerState.Idle);
    }

    public virtual void SetRoad(RoadProxy road)
    {
        roadProxy = road;
        curRoadID = 0;
        ChangeSpline();
        totalDis = RoadCtrl.Instance.GetTotalLength(road.roadList);
    }

    public virtual void ChangeSpline()
    {
        curDis = 0;
        curSpline = roadProxy.roadList[curRoadID];
        maxDis = curSpline.Length;
    }

    public void SetPlayerPos()
    {
        // The place on a piece is a share of its length: 15 along a piece of 60 gives 0.25. A
        // piece without length gives its beginning, which avoids dividing by 0.
        PointData point = RoadCtrl.Instance.GetSplinePoint(curSpline, maxDis > 0 ? curDis / maxDis : 0);
        (Transform.Position, Transform.WorldAngles) = (point.pos, point.euler);
    }

    /// <param name="dir">How far the finger went to the right, 1 for the whole screen.</param>
    public virtual void Ctrl(float dir) { }

    public virtual void SwitchState(PlayerState state)
    {
        if (playerState != state) playerState = state;
    }

    public virtual void m_Update() { }
    public virtual void ChangeSkin() { }

    /// <summary>A step along the road. What is left of it at the end of a piece counts on the next one.</summary>
    public virtual void Move()
    {
        curDis += Clock.FixedStep * speed;
        float rest = 0;
        // A loop, since one step can pass several short pieces. With steps of 0.4, a distance of
        // 9.9 on a piece of 10 becomes 10.3, and the next piece starts at 0.3.
        while (curDis >= maxDis && playerState == PlayerState.Move)
        {
            rest = curDis - maxDis;
            curRoadID++;
            curTotalDis += maxDis;
            if (curRoadID < roadProxy.roadList.Count)
            {
                ChangeSpline();
                curDis = rest;
                continue;
            }
            // The rider is put exactly on the road's end before Complete, so that an override can
            // take that place as its origin. Only then is the rest added.
            curDis = maxDis;
            SetPlayerPos();
            Complete();
            Transform.Position += Transform.Forward * rest;
        }
        // From now on curDis counts from the road's end, so the rest is put back after Complete
        // has set it to 0.
        if (playerState == PlayerState.Complete) curDis = rest;
        else SetPlayerPos();
        SetCameraPos();
        Send.SendMsg(SendType.LevelProgress, playerState == PlayerState.Complete ? 1f : (curTotalDis + curDis) / totalDis);
    }

    /// <summary>The road is at its end.</summary>
    public virtual void Complete()
    {
        curDis = 0;
        SwitchState(PlayerState.Complete);
    }

    public virtual void SetCameraPos()
    {
        Vector3 forward = Transform.Forward;
        Send.SendMsg(SendType.SetCameraPos, new PointData(Transform.Position - forward * 15, Transform.LocalAngles) { dir = forward },
            ctrlParent.LocalPosition.Y);
    }
}
