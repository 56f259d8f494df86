using System.Numerics;
using Ostra.Base;
using Scripting;

namespace UI.WidgetExtend;

/// <summary>
/// A list of any length with a few rows: its records are a Lua table, scripts draw them, and a row that scrolls out of sight comes
/// back as the next record. Records count from 0 here, and from 1 in what scripts are told.
/// </summary>
public class ScrollRectTable : Component
{
    public enum Direction { Down, Up }

    /// <summary>How a row arrives in its place.</summary>
    public enum ANIM_TYPE { none, scale, rightToLeft, downToUp }

    const float Aside = -10000, AnimationSeconds = 0.2f;

    /// <summary>Gives the script function its record without a detour through managed memory.</summary>
    const string CallWithRecord = "local f, item, index, data = ... f(item, index, data and data[index])";

    public static string DataInsertStr =
        "return function(data,index,script)\r\n      if script.data==nil then script.data={} end\r\n" +
        "      table.insert(script.data,index,data)\r\n  end";
    public static string DataRemoveStr = "return function(data,index,script)\r\n      table.remove(data,index)\r\n  end";
    public static string DataGetLenStr = "onGetLen = function(data)\r\n      return data and #data\r\n  end";

    public static LuaFunction? onDataRemove;
    public static LuaFunction? onDataInsert;
    /// <summary>Called at the end of every <see cref="ScrollTo"/>.</summary>
    public static LuaFunction? onScrollToComplete;
    public static Func<object?, int>? onGetLen;

    static LuaFunction? callWithRecord;

    /// <summary>Where the functions above are made; none before there are scripts.</summary>
    internal static Lua? Environment;

    public Direction direction;
    /// <summary>What is scrolled: as large as all records together. The table's own rectangle unless it is set.</summary>
    public LayoutRect? moveContainer;
    /// <summary>What the rows are copied from.</summary>
    public ScrollRectItem? tileItem;
    /// <summary>Shown while there are no records.</summary>
    public SceneObject? emptyItem;
    /// <summary>Draws a row: gets it, the record's number and the record.</summary>
    [Runtime] public LuaFunction? onItemRender;
    [Runtime] public LuaFunction? onItemDispose;
    /// <summary>Told that a row is for another record by now; without it the row waits out of sight until it is drawn.</summary>
    [Runtime] public LuaFunction? onPreRender;
    [Runtime] public LuaFunction? onItemRenderComplete;
    [Runtime] public Action<ScrollRectItem, int, LuaTable?>? onItemRenderCS;
    /// <summary>How many rows there are.</summary>
    public int pageSize = 5;
    /// <summary>How many rows are drawn in a frame; 0.5 draws one in every second.</summary>
    public float renderPerFrames = 1;
    /// <summary>0 for one row that runs to the right.</summary>
    public int columns;
    public Vector2 padding;
    /// <summary>0 for the template's size; a width up to 1 is a share of the table's.</summary>
    public Vector3 tileSize = new(0, 0, 1);
    [Runtime] public int lastHeadIndex;
    /// <summary>The rows, and which record each one shows; -1 for none.</summary>
    [Runtime] public List<ScrollRectItem> repositionTileList = [];
    [Runtime] public List<int> repositionTileIndexList = [];
    /// <summary>The rows that wait to be drawn, each once, and their records.</summary>
    [Runtime] public Queue<ScrollRectItem> preRenderList = [];
    [Runtime] public Queue<int> preRepositionIntList = [];
    [Runtime] public Vector3 dtmove;
    [Runtime] public Vector3 beginPosition;
    [Runtime] public Vector3 currPosition;
    public ANIM_TYPE anim;
    [Runtime] public bool mStarted;
    [Runtime] public float renderframs;

    LuaTable? records;
    Vector2 room; // of the container, had the table not made it as large as its records
    Vector2? given; // the size that the table gave it

    public int recordCount { get; private set; }
    public int headIndex { get; private set; }
    public int currFirstIndex { get; private set; }
    public Rect itemRect { get; private set; }

    float StepX => itemRect.Width + padding.X;
    float StepY => itemRect.Height + padding.Y;

    /// <summary>Draws nothing by itself: <see cref="Refresh(int, int)"/> does.</summary>
    public LuaTable? data
    {
        get => records;
        set
        {
            Take(value);
            CountRecords();
        }
    }

    /// <summary>For who knows the number of records already.</summary>
    public void SetData(LuaTable? data, int len)
    {
        Take(data);
        recordCount = len;
        SetRangeSymbol(len);
    }

    public LuaTable? GetDataFromIndex(int index) => records?.Get<LuaTable>(index + 1);

    void Take(LuaTable? value)
    {
        if (!ReferenceEquals(records, value)) records?.Release();
        records = value;
        Clear();
        Measure();
    }

