namespace Engine;

/// <summary>Several pictures in one, row by row from the upper left, that a particle shows one after the other.</summary>
[Authored]
public sealed class ParticleSheet
{
    public int columns = 1, rows = 1;
    /// <summary>How often all pictures are shown in a life; at 0 a particle keeps its first one.</summary>
    public float rounds = 1;
    /// <summary>Begins with any of them instead of the first.</summary>
    public bool randomStart;

    internal int Count => Math.Max(1, columns * rows);

    internal float First(float random) => randomStart ? MathF.Floor(random * 0.9999f * Count) : 0;
}
