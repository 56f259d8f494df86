using System.Numerics;
using Ostra.Base;

namespace Ostra.Script;

/// <summary>
/// What scripts call like methods of engine objects and widgets: clicks that can't come too fast, and short ways that mind missing objects.
/// </summary>
public static class DrumalEngineObjectExtention
{
    /// <summary>Before this, in seconds of real time, an action has never been called.</summary>
    const float Never = -4;

    /// <summary>What a button really calls for an action.</summary>
    sealed class Interval(Action action, float seconds)
    {
        float last = Never;

        public void Invoke()
        {
            float now = Clock.RealTime;
            if (now - last < seconds) return;
            last = now;
            action();
        }
    }

    static readonly Dictionary<Action, Interval> map = [];
    static Material? grayMaterial;

    /// <summary>Overwritten by each <see cref="GetWorldCornersEx"/> that asks for no array of its own.</summary>
    public static readonly Vector3[] cache4Vector3Array = new Vector3[4];

    public static bool IsNull(this EngineObject? o) => o == null;

    // ---- listeners ----

    /// <summary>Calls the action at most once in so many seconds of real time. It can be bound to one button only.</summary>
    public static void AddIntervalListener(this SceneEvent self, Action action, float interval)
    {
        Interval listener = new(action, interval);
        if (!map.TryAdd(action, listener))
            throw new ArgumentException("this listener is bound to a button already; RemoveIntervalListener frees it");
        self.Add(listener.Invoke);
    }

    public static void RemoveIntervalListener(this SceneEvent self, Action action)
    {
        if (map.Remove(action, out Interval? listener)) self.Remove(listener.Invoke);
        else GameObjectPool.PrintError("Remove listener that hasn't added");
    }

    /// <summary>Those added by code; what content binds stays.</summary>
    public static void RemoveAllListeners(this object? self) => (self as IListeners)?.Clear();

    public static void RemoveListenersEx(this SceneEvent? go, Action? action)
    {
        if (go != null && action != null) go.Remove(action);
        else GameObjectPool.PrintError($"RemoveListenersEx ERROR  go{go},action:{action}");
    }

    // ---- objects ----

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    public static Vector3[] GetWorldCornersEx(this LayoutRect self, bool newbuff)
    {
        Vector3[] corners = newbuff ? new Vector3[4] : cache4Vector3Array;
        self.GetWorldCorners(corners);
        return corners;
    }

    /// <summary>Shows or hides the object of a component.</summary>
    public static void SetActive(this EngineObject? self, bool active)
    {
        if (self is Component { Alive: true } component) component.SceneObject.Active = active;
    }

    /// <summary>Any number is true, 0 as well.</summary>
    public static void SetActive(this EngineObject? self, int someVal) => SetActive(self, true);

    public static void SetActive(this EngineObject? self) => SetActive(self, false);

    public static void SetActiveEx(this SceneObject? go, bool b)
    {
        if (go) go.Active = b;
    }

    public static Transform? FindEx(this Transform? go, string path)
    {
        if (!go) return null;
        GameObjectPool.PrintLog($"Find:{go.Name}->{path}");
        return go.Find(path);
    }

    // ---- looks ----

    public static void SetGray(this Image self, bool val)
    {
        if (!grayMaterial)
        {
            if (Shader.Find("Unlit/Gray") is not { Alive: true } shader) return;
            grayMaterial = new Material(shader);
        }
        self.Material = val ? grayMaterial : null;
    }

    /// <summary>An outline is a shadow as well: if it comes first, it gets the shadow's colour.</summary>
    public static void SetOutlineShadowColor(this Text self, Color outlineColor, Color shadowColor)
    {
        if (self.Get<Outline>() is { Alive: true } outline) outline.Color = outlineColor;
        if (self.Get<Shadow>() is { Alive: true } shadow) shadow.Color = shadowColor;
    }
}
