/*
 * Holds a first left click back for a quarter of a second through CallLater; a second one in that
 * time cancels the call and raises the double event instead. The return key, handled by the base,
 * raises neither.
 */
namespace Ostra.UI;

/// <summary>Tells one click from two. A single one is known only after a moment in which no second came.</summary>
public class DoubleClickButton : SubmitControl, IPointerClick
{
    public class ButtonClickedEvent : SceneEvent;

    const float SecondClickSeconds = 0.25f;

    [Authored] ButtonClickedEvent m_OnClick = new();
    [Authored] ButtonClickedEvent m_OnDoubleClick = new();

    public ButtonClickedEvent onClick
    {
        get => m_OnClick;
        set => m_OnClick = value;
    }

    public ButtonClickedEvent onDoubleClick
    {
        get => m_OnDoubleClick;
        set => m_OnDoubleClick = value;
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button != PointerButton.Left || !CanUse) return;
        if (e.ClickCount == 1) CallLater(nameof(SingleClick), SecondClickSeconds);
        else if (e.ClickCount == 2)
        {
            // Without this the single click would still follow the double one. A third click in a
            // row matches neither case.
            CancelCalls(nameof(SingleClick));
            DoubleClick();
        }
    }

    public void SingleClick() => m_OnClick.Invoke();
    public void DoubleClick() => m_OnDoubleClick.Invoke();
}
