/*
 * Writes a battlefield layout for each pairing of the six side shapes, 36 in all, then six with a
 * single large cell above for a boss, and last a directory that lists their names. Layout builds
 * three parallel groups, cells, actor nodes and bars, and Row fills them one row at a time. Cells
 * are numbered alike in all three: 0 to 5 below and 6 to 11 above, with the front row first. Since
 * a layout only changes the shared template, what it does not use has to be switched off by name
 * and not just left out.
 */
namespace Ostra.Battle.Art;

/// <summary>
/// The field for any number of heroes: fewer get larger cells. Each layout is the field for six against six, changed; its name says whom it
/// holds, "F" in front, "B" behind them, "S" in a single row.
/// </summary>
sealed class Layouts : Generator
{
    const string shared = "art/maps/battle/field/", folder = "art/maps/battle/layout";
    const float middle = 0.25f; // free on both sides of the field's middle

    /// <param name="Front">How many cells stand there; those of a single row are as high as two.</param>
    readonly record struct Side(string Name, int Front, int Back)
    {
        public bool Single => Back == 0;
    }

    /// <summary>
    /// The order counts: the first entry paired with itself, F3B3 against F3B3, becomes names[0]
    /// and so the default layout.
    /// </summary>
    static readonly Side[] sides =
        [new("F3B3", 3, 3), new("F2B3", 2, 3), new("F3B2", 3, 2), new("S3", 3, 0), new("S2", 2, 0), new("S1", 1, 0)];

    public override void Run(GeneratorOutput output)
    {
        List<string> names = [];
        foreach (Side down in sides)
            foreach (Side up in sides)
            {
                string name = $"field_{down.Name}_{up.Name}_1";
                names.Add(name);
                output.Markup($"{folder}/{name}.prefab.xml", Layout(down, up));
            }
        List<string> bosses = [];
        foreach (Side down in sides)
        {
            string name = $"boss_{down.Name}_1_1";
            bosses.Add(name);
            output.Markup($"{folder}/{name}.prefab.xml", BossLayout(down));
        }
        output.Markup("battle/layouts.xml", new("BattleLayoutDirectory", ("directory", folder), ("names", names), ("bossNames", bosses),
            ("defaultName", $"{folder}/{names[0]}.prefab")));
    }

    static Element Layout(Side down, Side up)
    {
        Element cells = new("object", ("name", "Mask")), nodes = new("object", ("name", "Node")), bars = new("object", ("name", "CanvasHud"));
        // Back rows are visited even for a side in a single row, because Row must then hide them.
        foreach ((Side side, bool above) in ((Side, bool)[])[(down, false), (up, true)])
            foreach (bool front in (bool[])[true, false]) Row(side, above, front, cells, nodes, bars);
        return new("object", ("template", shared + "Field.xml"))
        {
            new("BattleLayoutDescriptor", ("descriptor", down.Name + up.Name), ("nodeMap", Map(down, 0).Concat(Map(up, 6)).ToList())),
            cells, nodes, bars,
        };
    }

    /// <summary>One large cell, whose bar lies across the field's upper end.</summary>
    static Element BossLayout(Side down)
    {
        // S1 puts the only upper cell at number 6 in upFront, which is the path looked up next.
        // Changing the numbering in Row breaks this lookup and the sign's name.
        Element layout = Layout(down, new("S1", 1, 0)), bars = Inside(layout, "CanvasHud");
        Inside(layout, "Node", "upFront", "6").First(static e => e.Name == "BattleActorNode").Attributes.Add(new("Hud", "#CanvasHud/boss"));
        bars.Add(new Element("object", ("name", "boss"), ("template", "art/maps/battle/bars/Boss.xml"), ("position", new Vector2(0, 4))));
        layout.Add(new Element("object", ("name", "CanvasTalkingBubble"))
        {
            new("BattleTalkingBubbleManager", ("staticBubbles", "#CanvasTalkingBubble/sign_6")),
            new("object", ("name", "sign_6"), ("template", "art/maps/battle/story/Sign.xml"), ("anchors", "0.5 1"),
                ("position", new Vector2(-292, -200)))
            {
                new("BattleStaticBubble", ("bubbleId", 1)),
            },
        });
        return layout;
    }

