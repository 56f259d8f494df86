namespace ryxTessolin.Art;

/// <summary>What lies about in the rooms of several riddles.</summary>
sealed class Household : Generator
{
    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/things/");
        painter.Save("pillow", 180, 130, static c =>
        {
            Outlined(c, 4, static c => Solid(c, Palette.Rose, "M14 18 Q90 34 166 18 Q152 64 166 112 Q90 98 14 112 Q28 64 14 18 Z", 9));
            Stroke(c, Palette.Cream, 5, "M56 40 V90 M90 44 V88 M124 40 V90");
        });
        painter.Save("shelf", 220, 50, static c => Outlined(c, 4, static c => Solid(c, Palette.Wood, "M8 8 H212 V30 H8 Z", 5)));
    }
}
