/*
 * Holds what surrounds a panel while it is open and closing: its mask, its show and hide effects,
 * and a flag for coroutines that wait until it is gone. The owner collects the effects and may
 * hand over a mask; without a mask, the calls that colour or fade it do nothing. WaitClose and
 * EndWait work as a pair through one flag.
 */
using System.Collections;

namespace Olmeth;

/// <summary>What both kinds of panels have around them: the mask, the effects, and those who wait for their end.</summary>
sealed class PanelParts
{
    SceneObject? mask;
    UIShowHideBaseEffect[] showHideEffects = [];
    bool m_routeRunning;

    public void FindEffects(SceneObject panel) => showHideEffects = panel.GetAll<UIShowHideBaseEffect>();

    public void InitMask(SceneObject mask, bool clickDisappear, Action<PointerEvent> click)
    {
        this.mask = mask;
        if (clickDisappear) mask.GetOrAdd<PointerEvents>().Add(PointerKind.Click, click);
    }

    public void SetMaskColor(Color color)
    {
        if (mask != null && mask.Get<Image>() is { Alive: true } image) image.Color = color;
    }

    public void FadeInMask(float seconds)
    {
        if (mask != null) mask.GetOrAdd<UIMask>().FadeIn(seconds);
    }

    public Routine WaitClose()
    {
        // Set before the coroutine starts, or its loop would end at once. The loop looks at the
        // flag once a frame, so waiters go on only when it is next polled after EndWait.
        m_routeRunning = true;
        return SceneController.Present.StartCoroutine(Waiting());

        IEnumerator Waiting()
        {
            while (m_routeRunning) yield return null;
        }
    }

    public void EndWait() => m_routeRunning = false;

    public void DestroyMask() => EngineObject.Destroy(mask);

    /// <summary>Runs all effects at once; the longest one calls, or nobody waits.</summary>
    public void Hide(Action hidden)
    {
        // With durations 0.3 and 0.5, the second effect gets the callback and the mask fades for
        // 0.5 seconds. If several tie, the first of them is taken. Without effects, the callback
        // runs at once and the mask isn't faded.
        UIShowHideBaseEffect? longest = showHideEffects.MaxBy(static e => e.durationOut);
        if (longest == null) hidden();
        else if (mask != null) mask.GetOrAdd<UIMask>().FadeOut(longest.durationOut);
        foreach (UIShowHideBaseEffect effect in showHideEffects) effect.CloseWithEffect(ReferenceEquals(effect, longest) ? hidden : null);
    }
}
