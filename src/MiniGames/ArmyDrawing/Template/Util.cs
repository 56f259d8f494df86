/*
 * Small helpers without state of their own. The setters for places, angles and colours read the
 * whole value, change one part and write it back, so the other parts stay. Some helpers let a
 * missing target pass, while those that take a SceneObject, Transform, Graphic or Outline need a
 * real one.
 */
namespace Kestrin;

/// <summary>Short ways to change scene objects and widgets.</summary>
public static class Util
{
    public static T AddMissingComponent<T>(SceneObject target) where T : Component => target.GetOrAdd<T>();
    /// <summary>
    /// Unlike the overload above, this accepts a null or destroyed target and answers null.
    /// </summary>
    public static T? AddMissingComponent<T>(Component? target) where T : Component =>
        target is not { Alive: true } ? null : target.SceneObject.GetOrAdd<T>();
    /// <summary>
    /// The path starts at the target's own transform; null if no living child is there.
    /// </summary>
    public static T? GetChildControl<T>(SceneObject target, string path) where T : Component =>
        target.Transform.Find(path) is { Alive: true } child ? child.SceneObject.Get<T>() : null;

    public static void SetText(Text? text, float number)
    {
        // Written in the current culture, so the decimal sign may differ between machines.
        if (text is { Alive: true }) text.text = number.ToString();
    }

    public static void SetText(Text? text, DateTime date)
    {
        // Month and day get no leading zero: 5 March 2024 becomes 2024-3-5.
        if (text is { Alive: true }) text.text = $"{date.Year}-{date.Month}-{date.Day}";
    }

    public static void SetPosX(SceneObject target, float x) =>
        target.Transform.LocalPosition = target.Transform.LocalPosition with { X = x };
    public static void SetPosY(SceneObject target, float y) =>
        target.Transform.LocalPosition = target.Transform.LocalPosition with { Y = y };
    public static void SetRotZ(SceneObject target, float angle) =>
        target.Transform.LocalAngles = target.Transform.LocalAngles with { Z = angle };
    /// <summary>
    /// The same factor goes to all axes.
    /// </summary>
    public static void SetScale(Transform target, float scale) => target.LocalScale = new(scale);

    public static void SetAlpha(Graphic target, float alpha) => target.Color = target.Color with { A = alpha };
    /// <summary>
    /// The alpha of the given colour is ignored, so a faded widget stays as faded as it was.
    /// </summary>
    public static void SetRGB(Graphic target, Color color) => target.Color = color with { A = target.Color.A };
    public static void SetRGB(Outline target, Color color) => target.Color = color with { A = target.Color.A };
}
