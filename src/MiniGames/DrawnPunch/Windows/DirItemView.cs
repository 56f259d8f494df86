namespace DovrikEnter;

/// <summary>One arrow: an object that is turned, and the picture that is moved out along it.</summary>
public class DirItemView(SceneObject item)
{
    public Transform dirRT = item.Transform;
    public Transform? iconRT = item.Transform.Find("imgArrow");
    public SceneObject itemGo = item;

    public void SetData() => itemGo.Active = true;
    public void ClearData() => itemGo.Active = false;
}
