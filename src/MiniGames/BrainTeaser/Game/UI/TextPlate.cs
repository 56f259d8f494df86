namespace ryxTessolin.Scripts.UI;

/// <summary>Stands behind a text whose colour changes from riddle to riddle: behind white words the plate is dark.</summary>
public class TextPlate : Component
{
    public Text? Words;
    public Color Dark = new(0.14f, 0.11f, 0.22f, 0.92f);
    Color light;

    protected override void OnCreated() => light = Get<Image>() is { Alive: true } plate ? plate.Color : default;

    protected override void OnLateUpdate()
    {
        if (Words is { Alive: true } words && Get<Image>() is { Alive: true } plate) plate.Color = words.Color.G > 0.7f ? Dark : light;
    }
}
