/*
 * Draws the heroes and writes what a battle loads for them: a picture sheet, a prefab markup that
 * points to it, and a round portrait for the story. Run builds the figures in parallel first, then
 * writes their output one by one in the order of the list. The story scenes and the poster take
 * the same finished figures by name through Named, so they too depend on the parallel step being
 * over.
 */
namespace Ostra.Battle.Art;

/// <summary>The heroes as battles load them: <c>art/characters/NAME.prefab</c>.</summary>
sealed class HeroTemplates : Generator
{
    const string Folder = "art/characters/", Glow = "art/materials/battle/glow.png"; // the heroes' common bundle

    public override void Run(GeneratorOutput output)
    {
        (string Name, Func<Figure> Make)[] heroes = 
        [
            ("knight", Knight.Make), ("archer", Archer.Make), ("witch", Witch.Make), ("monk", Monk.Make), ("golem", Golem.Make),
            ("fox", Fox.Make), ("stranger", Stranger.Make),
        ];
        Figure[] figures = new Figure[heroes.Length];
        // Each turn writes only its own slot, so the array needs no lock. Parallel.For returns
        // when the last turn is done, so the loop below finds every slot filled.
        Parallel.For(0, heroes.Length, i =>
        {
            figures[i] = heroes[i].Make();
            figures[i].Make();
            foreach (Move move in figures[i].Moves) move.For(figures[i].Skeleton);
        });
        SKColor lit = SKColors.White;
        output.Picture(Glow, 64, 64, c => Brushes.Glow(c, 32, 32, 31, lit, lit.WithAlpha(120), lit.WithAlpha(30), lit.WithAlpha(0)));
        for (int i = 0; i < heroes.Length; i++)
        {
            (string name, Figure f) = (heroes[i].Name, figures[i]);
            output.Picture(Folder + name + ".png", f.Sheet.Width, f.Sheet.Height,
                c => c.DrawImage(f.Sheet, 0, 0, SKSamplingOptions.Default), mipmaps: true);
            Element hero = f.ToElement(Folder + name + ".png", "art/materials/battle/Card.xml", "BattleActorModel");
            hero.Add(new Element("object", ("name", "light"), ("layer", "BattleActorModelBg"), ("position", "0 3.4"), ("scale", "9 9 1"))
            {
                new Element("SpriteRenderer", ("sprite", Glow), ("color", "#fff4e070"), ("sortingOrder", -1),
                    ("materials", "art/materials/battle/Card.xml")),
            });
            hero.Add(new Element("CardConfig", ("anchor", f.Head), ("center", new Vector2(0, 3.7f)), ("size", new Vector2(6.6f, 10.2f)), ("shifaPoint", f.Source),
                ("shoujiPoint", f.Target), ("aligment", "FitCenter")));
            hero.Add(new Element("Card"));
            hero.Add(new Element("Animator") { new Element("controller") { f.Controller() } });
            output.Markup(Folder + name + ".prefab.xml", hero);
            output.Picture($"art/maps/battle/story/faces/{name}.png", 256, 256, c => Portrait(c, f));
        }
        StoryScenes.Draw(output, Named);
        output.Poster("battle", c => BattlePoster.Paint(c, Named));

        // A name that is not in the list gives index -1, so the array access throws.
        Figure Named(string name) => figures[Array.FindIndex(heroes, hero => hero.Name == name)];
    }

    /// <summary>Head and shoulders in a round frame.</summary>
    static void Portrait(SKCanvas c, Figure figure)
    {
        c.DrawCircle(128, 128, 126, Fill(Palette.Ink));
        c.DrawCircle(128, 128, 118, Round(100, 80, 180, Lighter(Palette.Dusk, 0.35f), Palette.Plum));
        c.ClipRoundRect(new(new(10, 10, 246, 246), 118), antialias: true);
        c.Translate(128, 150);
        c.Scale(0.72f);
        // The last transform acts first: the head point moves to the origin, shrinks to 0.72 and
        // lands at (128, 150), a little below the frame's centre. Y is not negated because figure
        // units count upward and the canvas downward. The clip was set before these steps, so it
        // stays in picture pixels.
        c.Translate(-figure.Head.X * Figure.PixelsPerUnit, figure.Head.Y * Figure.PixelsPerUnit);
        figure.Paint(c);
    }
}
