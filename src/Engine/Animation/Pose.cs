using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The fields below one object that clips move. Each frame the clips that play add their values by weight, layer over layer, and the
/// result is written at once. A field that no clip moves any more goes back to what it was before the first one did.
/// </summary>
sealed class Pose(SceneObject root)
{
    struct Slot
    {
        public EngineObject Owner;
        public AnimatedField Field;
        public Vector4 Rest, Value, Sum;
        public Vector3 RestAngles;
        public float Weight; // of the clips of this layer that move it
        public bool Held, Used;
    }

    struct PictureSlot
    {
        public EngineObject Owner;
        public Action<EngineObject, Sprite?> Write;
        public Func<EngineObject, Sprite?> Read;
        public Sprite? Rest, Value;
        public float Weight; // of the picture that shows
        public bool Held, Used;
    }

    /// <summary>The curves of one field; parts without one keep what they were.</summary>
    readonly record struct Channel(int Slot, Curve?[] Parts);
    sealed record Binding(Channel[] Channels, (int Slot, Flipbook Book)[] Books);

    readonly Dictionary<AnimationClip, Binding> bindings = [];
    readonly List<Slot> slots = [];
    readonly List<PictureSlot> pictures = [];
    int missingSince = -1; // the state of the tree in which something was looked for in vain

    /// <summary>False when objects came or went since, so that the clips have to be bound anew.</summary>
    public bool Fits
    {
        get
        {
            if (missingSince >= 0 && missingSince != Transform.TreeVersion) return false;
            foreach (ref Slot s in CollectionsMarshal.AsSpan(slots))
                if (s.Owner.dead) return false;
            return true;
        }
    }

    /// <summary>Starts a frame's pose.</summary>
    public void Begin()
    {
        foreach (ref Slot s in CollectionsMarshal.AsSpan(slots))
        {
            s.Value = s.Rest;
            s.Used = false;
        }
        foreach (ref PictureSlot p in CollectionsMarshal.AsSpan(pictures)) p.Used = false;
    }

    /// <summary>Finds out what a clip moves, which takes time and memory once.</summary>
    public void Prepare(AnimationClip clip) => BindingOf(clip);

    Binding BindingOf(AnimationClip clip)
    {
        if (!bindings.TryGetValue(clip, out Binding? binding)) bindings[clip] = binding = Bind(clip);
        return binding;
    }

    /// <summary>Adds a clip to the current layer.</summary>
    public void Add(AnimationClip clip, double time, float weight)
    {
        if (weight <= 0) return;
        Binding binding = BindingOf(clip);
        time = clip.Place(time);
        Span<Slot> all = CollectionsMarshal.AsSpan(slots);
        foreach (Channel c in binding.Channels)
        {
            ref Slot s = ref all[c.Slot];
            if (s.Owner.dead) continue;
            if (!s.Held) Hold(ref s);
            Vector4 value = !s.Field.IsTurn ? s.Value : new(s.Value == s.Rest ? s.RestAngles : AnglesOf(s.Value), 0);
            for (int i = 0; i < c.Parts.Length; i++)
                if (c.Parts[i] is { } curve) value[i] = s.Field.IsHeld ? Step(curve, time) : curve.Evaluate((float)time);
            if (s.Field.IsTurn)
            {
                Quaternion q = Angles.ToRotation(value.X, value.Y, value.Z);
                value = new(q.X, q.Y, q.Z, q.W);
                if (s.Weight > 0 && Vector4.Dot(value, s.Sum) < 0) value = -value; // the same turn, for blending the short way
            }
            s.Sum = (s.Weight == 0 ? default : s.Sum) + value * weight;
            s.Weight += weight;
            s.Used = true;
        }
        Span<PictureSlot> books = CollectionsMarshal.AsSpan(pictures);
        foreach ((int slot, Flipbook book) in binding.Books)
        {
            ref PictureSlot p = ref books[slot];
            if (p.Owner.dead || p.Used && p.Weight > weight) continue;
            if (!p.Held) (p.Held, p.Rest) = (true, p.Read(p.Owner));
            (p.Used, p.Weight, p.Value) = (true, weight, book.At(time));
        }
    }

    static void Hold(ref Slot s)
    {
        s.Held = true;
        s.Value = s.Rest = s.Field.Read(s.Owner);
        if (s.Field.IsTurn) s.RestAngles = AnglesOf(s.Rest);
    }

    static Vector3 AnglesOf(Vector4 turn) => Angles.Of(new(turn.X, turn.Y, turn.Z, turn.W));

    static float Step(Curve curve, double time)
    {
        float value = 0;
        for (int i = 0; i < curve.Keys.Count && (i == 0 || curve.Keys[i].Time <= time + Clock.Slack); i++) value = curve.Keys[i].Value;
        return value;
    }

    /// <summary>Lays what was added since the last layer over the pose so far.</summary>
    public void EndLayer(float weight)
    {
        foreach (ref Slot s in CollectionsMarshal.AsSpan(slots))
        {
            if (s.Weight == 0) continue;
            if (s.Field.IsTurn && Vector4.Dot(s.Sum, s.Value) < 0) s.Sum = -s.Sum;
            s.Value = s.Value * (1 - Math.Min(s.Weight, 1) * weight) + s.Sum * weight;
            s.Weight = 0;
        }
    }

