namespace BattleTrees;

/// <summary>How a line of a tree ended.</summary>
public enum TreeStatus { Invalid, Success, Failure, Running }
