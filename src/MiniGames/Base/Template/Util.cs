/*
 * Wraps small changes to scene objects, texts, colours and pointer listeners in static calls that
 * keep no state. The text setters and the Component form of AddMissingComponent pass over a
 * missing or dead target; the setters of place and colour don't check, so their target must exist.
 */
namespace Ulvane;

/// <summary>Short ways to change scene objects and widgets.</summary>
public abstract class Util<T> where T : Util<T>
{
    public static TPart AddMissingComponent<TPart>(SceneObject target) where TPart : Component => target.GetOrAdd<TPart>();
    public static TPart? AddMissingComponent<TPart>(Component? target) where TPart : Component =>
        target is { Alive: true } part ? part.SceneObject.GetOrAdd<TPart>() : null;
    /// <summary>
    /// Gives null when the path leads to no living child.
    /// </summary>
    public static TPart? GetChildControl<TPart>(SceneObject target, string path) where TPart : Component =>
        target.Transform.Find(path) is { Alive: true } child ? child.SceneObject.Get<TPart>() : null;

    public static void SetText(Text? text, float number)
    {
        if (text is { Alive: true }) text.text = number.ToString();
    }

    public static void SetText(Text? text, DateTime date)
    {
        // Month and day get no leading zeros: the fifth of March ends in "-3-5".
        if (text is { Alive: true }) text.text = $"{date.Year}-{date.Month}-{date.Day}";
    }

    /// <summary>
    /// The position is read, changed on one axis and written back whole, so the other two axes stay
    /// as they are.
    /// </summary>
    public static void SetPosX(Transform target, float x) => target.LocalPosition = target.LocalPosition with { X = x };
    public static void SetPosY(Transform target, float y) => target.LocalPosition = target.LocalPosition with { Y = y };
    public static void SetRotZ(SceneObject target, float angle) =>
        target.Transform.LocalAngles = target.Transform.LocalAngles with { Z = angle };
    public static void SetScale(Transform target, float scale) => target.LocalScale = new(scale);

    public static void SetAlpha(Graphic target, float alpha) => target.Color = target.Color with { A = alpha };
    /// <summary>
    /// The alpha of the given colour is dropped and the target's own kept, so recolouring doesn't
    /// undo SetAlpha.
    /// </summary>
    public static void SetRGB(Graphic target, Color color) => target.Color = color with { A = target.Color.A };
    public static void SetRGB(Outline target, Color color) => target.Color = color with { A = target.Color.A };

    public static void AddListener(PointerEvents target, PointerKind kind, Action<PointerEvent> listener) => target.Add(kind, listener);
    public static void RemoveListener(PointerEvents target, PointerKind kind, Action<PointerEvent> listener) =>
        target.Remove(kind, listener);
}
