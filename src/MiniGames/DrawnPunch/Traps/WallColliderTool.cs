/*
 * Turns the mesh renderers below this object on or off, and gives their objects a kinematic body,
 * which contacts and forces don't push.
 */
namespace DovrikEnter;

/// <summary>Helps to set up the walls of a level.</summary>
public class WallColliderTool : Component
{
    public void Hide() => Show(false);
    public void Show() => Show(true);

    void Show(bool shown)
    {
        foreach (MeshRenderer wall in GetAllInChildren<MeshRenderer>()) wall.Enabled = shown;
    }

    public void AddRB()
    {
        foreach (MeshRenderer wall in GetAllInChildren<MeshRenderer>(true)) wall.SceneObject.GetOrAdd<Body3D>().Kind = BodyKind.Kinematic;
    }
}
