namespace Ostra.UI;

/// <summary>Gives everything drawn below its object one place in the drawing order, or moves it together to another place.</summary>
public class ParticalOrder : Component
{
    public int order;
    /// <summary>What each renderer had before, taken once.</summary>
    [Runtime] public int[]? m_originalOrder;
    /// <summary>Whether each one's own order is added.</summary>
    public bool useIncrement;

    public void SetOrder(int value)
    {
        order = value;
        ApplyOrder();
    }

    public void SetUseIncrement(bool value) => useIncrement = value;

    public void ApplyOrder()
    {
        Renderer[] renderers = GetAllInChildren<Renderer>();
        if (m_originalOrder == null && renderers.Length > 0) m_originalOrder = Array.ConvertAll(renderers, static r => r.SortingOrder);
        for (int i = 0; i < renderers.Length; i++)
            renderers[i].SortingOrder = order + (useIncrement && i < m_originalOrder!.Length ? m_originalOrder[i] : 0);
    }
}
