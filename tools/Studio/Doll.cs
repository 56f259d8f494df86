namespace ContentBuilder;

/// <summary>
/// A figure with bones: its mesh, its object tree and its moves. The shortest way to one that lives:
/// <code>
/// Doll guard = new(1.6f, Build.Small, new() { Hat = Hat.Helmet, Held = Held.Sword });
/// guard.Write(output, "harbour/guard", Moves.Idle, Moves.Run, Moves.Strike);
/// </code>
/// writes the template harbour/guard.xml. <see cref="Cast"/> has the figures of the games.
/// </summary>
public sealed partial class Doll
{
    static readonly (BodyPart Part, BodyPart Parent, string Name)[] tree =
    [
        (BodyPart.Hips, BodyPart.Hips, "Pelvis"), (BodyPart.Chest, BodyPart.Hips, "Spine"), (BodyPart.Head, BodyPart.Chest, "Neck"),
        (BodyPart.LeftUpperArm, BodyPart.Chest, "L UpperArm"), (BodyPart.LeftLowerArm, BodyPart.LeftUpperArm, "L Forearm"),
        (BodyPart.LeftHand, BodyPart.LeftLowerArm, "L Hand"),
        (BodyPart.RightUpperArm, BodyPart.Chest, "R UpperArm"), (BodyPart.RightLowerArm, BodyPart.RightUpperArm, "R Forearm"),
        (BodyPart.RightHand, BodyPart.RightLowerArm, "R Hand"),
        (BodyPart.LeftUpperLeg, BodyPart.Hips, "L Thigh"), (BodyPart.LeftLowerLeg, BodyPart.LeftUpperLeg, "L Calf"),
        (BodyPart.LeftFoot, BodyPart.LeftLowerLeg, "L Foot"),
        (BodyPart.RightUpperLeg, BodyPart.Hips, "R Thigh"), (BodyPart.RightLowerLeg, BodyPart.RightUpperLeg, "R Calf"),
        (BodyPart.RightFoot, BodyPart.RightLowerLeg, "R Foot"),
    ];

    readonly float height;
    readonly Build build;
    readonly DollLook look;
    readonly List<BodyPart> parts = [];
    readonly List<(BodyPart Part, string Path, Vector3 Place, Model? Model, Element[] Components)> hung = [];

    /// <summary>Its skin. Add to it what this doll alone has, after <see cref="Follow"/>.</summary>
    public Model Model { get; } = new();

    /// <summary>What bones are called, if not "Bip001 " and their part. Slashes put plain objects in between.</summary>
    public Dictionary<BodyPart, string> Names { get; init; } = [];

    /// <summary>Stands before the part's name where <see cref="Names"/> says nothing.</summary>
    public string Prefix { get; set; } = "Bip001 ";

    /// <summary>Where the hips' bone and the skin hang below the animated object: a path of plain objects, or "".</summary>
    public string Rig { get; set; } = "";

    public string SkinName { get; set; } = "body03";

    public Doll(float height, Build build, DollLook look)
    {
        (this.height, this.build, this.look) = (height, build, look);
        foreach ((BodyPart part, _, _) in tree)
        {
            if (!build.Jointed && part is BodyPart.LeftHand or BodyPart.RightHand or BodyPart.LeftFoot or BodyPart.RightFoot) continue;
            parts.Add(part);
            Model.Bones.Add(new(At(part), YawOf(part)));
        }
        Dress();
    }

    /// <summary>Those that have a bone.</summary>
    public IReadOnlyList<BodyPart> Parts => parts;