    /// <summary>Writes the pose. What is written may run anything, this object's end included.</summary>
    public void Apply()
    {
        for (int i = 0; i < slots.Count; i++)
        {
            Slot s = slots[i];
            if (!s.Held) continue;
            if (!s.Used) CollectionsMarshal.AsSpan(slots)[i].Held = false;
            if (s.Owner.dead) continue;
            Vector4 value = s.Used ? s.Value : s.Rest;
            s.Field.Write(s.Owner, s.Field.IsTurn ? Vector4.Normalize(value) : value);
        }
        for (int i = 0; i < pictures.Count; i++)
        {
            PictureSlot p = pictures[i];
            if (!p.Held) continue;
            if (!p.Used) CollectionsMarshal.AsSpan(pictures)[i].Held = false;
            if (!p.Owner.dead) p.Write(p.Owner, p.Used ? p.Value : p.Rest);
        }
    }

    /// <summary>Puts everything back as it was before the first clip.</summary>
    public void Release()
    {
        Begin();
        Apply();
    }

    /// <summary>Leaves everything as it is now; that counts as its rest from here on.</summary>
    public void Forget()
    {
        foreach (ref Slot s in CollectionsMarshal.AsSpan(slots)) s.Held = false;
        foreach (ref PictureSlot p in CollectionsMarshal.AsSpan(pictures)) p.Held = false;
    }

    // ---- binding: once for each clip ----

    Binding Bind(AnimationClip clip)
    {
        List<Channel> channels = [];
        foreach (AnimationCurve c in clip.curves)
        {
            if (FindSlot(c) is not var (slot, part))
            {
                Miss(clip, c.path, c.field);
                continue;
            }
            int known = channels.FindIndex(k => k.Slot == slot);
            if (known < 0)
            {
                known = channels.Count;
                channels.Add(new(slot, new Curve?[slots[slot].Field.Parts]));
            }
            if (part < 0) Array.Fill(channels[known].Parts, c.Shape);
            else channels[known].Parts[part] = c.Shape;
        }
        List<(int, Flipbook)> books = [];
        foreach (Flipbook book in clip.flipbooks)
            if (FindPictures(book) is { } slot) books.Add((slot, book));
            else Miss(clip, book.path, book.field);
        return new([.. channels], [.. books]);
    }

    void Miss(AnimationClip clip, string path, string field)
    {
        missingSince = Transform.TreeVersion;
        if (clip.Reported.Add((path, field)))
            Log.Warning($"{clip.Name}: {root.Path}{(path.Length > 0 ? "/" + path : "")} has no '{field}' to animate");
    }

    (int Slot, int Part)? FindSlot(AnimationCurve curve)
    {
        if (root.Transform.Find(curve.path) is not { dead: false } at || Resolve(at, curve.field) is not var (owner, field, part))
            return null;
        int known = slots.FindIndex(s => s.Field == field && ReferenceEquals(s.Owner, owner));
        if (known >= 0) return (known, part);
        slots.Add(new() { Owner = owner, Field = field });
        return (slots.Count - 1, part);
    }

    /// <summary>What the name of a field means on an object. The part is -1 for all of them, as for the whole <c>scale</c>.</summary>
    public static (EngineObject Owner, AnimatedField Field, int Part)? Resolve(Transform at, string name)
    {
        if (Owner(at, name) is not var (owner, member)) return null;
        int part = AnimatedField.TakePart(ref member);
        return AnimatedField.Find(owner.GetType(), member) is { } field && part < field.Parts ? (owner, field, part) : null;
    }

    int? FindPictures(Flipbook book)
    {
        if (root.Transform.Find(book.path) is not { dead: false } at || Owner(at, book.field) is not var (owner, member)) return null;
        if (AnimatedField.FindReference<Sprite>(owner.GetType(), member) is not var (read, write)) return null;
        int known = pictures.FindIndex(p => ReferenceEquals(p.Owner, owner));
        if (known >= 0) return known;
        pictures.Add(new() { Owner = owner, Read = read, Write = write });
        return pictures.Count - 1;
    }

    /// <summary>What a field belongs to, and its name there.</summary>
    static (EngineObject Owner, string Member)? Owner(Transform at, string field)
    {
        string word = field.Split('.')[0], rest = field[word.Length..];
        switch (word)
        {
            case "active": return (at.SceneObject, "Active");
            case "position": return (at, (at is LayoutRect ? "AnchoredPosition" : "LocalPosition") + rest);
            case "rotation": return (at, "LocalRotation" + rest);
            case "scale": return (at, "LocalScale" + rest);
            case "size": return (at, "SizeDelta" + rest);
        }
        foreach (Component c in at.SceneObject.Components)
            if (AnimatedField.InComponent(field, c.GetType()) is { } member) return (c, member);
        return null;
    }
}
