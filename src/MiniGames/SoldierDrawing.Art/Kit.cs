namespace TraxenEnter.Art;

/// <summary>What the files of this game's content share: their folder, places, and short ways to write an object.</summary>
static class Kit
{
    public const string Folder = "casualgame/traxen/kit/";

    /// <summary>Soldiers stand a little above the ground, in the height of the lines.</summary>
    public const float Height = 2.2f, Ground = 2.12f;

    /// <summary>All levels end at the same door, behind which the houses stand.</summary>
    public const float Middle = -0.2f, LastField = 4, FieldsApart = 24, Door = LastField + 23;

    public static Color Tone(SKColor color, float by = 1) => Doll.Tone(color, by);

    public static Element Object(string name, Vector3 place, params ReadOnlySpan<Element> parts)
    {
        Element o = new("object", ("name", name));
        if (place != default) o.Set("position", place);
        foreach (Element part in parts) o.Add(part);
        return o;
    }

    public static Element Shown(string mesh, string material = "toy") =>
        new("MeshRenderer", ("mesh", $"{Folder}mesh/{mesh}.xml"), ("materials", $"{Folder}{material}.xml"));
}
