namespace Engine;

public enum BodyKind
{
    /// <summary>Falls, is pushed and pushes.</summary>
    Dynamic,
    /// <summary>Moves as code wants and pushes dynamic bodies out of its way.</summary>
    Kinematic,
    /// <summary>Stands still. A collider without any body does so too.</summary>
    Fixed,
}
