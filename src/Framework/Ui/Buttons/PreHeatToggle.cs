using System.Numerics;

namespace Ostra.UI;

/// <summary>A toggle that doesn't switch itself: a click asks the listeners, and one of them switches it.</summary>
public class PreHeatToggle : Control, IPointerClick, ISubmit
{
    public class ToggleEvent : SceneEvent<bool>;

    public enum ToggleTransition { None, Fade }

    const float MarkFadeSeconds = 0.1f;

    public ToggleTransition toggleTransition = ToggleTransition.Fade;
    /// <summary>The mark that is seen while it is on.</summary>
    public Graphic? graphic;
    /// <summary>The knob; without one the toggle can't change.</summary>
    public Image? switchImage;
    /// <summary>The knob's way from off to on.</summary>
    public Vector3 offset = new(37, 0, 0);
    /// <summary>Asks for the opposite of what it is.</summary>
    public ToggleEvent onValueWillChanged = new();

    [Authored] bool m_IsOn;

    public bool isOn
    {
        get => m_IsOn;
        set => Set(value);
    }

    public void Set(bool value) => Set(value, true);

    /// <param name="sendCallback">Changes nothing: switching never tells anybody.</param>
    public void Set(bool value, bool sendCallback)
    {
        if (m_IsOn == value || !switchImage) return;
        switchImage.Transform.LocalPosition += value ? offset : -offset;
        m_IsOn = value;
        PlayEffect(toggleTransition == ToggleTransition.None);
    }

    public void PlayEffect(bool instant)
    {
        if (graphic) graphic.FadeAlpha(m_IsOn ? 1 : 0, instant ? 0 : MarkFadeSeconds);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PlayEffect(true);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left) OnSubmit();
    }

    public void OnSubmit()
    {
        if (CanUse) onValueWillChanged.Invoke(!m_IsOn);
    }
}
