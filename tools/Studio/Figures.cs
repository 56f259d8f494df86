/*
 * Draws a small jointed figure from the side, one step of a move per call. Idle, Run, Cheer and
 * Strike turn a step number into a Stance of angles, and the static Draw paints that stance in two
 * passes, each with its own short-lived Figures on the same canvas. The instance Draw works from
 * back to front, handing the front hand's position to whatever is held. Limb, Ball, Line and Part
 * choose between ink and colour by the outline field, so the drawing code above them is shared by
 * both passes.
 */
using SkiaSharp;
using static ContentBuilder.Painting;

namespace ContentBuilder;

/// <summary>What a figure holds in its hand.</summary>
public enum Tool { None, Blade, Bow, Staff }

/// <summary>Soldiers and their enemies, in every step of their moves. They look to the right.</summary>
public sealed class Figures
{
    /// <param name="Wild">An enemy, with horns.</param>
    public sealed record Look(SKColor Skin, SKColor Cloth, SKColor Trousers, SKColor Helmet, bool Wild = false, Tool Tool = Tool.Blade);

    /// <summary>Angles in degrees from straight down, forwards above 0.</summary>
    /// <param name="Power">How far a bow is drawn, or how bright a staff shines: 0 to 1.</param>
    readonly record struct Stance(float FrontLeg, float FrontKnee, float BackLeg, float BackKnee, float Arm, float Sword, float BackArm,
        float Lift, float Lean = 0, float Power = 0);

    static readonly SKColor ink = Palette.Ink, steel = Palette.Steel, gold = Palette.Gold, bone = Palette.Bone,
        wood = new(0x8a, 0x5a, 0x36);

    public static readonly Look
        Soldier = new(Palette.Skin, Palette.Blue, new(0x25, 0x4a, 0x8c), steel),
        Enemy = new(new(0x86, 0xc0, 0x4e), new(0xd2, 0x38, 0x34), new(0x6b, 0x25, 0x2c), new(0x57, 0x46, 0x50), Wild: true),
        Stray = new(Palette.Skin, new(0xe4, 0xdf, 0xd2), new(0x8c, 0x86, 0x7a), new(0xa9, 0xa4, 0x9a), Tool: Tool.None);

    /// <summary>
    /// Run and Cheer spread one full turn over their counts, so step 8 of a run is the pose of step
    /// 0 again. Idle and Strike pick from tables whose last case also catches higher steps.
    /// </summary>
    public const int Size = 128, IdleSteps = 4, RunSteps = 8, StrikeSteps = 5, CheerSteps = 6;

    public static void Idle(SKCanvas c, Look look, int step)
    {
        float lift = step switch { 1 or 3 => 1.5f, 2 => 3, _ => 0 };
        // Empty hands swing the front arm between 115 and 140 degrees on even and odd steps; with
        // a tool the arm rests at 40.
        Draw(c, look, new(8, 0, -10, 0, look.Tool == Tool.None ? 115 + step % 2 * 25 : 40, 80, -12, lift));
    }

    public static void Run(SKCanvas c, Look look, int step)
    {
        (float swing, float rise) = MathF.SinCos(step * MathF.Tau / RunSteps);
        // Legs swing in opposition, and a knee bends only during its own half of the turn. Step 0
        // has swing 0 and rise 1: front knee 70, lift 5. Step 2 has swing 1 and rise 0: legs at 52
        // and -52, both knees straight, lift 0.
        Draw(c, look,
            new(swing * 52, MathF.Max(rise, 0) * 70, -swing * 52, MathF.Max(-rise, 0) * 70, 55 - swing * 25, 75 - swing * 20, swing * 50,
            MathF.Abs(rise) * 5, 8));
    }

    /// <summary>Jumps with both arms up.</summary>
    public static void Cheer(SKCanvas c, Look look, int step)
    {
        // The negative half of the sine is cut to 0, so steps 4 and 5 stay on the ground; steps 1
        // and 2 rise about 12.1, with the knees bent.
        float jump = MathF.Max(0, MathF.Sin(step * MathF.Tau / CheerSteps)) * 14, bend = jump > 0 ? 30 : 0;
        Draw(c, look, new(16 + bend, bend * 2, -18, bend, 165, 185 + step % 2 * 12, 160 - step % 2 * 15, jump));
    }

