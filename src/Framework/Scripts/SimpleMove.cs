using System.Collections;
using System.Numerics;

namespace Ostra.Script;

/// <summary>Moves its object to a point in real time, on the way at the heights that a curve gives.</summary>
public class SimpleMove : Component
{
    /// <summary>Above the start, by seconds since then. Its last value is where the object arrives.</summary>
    public Curve heightCurve = new();
    [Runtime] public Routine? moving;

    /// <summary>Takes the place of a move under way, whose callback never comes.</summary>
    public void MoveTo(Vector3 pos, float fTime, Action? callBack)
    {
        StopRoutine(moving);
        moving = StartRoutine(Move(pos, fTime, callBack));
    }

    public IEnumerator Move(Vector3 pos, float fTime, Action? callBack)
    {
        float begin = Clock.RealTime;
        Vector3 start = Transform.Position;
        while (true)
        {
            float elapsed = Clock.RealTime - begin;
            Vector3 place = Vector3.Lerp(start, pos, Math.Clamp(elapsed / fTime, 0, 1));
            pos.Y = start.Y + heightCurve.Evaluate(elapsed); // heads for that height from the next frame on
            Transform.Position = place;
            if (elapsed >= fTime) break;
            yield return null;
        }
        callBack?.Invoke();
    }
}
