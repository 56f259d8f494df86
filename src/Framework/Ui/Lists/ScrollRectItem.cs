using Ostra.Base;

namespace UI.WidgetExtend;

/// <summary>
/// Parts of a template by name or by position, for scripts: the texts and buttons of a row, the assets of a window. What a row's
/// controls report reaches the scripts through <see cref="Deliver"/>.
/// </summary>
public class ScrollRectItem : Component
{
    /// <summary>The keys of <see cref="monos"/>, in its order.</summary>
    public List<string> names = [];
    /// <summary>Its own rectangle unless it is set.</summary>
    public LayoutRect? rectTransform;
    public SceneObject[] refers = [];
    /// <summary>Called with an event's name and this item.</summary>
    [Runtime] public Action<string, ScrollRectItem>? InvokeFunc;
    public EngineObject?[] monos = [];

    // Room for the scripts.
    [Runtime] public object? data;
    [Runtime] public float fdata;

    public int Length => monos.Length;

    protected override void OnCreated()
    {
        if (!rectTransform) rectTransform = Layout;
    }

    protected override void OnDestroyed() => InvokeFunc = null;

    public EngineObject? Get(string n)
    {
        int index = names.IndexOf(n);
        return index >= 0 ? Get(index + 1) : Missing(n);
    }

    /// <param name="index">From 1 on.</param>
    public EngineObject? Get(int index) => index >= 1 && index <= monos.Length ? monos[index - 1] : Missing((index - 1).ToString());

    public void Deliver(string eventName) => InvokeFunc?.Invoke(eventName, this);

    /// <summary>Debug builds tell whoever wrote the template or the script.</summary>
    EngineObject? Missing(string key)
    {
#if DEBUG
        GameObjectPool.PrintWarning($"{Name}ScrollRectItem : not found the key [{key}]");
#endif
        return null;
    }
}
