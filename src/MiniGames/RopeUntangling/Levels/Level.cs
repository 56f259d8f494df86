namespace SnarvelMiniGame;

/// <summary>A whole level as its file has it: the scene with every particle of its ropes.</summary>
public sealed class Level
{
    public LevelRope[] _levelRope = [];
    public int _numberOfRope;
    public int _numberOfPlugPlace;
    public LevelPlugPlace[] _levelPlugPlace = [];
    /// <summary>Moves that the player has.</summary>
    public int _numberOfSteps = 5;
    public LevelHanger? _levelHanger;
    /// <summary>At the origin: the level has none.</summary>
    public LevelLock? _levelLock;
}

public sealed class LevelRope
{
    public int ID;
    public ActorState? actorState;
    public int colorID;
    /// <summary>The place that its plug sits in.</summary>
    public int pluggerID;
    public RopeLock? ropeLock;
    /// <summary>Moves before its bomb goes off; -1 for no bomb.</summary>
    public int explosionCountdown = -1;
    public Vector3 pos;
}

public sealed class LevelPlugPlace
{
    public int colorID, ID;
    public Vector3 pos;
}

public sealed class LevelHanger
{
    public int ID;
    public Vector3 pos;
}

public sealed class LevelLock
{
    public int ID;
    public Vector3 pos;
}

/// <summary>A rope's particles, in its own order. Ropes without orientations leave the last two lists empty.</summary>
public sealed class ActorState
{
    public List<Vector3> positions = [], velocities = [];
    public List<Quaternion> orientations = [];
    public List<Vector3> angularVelocities = [];
}
