/*
 * Keeps lists of copied template objects and reuses them instead of destroying them. An ItemStock
 * holds the copies that are out of use; a container holds the items in use, in the order they were
 * added, and hands their objects back to the stock on Release or Clear. UIContainer needs its Init
 * called before it can take or park anything, as that is what builds its stock.
 */
namespace Olmeth;

public interface IUIContainer
{
    /// <summary>Items in use.</summary>
    int Count { get; }
    void CreatSizeTemplate<T>(int count, SceneObject? template = null) where T : UINode, new();
    T AddOneTemplate<T>(SceneObject? template = null) where T : UINode, new();
    void Clear();
    T? GetItemByIndex<T>(int index) where T : UINode;
    void Release<T>(T item) where T : UINode;
    void ReleaseByIndex(int index);
}

public interface IUIContainerBehaviour
{
    void Init();
    int Count { get; }
    void CreatSizeTemplate<T>(int count, SceneObject? template = null) where T : Component;
    T AddOneTemplate<T>(SceneObject? template = null) where T : Component;
    void Clear();
    T? GetItemByIndex<T>(int index) where T : Component;
    void Release<T>(T item) where T : Component;
    void ReleaseByIndex(int index);
    LayoutRect? TransformRect { get; }
}

/// <summary>Copies of the hidden child "Template". Those that aren't used wait below the child "HideRootObj".</summary>
sealed class ItemStock
{
    readonly Transform root, tran_hideRoot;
    readonly Stack<SceneObject> objPool = new();

    public ItemStock(Transform root)
    {
        this.root = root;
        // Looked up once. Without such a child Template stays null, and Take can copy only what
        // its caller hands it.
        Template = root.Find("Template") is { Alive: true } template ? template.SceneObject : null;
        if (Template != null) Template.Active = false;
        tran_hideRoot = root.Find("HideRootObj") is { Alive: true } there ? there : new SceneObject("HideRootObj", root).Transform;
    }

    public SceneObject? Template { get; }

    public SceneObject Take(SceneObject? template)
    {
        // A parked item comes first, whatever template is asked for; the argument counts only when
        // the stock is empty and a copy must be made.
        if (!objPool.TryPop(out SceneObject? item)) item = EngineObject.Copy(template != null ? template : Template, root);
        if (item == null) throw new MorvaneFrameworkException($"{root.SceneObject.Path} has no Template");
        item.Active = true;
        item.Transform.SetParent(root, keepWorldPlacement: false);
        // Last among its siblings, so that a reused item stands where a new one would.
        item.Transform.MoveToEnd();
        return item;
    }

    public void Park(SceneObject? item)
    {
        if (item == null) return;
        item.Transform.SetParent(tran_hideRoot, keepWorldPlacement: false);
        item.Active = false;
        objPool.Push(item);
    }
}

/// <summary>A list whose items are nodes.</summary>
public class UIContainer : UINode, IUIContainer
{
    readonly List<UINode> cacheObjs = [];
    ItemStock? stock;

    ItemStock Stock => stock ?? throw new MorvaneFrameworkException("the container isn't initialised");

    public int Count => cacheObjs.Count;

    public override void Init(object? param) => stock = new(gameObject.Transform);

    public T AddOneTemplate<T>(SceneObject? template = null) where T : UINode, new()
    {
        T node = Bind<T>(Stock.Take(template).Transform, null);
        cacheObjs.Add(node);
        return node;
    }

    public void CreatSizeTemplate<T>(int count, SceneObject? template = null) where T : UINode, new()
    {
        // With five in use and a count of 3, all five are parked, three come back and two stay in
        // the stock.
        Clear();
        for (int i = 0; i < count; i++) AddOneTemplate<T>(template);
    }

    /// <summary>
    /// Null if the item is of another type; an index out of range throws.
    /// </summary>
    public T? GetItemByIndex<T>(int index) where T : UINode => cacheObjs[index] as T;
    public void JustReleaseItem(SceneObject? item) => Stock.Park(item);

    public void Release<T>(T item) where T : UINode
    {
        JustReleaseItem(item.gameObject);
        cacheObjs.Remove(item);
    }

    /// <summary>
    /// Items behind it move down by one.
    /// </summary>
    public void ReleaseByIndex(int index) => Release(cacheObjs[index]);

    public void Clear()
    {
        foreach (UINode item in cacheObjs) JustReleaseItem(item.gameObject);
        cacheObjs.Clear();
    }
}
