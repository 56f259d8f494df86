/*
 * Builds the solid things of the game as markup: meshes, object trees for the traps, and the
 * cannon enemy. Run passes models to its local Save, which writes them under the props folder; the
 * trees refer to those files by name, so a name must change in both places. Traps that move go
 * through the local Trap, which writes a clip made by Moves, a resting pose, a controller and the
 * object. Bob, Stab and Button gain parts after Trap returns and are then written again under the
 * same path. The cannon trap has no clip and is written directly.
 */
namespace DovrikEnter.Art;

/// <summary>Weapons, boxes and traps.</summary>
sealed class PunchProps : Generator
{
    const string Folder = "casualgame/dovrik/props/", Inked = "casualgame/dovrik/props/inked.xml";

    /// <summary>
    /// Bytes become fractions of 1 and are then multiplied: by 0.8 darkens, by 1.3 brightens.
    /// Nothing is clamped here, so a bright channel can pass 1 (200 at 1.5 gives about 1.18). The
    /// alpha of c is not read.
    /// </summary>
    static Color Tone(SKColor c, float by = 1) => new(c.Red / 255f * by, c.Green / 255f * by, c.Blue / 255f * by);

    static Element Mesh(string name) => new("MeshRenderer", ("mesh", $"{Folder}{name}.xml"), ("materials", Inked));

