namespace Engine;

/// <summary>The kinds of calls that pointers and the selection make.</summary>
public enum PointerKind { Enter, Exit, Down, Up, Click, Scroll, PrepareDrag, BeginDrag, Drag, EndDrag, Drop, Select, Deselect,
    UpdateSelected, Submit }

/// <summary>
/// Answers pointers without a class of its own: each entry has a kind of call, and what runs then, bound by content or added by code.
/// It takes only what it has entries for; a list that this object lies in still scrolls.
/// </summary>
public sealed class PointerEvents : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick, IScroll,
    IPrepareDrag, IBeginDrag, IDrag, IEndDrag, IDrop, ISelect, IDeselect, IUpdateSelected, ISubmit
{
    [Authored]
    public sealed class Entry
    {
        public PointerKind kind;
        public SceneEvent<PointerEvent> calls = new();
    }

    static readonly PointerEvent selecting = new(); // the selection has no pointer

    public List<Entry> entries = [];

    /// <summary>Joins the first entry of this kind, or makes one.</summary>
    public void Add(PointerKind kind, Action<PointerEvent> listener)
    {
        ArgumentNullException.ThrowIfNull(listener);
        Entry? entry = entries.Find(e => e.kind == kind);
        if (entry is null) entries.Add(entry = new() { kind = kind });
        entry.calls.Add(listener);
    }

    /// <summary>Leaves all entries of this kind.</summary>
    public void Remove(PointerKind kind, Action<PointerEvent> listener)
    {
        foreach (Entry entry in entries)
            if (entry.kind == kind) entry.calls.Remove(listener);
    }

    /// <summary>Whether an entry needs calls through this interface.</summary>
    internal bool Takes(Type handler) => entries.Exists(e => handler == e.kind switch
    {
        PointerKind.Down or PointerKind.Up => typeof(IPointerDown), // who wants the release has to take the press
        PointerKind.Click => typeof(IPointerClick),
        PointerKind.Scroll => typeof(IScroll),
        PointerKind.Drop => typeof(IDrop),
        PointerKind.PrepareDrag or PointerKind.BeginDrag or PointerKind.Drag or PointerKind.EndDrag => typeof(IDrag),
        PointerKind.Enter or PointerKind.Exit => typeof(IPointerEnter),
        _ => typeof(ISelect),
    });

    void Run(PointerKind kind, PointerEvent e)
    {
        for (int i = 0; i < entries.Count; i++)
            if (entries[i].kind == kind) entries[i].calls.Invoke(e);
    }

    public void OnPointerEnter(PointerEvent e) => Run(PointerKind.Enter, e);
    public void OnPointerExit(PointerEvent e) => Run(PointerKind.Exit, e);
    public void OnPointerDown(PointerEvent e) => Run(PointerKind.Down, e);
    public void OnPointerUp(PointerEvent e) => Run(PointerKind.Up, e);
    public void OnPointerClick(PointerEvent e) => Run(PointerKind.Click, e);
    public void OnScroll(PointerEvent e) => Run(PointerKind.Scroll, e);
    public void OnPrepareDrag(PointerEvent e) => Run(PointerKind.PrepareDrag, e);
    public void OnBeginDrag(PointerEvent e) => Run(PointerKind.BeginDrag, e);
    public void OnDrag(PointerEvent e) => Run(PointerKind.Drag, e);
    public void OnEndDrag(PointerEvent e) => Run(PointerKind.EndDrag, e);
    public void OnDrop(PointerEvent e) => Run(PointerKind.Drop, e);
    public void OnSelect() => Run(PointerKind.Select, selecting);
    public void OnDeselect() => Run(PointerKind.Deselect, selecting);
    public void OnUpdateSelected() => Run(PointerKind.UpdateSelected, selecting);
    public void OnSubmit() => Run(PointerKind.Submit, selecting);
}
