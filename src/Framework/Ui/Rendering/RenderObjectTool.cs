/*
 * Renders a camera into a texture cached under a name, so that repeated calls with the same name
 * and size draw into the same one. RenderGameObject creates or replaces the texture, clears it and
 * draws. A texture stays in the cache until ReleaseRenderTexture is called with its name.
 */
namespace Ostra.Render;

/// <summary>Draws what a camera sees into pictures that are kept by name, for models inside an interface.</summary>
public class RenderObjectTool
{
    public static readonly RenderObjectTool Instance = new();

    public readonly Dictionary<string, RTTData> cachedRenderer = [];
    public Color transparentBlack = Color.Clear;

    /// <param name="gameObj">Isn't looked at: the camera has to see it.</param>
    public RenderTexture? RenderGameObject(SceneObject? gameObj, string rttName, int width, int height, Camera? renderCamera)
    {
        if (!renderCamera)
        {
            Log.Error("摄像机不能设置为空");
            return null;
        }
        if (!cachedRenderer.TryGetValue(rttName, out RTTData? data)) cachedRenderer[rttName] = data = new();
        // A texture of another size can't be reused; Destroy also sets the field to null, so the
        // next check rents a new one under the same entry.
        if (data.renderTexture is { Alive: true } old && (old.Width != width || old.Height != height)) data.Destroy();
        if (!data.renderTexture)
        {
            data.renderTexture = RenderTexture.Rent(width, height);
            data.renderTexture.Name = rttName;
        }
        ClearRenderTexture(data.renderTexture);
        RenderTexture? target = renderCamera.Target;
        renderCamera.Target = data.renderTexture;
        // The camera gets its former target back even if drawing throws.
        try { renderCamera.Draw(); }
        finally { renderCamera.Target = target; }
        return data.renderTexture;
    }

    public void ClearRenderTexture(RenderTexture renderTex) => World.Current.Graphics?.Clear(renderTex, transparentBlack);

    public void ReleaseRenderTexture(string rttName)
    {
        if (cachedRenderer.Remove(rttName, out RTTData? data)) data.Destroy();
    }
}

public class RTTData
{
    public RenderTexture? renderTexture;

    public void Destroy()
    {
        if (renderTexture) renderTexture.Release();
        renderTexture = null;
    }
}
