namespace Ostra.Battle;

// What a battle asks the tracks of a skill, which are the game's own and lie above it.

/// <summary>A track of one hit. It is silent in a battle that has no such hit.</summary>
public interface IHitTrack
{
    int Segment { get; }
}

/// <summary>A clip that tells the battle something.</summary>
public interface ISkillEvent
{
    string EventName { get; }
}
