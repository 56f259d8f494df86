namespace Engine;

/// <summary>Lets out or takes in the rope on its object, as a winch does: it adds and removes particles at one end.</summary>
public sealed class RopeCursor : Component
{
    /// <summary>Works at the rope's end, not at its start.</summary>
    public bool atEnd;

    /// <summary>The rope's length when nothing pulls.</summary>
    public float Length
    {
        get => Rope.RestLength;
        set => Rope.ChangeLength(value, atEnd);
    }

    RopeBody Rope
    {
        get
        {
            RopeBody? rope = Get<RopeBody>();
            return rope != null ? rope : throw new InvalidOperationException($"{SceneObject.Path} has a RopeCursor and no RopeBody");
        }
    }
}
