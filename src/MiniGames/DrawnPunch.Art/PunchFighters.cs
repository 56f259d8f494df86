/*
 * Writes the asset files for those who fight in the ring: each doll by Doll.Write, then a prefab
 * that takes it as template and adds contacts, weapons, sounds and references. Run is the way in.
 * Player, Enemy and Boss start from Fighter, which builds what they have in common, and hang their
 * own things into its tree with At. PlayerAnim and SkillController serve a second boxer without
 * bodies, who plays the clips of SkillMoves. Objects refer to one another by path strings that
 * begin with #, so whoever renames an object has to change those strings too.
 */
namespace DovrikEnter.Art;

/// <summary>Who stands in the ring: the hero, his animated copy, the enemies and the boss.</summary>
sealed class PunchFighters : Generator
{
    const string Folder = "casualgame/dovrik/role/", Sounds = "casualgame/dovrik/sound/";
    /// <summary>
    /// Scales the boss's mass in Run, 12 * 5 = 60, and also his strengths in Boss, so that a change
    /// here keeps him able to carry his own weight.
    /// </summary>
    const float Heavy = 5; // the boss against others: no single blow throws him out

    /// <summary>The controller's names for the parts.</summary>
    static readonly (string Field, BodyPart Part)[] parts =
    [
        ("Root", BodyPart.Hips), ("Body", BodyPart.Chest), ("Head", BodyPart.Head),
        ("UpperRightArm", BodyPart.RightUpperArm), ("LowerRightArm", BodyPart.RightLowerArm),
        ("UpperLeftArm", BodyPart.LeftUpperArm), ("LowerLeftArm", BodyPart.LeftLowerArm),
        ("UpperRightLeg", BodyPart.RightUpperLeg), ("LowerRightLeg", BodyPart.RightLowerLeg),
        ("UpperLeftLeg", BodyPart.LeftUpperLeg), ("LowerLeftLeg", BodyPart.LeftLowerLeg),
        ("RightFoot", BodyPart.RightFoot), ("LeftFoot", BodyPart.LeftFoot),
        ("RightHand", BodyPart.RightHand), ("LeftHand", BodyPart.LeftHand),
    ];

    public override void Run(GeneratorOutput output)
    {
        Doll hero = Cast.Boxer();
        // Has to be set before Write puts the doll into the output. Enemies and boss get L12,
        // which keeps the hero's layer apart from theirs.
        hero.BodyLayer = "L13";
        hero.Write(output, Folder + "hero");
        output.Markup(Folder + "Player.xml", Player(hero));

        // The same boxer once more, but the next line takes away bodies and rig, so clips move him
        // and not physics.
        Doll copy = Cast.Boxer();
        (copy.Bodies, copy.Rig) = (Bodies.None, "");
        // SkillController names its clips ./Wait.xml, ./Skill1.xml and so on beside
        // copy/moves.xml, so clips and states both have to come from SkillMoves.
        copy.Write(output, Folder + "copy", SkillMoves);
        output.Markup(Folder + "copy/moves.xml", SkillController());
        output.Markup(Folder + "PlayerAnim.xml", PlayerAnim(copy));

        // Each weapon has its man; they share their bones.
        for (int i = 1; i < 5; i++) output.Markup($"{Folder}rival{i}.xml", Cast.Rival(i).Model.ToElement());
        // Rival 0 is written as a whole doll, while of 1 to 4 the loop above writes only the
        // models, which EnemyLook lists as looks. Rival 5 is the boss.
        Doll enemy = Cast.Rival(0);
        enemy.BodyLayer = "L12";
        enemy.Write(output, Folder + "rival");
        output.Markup(Folder + "Enemy.xml", Enemy(enemy));

        Doll boss = Cast.Rival(5);
        (boss.BodyLayer, boss.Mass) = ("L12", 12 * Heavy);
        boss.Write(output, Folder + "champion");
        output.Markup(Folder + "EnemyBoss.xml", Boss(boss));
    }

    // ---- what all of them have ----

    static Element At(Element above, string path)
    {
        foreach (string name in path.Split('/'))
        {
            // An object that is already there is reused, so paths with a common beginning share
            // it: after Root/a, the path Root/b adds only b. Without this, things hung at the same
            // bone would end up in several objects of one name.
            Element? child = above.Children.FirstOrDefault(c => c.Name == "object" && c["name"] == name);
            if (child == null) above.Add(child = new("object", ("name", name)));
            above = child;
        }
        return above;
    }

