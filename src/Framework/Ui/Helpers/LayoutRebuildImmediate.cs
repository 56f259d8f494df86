using System.Collections;

namespace UI;

/// <summary>Lays out its rectangle in every frame.</summary>
public class LayoutRebuildImmediate : Component
{
    public bool bNeedsUpdate = true;

    protected override void OnUpdate() => LayoutBuilder.RebuildNow(Layout);

    /// <summary>A routine that ends when the rectangle has a width.</summary>
    public IEnumerator UpdateLayout(LayoutRect rect)
    {
        do
        {
            LayoutBuilder.RebuildNow(rect);
            yield return Wait.EndOfFrame;
        } while (rect && rect.Size.X == 0);
        bNeedsUpdate = true;
    }
}
