using System.Collections;

namespace SnarvelMiniGame;

/// <summary>Follows one particle of a rope, flat on the screen.</summary>
public sealed class RopeCheckBoxCollider2D : Component
{
    [Authored] BoxCollider2D? _bc2D;

    public BoxCollider2D bc2D => _bc2D!;
    [Runtime] public Rope? hostRope;
}
