/*
 * Flips IsOn on a left click or a submit while the control can be used. The setter of IsOn ignores
 * an equal value, fades CheckMark and then raises OnChange; code that sets it takes the same path,
 * without the question whether the control can be used.
 */
namespace Engine;

/// <summary>Is on or off. Its event comes with every change, whoever made it.</summary>
public class Toggle : Control, IPointerClick, ISubmit
{
    /// <summary>Seen while it is on.</summary>
    [Authored] public Graphic? CheckMark { get; set { field = value; ShowMark(true); } }
    [Authored] public SceneEvent<bool> OnChange { get; set; } = new();

    [Authored]
    public bool IsOn
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ShowMark(false);
            OnChange.Invoke(value);
        }
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        // At once, since the mark's alpha may not match IsOn yet and nothing was switched that a
        // fade would show.
        ShowMark(true);
    }

    void ShowMark(bool instant)
    {
        if (CheckMark is { dead: false } mark) mark.FadeAlpha(IsOn ? 1 : 0, instant ? 0 : FadeSeconds);
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && CanUse) IsOn = !IsOn;
    }

    public virtual void OnSubmit()
    {
        if (CanUse) IsOn = !IsOn;
    }
}
