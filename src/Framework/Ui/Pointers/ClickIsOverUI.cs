using System.Numerics;

namespace Ostra.UI;

/// <summary>Answers whether an interface lies under a pointer.</summary>
public class ClickIsOverUI
{
    public static readonly ClickIsOverUI Instance = new();

    /// <summary>What the last question found.</summary>
    public readonly List<RayHit> results = [];

    public bool IsPointerOverUIObject(int fingerID) => World.Current.Pointers.IsOver(fingerID);

    public bool IsPointerOverUIObject(Vector2 screenPosition)
    {
        World.Current.Pointers.CastAll(new() { Position = screenPosition }, results);
        return results.Count > 0;
    }

    /// <summary>Asks one canvas alone; it needs a ray caster.</summary>
    public bool IsPointerOverUIObject(Canvas canvas, Vector2 screenPosition)
    {
        results.Clear();
        canvas.Get<RayCaster>()!.Raycast(new() { Position = screenPosition }, results);
        return results.Count > 0;
    }

    /// <summary>About the touch that begins in this frame, or else the mouse.</summary>
    public bool IsOverUI() =>
        BeginningTouch(out Vector2 place) ? Told(IsPointerOverUIObject(place)) : World.Current.Pointers.IsOver();

    /// <summary>Like <see cref="IsOverUI"/>; for a touch only this canvas counts.</summary>
    public bool IsOverUICanvas(Canvas canvas) =>
        BeginningTouch(out Vector2 place) ? Told(IsPointerOverUIObject(canvas, place)) : World.Current.Pointers.IsOver();

    static bool BeginningTouch(out Vector2 place)
    {
        bool begins = Input.Touches is [{ Phase: TouchPhase.Began }, ..];
        place = begins ? Input.Touches[0].Position : default;
        return begins;
    }

    static bool Told(bool isOver)
    {
        Log.Info("TAVUNE_ANDROID" + isOver);
        return isOver;
    }
}