    /// <summary>
    /// The look must be the name under Folder with which this same doll was written, as the
    /// template is sought beside the prefab. The voice is the stem of five sound files: 0 to 2 are
    /// hits, 3 and 4 impacts.
    /// </summary>
    static Element Fighter(Doll doll, string look, string voice)
    {
        Element root = new("object", ("template", $"./{look}.xml"));
        Element controller = new("TolmController", ("StepHeight", 0.8f), ("useControls", false), ("SoundSource", "#/"),
            ("Hits", $"{Sounds}{voice}0.wav; {Sounds}{voice}1.wav; {Sounds}{voice}2.wav"),
            ("Impacts", $"{Sounds}{voice}3.wav; {Sounds}{voice}4.wav"));
        foreach ((string field, BodyPart part) in parts)
        {
            controller.Set(field, "#" + doll.PathTo(part));
            Element bone = At(root, doll.PathTo(part));
            // Feet report through a contact of their own, so that standing on the ground isn't
            // taken for a blow; the other parts get ImpactContact. Both point back to the root,
            // where the controller sits.
            bone.Add(new Element(part is BodyPart.LeftFoot or BodyPart.RightFoot ? "FeetContact" : "ImpactContact", ("Tolm_Player", "#/")));
            // This comes on top of the ImpactContact, so a hand carries two contacts.
            if (part is BodyPart.LeftHand or BodyPart.RightHand)
                bone.Add(new Element("HandContact", ("Tolm_Player", "#/"), ("Left", part == BodyPart.LeftHand)));
        }
        controller.Set("GrabRight", "#" + doll.PathTo(BodyPart.RightHand)).Set("GrabLeft", "#" + doll.PathTo(BodyPart.LeftHand));
        // Has to be a direct child of the root: Boss looks it up there by its element name to
        // raise the strengths.
        root.Add(controller);
        // Sits on the root because the controller's SoundSource reference, #/, means the root
        // itself.
        root.Add(new Element("SoundSource", ("playAtStart", false), ("volume", 0.7f)));
        // The shade follows the hips, and its spot is turned by 90 degrees about x because a
        // sprite stands upright and this one has to lie flat.
        root.Add(new Element("object", ("name", "Shade"))
        {
            new Element("GroundShade", ("body", "#" + doll.PathTo(BodyPart.Hips)), ("spot", "#Shade/spot")),
            new Element("object", ("name", "spot"), ("rotation", new Vector3(90, 0, 0)))
                { new Element("SpriteRenderer", ("sprite", "casualgame/dovrik/art/shade.png")) },
        });
        At(root, "Root").Add(new Element("object", ("template", "casualgame/dovrik/Blood.xml"), ("name", "Blood")));
        return root;
    }

