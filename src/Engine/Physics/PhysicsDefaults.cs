namespace Engine;

/// <summary>Two layers by name.</summary>
[Authored]
public struct LayerNames
{
    public string first, second;
}

/// <summary>What the worlds of physics begin with, from the settings of the content ("resources/Physics.xml").</summary>
public sealed class PhysicsDefaults : DataAsset
{
    public Vector2 gravity2D = new(0, -9.81f);
    public Vector3 gravity3D = new(0, -9.81f, 0);

    /// <summary>Pairs of layers that pass through each other, in both worlds.</summary>
    public LayerNames[] passing = [];

    internal static PhysicsDefaults Load() => Resources.Load<PhysicsDefaults>("Physics") is { Alive: true } authored ? authored : new();

    internal LayerPairs Layers
    {
        get
        {
            LayerPairs pairs = default;
            foreach (LayerNames pair in passing)
            {
                int a = World.Current.Drawing.Layers.Number(pair.first), b = World.Current.Drawing.Layers.Number(pair.second);
                if (a >= 0 && b >= 0) pairs = pairs.With(a, b, false);
                else Log.Error($"resources/Physics.xml: there is no layer '{(a < 0 ? pair.first : pair.second)}' in resources/Layers.xml");
            }
            return pairs;
        }
    }
}
