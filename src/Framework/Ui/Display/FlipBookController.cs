namespace Ostra.UI;

/// <summary>A book whose animation turns pages until it is stopped; then it ends with the last page and says so.</summary>
public class FlipBookController : Component
{
    public delegate void FlipBookEventHandler();

    public enum FlippingState { Flipping, WaitForLast, Lastpage }

    public Material? cover_material;
    /// <summary>Two at least.</summary>
    public List<Material> page_material = [];
    /// <summary>The page that turns.</summary>
    public SkinnedMeshRenderer? mesh;
    /// <summary>The page beneath.</summary>
    public MeshRenderer? di_mesh;
    /// <summary>How many rounds of the animation still come after it was stopped.</summary>
    public int minLoop;
    [Runtime] public int di_index;
    [Runtime] public int loopCount;
    /// <summary>Shown while the book turns.</summary>
    public Image? image;
    [Runtime] public FlipBookEventHandler? onFlipEnd;
    [Runtime] public FlippingState state;

    protected override void OnEnabled()
    {
        state = FlippingState.Flipping;
        (loopCount, di_index) = (0, 1);
        ShowRest(true);
        if (page_material.Count < 2) return;
        if (mesh) mesh.SharedMaterial = page_material[0];
        if (di_mesh) di_mesh.SharedMaterial = page_material[1];
    }

    void ShowRest(bool on)
    {
        if (di_mesh) di_mesh.SceneObject.Active = on;
        if (image) image.SceneObject.Active = on;
    }

    public void Stop(FlipBookEventHandler? handler)
    {
        onFlipEnd = handler;
        state = FlippingState.WaitForLast;
    }

    /// <summary>Called by the animation when a page turns.</summary>
    public void OnFlip()
    {
        FlipToNext();
        if (state == FlippingState.Lastpage) End();
    }

    /// <summary>Called by the animation when a round of it ends.</summary>
    public void OnFlipLast()
    {
        if (state == FlippingState.Flipping) FlipToNext();
        else if (state == FlippingState.WaitForLast && loopCount < minLoop)
        {
            loopCount++;
            FlipToNext();
        }
        else
        {
            if (state == FlippingState.WaitForLast)
            {
                if (mesh && di_index < page_material.Count) mesh.SharedMaterial = page_material[di_index];
                ShowRest(false);
            }
            End();
        }
    }

    public void FlipToNext()
    {
        if (page_material.Count == 0) return;
        if (mesh) mesh.SharedMaterial = page_material[di_index];
        di_index = (di_index + 1) % page_material.Count;
        if (di_mesh) di_mesh.SharedMaterial = page_material[di_index];
    }

    void End()
    {
        state = FlippingState.Flipping;
        CallLater(nameof(CallBack), 0);
    }

    public void CallBack()
    {
        FlipBookEventHandler? handler = onFlipEnd;
        onFlipEnd = null;
        handler?.Invoke();
    }
}
