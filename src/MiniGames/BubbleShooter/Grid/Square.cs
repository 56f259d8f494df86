namespace BrylloEnter;

/// <summary>A cell of the grid, or one of the shooter's places for balls.</summary>
public sealed class Square : Component
{
    /// <summary>The shooter's balls are changing places.</summary>
    public static bool waitForAnim;

    /// <summary>Odd rows lie half a column to the right.</summary>
    [Runtime] public float offset;
    [Runtime] public int row, col;
    /// <summary>Shown at the launching place while the aim is boosted.</summary>
    public SceneObject? aim_boost_effect;

    Ball? busy;

    /// <summary>The ball on it.</summary>
    public Ball? Busy
    {
        get => busy is { Alive: true } ? busy : null;
        set
        {
            busy = value;
            if (value == null) return;
            value.square = this;
            if (Name == "boxCatapult") mainscript.Instance!.lauchingBall = value;
        }
    }
}
