namespace VelkorEnter;

/// <summary>What lies below a piece of road: one of its children, so that the same piece looks different along the way.</summary>
public class Scenery : Component
{
    /// <param name="place">The piece's number on its road.</param>
    public void Show(int place)
    {
        for (int i = 0; i < Transform.ChildCount; i++) Transform.Child(i).SceneObject.Active = i == place % Transform.ChildCount;
    }
}