    void CountRecords()
    {
        recordCount = records == null ? 0 : Counter()(records);
        SetRangeSymbol(recordCount);
    }

    Func<object?, int> Counter()
    {
        if (onGetLen != null) return onGetLen;
        records!.Lua.Run(DataGetLenStr, "Init");
        return onGetLen = records.Lua.Get<Func<object?, int>>("onGetLen")!;
    }

    // ---- a life ----

    protected override void OnStart()
    {
        mStarted = true;
        if (!moveContainer) moveContainer = Layout;
        if (!tileItem) tileItem = GetInChildren<ScrollRectItem>(includeInactive: true);
        if (moveContainer)
        {
            beginPosition = new(moveContainer.AnchoredPosition, 0);
            moveContainer.Pivot = new(0, 1);
            if (tileItem) PreRender(tileItem, 0);
        }
        Measure();
        if (records == null) return;
        SetRangeSymbol(recordCount);
        Scroll(0, true);
        CheckShowEmpty();
    }

    protected override void OnUpdate()
    {
        if (!moveContainer || records == null) return;
        Vector2 place = moveContainer.AnchoredPosition;
        currPosition = new(place, 0);
        dtmove = direction == Direction.Down
            ? new(beginPosition.X - place.X, beginPosition.Y - place.Y, beginPosition.Z)
            : new(place.X + beginPosition.X, place.Y + beginPosition.Y, beginPosition.Z);
        if (columns == 0)
        {
            headIndex = Steps(dtmove.X, StepX);
            Scroll(headIndex, false);
        }
        else if (columns > 0)
        {
            headIndex = columns * Steps(dtmove.Y, StepY);
            if (headIndex != lastHeadIndex) Scroll(-headIndex, false); // past the start it shows the beginning
        }
        lastHeadIndex = headIndex;

        static int Steps(float way, float step) => step == 0 ? 0 : (int)(way / step);
    }

    protected override void OnLateUpdate()
    {
        if (preRepositionIntList.Count > 0) RenderItem();
    }

    protected override void OnDestroyed()
    {
        OnItemsDispose();
        Release(ref onItemDispose);
        Release(ref onItemRenderComplete);
        Release(ref onPreRender);
        Release(ref onDataRemove); // the next table makes its own
        Release(ref onDataInsert);
        records?.Release();
        records = null;
    }

    static void Release(ref LuaFunction? function)
    {
        function?.Release();
        function = null;
    }

    public void ItemsDispose() => OnItemsDispose();

    public void OnItemsDispose()
    {
        for (int i = 0; i < repositionTileList.Count; i++) ItemDispose(repositionTileList[i], i);
        repositionTileList.Clear();
        repositionTileIndexList.Clear();
        ClearPreRenderList();
        Release(ref onItemRender);
    }

    public void ItemDispose(ScrollRectItem item, int index)
    {
        onItemDispose?.Invoke(item, index + 1);
        if (!item) return;
        GameObjectPool.CheckRef(item.SceneObject);
        DestroyNow(item.SceneObject);
    }

    // ---- sizes ----

    void Measure()
    {
        if (!tileItem || tileItem.Layout is not { Alive: true } template) return;
        LayoutRect? container = moveContainer ? moveContainer : Layout;
        if (container)
        {
            // What others changed since then, a screen that was turned for example, changes the room.
            room = given is { } old ? room + container.Size - old : container.Size;
            if (given != null) given = container.Size;
        }
        Vector2 own = Layout is { Alive: true } rect && rect != container ? rect.Size : room;
        float width = tileSize.X, height = tileSize.Y > 0 ? tileSize.Y : template.SizeDelta.Y;
        if (width is > 0 and <= 1)
        {
            width *= own.X;
            template.SizeDelta = new(width, template.SizeDelta.Y);
        }
        else if (width <= 0) width = template.SizeDelta.X;

        if (moveContainer)
        {
            if (columns == 1 && template.AnchorMin.X - template.AnchorMax.X + 1 <= 0.001f)
            {
                width = room.X;
                if (height <= 0) height = room.Y;
            }
            else if (columns == 0 && template.AnchorMin.Y - template.AnchorMax.Y + 1 <= 0.001f)
            {
                height = room.Y;
                if (width <= 0) width = room.X;
            }
        }
        itemRect = new(default, new(width, height));
    }

    /// <summary>Makes the container as large as that many records.</summary>
    public void SetRangeSymbol(int count)
    {
        if (!moveContainer) return;
        Vector2 size = columns > 0
            ? new(padding.X + StepX * columns, padding.Y + StepY * MathF.Ceiling((float)count / columns))
            : new(padding.X + StepX * count, itemRect.Height + 2 * padding.Y);
        if (columns > 0 && direction == Direction.Up) size.Y = -size.Y;
        moveContainer.Pivot = new(0, 1);
        moveContainer.SetSize(0, size.X);
        moveContainer.SetSize(1, size.Y);
        given = moveContainer.Size;
    }

