using System.Numerics;
using Ostra.Script;

namespace Ostra.UI;

/// <summary>Things on a ring that turns the short way round until the chosen one is in front.</summary>
public class CircleGroup : Component
{
    const int TurnSound = 300042;

    /// <summary>The places, which turn with the group.</summary>
    public List<Transform> posGroup = [];
    /// <summary>What stands in the places, and stays upright.</summary>
    public List<SceneObject> objectList = [];
    public int curIndex;
    [Runtime] public int objectCount;
    /// <summary>Whole degrees from one to the next.</summary>
    [Runtime] public float rotaAngle;
    /// <summary>Where the last turn began or ended.</summary>
    [Runtime] public float globleAngle;
    [Runtime] public float nextAngle;
    [Runtime] public float tempAngle;
    public float smoothTime = 0.2f;
    [Runtime] public float currentVelocity;

    bool Turning => nextAngle > MathF.Max(globleAngle, tempAngle) || nextAngle < MathF.Min(globleAngle, tempAngle);

    protected override void OnStart()
    {
        objectCount = objectList.Count;
        rotaAngle = objectCount > 0 ? 360 / objectCount : 0;
        PlaceAll();
    }

    protected override void OnUpdate()
    {
        if (Turning) tempAngle = Smoothing.Step(tempAngle, nextAngle, ref currentVelocity, smoothTime, Clock.Delta);
        else OnSiteImmejiately();
        SetAngleMovement(tempAngle);
    }

    public void SetIndex(int index)
    {
        if (Turning) OnSiteImmejiately();
        float place = rotaAngle * index;
        if (MathF.Abs(place) > 180) place -= 360;
        curIndex = index;
        nextAngle -= Fold(Fold(globleAngle) + place);
        MusicController.PlayFxAudio(TurnSound, false, false);

        static float Fold(float angle) // to the short way round
        {
            angle %= 360;
            return MathF.Abs(angle) > 180 ? angle - MathF.CopySign(360, angle) : angle;
        }
    }

    public void GodAhead() => SetIndex(curIndex + 1 >= objectCount ? 0 : curIndex + 1);
    public void GoBack() => SetIndex(curIndex <= 0 ? objectCount - 1 : curIndex - 1);
    public int GetCurIndex() => curIndex;

    /// <summary>Ends a turn at once.</summary>
    public void OnSiteImmejiately() => globleAngle = tempAngle = nextAngle;

    public void SetAngleMovement(float angle)
    {
        PlaceAll();
        Transform.WorldAngles = new(0, 0, angle);
    }

    void PlaceAll()
    {
        for (int i = 0; i < objectCount; i++)
            if (objectList[i]) objectList[i].Transform.Position = posGroup[i].Position;
    }
}
