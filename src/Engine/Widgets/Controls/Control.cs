/*
 * Turns pointer and selection events into one visible state. The handlers set the flags hovered,
 * pressed and selected, State ranks them together with CanUse, and ShowState puts the result on
 * the target as a tint or a sprite. Setters that go through Change show the state again at once,
 * while a change in the groups around the control needs a call to Refresh.
 */
namespace Engine;

public enum ControlState { Normal, Hovered, Pressed, Selected, Disabled }

/// <summary>How a control shows its state.</summary>
public enum ControlTransition { Color, Sprite, None }

/// <summary>
/// Base of what a person uses: knows whether it can be used, is hovered, pressed or selected, and shows that on a graphic.
/// </summary>
public class Control : Element, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect
{
    /// <summary>
    /// Kept apart from CanUse: a flag can be set while the control is disabled, and it shows once
    /// the control can be used again.
    /// </summary>
    bool hovered, pressed, selected;

    [Authored] public bool Interactable { get; set => Change(ref field, value); } = true;

    /// <summary>What shows the state; the graphic on the same object unless it is set.</summary>
    [Authored] public Graphic? Target { get => field is { dead: false } ? field : field = Get<Graphic>(); set; }
    /// <summary>
    /// Null where the target is another kind of graphic; sprite transitions then do nothing.
    /// </summary>
    public Image? Image => Target as Image;

    [Authored] public ControlTransition Transition { get; set => Change(ref field, value); }

    [Authored] public Color NormalColor { get; set => Change(ref field, value); } = Color.White;
    [Authored] public Color HoveredColor { get; set => Change(ref field, value); } = new(0.96f, 0.96f, 0.96f);
    [Authored] public Color PressedColor { get; set => Change(ref field, value); } = new(0.78f, 0.78f, 0.78f);
    [Authored] public Color SelectedColor { get; set => Change(ref field, value); } = new(0.96f, 0.96f, 0.96f);
    [Authored] public Color DisabledColor { get; set => Change(ref field, value); } = new(0.78f, 0.78f, 0.78f, 0.5f);
    /// <summary>How long a change of colour takes.</summary>
    [Authored] public float FadeSeconds { get; set; } = 0.1f;

    /// <summary>None: the image's own sprite.</summary>
    [Authored] public Sprite? HoveredSprite { get; set => Change(ref field, value); }
    [Authored] public Sprite? PressedSprite { get; set => Change(ref field, value); }
    [Authored] public Sprite? SelectedSprite { get; set => Change(ref field, value); }
    [Authored] public Sprite? DisabledSprite { get; set => Change(ref field, value); }

    /// <summary>Enabled, interactable, and allowed by the groups around it.</summary>
    public bool CanUse => ActiveAndEnabled && Interactable && ElementGroup.AllowsUse(Transform);

    /// <summary>
    /// The first match wins. A control that is pressed, selected and hovered shows Pressed; after
    /// the release it shows Selected, not Hovered, and Hovered comes back only once it is
    /// deselected.
    /// </summary>
    public ControlState State => !CanUse ? ControlState.Disabled : pressed ? ControlState.Pressed
        : selected ? ControlState.Selected : hovered ? ControlState.Hovered : ControlState.Normal;

    /// <summary>
    /// Stores a value and shows the state without a fade. An equal value does nothing, and on an
    /// inactive object the value is just stored, because OnEnabled shows the state later.
    /// </summary>
    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (SceneObject is { activeInHierarchy: true }) ShowState(State, true);
    }

    protected internal override void OnEnabled() => ShowState(State, true);

    protected internal override void OnDisabled()
    {
        // The flags go first, as no exit or release event may follow for a control that is gone
        // from the screen, and an old flag would show when it is enabled again.
        hovered = pressed = selected = false;
        if (ReferenceEquals(World.Current.Pointers.Selected, SceneObject)) World.Current.Pointers.Select(null);
        // Normal is given outright: State would say Disabled here, since CanUse asks for
        // ActiveAndEnabled.
        ShowState(ControlState.Normal, true);
    }

    /// <summary>Shows the state that it is in, after something around it changed.</summary>
    public void Refresh(bool instant = false) => ShowState(State, instant);

    /// <summary>Shows a state on the target, whatever the state is.</summary>
    public virtual void ShowState(ControlState state, bool instant)
    {
        if (Target is not { Alive: true } target) return;
        if (Transition == ControlTransition.Color)
            target.FadeTint(state switch
            {
                ControlState.Hovered => HoveredColor,
                ControlState.Pressed => PressedColor,
                ControlState.Selected => SelectedColor,
                ControlState.Disabled => DisabledColor,
                _ => NormalColor,
            }, instant ? 0 : FadeSeconds);
        else if (Transition == ControlTransition.Sprite && target is Image image)
            image.OverrideSprite = state switch
            {
                ControlState.Hovered => HoveredSprite,
                ControlState.Pressed => PressedSprite,
                ControlState.Selected => SelectedSprite,
                ControlState.Disabled => DisabledSprite,
                _ => null,
            };
    }

    public void Select() => World.Current.Pointers.Select(SceneObject);

    public virtual void OnPointerEnter(PointerEvent e) => Set(ref hovered, true);
    public virtual void OnPointerExit(PointerEvent e) => Set(ref hovered, false);

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (e.Button != PointerButton.Left) return;
        // Selecting comes before the press is noted. The press is noted even where the control
        // can't be used; State still says Disabled then.
        if (CanUse) Select();
        Set(ref pressed, true);
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (e.Button == PointerButton.Left) Set(ref pressed, false);
    }

    public virtual void OnSelect() => Set(ref selected, true);
    public virtual void OnDeselect() => Set(ref selected, false);

    /// <summary>
    /// Sets the flag, then shows whatever State makes of all flags, so a lower-ranked change such
    /// as hovering a pressed control leaves the look as it is.
    /// </summary>
    void Set(ref bool flag, bool to)
    {
        flag = to;
        ShowState(State, false);
    }
}
