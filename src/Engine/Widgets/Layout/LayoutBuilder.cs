namespace Engine;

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
    public static void RebuildNow(LayoutRect? rect) => Rebuild(rect, true);

    static void Rebuild(LayoutRect? rect, bool all)
    {
        if (rect == null || rect.dead) return;
        for (int axis = 0; axis < 2; axis++)
        {
            Measure(rect, axis, all);
            Arrange(rect, axis, all);
        }
        Settle(rect, all);
    }

    internal static void Update(List<LayoutController> all)
    {
        for (int pass = 0; pass < MostPasses; pass++)
        {
            bool changed = false;
            for (int i = 0; i < all.Count; i++)
            {
                if (!all[i].IsOutdated) continue;
                changed = all[i].marked = true;
                NoteAround(all[i].Layout);
            }
            if (!changed) return;
            for (int i = 0; i < all.Count; i++)
            {
                LayoutController outdated = all[i];
                if (!outdated.marked) continue;
                try { Rebuild(RootOf(outdated.Layout), false); }
                catch (Exception e) { Log.Exception(e, outdated); } // of somebody's wishes
                if (outdated.marked && !outdated.dead) outdated.Settle();
            }
        }
    }

    static void NoteAround(LayoutRect rect)
    {
        foreach (Component c in rect.SceneObject.Components)
            if (c is LayoutGroup own) own.holdsMarked = true;
        if (GroupAround(rect) is { Alive: true } outer) NoteAround(outer);
    }

    /// <summary>The outermost of the groups that sit in each other.</summary>
    static LayoutRect RootOf(LayoutRect rect) => GroupAround(rect) is { Alive: true } outer ? RootOf(outer) : rect;

    static LayoutRect? GroupAround(LayoutRect rect) =>
        rect.parent is LayoutRect outer && outer.SceneObject.Get<LayoutGroup>() is { ActiveAndEnabled: true } ? outer : null;

    static void Measure(LayoutRect rect, int axis, bool all)
    {
        if (IsGroup(rect))
        {
            if (!all && IsSettled(rect)) return;
            for (int i = 0; i < rect.ChildCount; i++) // hooks of what is measured may change the tree
                if (rect.Child(i) is LayoutRect { SceneObject.activeSelf: true } child) Measure(child, axis, all);
            foreach (Component c in rect.SceneObject.Components)
                if (c is LayoutGroup { Enabled: true } group) group.Measure(axis);
        }
        // The groups around it have to see the size that it takes by itself.
        foreach (Component c in rect.SceneObject.Components)
            if (c is FitToContent { Enabled: true } fit) fit.Arrange(axis);
    }

    static void Arrange(LayoutRect rect, int axis, bool all)
    {
        if (!IsGroup(rect) || !all && IsSettled(rect)) return;
        foreach (Component c in rect.SceneObject.Components)
            if (c is LayoutGroup { Enabled: true } group) group.Arrange(axis);
        for (int i = 0; i < rect.ChildCount; i++)
            if (rect.Child(i) is LayoutRect { SceneObject.activeSelf: true } child) Arrange(child, axis, all);
    }

    static void Settle(LayoutRect rect, bool all)
    {
        if (!all && IsGroup(rect) && IsSettled(rect)) return;
        foreach (Component c in rect.SceneObject.Components)
            if (c is LayoutController controller) controller.Settle();
        if (!IsGroup(rect)) return;
        for (int i = 0; i < rect.ChildCount; i++)
            if (rect.Child(i) is LayoutRect { SceneObject.activeSelf: true } child) Settle(child, all);
    }

    static bool IsGroup(LayoutRect rect) => rect.SceneObject.Get<LayoutGroup>() is { Enabled: true };
    static bool IsSettled(LayoutRect rect) => rect.SceneObject.Get<LayoutGroup>()!.IsSettled;
}