    /// <summary>A blow, a shot or a spell, whatever its tool is for.</summary>
    public static void Strike(SKCanvas c, Look look, int step) => Draw(c, look, (look.Tool, step) switch
    {
        (Tool.Bow, 0) => new(18, 0, -20, 0, 70, 80, 50, 0, -2, 0.3f),
        (Tool.Bow, 1) => new(22, 0, -26, 0, 88, 90, 80, 0, -6, 0.8f),
        (Tool.Bow, 2) => new(24, 0, -28, 0, 90, 90, 84, 0, -8, 1),
        (Tool.Bow, _) => new(20, 0, -22, 0, 86, 84, -20, 0, 4),
        (Tool.Staff, 0) => new(12, 0, -16, 0, 100, 80, 20, 1, -4, 0.4f),
        (Tool.Staff, 1) => new(16, 0, -22, 0, 140, 80, 60, 3, -10, 0.8f),
        (Tool.Staff, 2) => new(30, 6, -30, 0, 105, 80, 90, 0, 10, 1),
        (Tool.Staff, _) => new(24, 4, -24, 0, 70, 80, 40, 0, 6, 0.5f),
        _ => Blow(step),
    });

    /// <summary>
    /// Steps 0 and 1 wind up with the arm near 180, straight up, and the sword past it, pointing
    /// backwards. Then both come down in front while a negative lift sinks the hips.
    /// </summary>
    static Stance Blow(int step) => step switch
    {
        0 => new(20, 0, -25, 0, 150, 190, -20, 0, -6),
        1 => new(25, 0, -30, 0, 170, 230, -30, 2, -12),
        2 => new(42, 10, -40, 0, 100, 120, -50, -2, 14),
        3 => new(46, 10, -42, 0, 55, 50, -55, -4, 20),
        _ => new(40, 8, -36, 0, 45, 40, -40, -2, 14),
    };

    /// <summary>Everything twice: larger and dark first, so that it has an outline.</summary>
    static void Draw(SKCanvas c, Look look, Stance stance)
    {
        // The whole dark figure must come before the coloured one. Outlining part by part would
        // leave ink lines across parts painted earlier; this way a rim of 3.5 shows only around
        // the joint silhouette.
        new Figures(c, look, stance, 7).Draw();
        new Figures(c, look, stance, 0).Draw();
    }

    readonly SKCanvas c;
    readonly Look look;
    readonly Stance stance;
    readonly float outline; // how much wider all is; 0 for the picture itself

    Figures(SKCanvas c, Look look, Stance stance, float outline) =>
        (this.c, this.look, this.stance, this.outline) = (c, look, stance, outline);

    void Draw()
    {
        c.Save();
        // Shrinks about (54, 124), the point that stays in place. The hips, set next, thus land at
        // about (59.2, 91.3) when the lift is 0.
        c.Scale(0.86f, 0.86f, 54, 124);
        c.Translate(60, 86 - stance.Lift); // the hips
        Leg(stance.BackLeg, stance.BackKnee, -4, Darker(look.Trousers, 0.75f));
        // Only trunk, arms and head lean. The turn is undone for the front leg, which has to be
        // painted between the back arm and the trunk, so leg angles stay measured from the
        // upright. A positive lean tips the head forwards.
        c.RotateDegrees(stance.Lean);
        Arm(stance.BackArm, -7, Darker(look.Cloth, 0.65f));
        c.RotateDegrees(-stance.Lean);
        Leg(stance.FrontLeg, stance.FrontKnee, 5, look.Trousers);
        c.RotateDegrees(stance.Lean);

        // Who holds a staff wears a robe.
        Part(look.Tool == Tool.Staff ? "M-15 -26 C-15 -36 16 -36 16 -26 L22 18 C10 24 -12 24 -22 18 Z"
            : "M-15 -26 C-15 -36 16 -36 16 -26 L17 2 C10 6 -10 6 -16 2 Z", look.Cloth);
        // The belt lies on the trunk and needs no rim of its own, so it is left to the colour
        // pass.
        if (outline == 0)
        {
            Shape(c, Darker(look.Trousers, 0.6f), "M-15 -7 L17 -7 L17 0 L-16 0 Z");
            Shape(c, gold, "M1 -7 H9 V0 H1 Z");
        }
        // The front arm follows the head so that a raised arm passes before the face, and the tool
        // comes last, over the hand.
        Head();
        (float x, float y) = Arm(stance.Arm, 9, Darker(look.Cloth, 0.84f));
        Held(x, y);
        c.Restore();
    }

