/*
 * Keeps behaviours by type and the data they read, and drives them from the object's own update.
 * Data goes in first, since a behaviour may look it up in its Start, as MoveOnPathComp does.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.Components;

/// <summary>Small behaviours of one object, one for each type that they are added as, and the data that they read.</summary>
public class ComponentMgr : Component
{
    Dictionary<Type, IComponent> components = [];
    List<AData> datas = [];

    /// <summary>Forgets all.</summary>
    public void Init() => (components, datas) = ([], []);

    public T AddData<T>(T data) where T : AData
    {
        datas.Add(data);
        return data;
    }

    public bool RemoveData(AData data) => datas.Remove(data);
    public T? GetData<T>() where T : AData => datas.OfType<T>().FirstOrDefault();

    /// <summary>
    /// The key is the T of the call, not the object's runtime type, so removing and finding need
    /// the same T. A second one under a type throws.
    /// </summary>
    public void AddComponent<T>(T component) where T : BaseComponent
    {
        component.Start();
        components.Add(typeof(T), component);
    }

    public bool RemoveComponent<T>(T component) where T : BaseComponent
    {
        component.Destory();
        return components.Remove(typeof(T));
    }

    public T? GetComponentInCM<T>() where T : BaseComponent => components.TryGetValue(typeof(T), out IComponent? found) ? (T)found : null;

    public void SetActive<T>(bool enable)
    {
        foreach (IComponent component in components.Values)
            if (component is T) component.Enable = enable;
    }

    protected override void OnUpdate()
    {
        // The copy lets an Update add or remove behaviours without breaking the loop.
        foreach (IComponent component in components.Values.ToArray()) component.Update();
    }
}
