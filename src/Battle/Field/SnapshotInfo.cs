namespace Ostra.Battle;

/// <summary>What a node showed when it was photographed, and the plane that shows the picture.</summary>
public class SnapshotInfo
{
    public SceneObject? srcGameObject, displayGameObject;
    /// <summary>The hero in the picture.</summary>
    public Card? card;
    public RenderTexture? renderTexture;
    /// <summary>The plane's own.</summary>
    public Mesh? mesh;
    public Vector3 localPosition, localScale, position;
    public Quaternion localRotation, rotation;
    /// <summary>Each vertex's place in the picture, 0 to 1.</summary>
    public Vector2[] normalizedPos = [];
    public Vector3 boundSize, nodeCenter;
    public Vector3[] vertices = [];
    public Vector3 meshCenter, meshBoundSize, tlPos, trPos, blPos, brPos;
}
