using System.Numerics;
using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Can be dragged, and goes back to its place unless a tray takes it.</summary>
public sealed class Gem : Component, IBeginDrag, IDrag, IEndDrag
{
    public string kind = "";
    Vector2 home;

    [Runtime] public bool Taken;

    protected override void OnCreated() => home = Layout!.AnchoredPosition;

    public void OnBeginDrag(PointerEvent e)
    {
        Tween.KillAll(Transform);
        Transform.MoveToEnd();
        Get<Image>()!.PointerTarget = false; // the tray below has to see the pointer
        Tween.Scale(this, 1.25f, 0.1f);
    }

    public void OnDrag(PointerEvent e)
    {
        if (Layout!.TryGetWorldPoint(e.Position, e.PressCamera, out Vector3 point)) Transform.Position = point;
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (Taken) return;
        Get<Image>()!.PointerTarget = true;
        Tween.Scale(this, 1, 0.2f);
        Tween.MoveAnchored(this, home, 0.35f);
    }
}
