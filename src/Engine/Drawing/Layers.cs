namespace Engine;

/// <summary>The names of layers and sorting layers, from the content's settings.</summary>
public sealed class Layers : DataAsset
{
    /// <summary>By number, 0 to 31; gaps are empty.</summary>
    public string[] names = ["Default"];

    /// <summary>From the one that is drawn first; "Default" is among them.</summary>
    public string[] sortingNames = ["Default"];

    /// <summary>-1 when there is none of that name.</summary>
    public int Number(string name) => Array.IndexOf(names, name);
    public string NameOf(int layer) => layer >= 0 && layer < names.Length ? names[layer] : "";

    /// <summary>A mask with the bits of the layers so named; unknown names are left out.</summary>
    public int Mask(params ReadOnlySpan<string> layers)
    {
        int mask = 0;
        foreach (string name in layers)
            if (Number(name) is >= 0 and var n) mask |= 1 << n;
        return mask;
    }

    /// <summary>
    /// The place of a sorting layer in the drawing order: 0 for "Default" and for unknown names, negative for those below it.
    /// </summary>
    public int SortingNumber(string name)
    {
        int n = Array.IndexOf(sortingNames, name);
        return n < 0 ? 0 : n - DefaultSorting;
    }

    public string SortingName(int number) =>
        number + DefaultSorting is var n && n >= 0 && n < sortingNames.Length ? sortingNames[n] : "Default";

    int DefaultSorting => Math.Max(0, Array.IndexOf(sortingNames, "Default"));
}