    /// <summary>
    /// Horns or plume are painted before the helmet, which covers their roots. Wild is tested
    /// first, so an enemy with a bow has horns and no feather.
    /// </summary>
    void Head()
    {
        Ball(2, -49, 19, look.Skin);
        if (look.Wild)
        {
            Line("M-12 -62 C-26 -64 -28 -74 -22 -82", 7, bone);
            Line("M16 -63 C30 -66 32 -76 26 -84", 7, bone);
        }
        else if (look.Tool == Tool.Blade) Line("M-2 -68 C-8 -82 -20 -80 -26 -68", 9, new(0xf2, 0x4f, 0x4f));
        else if (look.Tool == Tool.Bow) Line("M-10 -66 C-18 -74 -28 -76 -36 -72", 6, bone);
        // The last shape serves both the blade and empty hands.
        Part(look.Tool switch
        {
            Tool.Staff => "M-25 -52 C-16 -60 -14 -78 -26 -98 C-4 -92 14 -78 28 -52 C12 -59 -8 -59 -25 -52 Z",
            Tool.Bow => "M-20 -38 C-25 -74 -6 -73 2 -72 C14 -71 23 -64 22 -54 C12 -60 0 -60 -6 -52 C-9 -46 -9 -38 -11 -32 Z",
            _ => "M-18 -50 C-20 -74 -6 -71 2 -71 C14 -71 23 -64 22 -52 L16 -55 L-8 -54 Z",
        }, look.Helmet);
        // Shine and face lie inside the head, so the outline pass ends here.
        if (outline > 0) return;
        if (look.Tool != Tool.Staff) Shape(c, SKColors.White.WithAlpha(100), "M-10 -60 C-8 -67 -2 -69 5 -69 C0 -66 -6 -62 -8 -56 Z");
        c.DrawOval(9, -46, 3.4f, 5, Fill(ink));
        c.DrawOval(17, -46, 2.8f, 4.6f, Fill(ink));
        if (look.Wild) Painting.Stroke(c, ink, 3, "M4 -54 L12 -51 M16 -51 L22 -54");
        Painting.Stroke(c, ink, 2.4f, look.Wild ? "M7 -36 L12 -39 L17 -36" : "M8 -39 C11 -35 15 -36 17 -39");
    }

    /// <summary>
    /// The knee is subtracted, so a positive one bends the shin backwards: leg 42 with knee 10 puts
    /// the shin at 32 and the foot at 112, 80 further forwards.
    /// </summary>
    void Leg(float angle, float knee, float x, SKColor color)
    {
        (float kneeX, float kneeY) = Limb(x, 0, angle, 13, 12, color);
        (float footX, float footY) = Limb(kneeX, kneeY, angle - knee, 13, 11, color);
        Limb(footX, footY, angle - knee + 80, 6, 12, ink);
    }

    (float X, float Y) Arm(float angle, float x, SKColor color)
    {
        (float handX, float handY) = Limb(x, -26, angle, 18, 10, color);
        // Painted after the arm to cover its end.
        Ball(handX, handY, 6, look.Skin);
        return (handX, handY);
    }

    void Held(float x, float y)
    {
        if (look.Tool == Tool.Blade) Blade(x, y);
        else if (look.Tool == Tool.Bow) Bow(x, y);
        else if (look.Tool == Tool.Staff) Staff(x, y);
    }

