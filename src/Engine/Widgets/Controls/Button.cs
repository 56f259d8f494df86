using System.Collections;

namespace Engine;

/// <summary>Calls its event when it is clicked, or when the return key is pressed while it is selected.</summary>
public class Button : Control, IPointerClick, ISubmit
{
    [Authored] public SceneEvent OnClick { get; set; } = new();

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && CanUse) OnClick.Invoke();
    }

    public virtual void OnSubmit()
    {
        if (!CanUse) return;
        OnClick.Invoke();
        if (!CanUse) return; // the event may have hidden it
        ShowState(ControlState.Pressed, false);
        StartRoutine(Release());
    }

    IEnumerator Release()
    {
        for (float left = FadeSeconds; left > 0; left -= Clock.UnscaledDelta) yield return null;
        Refresh();
    }
}
