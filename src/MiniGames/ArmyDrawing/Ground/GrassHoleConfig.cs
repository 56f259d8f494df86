namespace Kestrin;

/// <summary>Marks where the ground has a hole when the level begins.</summary>
public class GrassHoleConfig : Component
{
    /// <summary>Twice the hole's radius.</summary>
    public int Radius = 100;
}
