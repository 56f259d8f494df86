/*
 * Does for components what UIContainer does for nodes, with an ItemStock of its own behind it:
 * Init builds the stock and must come first, adding takes an object from it, and Release and Clear
 * park the object again.
 */
namespace Olmeth;

/// <summary>A list whose items are components.</summary>
public class UIContainerBehaviour : BaseBehaviour, IUIContainerBehaviour
{
    readonly List<Component> cacheObjs = [];
    ItemStock? stock;

    ItemStock Stock => stock ?? throw new MorvaneFrameworkException("the container isn't initialised");

    public int Count => cacheObjs.Count;
    /// <summary>
    /// Null without a Template child; before Init it throws, as Stock does.
    /// </summary>
    public LayoutRect? TransformRect => Stock.Template != null ? Stock.Template.Layout : null;

    public void Init() => stock = new(Transform);

    public T AddOneTemplate<T>(SceneObject? template = null) where T : Component
    {
        // The copied object must already bear a T; none is added here.
        T item = Stock.Take(template).Get<T>()!;
        cacheObjs.Add(item);
        return item;
    }

    public void CreatSizeTemplate<T>(int count, SceneObject? template = null) where T : Component
    {
        Clear();
        for (int i = 0; i < count; i++) AddOneTemplate<T>(template);
    }

    public T? GetItemByIndex<T>(int index) where T : Component => cacheObjs[index] as T;
    public void JustReleaseItem(SceneObject? item) => Stock.Park(item);

    public void Release<T>(T item) where T : Component
    {
        JustReleaseItem(item.SceneObject);
        cacheObjs.Remove(item);
    }

    public void ReleaseByIndex(int index) => Release(cacheObjs[index]);

    public void Clear()
    {
        foreach (Component item in cacheObjs) JustReleaseItem(item.SceneObject);
        cacheObjs.Clear();
    }
}
