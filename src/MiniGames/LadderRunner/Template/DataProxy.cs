namespace VelkorEnter;

/// <summary>A text among the game's assets.</summary>
public class DataProxy : Component
{
    public TextAsset? textAsset;
}