    public void CheckShowEmpty()
    {
        if (emptyItem) emptyItem.Active = recordCount <= 0;
    }

    // ---- which row shows what ----

    /// <summary>Shows the page that begins with a record; rows that stay in it are drawn again only if forced.</summary>
    public void Scroll(int newHeadIndex, bool force)
    {
        int head = Math.Clamp(newHeadIndex, 0, Math.Max(0, recordCount)), current = currFirstIndex;
        if (head == current && !force) return;
        if (force) FreeRows(); // else a row that shows a record elsewhere would keep it
        for (int i = head; i < head + pageSize; i++) PreRefresh(i, head, current, force);
        currFirstIndex = head;
    }

    public void PreRefresh(int i, int newHeadIndex, int currHeadIndex, bool force = false)
    {
        if (repositionTileList.Count < pageSize) AddRow();
        if (i >= currHeadIndex && i < currHeadIndex + pageSize && !force) return;
        // What comes in at one end takes the rows that went out at the other.
        int before = newHeadIndex == currHeadIndex || force ? i : newHeadIndex + currHeadIndex + pageSize - 1 - i;
        if (GetItemAndSetPreRender(before, i) is { Alive: true } row) PreRender(row, i);
    }

    void AddRow()
    {
        if (!tileItem) return;
        ScrollRectItem row = Copy(tileItem, Transform);
        repositionTileList.Add(row);
        repositionTileIndexList.Add(-1);
    }

    ScrollRectItem? GetItemAndSetPreRender(int before, int index)
    {
        int place = repositionTileIndexList.IndexOf(before);
        if (place < 0) place = repositionTileIndexList.IndexOf(-1);
        if (place < 0) return null;
        ScrollRectItem row = repositionTileList[place];
        repositionTileIndexList[place] = index;
        // In a fling rows change many times before their turn comes: only the last record counts.
        for (int waiting = preRenderList.Count; waiting > 0; waiting--)
        {
            ScrollRectItem other = preRenderList.Dequeue();
            int record = preRepositionIntList.Dequeue();
            if (other != row) Enqueue(other, record);
        }
        Enqueue(row, index);
        return row;
    }

    void Enqueue(ScrollRectItem row, int index)
    {
        preRenderList.Enqueue(row);
        preRepositionIntList.Enqueue(index);
    }

    public void ClearPreRenderList()
    {
        preRenderList.Clear();
        preRepositionIntList.Clear();
    }

    /// <summary>The record that a row shows; -1 for what is no row of this table.</summary>
    public int GetIndex(ScrollRectItem? item)
    {
        int place = item ? repositionTileList.IndexOf(item) : -1;
        return place < 0 ? -1 : repositionTileIndexList[place];
    }

    public void Clear()
    {
        for (int i = 0; i < repositionTileList.Count; i++) PreRender(repositionTileList[i], i);
        FreeRows();
        ClearPreRenderList();
    }

    void FreeRows()
    {
        for (int i = 0; i < repositionTileIndexList.Count; i++) repositionTileIndexList[i] = -1;
    }

    // ---- drawing ----

    public void PreRender(ScrollRectItem item, int index)
    {
        if (onPreRender != null) CallFor(onPreRender, item, index);
        else onLocalPreRender(item, index);
    }

    public void onLocalPreRender(ScrollRectItem item, int index)
    {
        if (anim != ANIM_TYPE.none) Tween.KillAll(item.Transform); // it would carry the row back
        Vector3 place = item.Transform.LocalPosition;
        item.Transform.LocalPosition = place with { X = Aside };
    }

    void CallFor(LuaFunction function, ScrollRectItem item, int index)
    {
        if (callWithRecord?.Lua != function.Lua) callWithRecord = function.Lua.Load(CallWithRecord, "row");
        callWithRecord.Invoke(function, item, index + 1, index < recordCount ? records : null);
    }

    public void RenderItem()
    {
        if (renderPerFrames < 1)
        {
            renderframs += MathF.Max(0, renderPerFrames);
            if (renderframs >= 1)
            {
                renderframs = 0;
                Render();
            }
        }
        else
            for (int done = 0; done < renderPerFrames; done++) Render();
        onItemRenderComplete?.Invoke();
    }

    public void Render()
    {
        if (preRepositionIntList.Count == 0) return;
        ScrollRectItem row = preRenderList.Dequeue();
        int index = preRepositionIntList.Dequeue();
        if (index >= recordCount || !row) return;
        if ((row.rectTransform ? row.rectTransform : row.Layout) is { Alive: true } rect) SetPosition(rect, index);
        if (onItemRender != null) CallFor(onItemRender, row, index);
        onItemRenderCS?.Invoke(row, index + 1, GetDataFromIndex(index));
    }