    /// <summary>A weapon at the right hand: one of several, of which code shows one.</summary>
    static Element Holder(Doll doll, bool player)
    {
        string hand = doll.PathTo(BodyPart.RightHand);
        // An enemy's holder is active from the start, the hero's isn't, as he begins with bare
        // fists. The weapons below it start inactive in both cases, so for the hero two objects
        // have to be switched on before one is seen. The holder has a body of its own and is fixed
        // to the hand by a joint.
        Element holder = new("object", ("name", "Weapon"), ("position", new Vector3(0, -0.14f, 0)), ("rotation", new Vector3(90, 0, 0)),
            ("active", !player))
        {
            new Element("ColliderProxy", ("isPlayer", player)),
            new Element("BoxCollider3D", ("size", new Vector3(0.1f))),
            new Element("Body3D", ("mass", 0.2f), ("canSleep", false)),
            new Element("FixedJoint3D", ("connected", "#" + hand)),
        };
        // The second vector is passed as the gun's muzzle, so it is where BulletPos lies in the
        // model's own space and not a bone. It is well outside the gun's box, which reaches only
        // 0.1 to either side.
        Vector3 upwards = new(-50, 0, 0), hips = new(-0.42f, -0.72f, 0.55f);
        // The box runs along z from 0.55 - 0.8 = -0.25 to 1.35, so a short end sticks out behind
        // the fist and the rest reaches forward.
        Add("BaseBall", "bat", new(0, 0, 0.55f), new(0.24f, 0.24f, 1.6f), upwards);
        Add("Plunger", "plunger", new(0, 0, 0.45f), new(0.4f, 0.4f, 1.3f), upwards);
        Add("Gun", "gun", new(0, 0.08f, 0.3f), new(0.2f, 0.24f, 0.8f), default, hips);
        // The box ends at 0.35 + 0.6 = 0.95 and the muzzle lies at 1.1, so a bolt starts in front
        // of the bow's own collider.
        Add("CrossBow", "crossbow", new(0, 0.05f, 0.35f), new(0.5f, 0.16f, 1.2f), default, new(0, 0.1f, 1.1f));
        // The scale is that of the whole object and enlarges mesh and box together: the box
        // becomes 1.65 wide.
        Add("Shield", "shield", new(0, 0, 0.1f), new(1.1f, 1.1f, 0.16f), default, scale: 1.5f);
        Add("Cannon", "handcannon", new(0, 0, 0.4f), new(0.5f, 0.5f, 1.5f), default);
        return holder;

        // The weapon's name serves as object name and as EnemyWeaponType, and PunchLevels writes
        // the same names into EnemyCreate, so they have to be changed together. Gun and CrossBow
        // are the two with isCanReach off, and the two that pass a muzzle.
        void Add(string weapon, string mesh, Vector3 centre, Vector3 size, Vector3 turn, Vector3? muzzle = null, float scale = 1)
        {
            Element model = new("object", ("name", weapon), ("active", false), ("rotation", turn), ("scale", new Vector3(scale)))
            {
                new Element("ColliderSize", ("EnemyWeaponType", weapon), ("isCanReach", weapon is not ("Gun" or "CrossBow"))),
                new Element("MeshRenderer", ("mesh", $"casualgame/dovrik/props/{mesh}.xml"), ("materials", "casualgame/dovrik/props/inked.xml")),
                new Element("BoxCollider3D", ("offset", centre), ("size", size)),
            };
            // Without a muzzle the model gets no BulletPos at all. The place is in the model's
            // space, so turn and scale apply to it.
            if (muzzle is { } place) model.Add(new Element("object", ("name", "BulletPos"), ("position", place)));
            holder.Add(model);
        }
    }

    // ---- the hero ----

    static Element Player(Doll doll)
    {
        Element root = Fighter(doll, "hero", "hero");
        string right = doll.PathTo(BodyPart.RightHand), left = doll.PathTo(BodyPart.LeftHand);
        // Left comes before right. The lists for SkillProxy below and boxList in PlayerAnim keep
        // the same order.
        string[] gloves = [left + "/Bip001 L Hand/boxing", right + "/Bip001 R Hand/boxing"];
        foreach (string glove in gloves) At(root, glove).Add(new Element("object", ("template", "casualgame/dovrik/Trail.xml"), ("name", "trail")));
        At(root, right).Add(Holder(doll, player: true));
        root.Add(new Element("WeaponProxy", ("weaponGO", $"#{right}/Weapon")));
        // The negated place of the hips cancels their offset, so this object lies at the doll's
        // origin in the rest pose: with hips 1 above the ground it hangs 1 below them.
        At(root, doll.PathTo(BodyPart.Hips)).Add(new Element("object", ("name", "AnimRoot"), ("position", -doll.At(BodyPart.Hips))));
        At(root, doll.PathTo(BodyPart.Hips)).Add(new Element("object", ("template", "casualgame/dovrik/Glow.xml"), ("name", "Glow")));
        // The skin list begins with the body, followed by the two gloves. The trail and Glow
        // objects it names are those added just above.
        root.Add(new Element("SkillProxy", ("boxEffectList", string.Join("; ", gloves.Select(g => $"#{g}/trail"))),
            ("skinList", string.Join("; ", gloves.Prepend("Root/body01").Select(s => "#" + s))),
            ("EffectStrong", $"#{doll.PathTo(BodyPart.Hips)}/Glow")));
        // Hangs at the chest and therefore goes along with the body; weapons within 1.5 units of
        // it touch the trigger.
        At(root, doll.PathTo(BodyPart.Chest)).Add(new Element("object", ("name", "WeaponPick"))
        {
            new Element("SphereCollider3D", ("radius", 1.5f), ("trigger", true)), new Element("TriggerWeapon", ("rootTR", "#/")),
        });
        return root;
    }

