namespace Olmeth;

/// <summary>What a kind of ore is like. Every ore on the field has a copy of its own.</summary>
public class OreData
{
    public string OreName = "";
    /// <summary>Its number, which is its place in the table, counted from 1.</summary>
    public int Type;
    public int Value;
    /// <summary>In hundreds of units.</summary>
    public float Radius;
    /// <summary>1 doubles the time that the hook needs to come up with it, 2 trebles it.</summary>
    public float Mass;
    public float X, Y;

    public OreData Clone() => (OreData)MemberwiseClone();
}

/// <summary>An ore of a level's file.</summary>
public class OreDataBase
{
    public string OreName = "";
    public int Type;
    public float X, Y;

    public OreDataBase() { }
    public OreDataBase(string name, int type, float x, float y) => (OreName, Type, X, Y) = (name, type, x, y);

    public OreDataBase Clone() => (OreDataBase)MemberwiseClone();
}