    public override void Run(GeneratorOutput output)
    {
        output.Markup(Inked, new("Material", ("shader", "Inked")));
        Save("bat", Props.Bat());
        Save("plunger", Props.Plunger());
        Save("gun", Props.Gun());
        Save("crossbow", Props.Crossbow());
        Save("shield", Props.Shield(Palette.Red));
        Save("handcannon", Props.Cannon());
        Save("axe", Props.DoubleAxe());
        Save("crate", Props.Crate(1.5f));
        Save("wheel", Props.Wheel(0.75f, 0.3f, Palette.Red));
        Save("ball", new Model().Ball(default, new(0.26f), Tone(Palette.Ink, 1.5f), 16)
            .Ball(new(-0.08f, 0.1f, -0.08f), new(0.08f), Color.White, 8));
        Save("cork", new Model().Ball(default, new Vector3(0.13f, 0.13f, 0.17f), Tone(Palette.Earth, 1.3f), 12));
        // It lies along z with its tip at 0.62. The head starts at 0.38, inside the shaft that
        // ends at 0.4, so no gap shows between them.
        Save("arrow", new Model().Bar(new(0, 0, -0.5f), new(0, 0, 0.4f), 0.04f, Tone(Palette.Wood))
            .Bar(new(0, 0, 0.38f), new(0, 0, 0.62f), 0.08f, Tone(Palette.Steel), pointed: true)
            .Box(new(0, 0, -0.42f), new(0.22f, 0.02f, 0.2f), Tone(Palette.Red)));

        // a cannon: what falls apart are its wheels and its bed
        Save("barrel", Big(1.7f));
        Save("bed", new Model().Box(new(0, 0, 0), new(0.7f, 0.35f, 1.5f), Tone(Palette.Wood)));
        output.Markup("casualgame/dovrik/role/EnemyCannon.xml", Cannon());

        // Pairs are radius and distance along the axis. The handle rises 3.6 from the origin,
        // which is the point the hammer turns about, and the head is centred at height 3.9, from z
        // -0.9 to 0.9. The collider in the trap below repeats these numbers and has to follow
        // them.
        Save("hammer", new Model().Rod(default, Vector3.UnitY, Tone(Palette.Wood), 10, (0, 0), (0.14f, 0), (0.12f, 3.6f))
            .Rod(new(0, 3.9f, -0.9f), Vector3.UnitZ, Tone(Palette.Red), 18, (0, 0), (0.62f, 0), (0.7f, 0.1f), (0.7f, 0.3f), (0.6f, 0.4f),
                (0.6f, 1.4f), (0.7f, 1.5f), (0.7f, 1.7f), (0.62f, 1.8f), (0, 1.8f)));
        Save("post", new Model().Box(new(0, 0.2f, 0), new(0.9f, 0.4f, 0.9f), Tone(Palette.Stone)));
        // The origin is where it hangs, and the ball's middle is 5 below. The trap turns the whole
        // model about the origin, so this 5 is the length of the swing and returns in the
        // collider's offset.
        Model bob = new Model().Ball(new(0, -5, 0), new(0.95f), Tone(Palette.Stone, 0.9f), 20);
        // Nine beads make the chain, from y -0.4 down to -0.4 - 8 * 0.42 = -3.76.
        for (int i = 0; i < 9; i++) bob.Ball(new(0, -0.4f - i * 0.42f, 0), new(0.12f), Tone(Palette.Steel), 8);
        for (int i = 0; i < 8; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 8);
            // Studs stand 45 degrees apart around the ball's middle. They start at 0.85, inside
            // the radius of 0.95, so their bases are hidden, and their tips reach 0.85 + 0.4 =
            // 1.25.
            bob.Rod(new Vector3(cos * 0.85f, -5, sin * 0.85f), new(cos, 0, sin), Tone(Palette.Steel), 8, (0.16f, 0), (0, 0.4f));
        }
        for (int i = 0; i < 7; i++) // it hangs on a small cloud, which looks the same however it turns
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 7);
            // The ring lies in x and y, the plane in which the clip's rotation.z turns it.
            bob.Ball(new(cos * 0.55f, sin * 0.55f, 0), new(0.55f), Color.White, 12);
        }
        Save("bob", bob);
        Save("spikes", Props.Spikes(1.8f));
        Model holes = new Model().Box(new(0, 0.012f, 0), new(1.9f, 0.02f, 1.9f), Tone(Palette.Stone, 0.8f));
        // Four by four, 0.45 apart and centred: i = 6 is column 2, row 1, so x 0.225 and z -0.225.
        // The row relies on whole-number division. The slab's top is at 0.022 and the discs at
        // 0.026, just above it, so that the two surfaces do not fight for the same pixels.
        for (int i = 0; i < 16; i++)
            holes.Turned(new(-0.675f + i % 4 * 0.45f, 0.026f, -0.675f + i / 4 * 0.45f), Tone(Palette.Ink), 10, (0.15f, 0), (0, 0));
        Save("holes", holes);
        Save("plate", new Model().Turned(default, Tone(Palette.Gold), 24, (0.85f, 0), (0.85f, 0.1f), (0.75f, 0.14f), (0, 0.14f))
            .Turned(new(0, 0.13f, 0), Tone(Palette.Amber), 24, (0.5f, 0), (0.45f, 0.04f), (0, 0.04f)));

        // It leans back from -14 to -26, strikes at 88 degrees at 0.34 seconds, bounces to 80 and
        // settles. The hammer sound has its drum at 0.34 too, so the two times must change
        // together.
        Element fall = Moves("Object001 (1)", "rotation.x", (0, -14), (0.12f, -26), (0.34f, 88), (0.42f, 80), (0.5f, 88));
        // One clip has to hold both curves, so the curve is taken out of a clip built just for it.
        // The dust is switched on at 0.34, the moment of the blow; the key at 0.33 holds it off
        // until then. The clip's length stays that of the first curve, 0.5.
        fall.Add(Moves("dust", "active", (0, 0), (0.33f, 0), (0.34f, 1)).Children[0]);
        // At 88 degrees the head, 3.9 along the handle, comes down near z 3.9, which is where the
        // dust object waits. The names "dust" and "Object001 (1)" are the paths of the curves
        // above, so renaming either object would leave its curve without a target.
        Trap("Hammer", new("HammerTrap"), fall,
            new Element("object", ("name", "dust"), ("position", new Vector3(0, 0.2f, 3.9f)), ("active", false))
            {
                new Element("Particles", ("sprite", "casualgame/dovrik/art/puff.png"), ("loop", false), ("duration", 0.3f), ("rate", 0f),
                    ("life", "0.4 0.7"), ("speed", "2 5"), ("size", "0.8 1.5"), ("rotation", "0 360"), ("drag", 0.7f), ("space", "World"))
                    { new Element("shape", ("form", "Sphere"), ("radius", 0.6f)), new Element("burst", ("time", 0f), ("count", 10)) },
            },
            new Element("object", ("name", "Object001 (1)"), ("position", new Vector3(0, 0.4f, 0)), ("rotation", new Vector3(-14, 0, 0)))
            {
                Mesh("hammer"), new Element("BoxCollider3D", ("offset", new Vector3(0, 3.9f, 0)), ("size", new Vector3(1.3f, 1.3f, 1.8f))),
                new Element("Body3D", ("kind", "Kinematic")), new Element("TrapColliderProxy"),
            },
            new Element("object", ("name", "Point"), ("position", new Vector3(0, 9, 8))),
            new Element("object", ("name", "post")) { Mesh("post") });
        // The curve's path is empty because the root itself swings, from 82 degrees through 0 at
        // half a second to -82. Mesh, collider and body therefore go on the root and turn with it.
        Element ball = Trap("Bob", new("BobTrap"), Moves("", "rotation.z", (0, 82), (0.5f, 0), (1, -82)),
            new Element("object", ("name", "point"), ("position", new Vector3(-9, 2, 0))));
        ball.Add([Mesh("bob"), new Element("SphereCollider3D", ("offset", new Vector3(0, -5, 0)), ("radius", 1.05f)),
            new Element("Body3D", ("kind", "Kinematic"))]);
        output.Markup("casualgame/dovrik/traps/Bob.xml", ball);
        // The spikes wait 0.95 below, shoot up to 0.1 in 0.08 seconds and sink back to 0. That
        // first key is also the height of the resting pose.
        Element stab = Trap("Stab", new("StabTrap"), Moves("", "position.y", (0, -0.95f), (0.08f, 0.1f), (0.14f, 0)));
        stab.Add([Mesh("spikes"),
            new Element("BoxCollider3D", ("offset", new Vector3(0, 0.4f, 0)), ("size", new Vector3(1.6f, 0.7f, 1.6f))),
            new Element("Body3D", ("kind", "Kinematic"))]);
        output.Markup("casualgame/dovrik/traps/Stab.xml", stab);
        output.Markup("casualgame/dovrik/traps/Cannon.xml", new("object")
        {
            new Element("CannonTrap"),
            new Element("object", ("name", "barrel"), ("position", new Vector3(0, 1.1f, 0)))
                { Mesh("barrel"), new Element("CapsuleCollider3D", ("radius", 0.5f), ("height", 1.6f)) },
            new Element("object", ("name", "left"), ("position", new Vector3(-0.6f, 0.75f, 0.1f))) { Mesh("wheel") },
            new Element("object", ("name", "right"), ("position", new Vector3(0.6f, 0.75f, 0.1f))) { Mesh("wheel") },
            new Element("object", ("name", "ball"), ("position", new Vector3(0, 1.3f, 2.6f))) { new Element("TrapBulletProxy") },
        });
        // Just the plate sinks, by 0.1, and the star goes along as its child. The trigger box is
        // added to the root below, so it stays in place while the plate moves.
        Element button = Trap("Button", new("TrapButton"), Moves("plate", "position.y", (0, 0), (0.08f, -0.1f)),
            new Element("object", ("name", "plate"))
            {
                Mesh("plate"),
                new Element("object", ("name", "star"), ("position", new Vector3(0, 0.2f, 0)), ("rotation", new Vector3(90, 0, 0)))
                {
                    new Element("SpriteRenderer", ("sprite", "casualgame/dovrik/art/star.png"), ("color", "#ff8070")),
                    new Element("RotateProxy", ("speed", 50f)), // come here
                },
            });
        button.Add(new Element("BoxCollider3D", ("offset", new Vector3(0, 0.25f, 0)), ("size", new Vector3(1.5f, 0.5f, 1.5f)),
            ("trigger", true)));
        output.Markup("casualgame/dovrik/traps/Button.xml", button);

        void Save(string name, Model model) => output.Markup($"{Folder}{name}.xml", model.ToElement());

        // its clip runs when its trigger is set, and its end stays
        Element Trap(string name, Element trap, Element clip, params Element[] children)
        {
            // The clip passed in is changed here, so each call needs a clip of its own. Its files
            // go to a folder in lower case ("Bob" gives traps/bob/), while the object keeps the
            // name as given (traps/Bob.xml).
            string folder = "casualgame/dovrik/traps/" + name.ToLowerInvariant();
            (string on, string off, string sound) = name switch
            {
                "Button" => ("Down", "Up", "plate"), "Stab" => ("Start", "Idle", "spikes"), "Bob" => ("Start", "Idle", "ball"),
                _ => ("Start", "Idle", "hammer"),
            };
            // Copied before the event is added: the loop below must meet curves alone, since an
            // event has no keys to split.
            Element[] curves = [.. clip.Children];
            clip.Add(new Element("event", ("time", 0f), ("method", "Play"))); // its sound
            output.Markup(folder + "/go.xml", clip);
            Element rest = new("AnimationClip", ("length", 0.1f));
            foreach (Element curve in curves)
            {
                // The resting pose holds the first value of each curve. "0 -14; 0.12 -26" gives "0
                // -14", then "-14", and the new keys are "0 -14". This relies on the separators
                // that Moves writes: a semicolon between keys and one space between time and
                // value.
                string first = curve["keys"]!.Split(';')[0].Trim().Split(' ')[1];
                rest.Add(new Element("curve", ("path", curve["path"] ?? ""), ("field", curve["field"]!), ("keys", "0 " + first)));
            }
            output.Markup(folder + "/rest.xml", rest);
            // The triggers bear the names of the states they lead to. Going on has no fade, so the
            // trap strikes at once; going back blends over 0.15 seconds.
            output.Markup(folder + "/moves.xml", new("AnimatorController", ("triggers", $"{on}; {off}"))
            {
                new Element("state", ("name", off), ("clip", "./rest.xml")), new Element("state", ("name", on), ("clip", "./go.xml")),
                new Element("transition", ("from", off), ("to", on), ("when", on)),
                new Element("transition", ("from", on), ("to", off), ("when", off), ("fade", 0.15f)),
            });
            Element root = new("object")
            {
                trap, new Element("Animator", ("controller", folder + "/moves.xml")),
                new Element("SoundSource", ("clip", $"casualgame/dovrik/sound/{sound}.wav"), ("playAtStart", false)),
            };
            root.Add(children);
            output.Markup($"casualgame/dovrik/traps/{name}.xml", root);
            return root;
        }

        // The length is the time of the last key, so keys must come in order of time and there
        // must be at least one. Invariant formatting keeps the point in 0.12 whatever the
        // machine's language; a decimal comma would change the numbers in the file.
        static Element Moves(string path, string field, params (float Time, float Value)[] keys) =>
            new("AnimationClip", ("length", keys[^1].Time))
            {
                new Element("curve", ("path", path), ("field", field),
                    ("keys", string.Join("; ", keys.Select(k => FormattableString.Invariant($"{k.Time} {k.Value}"))))),
            };
    }

    /// <summary>A barrel that looks at you. What has alpha 0 keeps its colour; the ring takes that of its side.</summary>
    static Model Big(float scale)
    {
        Model barrel = new Model().Place(default, 0, scale);
        // The profile runs up the outside to the lip at 1.28, then turns inward and back to 0.9,
        // which makes a hollow muzzle 0.38 deep.
        barrel.Rod(new(0, 0, -0.3f), Vector3.UnitZ, Tone(Palette.Plum, 1.3f).WithAlpha(0), 18, (0, 0), (0.14f, 0.02f), (0.3f, 0.14f),
            (0.32f, 0.4f), (0.24f, 1.1f), (0.33f, 1.14f), (0.33f, 1.28f), (0.22f, 1.28f), (0.2f, 0.9f), (0, 0.9f));
        barrel.Rod(new(0, 0, -0.3f), Vector3.UnitZ, Color.White, 18, (0.32f, 1.12f), (0.36f, 1.14f), (0.36f, 1.28f), (0.25f, 1.29f));
        // The pupil's middle is about 0.085 from the eye's and its radius is 0.05, so it stands
        // about 0.025 out of the white ball of radius 0.11. Wholly inside, it would not be seen.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            barrel.Ball(new(side * 0.16f, 0.27f, 0.36f), new(0.11f), Color.White.WithAlpha(0), 12)
                .Ball(new(side * 0.16f, 0.3f, 0.44f), new(0.05f), Tone(Palette.Ink).WithAlpha(0), 8);
        return barrel.Place(default);
    }

    static Element Cannon()
    {
        return new("object")
        {
            new Element("object", ("name", "cannon"))
            {
                // Barrel, wheels and bed hang under this object, so their places count from its
                // height of 1.15: the wheels at -0.4 stand at 0.75, as on the cannon trap. The
                // bullet's place at z 2.3 is ahead of the muzzle, which ends near (1.29 - 0.3) *
                // 1.7 = 1.68.
                new Element("object", ("name", "Weapon"), ("position", new Vector3(0, 1.15f, 0)), ("tag", "CanBeGrabbed"), ("layer", "L12"))
                {
                    new Element("CapsuleCollider3D", ("radius", 0.6f), ("height", 1.9f)),
                    new Element("Body3D", ("kind", "Kinematic"), ("mass", 4)),
                    new Element("object", ("name", "Root"))
                    {
                        new Element("Animator", ("controller", "casualgame/dovrik/props/breathe.xml")), new Element("SecondaryMotion"),
                        new Element("object", ("name", "body01"))
                            { new Element("SkinnedMeshRenderer", ("mesh", $"{Folder}barrel.xml"), ("materials", Inked)) },
                        new Element("object", ("template", "casualgame/dovrik/Blood.xml"), ("name", "Blood"),
                            ("position", new Vector3(0, 2, 0))),
                    },
                    new Element("object", ("name", "BulletPos"), ("position", new Vector3(0, 0, 2.3f))),
                    Piece(1, "wheel", new(-0.7f, -0.4f, 0.1f), new(0.3f, 1.4f, 1.4f)),
                    Piece(2, "wheel", new(0.7f, -0.4f, 0.1f), new(0.3f, 1.4f, 1.4f)),
                    Piece(3, "bed", new(0, -0.55f, -0.2f), new(0.7f, 0.35f, 1.5f)),
                },
            },
        };

        // Numbers run from 1 and give the names Break1 to Break3. Each piece has its own collider,
        // whose size is given by hand and must follow the mesh; the bed's repeats its box of 0.7,
        // 0.35 and 1.5.
        static Element Piece(int number, string mesh, Vector3 place, Vector3 size) =>
            new("object", ("name", "Break" + number), ("position", place), ("tag", "CanBeGrabbed"), ("layer", "L12"))
                { Mesh(mesh), new Element("BoxCollider3D", ("size", size)) };
    }
}
