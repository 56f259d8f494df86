namespace Ostra.Battle;

/// <summary>What the bubble tells that introduces a hero.</summary>
public class BattleBubbleData
{
    public bool valid;
    public string? heroName;
    public int starLv;
    public string? info1, info2, words;
    public int campID;
}
