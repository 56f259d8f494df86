/*
 * Fades a panel's mask in from nothing and out again through its ElementGroup, and keeps the
 * tweens so that they can be killed when the mask is destroyed.
 */
namespace Olmeth;

/// <summary>What lies between a panel and all that is behind it.</summary>
public class UIMask : Component
{
    readonly List<Tween> tweeners = [];

    public void FadeIn(float seconds)
    {
        // Without this, a mask that is already opaque would have nothing to fade.
        Morvane.Utility.UI.SetAlpha(SceneObject, 0);
        FadeTo(1, seconds);
    }

    public void FadeOut(float seconds) => FadeTo(0, seconds);

    void FadeTo(float alpha, float seconds) => tweeners.Add(Tween.Fade(SceneObject.GetOrAdd<ElementGroup>(), alpha, seconds));

    protected override void OnDestroyed() => DestoryTweeners();

    public void DestoryTweeners()
    {
        tweeners.ForEach(static t => t.Kill());
        tweeners.Clear();
    }
}
