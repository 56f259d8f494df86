namespace Olmeth;

public enum Direction { Horizontal, Vertical }

/// <summary>Keeps objects on a grid, line by line.</summary>
public class TransformGrid : Component
{
    const float Depth = -0.1f;

    /// <summary>How a line runs.</summary>
    public Direction direction;
    public Vector2 spacing;
    /// <summary>The first place, as seen from this object.</summary>
    public Vector3 startPos;
    /// <summary>Places in a line.</summary>
    public int lineNum = 1;
    [Runtime] public List<SceneObject> itemList = [];

    public void AddItem(SceneObject item)
    {
        itemList.Add(item);
        Reposition();
    }

    /// <summary>Destroys the object too.</summary>
    public void RemoveItemByRef(SceneObject item)
    {
        int index = itemList.IndexOf(item);
        if (index >= 0) RemoveAt(index);
        Reposition();
    }

    /// <summary>Destroys the object too.</summary>
    public void RemoveItemByIndex(int index)
    {
        if (index < 0 || index >= itemList.Count || itemList[index] == null) return;
        RemoveAt(index);
        Reposition();
    }

    void RemoveAt(int index)
    {
        Destroy(itemList[index]);
        itemList.RemoveAt(index);
    }

    public void Reposition()
    {
        for (int i = 0; i < itemList.Count; i++)
            if (itemList[i] != null) itemList[i].Transform.Position = GetPos(i + 1);
    }

    /// <param name="number">Of the place, counted from 1.</param>
    public Vector3 GetPos(int number)
    {
        (int line, int place) = Math.DivRem(number - 1, Math.Max(1, lineNum));
        Vector2 cell = direction == Direction.Horizontal ? new(place, line) : new(line, place), at = cell * spacing;
        return new(Transform.Position.X + startPos.X + at.X, Transform.Position.Y + startPos.Y + at.Y, Depth);
    }
}
