namespace Ostra.UI;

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