    /// <summary>The joint of a part while the doll stands upright; the hand's and the foot's also where they have none.</summary>
    public Vector3 At(BodyPart part)
    {
        Build b = build;
        return height * part switch
        {
            BodyPart.Hips => new Vector3(0, b.Hips, 0),
            BodyPart.Chest => new(0, b.Waist, 0),
            BodyPart.Head => new(0, b.Neck, 0),
            BodyPart.LeftUpperArm => new(-b.ArmsApart, b.Shoulder, 0),
            BodyPart.LeftLowerArm => new(-b.ArmsApart, b.Elbow, 0),
            BodyPart.LeftHand => new(-b.ArmsApart, b.Wrist, 0),
            BodyPart.RightUpperArm => new(b.ArmsApart, b.Shoulder, 0),
            BodyPart.RightLowerArm => new(b.ArmsApart, b.Elbow, 0),
            BodyPart.RightHand => new(b.ArmsApart, b.Wrist, 0),
            BodyPart.LeftUpperLeg => new(-b.LegsApart, b.Leg, 0),
            BodyPart.LeftLowerLeg => new(-b.LegsApart, b.Knee, 0),
            BodyPart.LeftFoot => new(-b.LegsApart, b.Ankle, 0),
            BodyPart.RightUpperLeg => new(b.LegsApart, b.Leg, 0),
            BodyPart.RightLowerLeg => new(b.LegsApart, b.Knee, 0),
            _ => new(b.LegsApart, b.Ankle, 0),
        };
    }

    /// <summary>What is added to the model from here on hangs on a part, or bends along several.</summary>
    public Model Follow(params ReadOnlySpan<BodyPart> chain)
    {
        List<int> bones = [];
        foreach (BodyPart part in chain)
            if (parts.IndexOf(part) is > -1 and int bone) bones.Add(bone);
            else if (bones.Count == 0) bones.Add(parts.IndexOf(ParentOf(part)));
        return Model.Follow(height * 0.035f, [.. bones]);
    }

    string NameOf(BodyPart part) => Names.GetValueOrDefault(part, Prefix + tree[(int)part].Name);
    static BodyPart ParentOf(BodyPart part) => tree[(int)part].Parent;

    /// <summary>Leads from the animated object to a bone.</summary>
    public string PathTo(BodyPart part)
    {
        string above = part == BodyPart.Hips ? Rig : PathTo(ParentOf(part)), name = NameOf(part);
        return above.Length > 0 ? above + "/" + name : name;
    }

    // ---- what hangs on it ----

    /// <summary>Hangs an object of its own on a bone: a glove, a muzzle, a place for effects.</summary>
    /// <param name="path">Its name; slashes put plain objects in between.</param>
    /// <param name="place">From the bone's joint.</param>
    /// <param name="model">What it looks like, around its own middle.</param>
    public Doll Hang(BodyPart part, string path, Vector3 place = default, Model? model = null, params Element[] components)
    {
        hung.Add((part, path, place, model, components));
        return this;
    }

    // ---- files ----

    /// <summary>
    /// Writes the template <c>PATH.xml</c>, and into the folder PATH all that belongs to it: the mesh body.xml, the material skin.xml, a
    /// clip for each move, and moves.xml, which plays a move while the bool of its name is on, else the first one.
    /// </summary>
    public void Write(GeneratorOutput output, string path, params ReadOnlySpan<Move> moves)
    {
        output.Markup(path + "/body.xml", Model.ToElement());
        output.Markup(path + "/skin.xml", new("Material", ("shader", Near ? "Inked" : "Soft")));
        foreach ((_, string name, _, Model? model, _) in hung)
            if (model != null) output.Markup($"{path}/{FileOf(name)}", model.ToElement());
        foreach (Move move in moves)
        {
            output.Markup($"{path}/{move.Name}.xml", Clip(move));
            if (move.Other is { } other) output.Markup($"{path}/{other.Name}.xml", Clip(other));
        }
        if (moves.Length > 0) output.Markup(path + "/moves.xml", Controller(moves));
        output.Markup(path + ".xml", Tree("./" + Path.GetFileName(path), moves.Length > 0));
    }

    static string FileOf(string hung) => hung.Replace('/', '-').Replace(' ', '-') + ".xml";

