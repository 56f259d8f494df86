namespace Ostra.Battle.Art;

/// <summary>
/// A joint of a figure, where it stands while the figure is drawn: in pixels, y up, the ground between the feet at 0.
/// </summary>
sealed class Bone(string name, Bone? parent, Vector2 place)
{
    public string Name => name;
    public Bone? Parent => parent;
    public Vector2 Place => place;
    public string Path => parent?.Parent is null ? name : $"{parent.Path}/{name}";

    /// <summary>It is there or not, without a way between: a face, a swoosh.</summary>
    public bool Switched { get; init; }

    /// <summary>Nothing is seen of it until a move gives it a size.</summary>
    public bool Hidden { get; init; }

    /// <summary>It hangs from its parent and follows by its own weight.</summary>
    public Softness? Soft { get; init; }
}

/// <summary>How something hangs: cloth, hair, a tail.</summary>
/// <param name="Stiff">How fast it returns, in swings a second.</param>
/// <param name="Damped">1 ends a swing at once.</param>
/// <param name="Hanging">How far it keeps its direction when its parent turns.</param>
/// <param name="Drag">How much it stays behind when its parent moves.</param>
/// <param name="Wind">Degrees that it sways by itself.</param>
/// <param name="Most">Degrees that it ever turns against its parent.</param>
readonly record struct Softness(float Stiff = 2.2f, float Damped = 0.35f, float Hanging = 0.3f, float Drag = 1, float Wind = 3,
    float Most = 40);

/// <summary>What a move has done to a bone at some moment; an angle runs against the clock, so an arm that swings forwards gains.</summary>
record struct Joint(float Angle, Vector2 Shift, Vector2 Scale);

/// <summary>The bones of a figure, each behind its parent.</summary>
sealed class Skeleton
{
    readonly List<Bone> bones = [new("", null, default)];

    public IReadOnlyList<Bone> Bones => bones;
    public Bone this[string name] => bones.Find(b => b.Name == name) ?? throw new ArgumentException($"there is no bone '{name}'");

    public void Add(string name, string parent, float x, float y, bool hidden = false, bool switched = false, Softness? soft = null) =>
        bones.Add(new(name, this[parent], new(x, y)) { Hidden = hidden, Switched = switched || hidden, Soft = soft });

    public int IndexOf(Bone? bone) => bone is null ? -1 : bones.IndexOf(bone);

    /// <summary>Where the bones have brought the picture's points: from the figure as it was drawn to how it is now.</summary>
    /// <param name="joints">One for each bone.</param>
    public Matrix3x2[] Place(Joint[] joints)
    {
        Matrix3x2[] toWorld = new Matrix3x2[bones.Count], moved = new Matrix3x2[bones.Count];
        for (int i = 0; i < joints.Length; i++)
        {
            Bone b = bones[i];
            (float angle, Vector2 shift, Vector2 scale) = joints[i];
            toWorld[i] = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(angle * MathF.PI / 180)
                * Matrix3x2.CreateTranslation(b.Place - (b.Parent?.Place ?? default) + shift);
            if (b.Parent is not null) toWorld[i] *= toWorld[IndexOf(b.Parent)];
            moved[i] = Matrix3x2.CreateTranslation(-b.Place) * toWorld[i];
        }
        return moved;
    }
}
