/*
 * Wraps elements of the user interface in node objects, at most one live node for an element
 * reached through Get. A node finds child elements by path from its own transform; a UINodeRef on
 * the element leads back to the node, so asking again gives the same one. Bind makes the node,
 * links it and then calls Init. Nodes pass on activation and closing to their element.
 */
namespace Olmeth;

public interface IUINode
{
    Transform? transform { get; set; }
    LayoutRect? rectTransform { get; set; }
    SceneObject gameObject { get; }
    bool ActiveSelf { get; }
    void SetActive(bool active);
    IUINode? Get(string path, object? param = null);
    T? Get<T>(string path, object? param = null) where T : UINode, new();
    void Init(object? param);
    void Close();
    void OnEnable();
    void OnDisable();
}

/// <summary>An element of the user interface as one of the game's own objects.</summary>
public class UINode : Morvane.SceneObject, IUINode
{
    public Transform? transform { get; set; }
    public LayoutRect? rectTransform { get; set; }

    /// <summary>
    /// ActiveSelf, SetActive and Close go through here, so on a node without an element they throw
    /// too.
    /// </summary>
    public SceneObject gameObject => transform != null ? transform.SceneObject : throw new MorvaneFrameworkException("the node has no element");
    public bool ActiveSelf => gameObject.Active;

    public virtual void OnEnable() { }
    public virtual void OnDisable() { }
    public virtual void Init(object? param) { }

    public virtual void Close()
    {
        // The element goes first, then the node itself. An override should call this at its end if
        // it still needs the element.
        EngineObject.Destroy(gameObject);
        Destroy();
    }

    public void SetActive(bool active)
    {
        // Setting the state it already has does nothing, so OnEnable and OnDisable run only on a
        // real change made here, and after the element has switched.
        if (active == ActiveSelf) return;
        gameObject.Active = active;
        if (active) OnEnable();
        else OnDisable();
    }

    /// <summary>
    /// The parameter reaches Init only when a node is made here; for a known one it is ignored.
    /// </summary>
    public IUINode? Get(string path, object? param = null) =>
        Find(path) is { Alive: true } found ? Known(found) ?? Bind<UINode>(found, param) : null;

    /// <exception cref="Exception">The element has a node of another type.</exception>
    public T? Get<T>(string path, object? param = null) where T : UINode, new()
    {
        if (Find(path) is not { Alive: true } found) return null;
        // A node of a derived type passes. But if the untyped Get came first, the element has a
        // plain UINode, and asking for a derived type then throws.
        if (Known(found) is { } known) return known as T ?? throw new Exception("对同一UI节点Get绑定不同类型");
        return Bind<T>(found, param);
    }

    Transform? Find(string path) => transform != null ? transform.Find(path) : null;
    static IUINode? Known(Transform element) => element.Get<UINodeRef>() is { Alive: true } link ? link.node : null;

    /// <summary>A new node for an element.</summary>
    internal static T Bind<T>(Transform element, object? param) where T : UINode, new()
    {
        // The rectTransform stays null when the element isn't a LayoutRect.
        T node = new() { transform = element, rectTransform = element as LayoutRect };
        // Linked before Init, so that code running there which looks up this element finds this
        // node and doesn't make a second one.
        element.SceneObject.GetOrAdd<UINodeRef>().node = node;
        node.Init(param);
        return node;
    }
}