    static Element PlayerAnim(Doll doll)
    {
        // The copy is put in below as an object called char, so the doll's own paths need that
        // prefix.
        string right = "char/" + doll.PathTo(BodyPart.RightHand), left = "char/" + doll.PathTo(BodyPart.LeftHand);
        // The zones are found by the names in skillList. The box ahead runs from 3.4 - 3.2 = 0.2
        // to 6.6 in front of the hero and from the ground up to 2.6, so nobody behind him is in
        // it.
        return new("object")
        {
            new Element("PlayerAnimProxy", ("skillList", "#around; #near; #ahead"),
                ("boxList", $"#{left}/Bip001 L Hand/boxing; #{right}/Bip001 R Hand/boxing")),
            new Element("object", ("template", "./copy.xml"), ("name", "char")) { new Element("AnimCallBack") },
            Zone("around", new(0, 1.2f, 0), new Element("SphereCollider3D", ("radius", 4), ("trigger", true))),
            Zone("near", new(0, 1.2f, 0), new Element("SphereCollider3D", ("radius", 2), ("trigger", true))),
            Zone("ahead", new(0, 1.3f, 3.4f), new Element("BoxCollider3D", ("size", new Vector3(2.6f, 2.6f, 6.4f)), ("trigger", true))),
        };

        static Element Zone(string name, Vector3 place, Element shape) =>
            new("object", ("name", name), ("position", place)) { shape, new Element("TriggerSkill") };
    }

    /// <summary>
    /// Builds new moves at each reading. Run reads it for the clips and SkillController for the
    /// states, and neither can alter what the other gets.
    /// </summary>
    static Move[] SkillMoves
    {
        get
        {
            // The four poses that follow are made from this one and keep what they don't override,
            // so a change here shows in them too.
            Pose guard = Moves.Ready with { LeftArm = new(58, 20, 8), RightArm = new(48, 20, 10), LeftElbow = 115, RightElbow = 120 };
            Pose low = guard with { Hips = new(24, 30, 0), Chest = new(26, 30, 0), Head = new(-24, -50, 0), LeftLeg = new(70, 0, 10),
                RightLeg = new(50, 0, 10), LeftKnee = 96, RightKnee = 96, RightArm = new(-20, 0, 16), RightElbow = 80 };
            // The right arm goes from -20 in the crouch to 176, almost straight up, while Off
            // lifts the body by half a unit: an uppercut with a leap.
            Pose high = guard with { Off = new(0, 0.5f, 0.05f), Hips = new(-8, -40, 0), Chest = new(-10, -20, 0), Head = new(-14, 30, 0),
                RightArm = new(176, 0, 4), RightElbow = 6, LeftArm = new(20, 0, 20), LeftLeg = new(50, 0, 6), LeftKnee = 90,
                RightLeg = new(-16, 0, 6), RightKnee = 24 };
            // Winds up for the next pose: the hips swing from 50 to -30 and the chest from 40 to
            // -40, while the right arm shoots out from a bent elbow.
            Pose back = guard with { Off = new(0, 0, -0.12f), Hips = new(-12, 50, 0), Chest = new(-14, 40, 0), Head = new(10, -80, 0),
                RightArm = new(-50, 0, 26), RightElbow = 120, LeftArm = new(80, 0, 6), LeftElbow = 20, RightLeg = new(-30, 0, 10),
                RightKnee = 50 };
            Pose ahead = guard with { Off = new(0, 0, 0.3f), Hips = new(22, -30, 0), Chest = new(18, -40, 0), Head = new(-30, 60, 0),
                RightArm = new(96, 0, 0), RightElbow = 2, LeftArm = new(-40, 0, 24), LeftLeg = new(64, 0, 8), LeftKnee = 50,
                RightLeg = new(-50, 0, 8), RightKnee = 10 };
            Pose arms = Moves.Ease with { LeftArm = new(0, 0, 92), RightArm = new(0, 0, 92), LeftElbow = 4, RightElbow = 4,
                LeftLeg = new(14, 0, 12), LeftKnee = 30, RightLeg = new(-10, 0, 12), RightKnee = 26 };
            Move whirl = new("Skill3", 1.1f) { { 0, guard } };
            // Ten keys from 0.14 to 0.95 turn the hips from 0 to 9 * 120 = 1080 degrees, three
            // full turns. Steps below 180 degrees keep the direction clear however the keys are
            // blended.
            for (int i = 0; i <= 9; i++) whirl.Add(0.14f + i * 0.09f, arms with { Off = new(0, 0.04f, 0), Hips = new(6, i * 120, 0) });
            // ATK falls at the strike, 0.02 before the pose that hits in the first two skills and
            // soon after the turning starts in the third. Complete lies 0.02 before the end of
            // each skill's clip, so that it is still within it.
            return
            [
                new("Wait", 0.9f, loop: true) { { 0, guard }, { 0.45f, guard with { Chest = new(8, 12, 0) } } },
                new Move("Skill1", 0.95f) { { 0, guard }, { 0.2f, low }, { 0.36f, high },
                    { 0.6f, high with { Off = new(0, 0.56f, 0.05f) } }, { 0.8f, low }, { 0.95f, guard } }.Call(0.34f, "PlayerAnimCallBack", "ATK").Call(0.93f, "PlayerAnimCallBack", "Complete"),
                new Move("Skill2", 0.85f) { { 0, guard }, { 0.24f, back }, { 0.34f, ahead }, { 0.66f, ahead }, { 0.85f, guard } }
                    .Call(0.32f, "PlayerAnimCallBack", "ATK").Call(0.83f, "PlayerAnimCallBack", "Complete"),
                whirl.Call(0.2f, "PlayerAnimCallBack", "ATK").Call(1.08f, "PlayerAnimCallBack", "Complete"),
            ];
        }
    }

