/*
 * Flips m_Selected at each press while the control can be used, then shows the picture and raises
 * the event of the new state. Scripts may call Select and UnSelect directly: these check neither
 * CanUse nor the present state, so a repeated call raises its event again.
 */
namespace Ostra.UI;

/// <summary>Stays on when it is pressed, and goes off at the next press. Each state has its own picture.</summary>
public class SelectButton : Control
{
    public class SelectEvent : SceneEvent;
    public class UnSelectEvent : SceneEvent;

    public Sprite? selectedSprite;
    public Sprite? unSelectedSprite;

    [Authored] SelectEvent m_OnSelect = new();
    [Authored] UnSelectEvent m_UnSelect = new();
    [Authored] bool m_Selected;

    public SelectEvent onSelect
    {
        get => m_OnSelect;
        set => m_OnSelect = value;
    }

    public UnSelectEvent onUnSelect
    {
        get => m_UnSelect;
        set => m_UnSelect = value;
    }

    public new void Select()
    {
        // State and picture change before the event, so listeners already find the new state.
        m_Selected = true;
        Show(selectedSprite);
        m_OnSelect.Invoke();
    }

    public void UnSelect()
    {
        m_Selected = false;
        Show(unSelectedSprite);
        m_UnSelect.Invoke();
    }

    void Show(Sprite? sprite)
    {
        if (Image is { Alive: true } image) image.OverrideSprite = sprite;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        if (!CanUse) return;
        if (m_Selected) UnSelect();
        else Select();
    }
}
