namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.Utils;
using ryxTessolin.Scripts.Common;
using ConnectInfo = ConnectBehavior.ConnectInfo;

/// <summary>
/// Items of two groups are tied by lines. Each right pair has one of its own, with which both of its items draw. It tells at once whether
/// it leads to the right one.
/// </summary>
public class ConnectLevelBehavior0 : LevelBehavior
{
    /// <summary>The right pairs: an item's number in the group without <see cref="ConnectBehavior.aOrb"/>, and in the other.</summary>
    public List<Vector2> winTable = [];
    /// <summary>The template of a line.</summary>
    public SceneObject? Line;
    /// <summary>What is being drawn, and from which item.</summary>
    [Runtime] public LineRenderer? curLineRenderer;
    [Runtime] public ConnectInfo? curInfo;
    /// <summary>The lines, each with the item that it was drawn from.</summary>
    [Runtime] public OrderedDictionary<LineRenderer, ConnectInfo> ralation = [];
    /// <summary>The current line has reached a partner.</summary>
    [Runtime] public bool onTarget;

    static readonly Color rightColor = new(0.37f, 0.72f, 0.22f), wrongColor = new(0.88f, 0.24f, 0.23f);

    bool solved;

    protected override void OnCreated()
    {
        EventManager events = EventManager.Instance;
        events.AddListener<ConnectInfo>(EventDefine.STARTCONNECT, OnItemMouseDown);
        events.AddListener<Vector3>(EventDefine.ONCONNECT, OnItemMouseDrag);
        events.AddListener(EventDefine.ENDCONNECT, OnItemMouseUp);
        events.AddListener<ConnectInfo>(EventDefine.OVERCONNECT, OnItemMouseOver);
        if (Line is not { Alive: true } template) return;
        foreach (Vector2 pair in winTable)
        {
            SceneObject made = Copy(template, Transform);
            made.Name = $"{ralation.Count + 1}";
            made.Active = true;
            if (made.Get<LineRenderer>() is not { Alive: true } line) continue;
            Lay(line, default);
            ralation.Add(line, new() { initIndex = (int)MathF.Floor(pair.X), initTargetIndex = (int)MathF.Floor(pair.Y) });
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        EventManager events = EventManager.Instance;
        events.RemoveListener<ConnectInfo>(EventDefine.STARTCONNECT, OnItemMouseDown);
        events.RemoveListener<Vector3>(EventDefine.ONCONNECT, OnItemMouseDrag);
        events.RemoveListener(EventDefine.ENDCONNECT, OnItemMouseUp);
        events.RemoveListener<ConnectInfo>(EventDefine.OVERCONNECT, OnItemMouseOver);
    }

    static void Lay(LineRenderer line, Vector3 at) => line.SetPoints([at, at]);

    static void Mark(SceneObject? item, bool? right)
    {
        if (item is { Alive: true } && item.Get<ConnectBehavior>() is { Alive: true } shown) shown.Mark(right);
    }

    /// <summary>Takes a line away, from both of its ends.</summary>
    static void Untie(ConnectInfo info)
    {
        if (info.line is { Alive: true } line) Lay(line, default);
        foreach (SceneObject? end in (SceneObject?[])[info.target, info.owner])
        {
            Mark(end, null);
            if (end is { Alive: true } && end.Get<ConnectBehavior>() is { Alive: true, info: { } tied }) tied.Clear();
        }
    }

    public void OnItemMouseDown(ConnectInfo item)
    {
        if (solved) return;
        OnItemMouseUp(); // another finger was drawing
        curInfo = item;
        if (item.target != null) Untie(item);
        foreach ((LineRenderer line, ConnectInfo of) in ralation)
            if ((item.aorb ? of.initTargetIndex : of.initIndex) == item.index) curLineRenderer = line;
        onTarget = false;
        if (curLineRenderer is not { Alive: true } own) return;
        // The other one of the pair may have drawn it elsewhere.
        if (ralation[own] is var other && other.target != null) Untie(other);
        own.Style.gradient = Line!.Get<LineRenderer>()!.Style.gradient;
        Lay(own, item.owner!.Get<ConnectBehavior>()!.LineEnd);
    }

    public void OnItemMouseDrag(Vector3 pointer)
    {
        if (onTarget || curLineRenderer is not { Alive: true } line) return;
        line.SetPoint(1, Utilities.ScreenToWorldPos(null, pointer) with { Z = 0 });
    }

    public void OnItemMouseOver(ConnectInfo item)
    {
        if (curInfo is not { } from || curLineRenderer is not { Alive: true } line) return;
        if (item.type == from.type || item.target != null) return;
        line.SetPoint(1, item.position);
        onTarget = true;
        (from.target, item.target) = (item.owner, from.owner);
        from.line = item.line = line;
        (from.targetIndex, item.targetIndex) = (item.index, from.index);
        (from.initIndex, from.initTargetIndex) = (ralation[line].initIndex, ralation[line].initTargetIndex);
        ralation[line] = from;
        (curLineRenderer, curInfo) = (null, null);

        bool[] right = CheckWin();
        int i = 0;
        foreach ((LineRenderer drawn, ConnectInfo of) in ralation)
        {
            bool good = right[i++];
            Color color = good ? rightColor : wrongColor;
            drawn.Style.gradient = new(color, color);
            if (of.target == null) continue;
            Mark(of.owner, good);
            Mark(of.target, good);
        }
        solved = right.All(static good => good);
        if (solved) Win();
    }

    public void OnItemMouseUp()
    {
        if (!onTarget && curLineRenderer is { Alive: true } line) Lay(line, default);
        if (curInfo?.frame is { Alive: true } frame) frame.Active = false;
        (curLineRenderer, curInfo) = (null, null);
    }

    /// <summary>For each line, whether it ties a right pair, whichever end it was drawn from.</summary>
    public bool[] CheckWin() => [.. ralation.Values.Select(static of => of.target != null
        && (of.aorb ? (of.targetIndex, of.index) : (of.index, of.targetIndex)) == (of.initIndex, of.initTargetIndex))];
}
