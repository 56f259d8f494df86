namespace TraxenEnter;

/// <summary>Marks on the line where a soldier will come to be, until an enemy steps on it.</summary>
public class LinePointItemView
{
    readonly TriggerProxy triggerProxy;
    bool isUsed;

    public SceneObject ItemGO { get; }

    /// <summary>From 1 on.</summary>
    public int Index { get; }

    public LinePointItemView(SceneObject itemGO, int ordinal)
    {
        (ItemGO, Index) = (itemGO, ordinal);
        triggerProxy = itemGO.GetOrAdd<TriggerProxy>();
        triggerProxy.triggerEnter += OnTriggerEnter;
    }

    void OnTriggerEnter(Collider other)
    {
        if (isUsed || other.SceneObject.Tag != "Enemy" || StrokePaint.Instance.isPressed) return;
        Send.SendMsg(SendType.ReDrawLine, Index);
        isUsed = true;
    }

    public void Clear()
    {
        triggerProxy.triggerEnter -= OnTriggerEnter;
        if (ItemGO) GameObjectPool.Instance.CollectObject(ItemGO);
    }
}
