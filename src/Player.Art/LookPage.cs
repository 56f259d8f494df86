/*
 * Paints a chest in three stages of the drawing style and writes a scene that shows them under a
 * table of the palette's colours. Run first writes one picture for each entry of its steps, then
 * builds a canvas with the swatches above and those pictures below. The name of a step is both its
 * file name and its label, so the picture written and the sprite referred to cannot drift apart.
 * Chest holds the outlines once and leaves the painting to the delegate it is given.
 */
namespace Ostra.Player.Art;

/// <summary>The gallery's page "Look", whose picture stands in docs/look.md: the palette, and how a thing is painted.</summary>
sealed class LookPage : Generator
{
    static readonly (string Name, SKColor Color)[] swatches =
    [
        ("Ink", Palette.Ink), ("Plum", Palette.Plum), ("Mauve", Palette.Mauve), ("Cream", Palette.Cream), ("Gold", Palette.Gold),
        ("Amber", Palette.Amber),
        ("Blue", Palette.Blue), ("Red", Palette.Red), ("Green", Palette.Green), ("Steel", Palette.Steel), ("Stone", Palette.Stone),
        ("Bone", Palette.Bone),
        ("Wood", Palette.Wood), ("Earth", Palette.Earth), ("Cave", Palette.Cave), ("Skin", Palette.Skin), ("Day", Palette.Day),
        ("Night", Palette.Night), ("Dusk", Palette.Dusk), ("Rose", Palette.Rose), ("Apricot", Palette.Apricot),
    ];

    public override void Run(GeneratorOutput output)
    {
        (string Name, Action<SKCanvas> Draw)[] steps =
        [
            ("Shape", c => Chest(c, Shape)), ("Solid", c => Chest(c, (c, color, path) => Solid(c, color, path, 9))),
            ("Outlined", c => Outlined(c, 6, c => Chest(c, (c, color, path) => Solid(c, color, path, 9)))),
        ];
        foreach ((string name, Action<SKCanvas> draw) in steps) output.Picture($"gallery/look/{name}.png", 256, 256, draw);

        Element canvas = new("object", ("name", "Canvas"))
        {
            new Element("Canvas"), new Element("CanvasScaler", ("referenceSize", "1080 1080")),
        };
        for (int i = 0; i < swatches.Length; i++)
        {
            (string name, SKColor color) = swatches[i];
            // Seven swatches to a row, centred: x runs from -462 to 462, and 21 entries fill rows
            // at y 440, 250 and 60. A fourth row would lie at -130 and run into the pictures,
            // whose top edge is at -110.
            Vector2 place = new(-462 + i % 7 * 154, 440 - i / 7 * 190);
            canvas.Add(Picture("gallery/panel.png", place, new(134, 120), color.ToString(), "Sliced"));
            canvas.Add(Label(name, place - new Vector2(0, 84)));
        }
        for (int i = 0; i < steps.Length; i++)
        {
            // Three steps stand at x -340, 0 and 340; a fourth would be off centre, at 680, and
            // outside the reference width of 1080.
            Vector2 place = new(-340 + i * 340, -260);
            canvas.Add(Picture($"gallery/look/{steps[i].Name}.png", place, new(300, 300), "#ffffff", "Simple"));
            canvas.Add(Label(steps[i].Name, place - new Vector2(0, 190)));
        }
        output.Markup("gallery/look/Look.xml", new Element("scene")
        {
            new Element("object", ("name", "Camera"), ("tag", "MainCamera"))
            {
                new Element("Camera", ("orthographic", true), ("background", "#c9b8cc")), new Element("BackKey", ("scene", "Gallery")),
            },
            canvas,
        });
    }

    static Element Picture(string sprite, Vector2 place, Vector2 size, string color, string type) =>
        new("object", ("position", place), ("size", size))
        {
            new Element("Image", ("sprite", sprite), ("color", Css(color)), ("type", type)),
        };

    /// <summary>
    /// An SKColor prints as "#ffc58a3c", nine characters, and becomes "#c58a3c": its alpha is
    /// dropped. A colour of seven characters, such as "#ffffff", passes unchanged.
    /// </summary>
    static string Css(string color) => color.Length == 9 ? "#" + color[3..] : color; // Skia writes alpha first

    static Element Label(string text, Vector2 place) => new("object", ("position", place), ("size", new Vector2(300, 50)))
    {
        new Element("Text", ("text", text), ("fontSize", 30), ("style", "Bold"), ("color", "#3a2a4d"), ("alignment", "MiddleCenter")),
    };

    /// <summary>
    /// The order matters, as later parts cover earlier ones: box, lid, steel bands, then the lock
    /// across the seam at y 118 where box and lid meet.
    /// </summary>
    static void Chest(SKCanvas c, Action<SKCanvas, SKColor, string> paint)
    {
        paint(c, Palette.Wood, "M28 118 H228 V206 Q228 226 208 226 H48 Q28 226 28 206 Z");
        paint(c, Lighter(Palette.Wood, 0.12f), "M20 118 C20 50 60 34 128 34 C196 34 236 50 236 118 Z");
        paint(c, Palette.Steel, "M54 42 L84 36 V226 H54 Z M172 36 L202 42 V226 H172 Z");
        paint(c, Palette.Gold, "M104 100 H152 V132 Q152 156 128 156 Q104 156 104 132 Z");
        // The keyhole bypasses the delegate and stays a flat shape at each stage.
        Shape(c, Palette.Ink, "M122 116 A8 8 0 1 1 134 116 L137 140 H119 Z");
    }
}
