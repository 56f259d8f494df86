/*
 * Receives what is dropped on it: a gem of the same kind shrinks away and raises the number on the
 * label, another one only makes the tray shake.
 */
using System.Numerics;
using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Takes gems of its own kind and counts them; shakes at others.</summary>
public sealed class Tray : Component, IDrop, IPointerEnter, IPointerExit
{
    public string kind = "";
    public Text? label;
    int count;

    public void OnDrop(PointerEvent e)
    {
        Gem? gem = e.Dragged ? e.Dragged.Get<Gem>() : null;
        if (!gem) return;
        if (gem.kind != kind)
        {
            Tween.KillAll(Transform);
            Tween.Shake(this, new Vector3(14, 0, 0), 0.4f, 20);
            return;
        }
        // Has to be set before the gem's OnEndDrag runs, which otherwise sends it home and makes
        // it a pointer target again.
        gem.Taken = true;
        Tween.Move(gem, Transform.Position, 0.2f);
        Tween.Scale(gem, 0, 0.3f).OnDone(() => Destroy(gem.SceneObject));
        if (label) label!.text = $"{++count}";
    }

    public void OnPointerEnter(PointerEvent e) => Get<Image>()!.FadeTint(new Color(1.3f, 1.3f, 1.3f), 0.1f);
    public void OnPointerExit(PointerEvent e) => Get<Image>()!.FadeTint(Color.White, 0.2f);
}
