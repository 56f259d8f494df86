namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

public static class KMBTUtil
{
    const string Suffixes = "KMBT";

    /// <summary>A large number with three or four digits that count: 123456 is 123.5K.</summary>
    public static string FloatToKMBT(float num)
    {
        int level = -1;
        while (level < 3 && num / 10000 > 1)
        {
            level++;
            num /= 1000;
        }
        string text = $"{num}";
        if (level < 0) return text;
        text = text.IndexOf('.') switch
        {
            < 0 => text.Length == 2 ? text + ".00" : text,
            2 => $"{num:F2}",
            3 => $"{num:F1}",
            4 => text[..4],
            _ => text,
        };
        return text + Suffixes[level];
    }
}