    static Element SkillController()
    {
        Element controller = new("AnimatorController", ("triggers", "Skill1; Skill2; Skill3"));
        foreach (Move move in SkillMoves) controller.Add(new Element("state", ("name", move.Name), ("clip", $"./{move.Name}.xml")));
        // A trigger and a move share the name Skill and a number. A fourth skill needs this bound,
        // the trigger list and SkillMoves changed together. The way into a skill names no state to
        // come from, the way back leads to Wait.
        for (int i = 1; i <= 3; i++)
            controller.Add([
                new Element("transition", ("to", "Skill" + i), ("when", "Skill" + i), ("fade", 0.05f)),
                new Element("transition", ("from", "Skill" + i), ("to", "Wait"), ("after", 1), ("fade", 0.1f)),
            ]);
        return controller;
    }

    // ---- the others ----

    static Element Enemy(Doll doll)
    {
        Element root = Fighter(doll, "rival", "rival");
        string hand = doll.PathTo(BodyPart.RightHand);
        At(root, hand).Add(Holder(doll, player: false));
        // The hero's proxy is given the holder as weaponGO, an enemy's as colliderProxy.
        root.Add(new Element("WeaponProxy", ("colliderProxy", $"#{hand}/Weapon")));
        // The place before the first semicolon is blank, so the body of rival 0 comes second and
        // rival4 sixth. The last four are the models that Run's loop writes.
        root.Add(new Element("EnemyLook", ("skin", "#Root/body01"),
            ("looks", "; ./rival/body.xml; ./rival1.xml; ./rival2.xml; ./rival3.xml; ./rival4.xml")));
        return root;
    }

    /// <summary>
    /// Gets no Holder: his axes are fixed parts of him, one in each hand.
    /// </summary>
    static Element Boss(Doll doll)
    {
        Element root = Fighter(doll, "champion", "boss").Set("scale", new Vector3(1.4f));
        // Works on the controller that Fighter has already added, replacing or adding values:
        // balance 5000 * 5 = 25000, limbs 2500, feet 125.
        root.Children.First(c => c.Name == "TolmController")
            .Set("balanceStrength", 5000 * Heavy).Set("limbStrength", 500 * Heavy).Set("FeetMountForce", 25 * Heavy);
        List<string> axes = [];
        foreach (BodyPart hand in (BodyPart[])[BodyPart.RightHand, BodyPart.LeftHand])
        {
            axes.Add($"#{doll.PathTo(hand)}/Axe");
            // Unlike a Holder, the axe has neither body nor joint, so it simply moves as a child
            // of the hand. Its name has to match the path collected above for weaponList.
            At(root, doll.PathTo(hand)).Add(new Element("object", ("name", "Axe"), ("position", new Vector3(0, -0.14f, 0)),
                ("rotation", new Vector3(40, 0, 0)))
            {
                new Element("BossCollider"),
                new Element("MeshRenderer", ("mesh", "casualgame/dovrik/props/axe.xml"), ("materials", "casualgame/dovrik/props/inked.xml")),
                new Element("BoxCollider3D", ("offset", new Vector3(0, 0, 0.7f)), ("size", new Vector3(0.12f, 0.8f, 1.6f))),
            });
        }
        root.Add(new Element("BossWeaponProxy", ("weaponList", string.Join("; ", axes))));
        return root;
    }
}
