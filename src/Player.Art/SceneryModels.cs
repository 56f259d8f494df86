/*
 * Saves a whole village and a row of single props as meshes for other scenes to use. Run passes
 * each model to the local function Save, which turns it into markup under gallery/scenery. The
 * props come ready from Props, while Village composes its own: one model is carried through the
 * method, and each call adds land, buildings or plants to it.
 */
using SkiaSharp;

namespace Ostra.Player.Art;

/// <summary>What all games in space can build their scenery from, shown in the gallery.</summary>
sealed class SceneryModels : Generator
{
    public override void Run(GeneratorOutput output)
    {
        Save("village", Village());
        Save("coin", Props.Coin());
        Save("gem", Props.Gem(Palette.Rose));
        Save("chest", Props.Chest());
        Save("crate", Props.Crate());
        Save("barrel", Props.Barrel());
        Save("saw", Props.Saw());
        Save("wheel", Props.Wheel());
        Save("spikes", Props.Spikes());
        Save("bat", Props.Bat());
        Save("plunger", Props.Plunger());
        Save("gun", Props.Gun());
        Save("crossbow", Props.Crossbow());
        Save("cannon", Props.Cannon());
        Save("axe", Props.DoubleAxe());
        Save("shield", Props.Shield());

        // The name becomes the file name, so two models saved under one name would write to the
        // same path.
        void Save(string name, Model model) => output.Markup($"gallery/scenery/{name}.xml", model.ToElement());
    }

    /// <summary>A village on an island.</summary>
    static Model Village()
    {
        // The island lies 0.02 below zero, so the road, laid at y 0, does not share a plane with
        // it; the sea lies well beneath both.
        Model land = new Model().Island(new(0, -0.02f, 6), new(44, 40), 3).Sea(new(0, -1.4f, 20), new(260, 200));
        // The road winds from z 24, just before the rampart at 25, to z -13, with its points
        // between x -1.5 and 0.5. Check new things against that strip.
        land.Path(1.6f, Palette.Bone, new(-1, 0, 24), new(-1.5f, 0, 18), new(0.5f, 0, 13), new(0, 0, 8), new(-1, 0, 2), new(0, 0, -6),
            new(0.5f, 0, -13));
        land.House(new(-6.5f, 0, 12), new(3.4f, 2.1f, 3), Palette.Red, 150).House(new(5.6f, 0, 14.5f), new(3.2f, 2, 2.8f), Palette.Blue,
            200)
            .House(new(-3, 0, 19), new(3, 2, 2.8f), Palette.Amber, 170, Palette.Bone).Fence(new(2.4f, 0, 11.2f), new(7.6f, 0, 10.6f))
            .Rampart(new(-12, 0, 25), new(10, 0, 25), 3, Palette.Blue);
        // Each entry holds x, z and height. The loops ignore what Tree and Pine return, which
        // works because they add to the model itself.
        foreach ((float x, float z, float high) in ((float, float, float)[])
            [(-9.5f, 7, 3.4f), (9.4f, 9, 3.8f), (-11, 16, 3), (11, 18, 3.4f), (8, 3, 2.8f), (-8.4f, 1, 3)]) land.Tree(new(x, 0, z), high);
        foreach ((float x, float z, float high) in ((float, float, float)[])[(-12, 10, 4), (13, 12, 4.4f), (1.8f, 20, 3.6f),
            (12.4f, 5, 3.4f)])
            land.Pine(new(x, 0, z), high);
        land.Rock(new(4.8f, 0, 7), 1.1f).Rock(new(5.7f, 0, 6.6f), 0.7f).Rock(new(-6, 0, 6), 0.9f).Bush(new(-4.6f, 0, 9),
            1.2f).Bush(new(3.6f, 0, 16), 1);
        land.Flower(new(3.4f, 0, 8.5f), 0.5f, Palette.Red).Flower(new(3.9f, 0, 8.1f), 0.45f, SKColors.White).Flower(new(-5.2f, 0, 7.4f),
            0.5f, Palette.Apricot);
        // The clouds hang at z 44 to 64, far behind the rampart, as a backdrop; seen from the
        // other side they would be in front.
        land.Cloud(new(-9, 5.5f, 44), 6).Cloud(new(8, 6.5f, 52), 8).Cloud(new(1, 8, 64), 7);
        return land;
    }
}
