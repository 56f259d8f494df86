namespace Engine;

/// <summary>
/// All that a game may want to have its own way. It never changes itself: keep the old one, set another made by "with", and put the old
/// one back at the end.
/// </summary>
public sealed record PhysicsSettings2D
{
    /// <summary>In units / second².</summary>
    public Vector2 Gravity { get; init; } = new(0, -9.81f);

    /// <summary>Hits slower than this, in units a second, don't bounce.</summary>
    public float BounceThreshold { get; init; } = 1;

    /// <summary>The longest way of a body in one step, in units. The solver itself allows no more than 2 metres.</summary>
    public float MaxMove { get; init; } = 100;

    /// <summary>
    /// How many of the world's units make a metre of the solver, which works best with things of 0.1 to 10 metres and lets them sink into
    /// each other by 5 millimetres. A game that measures in pixels wants 50 or so.
    /// </summary>
    public float UnitsPerMetre { get; init; } = 1;

    public LayerPairs Layers { get; init; }
}