    /// <summary>Of several bools that are on, the one that is named last counts.</summary>
    static Element Controller(ReadOnlySpan<Move> moves)
    {
        List<string> bools = [], floats = [];
        Element controller = new("AnimatorController");
        foreach (Move move in moves)
        {
            if (move != moves[0]) bools.Add(move.Name);
            Element state = new("state", ("name", move.Name));
            controller.Add(state);
            if (move.Other is { } other)
            {
                floats.Add(move.MixedBy);
                state.Set("blendBy", move.MixedBy).Add(
                    [new("motion", ("at", 0), ("clip", $"./{move.Name}.xml")), new("motion", ("at", 1), ("clip", $"./{other.Name}.xml"))]);
            }
            else state.Set("clip", $"./{move.Name}.xml");
        }
        for (int i = 0; i < moves.Length; i++)
        {
            IEnumerable<string> off = bools.Skip(i).Select(b => "!" + b);
            controller.Add(new Element("transition", ("to", moves[i].Name), ("when", i == 0 ? off : off.Prepend(moves[i].Name)),
                ("fade", 0.15f)));
        }
        return controller.Set("bools", bools).Set("floats", floats).Set("scattered", true);
    }

    /// <summary>The object tree: an animator, the skin, and the bones with what hangs on them.</summary>
    Element Tree(string folder, bool moves)
    {
        Element root = new("object"), animator = new("Animator");
        if (moves) animator.Set("controller", folder + "/moves.xml");
        foreach (BodyPart part in parts) animator.Add(new Element("bone", ("part", part), ("bone", "#" + PathTo(part))));
        root.Add(animator);
        Element above = Rig.Length > 0 ? Nest(root, Rig, default) : root;
        above.Add(new Element("object", ("name", SkinName))
        {
            new Element("SkinnedMeshRenderer", ("mesh", folder + "/body.xml"), ("materials", folder + "/skin.xml"),
                ("bones", parts.Select(p => "#" + PathTo(p)))),
        });
        Dictionary<BodyPart, Element> bones = [];
        foreach (BodyPart part in parts)
        {
            bool first = part == BodyPart.Hips;
            Element bone = bones[part] = Nest(first ? above : bones[ParentOf(part)], NameOf(part),
                At(part) - (first ? default : At(ParentOf(part))));
            if (RestOf(part) is var rest && rest != default) bone.Set("rotation", rest);
            if (Bodies != Bodies.None) AddBody(bone, part);
        }
        foreach ((BodyPart part, string path, Vector3 place, Model? model, Element[] components) in hung)
        {
            Element o = Nest(bones[part], path, place);
            if (model != null) o.Add(new Element("MeshRenderer", ("mesh", $"{folder}/{FileOf(path)}"),
                ("materials", folder + "/skin.xml")));
            o.Add(components);
        }
        return root;
    }

    /// <summary>Objects in one another, of which the last stands at a place. Those that are there already are used.</summary>
    static Element Nest(Element above, string path, Vector3 place)
    {
        foreach (string name in path.Split('/'))
        {
            Element? o = above.Children.FirstOrDefault(c => c.Name == "object" && c["name"] == name);
            if (o == null) above.Add(o = new("object", ("name", name)));
            above = o;
        }
        return place == default ? above : above.Set("position", place);
    }

    // ---- moves ----

    /// <summary>Legs that <see cref="Build.Astride"/> turns look aside.</summary>
    float YawOf(BodyPart part) => !build.Astride ? 0 : part switch { BodyPart.LeftUpperLeg => 90, BodyPart.RightUpperLeg => -90, _ => 0 };

    /// <summary>A bone's turn below its parent while the doll stands upright.</summary>
    Vector3 RestOf(BodyPart part) => new(0, YawOf(part) - YawOf(ParentOf(part)), 0);

    Vector3 AnglesIn(Pose pose, BodyPart part)
    {
        Vector3 angles = pose.AnglesOf(part);
        if (part == BodyPart.Hips || RestOf(part) == default) return angles;
        Quaternion turn = Angles.ToRotation(0, -YawOf(ParentOf(part)), 0) * Angles.ToRotation(angles) * Angles.ToRotation(0, YawOf(part),
            0);
        return Angles.Of(turn);
    }