    static Element Inside(Element from, params ReadOnlySpan<string> path)
    {
        foreach (string name in path) from = from.First(e => e["name"] == name);
        return from;
    }

    /// <summary>Which node serves each of a side's six positions; 12 is none.</summary>
    static IEnumerable<int> Map(Side side, int first) => Enumerable.Range(0, 6).Select(position =>
    {
        // Positions 0 to 2 are the front and 3 to 5 the back. A single row serves both, so S3
        // gives 0, 1, 2, 0, 1, 2. A lone cell takes every position: S1 above gives 6 six times.
        // Otherwise a column without a cell gives 12, as in F2B3: 0, 1, 12, 3, 4, 5.
        int cells = position < 3 || side.Single ? side.Front : side.Back, row = position < 3 || side.Single ? 0 : 3;
        return cells == 1 ? first + row : position % 3 < cells ? first + row + position % 3 : 12;
    });

    static void Row(Side side, bool above, bool front, Element cells, Element nodes, Element bars)
    {
        int count = front ? side.Front : side.Back, first = (above ? 6 : 0) + (front ? 0 : 3);
        string name = (above ? "up" : "down") + (front ? "Front" : "Back");
        // Bars lie directly in CanvasHud, not grouped by row, so each spare one is hidden by its
        // number. This comes before the early return: an empty back row still has three bars to
        // hide.
        for (int i = count; i < 3; i++) bars.Add(Hidden($"{first + i}"));
        if (count == 0)
        {
            cells.Add(Hidden(name));
            nodes.Add(Hidden(name));
            return;
        }
        CellRow shape = CellRow.For(count, side.Single, rising: above == front);
        // The distance from the middle line to the row's centre, negative for the lower side. With
        // a height of 2 and a gap of 0.1 the front would lie at 1.25 and the back at 3.35. The
        // back row steps by its own height, so both rows of a side must be equally high.
        float y = (middle + shape.Height / 2 + (front ? 0 : shape.Height + CellRow.Gap)) * (above ? 1 : -1);
        Element cellRow = new("object", ("name", name), ("position", new Vector2(0, y)));
        Element nodeRow = new("object", ("name", name), ("position", new Vector2(0, y)));
        for (int i = 0; i < 3; i++)
        {
            string node = $"{first + i}";
            if (i >= count)
            {
                cellRow.Add(Hidden(node));
                nodeRow.Add(Hidden(node));
                continue;
            }
            float x = shape.Middle(i);
            string mesh = shared + shape.Name + i;
            // The cell takes x with its sign reversed, while the actor node and the bar below use
            // x as it is. Keep the two signs opposite when moving cells.
            cellRow.Add(new Element("object", ("name", node), ("position", new Vector2(-x, 0)))
            {
                new("MeshRenderer", ("mesh", mesh + ".xml")),
                new("object", ("name", "frame")) { new("MeshRenderer", ("mesh", mesh + "Frame.xml")) },
                new("object", ("name", "shadow")) { new("MeshRenderer", ("mesh", mesh + "Shadow.xml")) },
                new("object", ("name", "picture")) { new("MeshRenderer", ("mesh", mesh + "Picture.xml")) },
            });
            Element actor = new("BattleActorNode", ("gridMesh", mesh + "Grid.xml"), ("edgeMesh", mesh + "Edge.xml"));
            if (side.Single && count == 3) // a hero as high as the cell would be wider than it
                actor.Attributes.AddRange([new("flags", "ManualBound"), new("bounds", "0 -0.43 0 2.34 4 0")]);
            nodeRow.Add(new Element("object", ("name", node), ("position", new Vector2(x, 0))) { actor });
            // The middle of the cell's lower edge: the leans of its left and right borders are
            // averaged, halved and taken off x. The bar is placed in units a hundred times finer,
            // so a foot at (1, -2) puts it at (103, -174).
            Vector2 foot = new(x - (shape.Lean(i) + shape.Lean(i + 1)) / 2, y - shape.Height / 2);
            bars.Add(new Element("object", ("name", node), ("position", foot * 100 + new Vector2(3, 26))));
        }
        cells.Add(cellRow);
        nodes.Add(nodeRow);
    }

    /// <summary>
    /// Switches off the template's object of this name.
    /// </summary>
    static Element Hidden(string name) => new("object", ("name", name), ("active", false));
}
