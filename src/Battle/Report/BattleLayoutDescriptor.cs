namespace Ostra.Battle;

/// <summary>Which node of a layout serves which position.</summary>
public class BattleLayoutDescriptor : Component
{
    /// <summary>For each of the twelve positions the index of its node; above 11 there is none.</summary>
    public int[] nodeMap = [];
    public string descriptor = "";
}
