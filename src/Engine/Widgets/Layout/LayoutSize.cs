namespace Engine;

/// <summary>What an element wants along one axis, in units; below 0 where it doesn't care.</summary>
/// <param name="Flexible">Its share of what is left over, against those of its neighbours.</param>
public readonly record struct LayoutLengths(float Min = -1, float Preferred = -1, float Flexible = -1);

/// <summary>A component that knows how large its element should be. The largest wish counts.</summary>
public interface ILayoutSize
{
    /// <param name="axis">0 for the width, 1 for the height, which is asked after widths are set.</param>
    LayoutLengths GetLengths(int axis);
}

/// <summary>States how large an element should be, whatever its other components say.</summary>
public sealed class LayoutSize : Element
{
    /// <summary>Below 0: not stated.</summary>
    [Authored] public Vector2 Min { get; set => Change(ref field, value); } = new(-1);
    [Authored] public Vector2 Preferred { get; set => Change(ref field, value); } = new(-1);
    [Authored] public Vector2 Flexible { get; set => Change(ref field, value); } = new(-1);

    /// <summary>Groups leave the element where it is.</summary>
    [Authored] public bool Ignore { get; set => Change(ref field, value); }

    void Change<T>(ref T field, T value)
    {
        field = value;
        if (SceneObject != null) LayoutBuilder.MarkForRebuild(Layout);
    }

    protected internal override void OnEnabled() => LayoutBuilder.MarkForRebuild(Layout);
    protected internal override void OnDisabled() => LayoutBuilder.MarkForRebuild(Layout);

    /// <summary>What all components of an element say together; nothing below 0.</summary>
    internal static LayoutLengths Of(LayoutRect rect, int axis)
    {
        LayoutLengths all = new(0, 0, 0);
        LayoutSize? stated = null;
        foreach (Component c in rect.SceneObject.Components)
        {
            if (!c.Enabled) continue;
            if (c is LayoutSize s) stated = s;
            else if (c is ILayoutSize wish && wish.GetLengths(axis) is var w)
                all = new(MathF.Max(all.Min, w.Min), MathF.Max(all.Preferred, w.Preferred), MathF.Max(all.Flexible, w.Flexible));
        }
        if (stated != null) all = new(Or(stated.Min, all.Min), Or(stated.Preferred, all.Preferred), Or(stated.Flexible, all.Flexible));
        return all with { Preferred = MathF.Max(all.Min, all.Preferred) };

        float Or(Vector2 said, float otherwise) => said[axis] >= 0 ? said[axis] : otherwise;
    }

    /// <summary>The preferred size of an element by all its components.</summary>
    public static Vector2 GetPreferred(LayoutRect rect) => new(Of(rect, 0).Preferred, Of(rect, 1).Preferred);
}
