namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>
/// Items in rows that stand in space. Each has a box to touch; what it shows is up to <see cref="itemRenderer"/>. Scrolling moves all of
/// them at once.
/// </summary>
public class ScrollBehaviour : Component
{
    /// <param name="index">-1 for an item that goes.</param>
    public delegate void ListItemRenderer(int index, Transform item, bool show);

    [Runtime] public ListItemRenderer? itemRenderer;
    /// <summary>From one item to the next.</summary>
    public float spaceDis = 0.1f;
    /// <summary>The part of a row that one sees.</summary>
    public float visibleDis = 0.5f;
    /// <summary>Where each row begins.</summary>
    public List<Vector3> lines = [];
    public Vector3 touchSize = Vector3.One;

    readonly List<List<Transform>> rows = [];
    Vector3 _startPos;
    float _maxScrollDis, _curScrollDis;
    int _numItems;

    protected override void OnCreated() => _startPos = Transform.LocalPosition;

    public int numItems
    {
        get => _numItems;
        set
        {
            _numItems = Math.Max(value, 0);
            RefreshItems();
        }
    }

    int PerRow => lines.Count == 0 ? 0 : (_numItems + lines.Count - 1) / lines.Count;

    public void RefreshItems()
    {
        _maxScrollDis = Math.Max(0, spaceDis * PerRow - visibleDis);
        for (int row = 0; row < lines.Count; row++)
        {
            if (row == rows.Count) rows.Add([]);
            Refresh(rows[row], lines[row], row * PerRow, Math.Clamp(_numItems - row * PerRow, 0, PerRow));
        }
        _curScrollDis = 0;
        UpdateNewPos();
    }

    void Refresh(List<Transform> items, Vector3 start, int first, int count)
    {
        for (int i = 0; i < count; i++)
        {
            if (i == items.Count) items.Add(MakeItem());
            items[i].LocalPosition = start + new Vector3(spaceDis * (i + 0.5f), 0, 0);
            itemRenderer?.Invoke(first + i, items[i], true);
        }
        for (int i = count; i < items.Count; i++)
        {
            itemRenderer?.Invoke(-1, items[i], false);
            items[i].SceneObject.Active = false;
        }
    }

    Transform MakeItem()
    {
        SceneObject item = new("Item", Transform) { Layer = SceneObject.Layer };
        BoxCollider3D box = item.Add<BoxCollider3D>();
        (box.Offset, box.Size) = (new(0, touchSize.Y * 0.5f, 0), touchSize);
        return item.Transform;
    }

    public void SetScrollPer(float distance)
    {
        _curScrollDis = Math.Clamp(distance, 0, _maxScrollDis);
        UpdateNewPos();
    }

    public void UpdateNewPos() => Transform.LocalPosition = _startPos - _curScrollDis * Transform.Right;

    /// <summary>None if there is no such item.</summary>
    public Transform? GetItemTrans(int index)
    {
        if (index < 0 || index >= _numItems || PerRow == 0) return null;
        return rows[index / PerRow][index % PerRow];
    }
}
