using System.Collections;

namespace Ostra.UI;

/// <summary>Base of buttons that show the return key as a press, which raises none of their events.</summary>
public abstract class SubmitControl : Control, ISubmit
{
    public virtual void OnSubmit()
    {
        if (!CanUse) return;
        ShowState(ControlState.Pressed, false);
        StartRoutine(OnFinishSubmit());
    }

    /// <summary>Holds the press as long as its colour takes to appear.</summary>
    public IEnumerator OnFinishSubmit()
    {
        for (float elapsed = 0f; elapsed < FadeSeconds; elapsed += Clock.UnscaledDelta) yield return null;
        Refresh();
    }
}

/// <summary>Tells press and release apart.</summary>
public class PressButton : SubmitControl
{
    public class PressEvent : SceneEvent;
    public class ExitEvent : SceneEvent;

    [Authored] PressEvent m_OnPress = new();
    [Authored] ExitEvent m_OnExit = new();

    public PressEvent onPress
    {
        get => m_OnPress;
        set => m_OnPress = value;
    }

    public ExitEvent onExit
    {
        get => m_OnExit;
        set => m_OnExit = value;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        if (!CanUse) return;
        base.OnPointerDown(e);
        m_OnPress.Invoke();
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        if (CanUse) m_OnExit.Invoke();
    }
}
