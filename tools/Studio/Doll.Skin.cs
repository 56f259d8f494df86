/*
 * Builds the doll's skin when the constructor calls Dress. Each piece takes its measures from
 * build, as shares of height, and its colours and choices from look, then calls Follow to pick the
 * bones and adds shapes to the shared Model; a Follow call governs what is added until the next
 * one, so it must come first. Many shapes are lofts, stacks of rings in which one without width
 * closes an end. Left is minus x, the front is plus z, and heights count from the ground for trunk
 * and limbs but from the skull's centre for all that sits on the head. Near decides how much
 * detail is spent.
 */
using SkiaSharp;

namespace ContentBuilder;

public sealed partial class Doll
{
    /// <summary>What has a colour keeps it (alpha 0); the rest takes the material's.</summary>
    public static Color Tone(SKColor? color, float by = 1) => color is { } c
        ? new(c.Red / 255f * by, c.Green / 255f * by, c.Blue / 255f * by, 0) : new(by, by, by);

    /// <summary>
    /// A look with 11 sides is near, one with 10 is not. It also picks the shader in Write, so
    /// moving the limit changes the material as well as the mesh.
    /// </summary>
    bool Near => look.Sides > 10;

    /// <summary>
    /// Needs parts and Model.Bones filled, since Follow turns body parts into indices of that list.
    /// Each step begins with a Follow of its own, so none depends on the bones that the step before
    /// it left behind.
    /// </summary>
    void Dress()
    {
        Leg(BodyPart.LeftUpperLeg, BodyPart.LeftLowerLeg, BodyPart.LeftFoot);
        Leg(BodyPart.RightUpperLeg, BodyPart.RightLowerLeg, BodyPart.RightFoot);
        Trunk();
        Arm(BodyPart.LeftUpperArm, BodyPart.LeftLowerArm, BodyPart.LeftHand);
        Arm(BodyPart.RightUpperArm, BodyPart.RightLowerArm, BodyPart.RightHand);
        Face();
        Grow();
        Cover();
        Hold();
    }

    /// <summary>A ring that crowds do without.</summary>
    Ring? Fine(float up, float side, float depth, float forward = 0, float aside = 0) => Near ? new(up, side, depth, forward, aside) : null;

    /// <summary>
    /// Drops the rings that Fine left out as null before lofting. Lists that contain Fine must come
    /// through here, while those without it can go to Loft directly.
    /// </summary>
    void Round(Model model, Vector3 at, Color color, int sides, params ReadOnlySpan<Ring?> rings) =>
        model.Loft(at, color, sides, [.. rings.ToArray().OfType<Ring>()]);

