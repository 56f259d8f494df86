namespace BrylloEnter;

/// <summary>How many levels have been begun since the game was opened.</summary>
public sealed class LevelCounter : Component
{
    public static LevelCounter? Instance { get; private set; }

    [Runtime] public int Count;

    protected override void OnCreated()
    {
        if (Instance is { Alive: true }) Destroy(SceneObject);
        else Instance = this;
    }
}
