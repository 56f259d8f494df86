namespace VelkorEnter;

/// <summary>An item of a level.</summary>
/// <param name="distance">Along the road, from the end of the piece on which runs start.</param>
public class ItemData(string name, float distance)
{
    public string name = name;
    public float distance = distance;
}
