/*
 * Turns the authored list of styles into a map by name when the asset is enabled; lookups use the
 * map alone. A missing name is logged and gives null, which callers must handle.
 */
namespace Ostra.Battle;

/// <summary>The styles of floating texts, by name.</summary>
public class BattleFloatTextStyleCollection : DataAsset
{
    public List<BattleFloatTextStyle> styles = [];
    [Runtime] public Dictionary<string, BattleFloatTextStyle> stylesmap = [];

    protected override void OnEnabled()
    {
        stylesmap = [];
        // Where two styles share a name, the later one in the list wins.
        foreach (BattleFloatTextStyle style in styles) stylesmap[style.styleName] = style;
    }

    public BattleFloatTextStyle? GetStyleByName(string name)
    {
        if (stylesmap.TryGetValue(name, out BattleFloatTextStyle? style)) return style;
        Log.Error("Battle Float Text can not find style:" + name);
        return null;
    }

    /// <summary>Large numbers in thousands and millions.</summary>
    public static string Number2UnitsFormat(long n) => n <= 99999 ? $"{n}" : n <= 1000000 ? $"{n / 1000}k" : $"{n / 1000000}m";
}
