/*
 * Draws jointed figures from lines, circles and SVG paths. Idle, Run, Cheer and Strike turn a step
 * number into a Stance of angles, and the static Draw paints that stance twice, through one
 * instance for the dark outline and one for the colours. The instance Draw moves the origin to the
 * hips and paints from the far limbs to the near ones. Limb returns its far end, so that knee,
 * foot, hand and weapon each start where the part before them stopped.
 */
using SkiaSharp;
using static ContentBuilder.Painting;

namespace ContentBuilder;

/// <summary>The soldiers of the army-drawing game and their enemies, in every step of their moves. They look to the right.</summary>
sealed class ArmyFigures
{
    /// <summary>
    /// Wild chooses horns, angry brows and an axe in place of plume and sword. Armed decides
    /// whether a weapon is drawn at all, and how the arm is held in Idle.
    /// </summary>
    public sealed record Look(SKColor Skin, SKColor Cloth, SKColor Trousers, SKColor Helmet, bool Wild = false, bool Armed = true);

    /// <summary>Angles in degrees from straight down, forwards above 0.</summary>
    readonly record struct Stance(float FrontLeg, float FrontKnee, float BackLeg, float BackKnee, float Arm, float Sword, float BackArm,
        float Lift, float Lean = 0);

    /// <summary>
    /// Must stay above the looks: static fields are set in the order they are written, and Soldier
    /// takes steel.
    /// </summary>
    static readonly SKColor ink = new(0x2b, 0x20, 0x2e), steel = new(0xc4, 0xd0, 0xe0), gold = new(0xff, 0xc8, 0x4a),
        bone = new(0xf3, 0xe6, 0xc8);

    public static readonly Look
        Soldier = new(new(0xf2, 0xbe, 0x94), new(0x2f, 0x7d, 0xf0), new(0x25, 0x4a, 0x8c), steel),
        Enemy = new(new(0x86, 0xc0, 0x4e), new(0xd2, 0x38, 0x34), new(0x6b, 0x25, 0x2c), new(0x57, 0x46, 0x50), Wild: true),
        Stray = new(new(0xf2, 0xbe, 0x94), new(0xe4, 0xdf, 0xd2), new(0x8c, 0x86, 0x7a), new(0xa9, 0xa4, 0x9a), Armed: false);

    /// <summary>
    /// Run and Cheer divide a full turn by their counts, so they adapt to a new one. Idle and
    /// Strike choose by step number and would need new cases.
    /// </summary>
    public const int Size = 128, IdleSteps = 4, RunSteps = 8, StrikeSteps = 5, CheerSteps = 6;

    /// <summary>
    /// Lift goes 0, 1.5, 3, 1.5, a breath that closes when step 0 follows step 3. An unarmed figure
    /// waves its arm between 115 and 140 degrees.
    /// </summary>
    public static void Idle(SKCanvas c, Look look, int step) =>
        Draw(c, look, new(8, 0, -10, 0, look.Armed ? 40 : 115 + step % 2 * 25, 80, -12, step switch { 1 or 3 => 1.5f, 2 => 3, _ => 0 }));

    /// <summary>
    /// Swing is the sine and rise the cosine of one turn, so a knee bends only while its leg moves
    /// forwards. At step 0 the legs hang straight, the front knee is bent by 70 and the body is 5
    /// up; at step 2 the legs are spread to 52 and -52.
    /// </summary>
    public static void Run(SKCanvas c, Look look, int step)
    {
        (float swing, float rise) = MathF.SinCos(step * MathF.Tau / RunSteps);
        Draw(c, look,
            new(swing * 52, MathF.Max(rise, 0) * 70, -swing * 52, MathF.Max(-rise, 0) * 70, 55 - swing * 25, 75 - swing * 20, swing * 50,
            MathF.Abs(rise) * 5, 8));
    }

    /// <summary>Jumps with both arms up.</summary>
    public static void Cheer(SKCanvas c, Look look, int step)
    {
        // Only the upper half of the sine lifts: steps 1 and 2 rise by about 12 with bent knees,
        // while in steps 4 and 5 the negative sine is cut to 0.
        float jump = MathF.Max(0, MathF.Sin(step * MathF.Tau / CheerSteps)) * 14, bend = jump > 0 ? 30 : 0;
        Draw(c, look, new(16 + bend, bend * 2, -18, bend, 165, 185 + step % 2 * 12, 160 - step % 2 * 15, jump));
    }

    /// <summary>
    /// Steps 0 and 1 lean back and take the sword past 180, which is behind the head; 2 and 3 throw
    /// it forwards; any other step is the recovery. A negative lift lowers the hips.
    /// </summary>
    public static void Strike(SKCanvas c, Look look, int step) => Draw(c, look, step switch
    {
        0 => new(20, 0, -25, 0, 150, 190, -20, 0, -6),
        1 => new(25, 0, -30, 0, 170, 230, -30, 2, -12),
        2 => new(42, 10, -40, 0, 100, 120, -50, -2, 14),
        3 => new(46, 10, -42, 0, 55, 50, -55, -4, 20),
        _ => new(40, 8, -36, 0, 45, 40, -40, -2, 14),
    });

    /// <summary>Everything twice: larger and dark first, so that it has an outline.</summary>
    static void Draw(SKCanvas c, Look look, Stance stance)
    {
        // The whole outline goes first. Done part by part, the dark edge of a later part would cut
        // across those already painted.
        new ArmyFigures(c, look, stance, 7).Draw();
        new ArmyFigures(c, look, stance, 0).Draw();
    }

    readonly SKCanvas c;
    readonly Look look;
    readonly Stance stance;
    readonly float outline; // how much wider all is; 0 for the picture itself

