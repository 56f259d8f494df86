namespace VelkorEnter.Art;

/// <summary>What the files of this game's content share: their folder, and short ways to write an object.</summary>
static class Kit
{
    public const string Folder = "casualgame/velkor/kit/";

    /// <summary>Rays find only the ground; all else that lies about is on this layer.</summary>
    public const string Aside = "Ignore Raycast";

    public static Color Tone(SKColor color) => Doll.Tone(color);

    public static Element Object(string name, Vector3 place, params ReadOnlySpan<Element> parts)
    {
        Element o = new("object", ("name", name));
        if (place != default) o.Set("position", place);
        foreach (Element part in parts) o.Add(part);
        return o;
    }

    /// <summary>A copy of a thing of the kit, which may be changed by what stands inside.</summary>
    public static Element Thing(string template, Vector3 place, string? name = null) =>
        new("object", ("template", $"{Folder}{template}.xml"), ("name", name ?? template), ("position", place));

    public static Element Shown(string mesh) =>
        new("MeshRenderer", ("mesh", $"{Folder}mesh/{mesh}.xml"), ("materials", Folder + "haze.xml"));
}
