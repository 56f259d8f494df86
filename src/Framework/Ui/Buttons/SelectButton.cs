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

/// <summary>Acts when it is pressed, not when it is released. Scripts say which of its two pictures shows.</summary>
public class ClickButton : Control
{
    public class ClickEvent : SceneEvent;

    public Sprite? selectedSprite;
    public Sprite? unSelectedSprite;

    [Authored] ClickEvent m_OnClick = new();

    public ClickEvent onClick
    {
        get => m_OnClick;
        set => m_OnClick = value;
    }

    public new void Select() => Show(selectedSprite);
    public void UnSelect() => Show(unSelectedSprite);

    void Show(Sprite? sprite)
    {
        if (Image is { Alive: true } image) image.OverrideSprite = sprite;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        if (CanUse) m_OnClick.Invoke();
    }
}
