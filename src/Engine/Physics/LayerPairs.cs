namespace Engine;

/// <summary>Which layers collide: at first all do. Queries ignore it. A value that never changes, so it can be kept and put back.</summary>
public readonly struct LayerPairs
{
    readonly uint[]? passing; // for each layer the bits of those that it passes through

    LayerPairs(uint[] passing) => this.passing = passing;

    public bool Collide(int a, int b) => passing is null || (passing[a] >> b & 1) == 0;

    public LayerPairs With(int a, int b, bool collide)
    {
        if ((uint)a > 31 || (uint)b > 31) throw new ArgumentOutOfRangeException(nameof(a), $"layers {a} and {b}: a layer is 0 to 31");
        uint[] changed = passing is null ? new uint[32] : [.. passing];
        Set(ref changed[a], b);
        Set(ref changed[b], a);
        return new(changed);

        void Set(ref uint bits, int other) => bits = collide ? bits & ~(1u << other) : bits | 1u << other;
    }
}