    ArmyFigures(SKCanvas c, Look look, Stance stance, float outline) =>
        (this.c, this.look, this.stance, this.outline) = (c, look, stance, outline);

    void Draw()
    {
        c.Save();
        // The point 54, 124 stays where it is, so the figure shrinks towards the ground: the
        // helmet's top goes from y 15 to about 30.
        c.Scale(0.86f, 0.86f, 54, 124);
        c.Translate(60, 86 - stance.Lift); // the hips
        Leg(stance.BackLeg, stance.BackKnee, -4, Darker(look.Trousers, 0.75f));
        // Only arms, body and head lean. The turn is taken back for the front leg, which has to be
        // painted between back arm and body, and then set again.
        c.RotateDegrees(stance.Lean);
        Arm(stance.BackArm, -7, Darker(look.Cloth, 0.65f));
        c.RotateDegrees(-stance.Lean);
        Leg(stance.FrontLeg, stance.FrontKnee, 5, look.Trousers);
        c.RotateDegrees(stance.Lean);

        Part("M-15 -26 C-15 -36 16 -36 16 -26 L17 2 C10 6 -10 6 -16 2 Z", look.Cloth);
        // Belt and buckle lie inside the body, so the outline pass has nothing to add for them.
        if (outline == 0)
        {
            Shape(c, Darker(look.Trousers, 0.6f), "M-15 -7 L17 -7 L17 0 L-16 0 Z");
            Shape(c, gold, "M1 -7 H9 V0 H1 Z");
        }
        Head();
        (float x, float y) = Arm(stance.Arm, 9, Darker(look.Cloth, 0.84f));
        if (look.Armed) Weapon(x, y);
        c.Restore();
    }

    void Head()
    {
        Ball(2, -49, 19, look.Skin);
        if (look.Wild)
        {
            Line("M-12 -62 C-26 -64 -28 -74 -22 -82", 7, bone);
            Line("M16 -63 C30 -66 32 -76 26 -84", 7, bone);
        }
        else if (look.Armed) Line("M-2 -68 C-8 -82 -20 -80 -26 -68", 9, new(0xf2, 0x4f, 0x4f));
        // Covers the roots of the horns or the plume, so it has to follow them.
        Part("M-18 -50 C-20 -74 -6 -71 2 -71 C14 -71 23 -64 22 -52 L16 -55 L-8 -54 Z", look.Helmet);
        if (outline > 0) return;
        Shape(c, SKColors.White.WithAlpha(100), "M-10 -60 C-8 -67 -2 -69 5 -69 C0 -66 -6 -62 -8 -56 Z");
        c.DrawOval(9, -46, 3.4f, 5, Fill(ink));
        c.DrawOval(17, -46, 2.8f, 4.6f, Fill(ink));
        if (look.Wild) Painting.Stroke(c, ink, 3, "M4 -54 L12 -51 M16 -51 L22 -54");
        Painting.Stroke(c, ink, 2.4f, look.Wild ? "M7 -36 L12 -39 L17 -36" : "M8 -39 C11 -35 15 -36 17 -39");
    }

    /// <summary>
    /// The knee is subtracted and so bends the shin backwards; the foot is turned 80 forwards from
    /// the shin. With angle 0 and knee 70, the shin points to -70 and the foot to 10.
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
        Ball(handX, handY, 6, look.Skin);
        return (handX, handY);
    }

    /// <summary>
    /// Works in the weapon's own directions: At goes along it from the hand and then aside, at
    /// right angles to it.
    /// </summary>
    void Weapon(float x, float y)
    {
        (float sin, float cos) = MathF.SinCos(stance.Sword * MathF.PI / 180);
        (float X, float Y) At(float along, float aside) => (x + sin * along - cos * aside, y + cos * along + sin * aside);
        if (look.Wild)
        {
            Limb(x, y, stance.Sword, 32, 5, new(0x8a, 0x5a, 0x36));
            (float bladeX, float bladeY) = At(27, 5);
            // Sword - 90 is the aside direction, so the blade reaches from 5 to 11 beside the
            // handle.
            Limb(bladeX, bladeY, stance.Sword - 90, 6, 17, steel);
            return;
        }
        Limb(x, y, stance.Sword, 36, 7, steel);
        (float guardX, float guardY) = At(7, 8);
        // Starts 8 to one side and runs 16 back across, which centres the guard on the sword.
        Limb(guardX, guardY, stance.Sword + 90, 16, 4, gold);
    }

    // ---- parts ----

    /// <returns>Its far end.</returns>
    (float X, float Y) Limb(float x, float y, float angle, float length, float width, SKColor color)
    {
        (float sin, float cos) = MathF.SinCos(angle * MathF.PI / 180);
        (float endX, float endY) = (x + sin * length, y + cos * length);
        c.DrawLine(x, y, endX, endY, Painting.Line(outline > 0 ? ink : color, width + outline));
        return (endX, endY);
    }

    /// <summary>
    /// Half the outline on the radius equals the whole outline on a line's width: 3.5 more on each
    /// side.
    /// </summary>
    void Ball(float x, float y, float radius, SKColor color) => c.DrawCircle(x, y, radius + outline / 2, Fill(outline > 0 ? ink : color));
    void Line(string path, float width, SKColor color) => Painting.Stroke(c, outline > 0 ? ink : color, width + outline, path);

    void Part(string path, SKColor color)
    {
        // The stroke lies half outside the path, 3.5 of 7. The inside can stay empty, as the
        // second pass fills it.
        if (outline > 0) Painting.Stroke(c, ink, outline, path);
        else Shape(c, color, path);
    }
}