    /// <summary>A bean with a belt.</summary>
    void Trunk()
    {
        // All are real lengths from here on; up is the length of the torso, so the rings above the
        // hips are placed as shares of it and stretch with the build.
        float h = height, belly = build.Belly * h, chest = build.Chest * h, hips = build.Hips * h, neck = build.Neck * h, up = neck - hips;
        // A bare doll has its upper body in the colour of its skin, but keeps belt and trousers.
        Color cloth = look.Bare ? Tone(look.Skin) : Tone(look.Cloth), belt = Tone(look.Belt), trousers = Tone(look.Trousers, 0.62f);
        Model model = Follow(BodyPart.Hips, BodyPart.Chest);
        // The origin is the base, so ring heights are heights above the ground. The rings run from
        // a closed point below the hips to the neck, where the open end, 0.3 of the chest wide,
        // lies inside the head or under the scarf. The belt and the cloth change colour at a ring,
        // not in a mesh of their own.
        Round(model, default, trousers, look.Sides,
            new(hips - belly * 0.85f, 0, 0), new(hips - belly * 0.62f, belly * 0.66f, belly * 0.62f),
            new(hips - belly * 0.05f, belly * 1.04f, belly * 0.94f, Color: belt),
            new(hips + belly * 0.2f, belly * 1.07f, belly * 0.97f, Color: cloth),
            Fine(hips + up * 0.45f, float.Lerp(belly, chest, 0.45f) * 1.03f, float.Lerp(belly, chest, 0.45f) * 0.94f),
            new(hips + up * 0.76f, chest * 0.96f, chest * 0.8f), new(hips + up * 0.93f, chest * 0.7f, chest * 0.62f),
            new(neck + up * 0.04f, chest * 0.3f, chest * 0.3f));
        if (look.Scarf is { } scarf)
        {
            // Hangs on the chest alone, so it stays stiff when the spine bends, unlike the trunk,
            // which follows hips and chest.
            Follow(BodyPart.Chest).Loft(default, Tone(scarf), look.Sides,
                new(neck - up * 0.2f, chest * 0.6f, chest * 0.55f), new(neck - up * 0.1f, chest * 0.98f, chest * 0.92f),
                new(neck + up * 0.04f, chest * 0.86f, chest * 0.82f), new(neck + up * 0.08f, 0, 0));
            // The loose end, lying down the front of the chest; it comes after the Follow above so
            // that it moves with the scarf.
            if (Near) model.Bar(new(chest * 0.3f, neck - up * 0.1f, chest * 0.8f), new(chest * 0.42f, neck - up * 0.62f, chest * 0.98f),
                chest * 0.2f, Tone(scarf, 0.9f), chest * 0.07f);
        }
        // The cape is the last piece here: whatever is added below this line appears only on dolls
        // that have one.
        if (look.Cape is not { } cape) return;
        float hem = build.Knee * h * 0.9f;
        // Two rings at the height of the hem, the first without width, make a flat underside. The
        // negative forward shifts keep the cloth behind the back, and since it follows only the
        // chest, the legs don't pull at it.
        Follow(BodyPart.Chest).Loft(default, Tone(cape), look.Sides,
            new(hem, 0, 0, -belly * 1.5f), new(hem, belly * 1.5f, belly * 0.24f, -belly * 1.5f),
            new(hips, belly * 1.28f, belly * 0.2f, -belly * 1.18f), new(neck - up * 0.14f, chest * 0.95f, chest * 0.3f, -chest * 0.68f),
            new(neck + up * 0.02f, chest * 0.6f, chest * 0.5f, -chest * 0.1f), new(neck + up * 0.06f, 0, 0));
    }

    void Arm(BodyPart upper, BodyPart lower, BodyPart hand)
    {
        // At gives the wrist also for a build without hand bones, so the hand is drawn either way.
        Vector3 shoulder = At(upper), wrist = At(hand);
        float w = build.ArmWidth * height, fist = build.Hand * height, elbow = At(lower).Y;
        // Sleeves with a colour of their own keep it in full; those that borrow the cloth's are
        // darkened to 0.88, which sets the arms off from the trunk.
        Color skin = Tone(look.Skin), sleeve = look.Bare ? skin : Tone(look.Sleeves ?? look.Cloth, look.Sleeves is null ? 0.88f : 1);
        // Without joints the hand has no bone, and its rings go with the forearm.
        Model model = build.Jointed ? Follow(upper, lower, hand) : Follow(upper, lower);
        int sides = look.Sides - 2;
        // Points along x to the middle of the body: 1 for the left arm, whose shoulder has a
        // negative x, and -1 for the right. It mirrors the slope of the shoulder and the thumb.
        float y = wrist.Y, inwards = -MathF.Sign(shoulder.X);
        // The hand, from the fingertips up. Near has rings at 1.75, 1.6, 1.15, 0.6 and 0 fists
        // below the wrist; far has only 1.75, 0.9 and 0, with the widest one lowered to make up
        // for the missing two.
        Round(model, shoulder with { Y = 0 }, skin, sides, new(y - fist * 1.75f, 0, 0), Fine(y - fist * 1.6f, fist * 0.55f, fist * 0.6f),
            Fine(y - fist * 1.15f, fist * 0.95f, fist), new(y - fist * (Near ? 0.6f : 0.9f), fist, fist * 1.05f),
                new(y, w * 0.8f, w * 0.8f));
        // Starts a little below the wrist and is wider there than the hand's top ring (1.2 against
        // 0.8 of w), which hides the open end of the hand. Above the shoulder the rings lean
        // inwards, so that the arm closes within the trunk.
        Round(model, shoulder with { Y = 0 }, sleeve, sides, new(y - fist * 0.08f, w * 1.2f, w * 1.2f), new(elbow, w * 1.05f, w * 1.05f),
            new(shoulder.Y, w * 1.24f, w * 1.3f), Fine(shoulder.Y + w * 0.6f, w * 0.92f, w * 1.02f, 0, inwards * w * 0.2f),
            Fine(shoulder.Y + w * 1.05f, w * 0.4f, w * 0.5f, 0, inwards * w * 0.5f),
                new(shoulder.Y + w * 1.15f, 0, 0, 0, inwards * w * 0.6f));
        if (!Near) return;
        // a thumb, towards the body
        model.Ball(shoulder with { Y = y - fist * 0.65f } + new Vector3(inwards * fist * 0.3f, 0, fist * 0.95f), new(fist * 0.36f), skin,
            8);
    }

