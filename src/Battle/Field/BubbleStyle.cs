namespace Ostra.Battle;

/// <summary>Corners to which a bubble may point. A bubble suits a node that shares one of its corners.</summary>
[Flags]
public enum BubbleStyle { TopLeft = 1, TopRight = 2, BottomLeft = 4, BottomRight = 8 }
