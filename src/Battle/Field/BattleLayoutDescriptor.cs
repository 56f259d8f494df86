namespace Ostra.Battle;

/// <summary>Which node of a layout serves which position.</summary>
public class BattleLayoutDescriptor : Component
{
    /// <summary>For each of the twelve positions the index of its node; above 11 there is none.</summary>
    public int[] nodeMap = [];
    /// <summary>Pairs of a row and the places in it: "F3B2" has three in front and two behind.</summary>
    public string descriptor = "";

    public int GetMaxSlot()
    {
        if (descriptor.Length % 2 != 0) return 1;
        int places = 0;
        for (int i = 0; i < descriptor.Length; i += 2)
            if ("BFSbfs".Contains(descriptor[i])) places += Places(descriptor[i + 1]);
        return places;
    }

    internal static int Places(char digit) => char.IsAsciiDigit(digit) ? digit - '0' : -1;
}
