/*
 * Answers taps on a toggle and switches its two looks. A tap goes to OnPointerClick, which calls
 * the handler for the present state and then sets toggle.IsOn; the engine's toggle reports the
 * change to OnValueChange, which shows selectRoot or normalRoot. An owner such as MorvaneSelectBar
 * hands over its handlers, a number and the switch-off rule through Init.
 */
namespace Olmeth;

public delegate void OnToggleClickEventHandler(MorvaneToggle toggle);
public delegate void OnToggleClickWhileIsOnEventHandler(MorvaneToggle toggle);

public interface IMorvaneToggle
{
    void Init(OnToggleClickEventHandler? click, OnToggleClickWhileIsOnEventHandler? clickWhileOn, object? inf, bool canSwitchOff);
    void Init(OnToggleClickEventHandler? click, object? inf, bool canSwitchOff);
    void SetSelect(bool on);
    bool GetCurSelect();
    /// <summary>Whatever its owner wants to find in the call.</summary>
    object? Inf { get; }
    event OnToggleClickEventHandler? OnClickEvent;
    event OnToggleClickWhileIsOnEventHandler? OnClickWhileIsOnEvent;
}

/// <summary>
/// A toggle that answers taps differently while it is on and while it is off. It stands beside or above the engine's own one, which takes
/// no taps itself.
/// </summary>
public class MorvaneToggle : BaseBehaviour, IMorvaneToggle, IPointerClick
{
    public Toggle toggle = null!;
    public SceneObject? normalRoot, selectRoot;
    public bool CanSwitchOff;

    public object? Inf { get; set; }
    public event OnToggleClickEventHandler? OnClickEvent;
    public event OnToggleClickWhileIsOnEventHandler? OnClickWhileIsOnEvent;

    protected override void OnCreated()
    {
        toggle.Interactable = false;
        toggle.OnChange.Add(OnValueChange);
    }

    /// <summary>
    /// Either root may be missing; then only the other is switched.
    /// </summary>
    public virtual void OnValueChange(bool on)
    {
        if (selectRoot != null) selectRoot.Active = on;
        if (normalRoot != null) normalRoot.Active = !on;
        Log.Info("onvaluechange:" + on);
    }

    public void OnPointerClick(PointerEvent e)
    {
        // Handlers run before the state is set, so GetCurSelect still gives false inside
        // OnClickEvent. While on, a while-on handler keeps the toggle on whatever CanSwitchOff
        // says; without one, CanSwitchOff decides.
        if (!toggle.IsOn)
        {
            OnClickEvent?.Invoke(this);
            toggle.IsOn = true;
        }
        else if (OnClickWhileIsOnEvent is { } whileOn)
        {
            whileOn(this);
            toggle.IsOn = true;
        }
        else toggle.IsOn = !CanSwitchOff;
    }

    public void Init(OnToggleClickEventHandler? click, OnToggleClickWhileIsOnEventHandler? clickWhileOn, object? inf, bool canSwitchOff)
    {
        OnClickWhileIsOnEvent = clickWhileOn;
        Init(click, inf, canSwitchOff);
    }

    /// <summary>
    /// Replaces the click handlers that were there, and leaves those for taps while on as they are.
    /// </summary>
    public void Init(OnToggleClickEventHandler? click, object? inf, bool canSwitchOff) =>
        (OnClickEvent, Inf, CanSwitchOff) = (click, inf, canSwitchOff);

    public void SetSelect(bool on) => toggle.IsOn = on;
    public bool GetCurSelect() => toggle.IsOn;
}

public interface IMorvaneSelectBar
{
    void Init();
    event OnToggleClickEventHandler? OnClickEvent;
    event OnToggleClickWhileIsOnEventHandler? OnClickWhileIsOnEvent;
}
