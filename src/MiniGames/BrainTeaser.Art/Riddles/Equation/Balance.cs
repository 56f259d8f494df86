namespace ryxTessolin.Art;

/// <summary>Scales with two pans, in their three poses.</summary>
static class Balance
{
    /// <summary>The picture's files are "up", "even" and "down": where its left pan is.</summary>
    public static string Scales(string folder, string at)
    {
        return Pose("LeftWin", "up", 0.5f) + Pose("Balance", "even", 0) + Pose("LeftLose", "down", -0.5f) + Pan("left", -2.1f) + Pan("right", 2.1f);

        string Pose(string name, string picture, float left) => FormattableString.Invariant($"""
            <object name="{name}" active="{(name == at ? "true" : "false")}"><SpriteRenderer sprite="{folder}{picture}.png" sortingOrder="2"/>
              <object name="Pos1" position="-2.1 {1.25f + left} 0"/><object name="Pos2" position="2.1 {1.25f - left} 0"/></object>
            """);

        // What lies on a pan is found by a clear picture over all its poses.
        static string Pan(string name, float x) => FormattableString.Invariant(
            $"""<object name="{name}" position="{x} 0.9 0" scale="1.2 1.5 1"><SpriteRenderer sprite="casualgame/tessolin/art/slot.png" color="#fff0"/></object>""");
    }

    public static void Paint(RiddlePainter painter)
    {
        Save("up", 50);
        Save("even", 0);
        Save("down", -50);

        // The middle of the picture is the riddle's; pans lie 35 above it when they are even.
        void Save(string name, int left) => painter.Save(name, 700, 520, c =>
        {
            Outlined(c, 5, c =>
            {
                Solid(c, Palette.Stone, "M326 300 H374 L392 470 H308 Z", 8);
                Solid(c, Palette.Wood, "M230 466 H470 L488 508 H212 Z", 8);
                Limb(c, Palette.Steel, 24, $"M140 {290 - left} L560 {290 + left}");
                c.DrawCircle(350, 290, 24, Fill(Palette.Amber));
                Pan(140, 225 - left);
                Pan(560, 225 + left);
            });

            void Pan(int x, int y)
            {
                Stroke(c, Palette.Steel, 13, $"M{x} {y + 20} V{y + 65}");
                Solid(c, Palette.Amber, $"M{x - 108} {y} H{x + 108} C{x + 92} {y + 34} {x + 40} {y + 38} {x} {y + 38} C{x - 40} {y + 38} {x - 92} {y + 34} {x - 108} {y} Z", 7);
            }
        });
    }
}