    void Leg(BodyPart upper, BodyPart lower, BodyPart foot)
    {
        Vector3 hip = At(upper);
        float w = build.LegWidth * height, knee = At(lower).Y, ankle = At(foot).Y;
        Color trousers = Tone(look.Trousers, 0.62f), boot = Tone(look.Boots);
        int sides = look.Sides - 2;
        Model model = build.Jointed ? Follow(upper, lower, foot) : Follow(upper, lower);
        // The base has height 0, so the sole lies on the ground. The forward shifts push the foot
        // out in front of the ankle and shrink to none at the top of the shaft.
        Round(model, hip with { Y = 0 }, boot, sides, new(0, 0, 0, w * 0.7f), new(0, w * 1.05f, w * 1.75f, w * 0.75f),
            Fine(ankle * 0.45f, w * 1.2f, w * 1.85f, w * 0.75f), new(ankle * 1.15f, w * 1.05f, w * 1.3f, w * 0.25f),
            new(ankle * 1.7f, w, w * 1.02f));
        // Begins at 1.45 ankles, below the boot's top at 1.7, and is wider, so the trousers cover
        // the boot's open edge. The closed top, w above the hip joint, is buried in the trunk.
        model.Loft(hip with { Y = 0 }, trousers, sides, new(ankle * 1.45f, w * 1.12f, w * 1.14f), new(knee, w * 1.04f, w * 1.08f),
            new(hip.Y, w * 1.25f, w * 1.3f), new(hip.Y + w, 0, 0));
    }

    /// <summary>
    /// The middle of the head's ball, 0.88 of its radius above the neck joint, so that the ball
    /// sinks a little into the neck. ShapeOf places the head's collider with the same 0.88; change
    /// both together.
    /// </summary>
    Vector3 Skull => At(BodyPart.Head) + new Vector3(0, build.Head * height * 0.88f, 0);

