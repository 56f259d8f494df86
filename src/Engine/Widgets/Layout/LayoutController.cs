namespace Engine;

/// <summary>
/// Base of what places or sizes elements. In every frame each one looks whether its own size, its children or their sizes changed;
/// then the stack of groups that it belongs to is laid out anew, but for those in it that nothing happened to.
/// </summary>
public abstract class LayoutController : Element
{
    internal bool marked;
    internal bool holdsMarked; // on its own element or below
    int seen, seenSize;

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

    /// <summary>Whether it would come to the same again. Its size may have changed since the frame's changes were gathered.</summary>
    internal bool IsSettled
    {
        get
        {
            _ = Layout.LocalRect;
            return !marked && !holdsMarked && Layout.SizeVersion == seenSize;
        }
    }

    internal void Settle()
    {
        marked = holdsMarked = false;
        seen = State();
        seenSize = Layout.SizeVersion;
    }
}
