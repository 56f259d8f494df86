namespace Engine;

/// <summary>Two bounds between which a number is chosen by chance. Content writes "1 2", or "3" for always 3.</summary>
public record struct FloatRange(float From, float To)
{
    public static implicit operator FloatRange(float always) => new(always, always);

    /// <param name="t">0 for the first bound, 1 for the second.</param>
    public readonly float At(float t) => From + (To - From) * t;
}
