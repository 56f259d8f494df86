namespace TraxenEnter;

/// <summary>Knows a level's walls, which let everyone through some time after its door broke.</summary>
public class WallProxy : Component
{
    public List<SceneObject> wallList = [];

    public void Hide()
    {
        foreach (SceneObject wall in wallList)
            if (wall)
                foreach (Collider collider in wall.GetAllInChildren<Collider>()) collider.Enabled = false;
    }
}
