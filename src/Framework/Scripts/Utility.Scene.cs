using System.Globalization;
using System.Numerics;
using Ostra.UI;

namespace Ostra.Script;

// Scene objects, and elements of the user interface that keep to something else on the screen.
public partial class Utility
{
    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    static readonly Vector3[] worldCorners = new Vector3[4];
    static readonly PropertyBlock block = new();

    /// <summary>With all below it.</summary>
    public static void SetLayer(SceneObject go, int layer)
    {
        go.Layer = layer;
        foreach (Transform child in go.Transform.Children) SetLayer(child.SceneObject, layer);
    }

    public static bool IsObjNull(EngineObject? obj) => obj == null;

    public static void SyncPositionAndRotate(Transform src, Transform dst)
    {
        dst.Position = src.Position;
        dst.Rotation = src.Rotation;
    }

    /// <summary>Does to a button what a finger would.</summary>
    /// <param name="nType">
    /// -1: whatever the object answers to. 2 and 3: press and release of a <see cref="PressButton"/>. 4: release of a
    /// <see cref="StateButton"/>.
    /// </param>
    public static void ExecuteUIEvents(SceneObject? go, int nType)
    {
        if (!go) return;
        bool isPressButton = go.Get<PressButton>() != null;
        bool isStateButton = go.Get<StateButton>() != null;
        if (nType == -1 && go.Get<IPointerClick>() is not null) Pointers.Call(go, new PointerEvent(), PointerCalls.Click);
        else if (nType is -1 or 2 && isPressButton) Pointers.Call(go, new PointerEvent(), PointerCalls.Down);
        else if (nType == 3 && isPressButton || nType is -1 or 4 && isStateButton) Pointers.Call(go, new PointerEvent(), PointerCalls.Up);
    }

    /// <param name="hex">Red, green, blue and alpha: FF000080.</param>
    public static Color HexToColor(string hex)
    {
        return new(Part(0), Part(2), Part(4), Part(6));

        float Part(int at) => byte.Parse(hex.AsSpan(at, 2), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture) / 255f;
    }

    /// <summary>What a director can bind objects to.</summary>
    public static List<TimelineTrack> TimelineAssetOutputs(Timeline timeline) => [.. timeline.tracks];

    /// <param name="type">1: a number, the first of <paramref name="v"/>; 2: a colour; else all four.</param>
    public static void SetMaterialBlockProperty(int type, Renderer r, string m_PropertyName, Vector4 v)
    {
        r.GetProperties(block);
        if (type == 1) block.SetFloat(m_PropertyName, v.X);
        else if (type == 2) block.SetColor(m_PropertyName, Color.FromVector(v));
        else block.SetVector(m_PropertyName, v);
        r.SetProperties(block);
    }

    // ---- on the screen ----

    /// <summary>Puts an object where another one seems to be: seen by one camera, shown by a second.</summary>
    public static void SyncPos(Transform? go, Camera? goCam, Camera? tCam, Transform? tT, Vector3 offset)
    {
        if (go && goCam && tCam && tT) tT.Position = tCam.ViewportToWorld(goCam.WorldToViewport(go.Position)) + offset;
    }

    /// <summary>Puts an element over an object of the world, unless that is hidden.</summary>
    /// <returns>False once one of them is gone.</returns>
    public static bool SyncPosUI(Transform? go, Camera? goCam, Canvas? cv, Transform? tT, Vector2 offset)
    {
        if (!go || !goCam || !tT) return false;
        if (go.SceneObject.ActiveInHierarchy) PlaceOver(go.Position, goCam, cv, tT, offset, out _);
        return true;
    }

    /// <summary>Puts an element over a point of the world.</summary>
    /// <returns>Its new place in its parent; the offset alone if it can't be placed.</returns>
    public static Vector3 SyncW2UI(Vector3 position, Camera? goCam, Canvas? cv, Transform? tT, Vector2 offset) =>
        goCam && tT && PlaceOver(position, goCam, cv, tT, offset, out Vector2 place) ? new(place, 0) : new(offset, 0);

    static bool PlaceOver(Vector3 world, Camera camera, Canvas? canvas, Transform element, Vector2 offset, out Vector2 place)
    {
        place = default;
        if (element.Parent is not LayoutRect parent)
            throw new InvalidOperationException($"{element.SceneObject.Path} can't be placed on the screen: its parent has no rectangle");
        Vector3 screen = camera.WorldToScreen(world);
        if (!parent.TryGetLocalPoint(new(screen.X, screen.Y), canvas ? canvas.EventCamera : null, out Vector2 local)) return false;
        place = local + offset;
        ((LayoutRect)element).AnchoredPosition = place;
        return true;
    }

    /// <summary>The pixels that an element covers.</summary>
    public static Rect Panelform2ScreenSpace(Camera camera, LayoutRect rectTransform)
    {
        rectTransform.GetWorldCorners(worldCorners);
        foreach (ref Vector3 corner in worldCorners.AsSpan()) corner = camera.WorldToScreen(corner);
        return new(worldCorners[0].X, worldCorners[0].Y, Math.Abs(worldCorners[3].X - worldCorners[0].X),
            Math.Abs(worldCorners[1].Y - worldCorners[0].Y));
    }

    /// <summary>As large as the screen.</summary>
    public static RenderTexture GetTemporaryRT() => RenderTexture.Rent(Screen.Width, Screen.Height);

    public static void ReleaseTemporaryRT(RenderTexture rt) => rt.Release();

    public static Vector2 GetTouchPosition() => Input.MousePosition;
}
