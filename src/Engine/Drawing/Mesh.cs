namespace Engine;

/// <summary>A body of triangles that the graphics device keeps.</summary>
public sealed class Mesh : EngineObject;