    void Bow(float x, float y)
    {
        c.Save();
        c.Translate(x, y);
        // The bow follows only half of the sword angle's distance from 80: at 90 it turns by -5
        // degrees.
        c.RotateDegrees((80 - stance.Sword) / 2);
        // Full power pulls the string's middle from -7 to -27 and the arrow's tip from 42 to 22.
        // At power 0 the string is straight and there is no arrow, as after the shot.
        float pull = stance.Power * 20;
        // Path data needs decimal points whatever the machine's culture is.
        if (outline == 0) Stroke(c, bone, 2, FormattableString.Invariant($"M-7 -33 L{-7 - pull} 0 L-7 33"));
        Line("M-7 -33 C4 -26 8 -12 4 0 C8 12 4 26 -7 33", 6, look.Wild ? bone : wood);
        if (pull > 0)
        {
            Line(FormattableString.Invariant($"M{-7 - pull} 0 H{32 - pull}"), 3, wood);
            Part(FormattableString.Invariant($"M{30 - pull} -6 L{42 - pull} 0 L{30 - pull} 6 Z"), steel);
        }
        c.Restore();
    }

    void Staff(float x, float y)
    {
        c.Save();
        c.Translate(x, y);
        c.RotateDegrees(stance.Power * 12);
        SKColor light = look.Wild ? new(0xb4, 0xf0, 0x5a) : new(0x7f, 0xe8, 0xff);
        // The glow goes under the staff and fades to nothing at its edge. Power must stay within 0
        // to 1 so that its alpha, 88 at 0.4 and 220 at 1, fits a byte.
        if (outline == 0 && stance.Power > 0)
            c.DrawCircle(0, -40, 30, Round(0, -40, 30, light.WithAlpha((byte)(stance.Power * 220)), light.WithAlpha(0)));
        Line("M0 34 V-30", 6, wood);
        Line("M-8 -38 C-10 -28 10 -28 8 -38", 5, look.Wild ? bone : wood);
        Ball(0, -42, 8, light);
        if (outline == 0) c.DrawCircle(-2.5f, -45, 2.5f, Fill(SKColors.White));
        c.Restore();
    }

    /// <summary>
    /// At converts a distance along the weapon and one across it into canvas coordinates. With the
    /// sword at 90, At(7, 8) is (x + 7, y + 8), and the guard, 16 long and turned by another 90,
    /// ends at y - 8, centred on the blade.
    /// </summary>
    void Blade(float x, float y)
    {
        (float sin, float cos) = MathF.SinCos(stance.Sword * MathF.PI / 180);
        (float X, float Y) At(float along, float aside) => (x + sin * along - cos * aside, y + cos * along + sin * aside);
        if (look.Wild)
        {
            Limb(x, y, stance.Sword, 32, 5, wood);
            (float bladeX, float bladeY) = At(27, 5);
            // Starts 5 to one side of the shaft and runs away from it, so the head sits on that
            // side only.
            Limb(bladeX, bladeY, stance.Sword - 90, 6, 17, steel);
            return;
        }
        Limb(x, y, stance.Sword, 36, 7, steel);
        (float guardX, float guardY) = At(7, 8);
        Limb(guardX, guardY, stance.Sword + 90, 16, 4, gold);
    }

    // ---- parts ----

    /// <returns>Its far end.</returns>
    (float X, float Y) Limb(float x, float y, float angle, float length, float width, SKColor color)
    {
        (float sin, float cos) = MathF.SinCos(angle * MathF.PI / 180);
        (float endX, float endY) = (x + sin * length, y + cos * length);
        // Y grows downwards, so angle 0 points down and 90 to the right. The end returned ignores
        // the outline, which keeps joints in the same place in both passes.
        c.DrawLine(x, y, endX, endY, Painting.Line(outline > 0 ? ink : color, width + outline));
        return (endX, endY);
    }

    /// <summary>
    /// A radius grows by half the outline and a line's width by the whole: both add 3.5 on each
    /// side.
    /// </summary>
    void Ball(float x, float y, float radius, SKColor color) => c.DrawCircle(x, y, radius + outline / 2, Fill(outline > 0 ? ink : color));
    void Line(string path, float width, SKColor color) => Painting.Stroke(c, outline > 0 ? ink : color, width + outline, path);

    void Part(string path, SKColor color)
    {
        // The stroke is centred on the edge, so half of it shows outside; the inside is filled by
        // the colour pass.
        if (outline > 0) Painting.Stroke(c, ink, outline, path);
        else Shape(c, color, path);
    }
}
