namespace Engine;

/// <summary>A program for the graphics device.</summary>
public sealed class Shader : EngineObject
{
    public int Queue { get; private set; } = 3000;
    internal PropertySet Defaults { get; } = new();
    internal Dictionary<string, string> Tags { get; } = [];

    /// <summary>Values that every shader sees unless its material says otherwise.</summary>
    public static PropertySet Globals { get; } = new();
}