    public void SetPosition(LayoutRect rect, int index)
    {
        if (rect.Parent != Transform) rect.SetParent(Transform, false);
        (int row, int column) = columns == 0 ? (0, index) : (index / columns, index % columns);
        float down = padding.Y + StepY * row + itemRect.Height / 2;
        Vector3 place = new(padding.X + StepX * column + itemRect.Width / 2, columns != 0 && direction == Direction.Up ? down : -down,
            rect.LocalPosition.Z);
        if (anim != ANIM_TYPE.none) Tween.KillAll(rect); // on its way to another place
        rect.LocalPosition = place;
        switch (anim)
        {
            case ANIM_TYPE.scale:
                rect.LocalScale = new(0.8f);
                Tween.Scale(rect, 1, AnimationSeconds).Eased(Ease.OutBack);
                break;
            case ANIM_TYPE.rightToLeft:
                rect.LocalPosition = place with { X = place.X - 100 };
                Tween.MoveLocal(rect, place, AnimationSeconds).Eased(Ease.OutQuart);
                break;
            case ANIM_TYPE.downToUp:
                rect.LocalPosition = place with { Y = place.Y - 200 };
                Tween.MoveLocal(rect, place, AnimationSeconds).Eased(Ease.OutQuart);
                break;
        }
    }

    /// <summary>
    /// Draws again what is shown of some records, or goes back to the beginning and draws the first page.
    /// </summary>
    public void Refresh(int begin = -1, int end = -1)
    {
        if (!mStarted) return;
        if (begin < 0)
        {
            Rect before = itemRect;
            Measure();
            if (itemRect != before) SetRangeSymbol(recordCount);
            if (moveContainer) moveContainer.AnchoredPosition = new(beginPosition.X, beginPosition.Y);
            currFirstIndex = 0;
            ClearPreRenderList();
            Scroll(0, true);
        }
        else
        {
            begin = Math.Clamp(begin, currFirstIndex, currFirstIndex + pageSize);
            if (end == -1) end = Math.Min(begin + pageSize, recordCount);
            DoRefresh(begin, end);
            for (int i = 0; i < repositionTileList.Count; i++) // what was removed leaves no row behind
                if (repositionTileIndexList[i] >= recordCount) PreRender(repositionTileList[i], repositionTileIndexList[i]);
        }
        CheckShowEmpty();
    }

    public void DoRefresh(int begin, int end)
    {
        for (int i = Math.Max(begin, currFirstIndex); i <= end && i < currFirstIndex + pageSize; i++)
            PreRefresh(i, currFirstIndex, currFirstIndex, true);
    }

    public void Refresh(ScrollRectItem item)
    {
        int index = GetIndex(item);
        if (index >= 0) PreRefresh(index, currFirstIndex, currFirstIndex, true);
    }

    public void ScrollTo(int index)
    {
        if (moveContainer)
        {
            int record = Math.Max(0, index);
            float way = columns > 0 ? StepY * (record / columns) : 0;
            moveContainer.AnchoredPosition = columns switch
            {
                0 => new(beginPosition.X - StepX * record, beginPosition.Y),
                < 0 => moveContainer.AnchoredPosition,
                _ when direction == Direction.Up => new(beginPosition.X, beginPosition.Y - way - padding.Y),
                _ => new(beginPosition.X, MathF.Abs(beginPosition.Y + way + padding.Y)),
            };
        }
        onScrollToComplete?.Invoke();
    }

    // ---- changes of the records; who makes them refreshes ----

    /// <returns>Where it stands now: at the end unless there is such a record.</returns>
    public int InsertData(object? item, int index)
    {
        if (index < 0 || index >= recordCount) index = recordCount;
        (onDataInsert ??= Make(DataInsertStr, nameof(onDataInsert)))?.Invoke(item, index + 1, this);
        CountRecords();
        return index;
    }

    /// <returns>-1 if there is no such record.</returns>
    public int RemoveDataAt(int index)
    {
        if (index < 0 || index >= recordCount) return -1;
        Remove(index);
        return index;
    }

    public int RemoveChild(ScrollRectItem? item)
    {
        int index = GetIndex(item);
        if (index >= 0) Remove(index);
        return index;
    }

    void Remove(int index)
    {
        (onDataRemove ??= Make(DataRemoveStr, nameof(onDataRemove)))?.Invoke(records, index + 1, this);
        CountRecords();
    }

    LuaFunction? Make(string source, string name) =>
        (records?.Lua ?? Environment)?.Run(source, name) is [LuaFunction made, ..] ? made : null;
}
