/// <summary>Reads and sets the drawing orders of everything below its object.</summary>
public class SkinnedMeshRendererHelper : Component
{
    [Authored]
    public class OrderConfig
    {
        public Renderer? mr;
        public int order;

        public void ChangeOrder()
        {
            // Equal orders are skipped, so only real changes are logged.
            if (!mr || mr.SortingOrder == order) return;
            Log.Info($"Change order in:{mr.Name} new:{order} ,old:{mr.SortingOrder}");
            mr.SortingOrder = order;
        }
    }

    public List<OrderConfig> list = [];
    public Renderer? select;
    public OrderConfig? Edit;
    public int SeqOrder = 200;

    public void ChangeRenderer()
    {
        // Starts from the renderer's present order, so applying Edit unchanged does nothing.
        if (select) Edit = new() { mr = select, order = select.SortingOrder };
    }

    /// <summary>
    /// Replaces the list with a snapshot of the present orders; edits to it reach a renderer only
    /// through ChangeOrder.
    /// </summary>
    public void FindAllMeshRenderer() =>
        list = [.. GetAllInChildren<Renderer>(includeInactive: true)
            .Select(static r => new OrderConfig { mr = r, order = r.SortingOrder })];

    public void SeqSorter()
    {
        // Gives all of them the same number, and leaves the orders noted in the list as they were.
        foreach (Renderer renderer in GetAllInChildren<Renderer>(includeInactive: true)) renderer.SortingOrder = SeqOrder;
    }
}
