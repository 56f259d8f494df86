namespace Ostra.Battle;

/// <summary>What a node's reset has to put back.</summary>
[Flags]
public enum ActorNodeResetting { None = 0, HideBg = 1 }
