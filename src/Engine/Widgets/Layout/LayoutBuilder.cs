namespace Engine;

/// <summary>
/// Base of what places or sizes elements. In every frame each one looks whether its own size, its children or their sizes changed;
/// then the whole stack of groups that it belongs to is laid out anew.
/// </summary>
public abstract class LayoutController : Element
{
    internal bool marked;
    int seen;

    protected internal override void OnEnabled()
    {
        marked = true;
        World.Current.Canvases.Layouts.Add(this);
        LayoutBuilder.MarkForRebuild(Layout);
    }

    protected internal override void OnDisabled()
    {
        World.Current.Canvases.Layouts.Remove(this);
        LayoutBuilder.MarkForRebuild(Layout);
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        marked = true;
    }

    /// <summary>Sets sizes and places along an axis.</summary>
    internal abstract void Arrange(int axis);

    private protected virtual int State()
    {
        _ = Layout.LocalRect;
        return Layout.SizeVersion;
    }

    internal bool IsOutdated => marked || State() != seen;

    internal void Settle()
    {
        marked = false;
        seen = State();
    }
}

/// <summary>Lays out groups: at the end of each frame those that changed, or any at once on demand.</summary>
public static class LayoutBuilder
{
    const int MostPasses = 8; // layouts that go on changing each other are left for the next frame

    /// <summary>Groups around an element place it anew in this frame.</summary>
    public static void MarkForRebuild(LayoutRect? rect)
    {
        if (rect == null) return;
        foreach (Component c in rect.SceneObject.Components)
            if (c is LayoutController own) own.marked = true;
        if (rect.parent is { Alive: true } parent)
            foreach (Component c in parent.SceneObject.Components)
                if (c is LayoutGroup group) group.marked = true;
    }

    /// <summary>Lays out an element and the groups below it now, so that sizes can be read after the call.</summary>
    public static void RebuildNow(LayoutRect? rect)
    {
        if (rect == null || rect.dead) return;
        for (int axis = 0; axis < 2; axis++)
        {
            Measure(rect, axis);
            Arrange(rect, axis);
        }
        Settle(rect);
    }

    internal static void Update(List<LayoutController> all)
    {
        for (int pass = 0; pass < MostPasses; pass++)
        {
            bool changed = false;
            for (int i = 0; i < all.Count; i++)
            {
                if (!all[i].IsOutdated) continue;
                changed = true;
                LayoutController outdated = all[i];
                try { RebuildNow(RootOf(outdated.Layout)); }
                catch (Exception e) { Log.Exception(e, outdated); } // of somebody's wishes
                if (i < all.Count && all[i].IsOutdated) all[i].Settle();
            }
            if (!changed) return;
        }
    }

    /// <summary>The outermost of the groups that sit in each other.</summary>
    static LayoutRect RootOf(LayoutRect rect)
    {
        while (rect.parent is LayoutRect outer && outer.SceneObject.Get<LayoutGroup>() is { ActiveAndEnabled: true }) rect = outer;
        return rect;
    }

    static void Measure(LayoutRect rect, int axis)
    {
        if (IsGroup(rect))
        {
            for (int i = 0; i < rect.ChildCount; i++) // hooks of what is measured may change the tree
                if (rect.Child(i) is LayoutRect { SceneObject.activeSelf: true } child) Measure(child, axis);
            foreach (Component c in rect.SceneObject.Components)
                if (c is LayoutGroup { Enabled: true } group) group.Measure(axis);
        }
        // The groups around it have to see the size that it takes by itself.
        foreach (Component c in rect.SceneObject.Components)
            if (c is FitToContent { Enabled: true } fit) fit.Arrange(axis);
    }

    static void Arrange(LayoutRect rect, int axis)
    {
        if (!IsGroup(rect)) return;
        foreach (Component c in rect.SceneObject.Components)
            if (c is LayoutGroup { Enabled: true } group) group.Arrange(axis);
        for (int i = 0; i < rect.ChildCount; i++)
            if (rect.Child(i) is LayoutRect { SceneObject.activeSelf: true } child) Arrange(child, axis);
    }

    static void Settle(LayoutRect rect)
    {
        foreach (Component c in rect.SceneObject.Components)
            if (c is LayoutController controller) controller.Settle();
        if (!IsGroup(rect)) return;
        for (int i = 0; i < rect.ChildCount; i++)
            if (rect.Child(i) is LayoutRect { SceneObject.activeSelf: true } child) Settle(child);
    }

    static bool IsGroup(LayoutRect rect) => rect.SceneObject.Get<LayoutGroup>() is { Enabled: true };
}

/// <summary>Gives an element the size that its own components want: a text's, a group's.</summary>
public sealed class FitToContent : LayoutController
{
    [Authored] public bool Width { get; set => Change(ref field, value); }
    [Authored] public bool Height { get; set => Change(ref field, value); }

    internal override void Arrange(int axis)
    {
        if (axis == 0 ? Width : Height) Layout.SetSize(axis, LayoutSize.Of(Layout, axis).Preferred);
    }
}