    void Face()
    {
        float r = build.Head * height;
        Vector3 at = Skull;
        Color skin = Tone(look.Skin), ink = Tone(Palette.Ink);
        // The proportions 1, 0.93 and 0.95 are those of OnHead, which puts the features on this
        // ball. If only one of the two changes, eyes and mouth sink in or float.
        Model model = Follow(BodyPart.Head).Loft(at, skin, look.Sides, Ball(r, r * 0.93f, r * 0.95f, Near ? look.Sides / 2 + 1 : 5));
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // A direction from the middle of the head, not a place: OnHead turns it into a point,
            // and Spot gets it again as the way the eye faces.
            Vector3 eye = new(side * 0.37f, -0.06f, 0.92f);
            // From afar the eyes are larger, 0.26 by 0.42 of the radius instead of 0.21 by 0.36,
            // but have half the corners.
            model.Spot(at + OnHead(eye, r), eye, r * (Near ? 0.21f : 0.26f), r * (Near ? 0.36f : 0.42f), ink, Near ? 12 : 6);
            // Fierce brows stand before the check for Near, so a crowd shows them too; the calmer
            // ones below are for near dolls only. They rise outwards, from 0.1 beside the nose to
            // 0.38.
            if (look.Mood == Mood.Fierce)
                model.Stripe(at, r * 0.1f, ink, OnHead(new(side * 0.12f, 0.1f, 1), r), OnHead(new(side * 0.36f, 0.22f, 0.95f), r),
                    OnHead(new(side * 0.66f, 0.38f, 0.8f), r));
            if (!Near) continue;
            // The shift in x is not multiplied by side, so both eyes shine on the same side, as
            // from one light. The factor 1.01 below lifts the glint above the eye's own spot.
            Vector3 glint = eye + new Vector3(-0.035f, 0.09f, 0);
            model.Spot(at + OnHead(glint, r * 1.01f), eye, r * 0.085f, r * 0.11f, Tone(SKColors.White), 8);
            Vector3 cheek = new(side * 0.62f, -0.34f, 0.74f);
            model.Spot(at + OnHead(cheek, r), cheek, r * 0.26f, r * 0.17f, Tone(Mix(look.Skin ?? Palette.Skin, Palette.Red, 0.28f)), 10);
            if (look.Mood != Mood.Fierce)
                model.Stripe(at, r * 0.06f, Tone(look.Hair == Hair.None ? Palette.Ink : look.HairColor, 0.8f),
                    OnHead(new(side * 0.22f, 0.3f, 0.93f), r), OnHead(new(side * 0.4f, 0.37f, 0.87f), r),
                        OnHead(new(side * 0.56f, 0.32f, 0.82f), r));
            // Ears, left out under hats and hair that cover the sides of the head.
            if (look.Hat is not (Hat.Helmet or Hat.Hood or Hat.Horns) && look.Hair != Hair.Long)
                model.Ball(at + new Vector3(side * r * 0.98f, -r * 0.1f, 0), new Vector3(0.14f, 0.2f, 0.17f) * r, skin, 8);
        }
        if (!Near) return;
        model.Ball(at + OnHead(new(0, -0.2f, 1), r * 0.99f), new Vector3(0.13f, 0.1f, 0.1f) * r,
            Tone(Mix(look.Skin ?? Palette.Skin, Palette.Red, 0.16f)), 8);
        // The beard from Grow takes the mouth's place.
        if (look.Beard) return;
        // How far the middle of the mouth lies above its corners, which stay at -0.42. Happy puts
        // the middle at -0.55, a smile; Calm at -0.49; any other mood at -0.35, so that the
        // corners hang.
        float smile = look.Mood switch { Mood.Happy => -0.13f, Mood.Calm => -0.07f, _ => 0.07f };
        model.Stripe(at, r * 0.07f, ink, OnHead(new(-0.22f, -0.42f, 0.9f), r), OnHead(new(-0.1f, -0.42f + smile * 0.8f, 0.92f), r),
            OnHead(new(0, -0.42f + smile, 0.92f), r), OnHead(new(0.1f, -0.42f + smile * 0.8f, 0.92f), r),
                OnHead(new(0.22f, -0.42f, 0.9f), r));
    }

    /// <summary>
    /// A share of 0 gives a and 1 gives b: from 200 to 100 with 0.25 gives 175. Fractions are cut
    /// off, the alpha of both is ignored, and the share must stay between 0 and 1 for the bytes to
    /// hold the result.
    /// </summary>
    static SKColor Mix(SKColor a, SKColor b, float share) => new((byte)float.Lerp(a.Red, b.Red, share),
        (byte)float.Lerp(a.Green, b.Green, share), (byte)float.Lerp(a.Blue, b.Blue, share));

    /// <summary>A point just above the skin of the head.</summary>
    static Vector3 OnHead(Vector3 direction, float radius) => Vector3.Normalize(direction) * new Vector3(1, 0.93f, 0.95f) * radius * 1.015f;

    /// <summary>
    /// Rings of an ellipsoid from its lowest point to its highest, evenly spaced by angle: 4 bands
    /// give 5 rings, at -1, -0.71, 0, 0.71 and 1 times up. It divides by rings, which must be above
    /// 0.
    /// </summary>
    static Ring[] Ball(float side, float up, float depth, int rings)
    {
        Ring[] ball = new Ring[rings + 1];
        for (int i = 0; i <= rings; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / rings);
            // The poles get a width of exactly 0, because the sine of pi in floats is only close
            // to it and would leave a tiny hole or a negative width.
            ball[i] = i == 0 || i == rings ? new(-cos * up, 0, 0) : new(-cos * up, sin * side, sin * depth);
        }
        return ball;
    }

    /// <summary>The upper part of a ball, from a height on.</summary>
    Ring[] Dome(float radius, float from, float back = 0)
    {
        int rings = Near ? 6 : 3;
        // The height is a share of the radius, so it must lie between -1 and 1. With 0.2 the dome
        // starts at 0.2 of the radius, where it is 0.98 of the radius wide, and the angles run
        // from there to the top.
        float start = MathF.Asin(from);
        Ring[] dome = new Ring[rings + 1];
        for (int i = 0; i <= rings; i++)
        {
            (float sin, float cos) = MathF.SinCos(float.Lerp(start, MathF.PI / 2, (float)i / rings));
            // Despite its name, back is handed on as the ring's forward shift: negative values
            // move the dome towards the back of the head.
            dome[i] = i == rings ? new(radius, 0, 0, back) : new(sin * radius, cos * radius, cos * radius * 0.98f, back);
        }
        return dome;
    }

    void Grow()
    {
        float r = build.Head * height;
        Vector3 at = Skull;
        Color color = Tone(look.HairColor), dark = Tone(look.HairColor, 0.88f);
        int sides = look.Sides;
        Model model = Follow(BodyPart.Head);
        if (look.Hair != Hair.None)
        {
            // The cap of hair that each style builds on. Its lower rings sit far back to leave the
            // face free: at 0.1 r the front reaches 0.84 - 0.24 = 0.6 r, behind the skin at about
            // 0.94 r. At 0.42 r it reaches 0.9 r, past the skin at 0.85 r, and so forms the
            // hairline.
            model.Loft(at, color, sides, new(-r * 0.5f, r * 0.5f, r * 0.3f, -r * 0.6f), new(-r * 0.35f, r * 0.88f, r * 0.6f, -r * 0.42f),
                new(r * 0.1f, r * 1.06f, r * 0.84f, -r * 0.24f), new(r * 0.42f, r * 1.02f, r * 0.98f, -r * 0.08f),
                new(r * 0.78f, r * 0.74f, r * 0.76f, -r * 0.04f), new(r * 0.98f, r * 0.36f, r * 0.38f, -r * 0.02f), new(r * 1.04f, 0, 0));
            // The other hats come down over the forehead, where these balls would stick through.
            if (Near && look.Hat is Hat.None or Hat.Band) // locks over the forehead
                model.Ball(at + new Vector3(r * 0.28f, r * 0.66f, r * 0.62f), new Vector3(0.5f, 0.22f, 0.3f) * r, color, 10)
                    .Ball(at + new Vector3(-r * 0.34f, r * 0.68f, r * 0.6f), new Vector3(0.36f, 0.2f, 0.28f) * r, dark, 10);
        }
        switch (look.Hair)
        {
            case Hair.Long:
                model.Loft(at, dark, sides, new(-r * 1.35f, 0, 0, -r * 0.72f), new(-r * 1.25f, r * 0.6f, r * 0.2f, -r * 0.72f),
                    new(-r * 0.5f, r * 0.98f, r * 0.4f, -r * 0.55f), new(r * 0.2f, r * 1.02f, r * 0.6f, -r * 0.38f),
                        new(r * 0.6f, 0, 0, -r * 0.3f));
                break;
            case Hair.Tail:
                // The tie, placed where the tail leaves the head; the tail itself hangs behind it,
                // clear of the neck.
                model.Ball(at + new Vector3(0, r * 0.5f, -r * 1.05f), new(r * 0.2f), Tone(Palette.Red), 8);
                model.Loft(at, color, sides - 2, new(-r * 0.95f, 0, 0, -r * 1.55f), new(-r * 0.5f, r * 0.24f, r * 0.2f, -r * 1.6f),
                    new(r * 0.1f, r * 0.36f, r * 0.3f, -r * 1.5f), new(r * 0.55f, r * 0.2f, r * 0.2f, -r * 1.2f),
                        new(r * 0.65f, 0, 0, -r * 1.1f));
                break;
            case Hair.Crest:
                // Five balls on an arc over the middle of the head, 0.42 radians apart. The first,
                // at -0.42, is above the forehead, the second on the very top, and the last, at
                // 1.26, low on the back.
                for (int i = 0; i < 5; i++)
                {
                    (float sin, float cos) = MathF.SinCos((i - 1) * 0.42f);
                    model.Ball(at + new Vector3(0, cos, -sin) * r * 1.02f, new Vector3(0.13f, 0.34f, 0.34f) * r, i % 2 == 0 ? color : dark,
                        8);
                }
                break;
        }
        // Stands apart from the hair, so a bald doll can have a beard; it still takes its colour
        // from HairColor.
        if (!look.Beard) return;
        model.Loft(at, color, sides, new(-r * 1.5f, 0, 0, r * 0.62f), new(-r * 1.15f, r * 0.42f, r * 0.26f, r * 0.66f),
            new(-r * 0.7f, r * 0.82f, r * 0.46f, r * 0.54f), new(-r * 0.4f, r * 0.9f, r * 0.42f, r * 0.52f),
                new(-r * 0.3f, r * 0.8f, r * 0.3f, r * 0.5f));
        // The moustache, a little lighter than the beard so that it shows against it.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            model.Ball(at + new Vector3(side * r * 0.24f, -r * 0.36f, r * 0.94f), new Vector3(0.3f, 0.13f, 0.14f) * r,
                Tone(look.HairColor, 1.06f), 8);
    }

    void Cover()
    {
        float r = build.Head * height;
        Vector3 at = Skull;
        Color color = Tone(look.HatColor), light = Tone(look.HatColor, 1.12f), dark = Tone(look.HatColor, 0.82f);
        int sides = look.Sides;
        Model model = Follow(BodyPart.Head);
        // Hats are sized to clear the hair, whose widest ring is 1.06 r. A new hat must also fit
        // the checks on look.Hat for ears in Face and for locks in Grow. Hat.None matches no case
        // and adds nothing.
        switch (look.Hat)
        {
            case Hat.Helmet:
                model.Loft(at, color, sides, Dome(r * 1.13f, 0.2f, -r * 0.03f));
                // Reaches from 0.16 r to 0.36 r and so hides the open lower edge of the dome,
                // which starts at about 0.23 r.
                Brim(model, at, dark, r * 1.15f, r * 0.16f, r * 0.2f);
                // the plume
                model.Loft(at, Tone(Palette.Red), Near ? 8 : 5, new(r * 1.0f, r * 0.13f, r * 0.18f, -r * 0.05f),
                    new(r * 1.35f, r * 0.19f, r * 0.36f, -r * 0.16f), new(r * 1.6f, r * 0.16f, r * 0.34f, -r * 0.42f),
                    new(r * 1.62f, r * 0.05f, r * 0.1f, -r * 0.85f));
                break;
            case Hat.Horns:
                model.Loft(at, color, sides, Dome(r * 1.1f, 0.24f, -r * 0.03f));
                if (Near) Brim(model, at, Tone(Palette.Gold), r * 1.12f, r * 0.2f, r * 0.18f);
                foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                    model.Loft(at, Tone(Palette.Bone), Near ? 10 : 5, new(r * 0.32f, r * 0.1f, r * 0.22f, 0, side * r * 0.8f),
                        new(r * 0.45f, r * 0.3f, r * 0.24f, 0, side * r * 1.12f), new(r * 0.8f, r * 0.19f, r * 0.18f, 0, side * r * 1.42f),
                        new(r * 1.25f, r * 0.1f, r * 0.1f, 0, side * r * 1.4f), new(r * 1.55f, 0, 0, 0, side * r * 1.28f));
                break;
            case Hat.Cap:
                model.Loft(at, color, sides, Dome(r * 1.08f, 0.28f));
                // The peak: rings pushed forwards by up to 1.1 r, which draw back as they rise
                // until the last closes inside the cap.
                model.Loft(at, dark, sides, new(r * 0.26f, r * 0.56f, r * 0.3f, r * 1.1f), new(r * 0.3f, r * 0.72f, r * 0.5f, r * 1.0f),
                    new(r * 0.4f, r * 0.66f, r * 0.44f, r * 0.86f), new(r * 0.5f, 0, 0, r * 0.6f));
                model.Ball(at + new Vector3(0, r * 1.1f, 0), new(r * 0.12f), light, Near ? 8 : 4);
                break;
            case Hat.Crown:
                Crown(model, at, r);
                break;
            case Hat.Hood:
                // Like the hair, the lower rings are shifted back so that the face looks out; the
                // tip at 1.3 r falls behind the head.
                model.Loft(at, color, sides, new(-r * 1.05f, r * 0.72f, r * 0.6f, -r * 0.12f),
                    new(-r * 0.5f, r * 1.05f, r * 0.84f, -r * 0.26f),
                    new(r * 0.1f, r * 1.16f, r * 0.96f, -r * 0.24f), new(r * 0.55f, r * 1.04f, r * 1.02f, -r * 0.1f),
                    new(r * 0.95f, r * 0.62f, r * 0.66f, -r * 0.16f), new(r * 1.3f, 0, 0, -r * 0.42f));
                break;
            case Hat.Band:
                Brim(model, at, color, r * 1.05f, r * 0.3f, r * 0.22f);
                // The two loose ends of the knot, spreading apart down the back of the head.
                foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                    model.Bar(at + new Vector3(side * r * 0.06f, r * 0.36f, -r * 1.0f), at + new Vector3(side * r * 0.3f, -r * 0.2f,
                        -r * 1.3f),
                        r * 0.11f, dark, r * 0.04f);
                break;
            case Hat.TopHat:
                // The red ring is the ribbon, after which the hat's colour has to be named again.
                // The last two rings share a height and make the flat top.
                model.Loft(at, color, sides, new(r * 0.42f, r * 0.8f, r * 0.78f), new(r * 0.46f, r * 1.3f, r * 1.26f),
                    new(r * 0.54f, r * 1.3f, r * 1.26f),
                    new(r * 0.56f, r * 0.8f, r * 0.78f, Color: Tone(Palette.Red)), new(r * 0.82f, r * 0.78f, r * 0.76f, Color: color),
                    new(r * 1.5f, r * 0.86f, r * 0.84f), new(r * 1.58f, r * 0.78f, r * 0.76f), new(r * 1.58f, 0, 0));
                break;
            case Hat.Ears:
                model.Loft(at, color, sides, Dome(r * 1.1f, 0.36f, -r * 0.06f));
                foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                {
                    Vector3 ear = at + new Vector3(side * r * 0.42f, 0, 0);
                    model.Loft(ear, color, sides - 2, new(r * 0.85f, r * 0.2f, r * 0.12f),
                        new(r * 1.3f, r * 0.28f, r * 0.14f, 0, side * r * 0.06f),
                        new(r * 1.8f, r * 0.22f, r * 0.1f, -r * 0.04f, side * r * 0.14f),
                            new(r * 2.05f, 0, 0, -r * 0.06f, side * r * 0.18f));
                    // The inside of the ear. It lies 0.15 r forwards because the ear is up to 0.14
                    // r deep there and would otherwise swallow it.
                    if (Near) model.Spot(ear + new Vector3(side * r * 0.07f, r * 1.4f, r * 0.15f), Vector3.UnitZ, r * 0.26f, r * 0.7f,
                        Tone(Palette.Rose), 10);
                }
                break;
        }
    }

    /// <summary>
    /// A band around the head from the height from to from + high. Near adds a narrower ring below
    /// and above, which bends the edges in towards the head; far keeps the plain band of two rings.
    /// </summary>
    void Brim(Model model, Vector3 at, Color color, float radius, float from, float high) => Round(model, at, color, look.Sides,
        Fine(from - high * 0.1f, radius * 0.9f, radius * 0.88f), new(from, radius * 1.02f, radius),
            new(from + high, radius, radius * 0.98f),
        Fine(from + high * 1.1f, radius * 0.86f, radius * 0.84f));

    void Crown(Model model, Vector3 at, float r)
    {
        Color gold = Tone(Palette.Gold), amber = Tone(Palette.Amber);
        // The rings climb the outside to 1.0 r, step inwards at that height and go down again to
        // 0.8 r, where the last one closes. That gives the rim a thickness and the crown a sunken
        // floor.
        model.Loft(at, amber, look.Sides, new(r * 0.5f, r * 0.84f, r * 0.82f), new(r * 0.52f, r * 0.94f, r * 0.92f),
            new(r * 0.68f, r * 0.95f, r * 0.93f, Color: gold), new(r * 1.0f, r * 1.04f, r * 1.02f), new(r * 1.0f, r * 0.94f, r * 0.92f),
            new(r * 0.8f, r * 0.8f, r * 0.78f), new(r * 0.8f, 0, 0));
        // Six points, 60 degrees apart, the first at the front. The same sine and cosine shift
        // each tip by 0.06 r, so that the points lean outwards.
        for (int i = 0; i < 6; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 6);
            Vector3 aside = new Vector3(sin, 0, cos) * r;
            model.Loft(at + aside * 0.98f, gold, 5, new(r * 0.9f, r * 0.24f, r * 0.2f),
                new(r * 1.36f, r * 0.04f, r * 0.04f, cos * r * 0.06f, sin * r * 0.06f));
            if (Near) model.Ball(at + aside * 1.05f + new Vector3(0, r * 1.42f, 0), new(r * 0.1f), gold, 8)
                .Ball(at + aside * 0.96f + new Vector3(0, r * 0.6f, 0), new(r * 0.08f), Tone(i % 2 == 0 ? Palette.Red : Palette.Blue), 6);
        }
    }

    void Hold()
    {
        // The middle of the fist, below the wrist, so that the grip passes through the hand.
        Vector3 hand = At(BodyPart.RightHand) - new Vector3(0, build.Hand * height * 0.8f, 0);
        Model model = Follow(build.Jointed ? BodyPart.RightHand : BodyPart.RightLowerArm);
        AddHeld(model, look.Held, hand, height, Near);
        if (!look.Shield) return;
        Vector3 arm = At(BodyPart.LeftHand) + new Vector3(-build.Hand * 1.25f * height, 0, 0);
        // Goes with the forearm even where the hand has a bone, so a turn of the wrist leaves the
        // shield still. Minus x is outwards for the left arm.
        Follow(BodyPart.LeftLowerArm).Plate(arm, -Vector3.UnitX, 0.16f * height, 0.04f * height, look.Sides, Tone(look.Cloth),
            Tone(Palette.Gold));
    }

    /// <summary>What a hand holds. The arm hangs: it points forwards.</summary>
    /// <param name="size">The height of who holds it.</param>
    public static void AddHeld(Model model, Held held, Vector3 hand, float size, bool near = true)
    {
        // Uses no doll, only its arguments, so it also serves a model of its own. On a skin, the
        // caller must first have called Follow for the hand. The numbers below are shares of size:
        // for a holder of 1.6, the sword's blade runs from 0.128 to 0.736 in front of the hand.
        Color steel = Tone(Palette.Steel), wood = Tone(Palette.Wood), gold = Tone(Palette.Gold);
        int sides = near ? 10 : 6;
        switch (held)
        {
            case Held.Sword:
                if (near) Bar(0, -0.05f, 0.07f, 0.018f, wood);
                model.Bar(hand + new Vector3(0, -0.075f, 0.075f) * size, hand + new Vector3(0, 0.075f, 0.075f) * size, 0.022f * size, gold);
                Bar(0, 0.08f, 0.46f, 0.042f, steel, 0.014f, pointed: true);
                break;
            case Held.Club:
                model.Rod(hand + new Vector3(0, 0, -0.06f) * size, Vector3.UnitZ, wood, sides,
                    (0, 0), (0.022f * size, 0), (0.022f * size, 0.1f * size), (0.07f * size, 0.34f * size), (0.06f * size, 0.44f * size),
                        (0, 0.47f * size));
                if (near)
                    for (int i = 0; i < 4; i++)
                    {
                        (float sin, float cos) = MathF.SinCos(i * MathF.PI / 2 + 0.6f);
                        // Four spikes a quarter turn apart, alternately 0.26 and 0.32 along the
                        // club, around its thickest part. The root is 0.05 from the axis, inside
                        // the wood, and the tip at 0.1 stands out.
                        Vector3 out_ = new(sin, cos, 0),
                            root = hand + new Vector3(0, 0, 0.26f + i % 2 * 0.06f) * size + out_ * 0.05f * size;
                        model.Bar(root, root + out_ * 0.05f * size, 0.018f * size, Tone(Palette.Bone), end: 0.002f * size);
                    }
                break;
            case Held.Spear:
                Bar(0, -0.35f, 0.5f, 0.014f, wood);
                Bar(0, 0.5f, 0.68f, 0.04f, steel, 0.014f, pointed: true);
                break;
            case Held.Axe:
                Bar(0, -0.06f, 0.4f, 0.018f, wood);
                // The blade starts just above the shaft and widens downwards to its edge, from
                // 0.03 to 0.11.
                model.Bar(hand + new Vector3(0, 0.02f, 0.31f) * size, hand + new Vector3(0, -0.15f, 0.31f) * size, 0.03f * size, steel,
                    0.014f * size, end: 0.11f * size);
                break;
        }

        // Takes unscaled shares and multiplies them by size, for pieces parallel to z; calls to
        // model.Bar itself must scale each length on their own.
        void Bar(float up, float from, float to, float width, Color color, float depth = 0, bool pointed = false) =>
            model.Bar(hand + new Vector3(0, up, from) * size, hand + new Vector3(0, up, to) * size, width * size, color, depth * size,
                pointed: pointed);
    }
}