    Element Clip(Move move)
    {
        Element clip = new("AnimationClip", ("loop", move.Loop), ("length", move.Seconds));
        (float Time, Pose Pose)[] poses = [.. move];
        if (move.Loop) poses = [.. poses, (move.Seconds, poses[0].Pose)];
        foreach (BodyPart part in parts)
            for (int axis = 0; axis < 3; axis++)
                Curve(part, "rotation", axis, 0.01f, [.. poses.Select(p => AnglesIn(p.Pose, part)[axis])], RestOf(part)[axis]);
        for (int axis = 0; axis < 3; axis++)
            Curve(BodyPart.Hips, "position", axis, 1e-4f, [.. poses.Select(p => HipsIn(p.Pose)[axis])], At(BodyPart.Hips)[axis]);
        clip.Add(move.Events);
        return clip;

        void Curve(BodyPart part, string field, int axis, float slack, float[] values, float rest)
        {
            if (field == "rotation") // the shorter way round
                for (int i = 0; i < values.Length; i++) values[i] += 360 * MathF.Round(((i > 0 ? values[i - 1] : rest) - values[i]) / 360);
            if (values.All(v => MathF.Abs(v - rest) < slack))
            {
                if (field == "rotation" && Bodies == Bodies.Limp) // a fall turned it
                    clip.Add(new Element("curve", ("path", PathTo(part)), ("field", field + "." + "xyz"[axis]),
                        ("keys", new Vector2(0, rest))));
                return;
            }
            Element keys = new("keys");
            for (int i = 0; i < values.Length; i++)
            {
                int last = values.Length - 1, before = i > 0 ? i - 1 : move.Loop ? last - 1 : i,
                    next = i < last ? i + 1 : move.Loop ? 1 : i;
                float rise = values[i] - values[before], climb = values[next] - values[i];
                float time = poses[next].Time - poses[before].Time;
                if (time <= 0) time += move.Seconds;
                float slope = rise * climb <= 0 ? 0 : (rise + climb) / time; // flat where it turns back
                keys.Add(new Element("key", ("time", poses[i].Time), ("value", MathF.Round(values[i], 4)), ("inTangent", slope),
                    ("outTangent", slope)));
            }
            clip.Add(new Element("curve", ("path", PathTo(part)), ("field", field + "." + "xyz"[axis])) { keys });
        }
    }

    /// <summary>Where the hips are so that the doll touches the ground, or floats above it as the pose says.</summary>
    Vector3 HipsIn(Pose pose)
    {
        Dictionary<BodyPart, (Vector3 Place, Quaternion Turn)> at = [];
        float lowest = float.MaxValue;
        foreach ((BodyPart part, BodyPart parent, _) in tree)
        {
            (Vector3 place, Quaternion turn) = part == BodyPart.Hips ? (default, Quaternion.Identity) : at[parent];
            if (part != BodyPart.Hips) place += Vector3.Transform(At(part) - At(parent), turn);
            turn *= Angles.ToRotation(pose.AnglesOf(part));
            at[part] = (place, turn);
            float radius = part switch
            {
                BodyPart.Hips or BodyPart.Chest => build.Belly,
                BodyPart.Head => 0,
                BodyPart.LeftFoot or BodyPart.RightFoot => 0,
                _ => build.ArmWidth,
            } * height;
            lowest = MathF.Min(lowest, place.Y - radius);
            if (part == BodyPart.Head)
                lowest = MathF.Min(lowest, (place + Vector3.Transform(new(0, build.Head * height, 0), turn)).Y - build.Head * height);
            if (part is not (BodyPart.LeftFoot or BodyPart.RightFoot)) continue;
            foreach (float along in (ReadOnlySpan<float>)[-0.04f, 0.1f]) // heel and toes
                lowest = MathF.Min(lowest, (place + Vector3.Transform(new Vector3(0, -build.Ankle, along) * height, turn)).Y);
        }
        return pose.Off * height + new Vector3(0, -lowest, 0);
    }
}
