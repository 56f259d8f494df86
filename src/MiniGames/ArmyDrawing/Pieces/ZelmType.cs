namespace Kestrin;

/// <summary>What something is to a soldier that touches it.</summary>
public enum ZelmEntityType
{
    None,
    PlayerDogface,
    EnemyDogface,
    /// <summary>A gate that multiplies soldiers.</summary>
    ChangeNumMUL,
    /// <summary>A gate that takes some of them.</summary>
    ChangeNumSUB,
    /// <summary>Kills.</summary>
    BlockNumSUB,
    /// <summary>Joins the army.</summary>
    NeutralSodier,
    /// <summary>Pushes.</summary>
    RotateStick,
}

public enum DogfaceType { None, Player, Enemy, Zoli }

public class ZelmType : Component
{
    public ZelmEntityType entityType;
}
