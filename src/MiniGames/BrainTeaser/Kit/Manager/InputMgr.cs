/*
 * Turns polled input into calls to listeners. The constructor hands Scan to MonoMgr, so polling
 * starts when the instance is first asked for, and listeners then run inside the frame's update:
 * key presses first, then releases, then the mouse.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>Some keys and the mouse's first button, for listeners.</summary>
public class InputMgr : BaseManager<InputMgr>
{
    /// <summary>
    /// Other keys reach no listener; a new one must be added here.
    /// </summary>
    static readonly KeyCode[] watched =
        [KeyCode.Escape, KeyCode.Space, KeyCode.W, KeyCode.S, KeyCode.A, KeyCode.D, KeyCode.V, KeyCode.J];

    Action<KeyCode>? OnKeyDown, OnKeyUp;
    Action? OnMouseDown;

    public InputMgr() => MonoMgr.Instance.AddUpdate(Scan);

    void Scan()
    {
        // With no listener the keys aren't polled. The check is repeated at each call because a
        // listener may remove the last one, or clear all, during the loop.
        if (OnKeyDown is not null)
            foreach (KeyCode key in watched)
                if (Input.KeyPressed(key)) OnKeyDown?.Invoke(key);
        if (OnKeyUp is not null)
            foreach (KeyCode key in watched)
                if (Input.KeyReleased(key)) OnKeyUp?.Invoke(key);
        if (Input.ButtonPressed(0)) OnMouseDown?.Invoke();
    }

    public void AddKeyDownListener(Action<KeyCode> listener) => OnKeyDown += listener;
    public void RemoveKeyDownListener(Action<KeyCode> listener) => OnKeyDown -= listener;
    public void AddKeyUpListener(Action<KeyCode> listener) => OnKeyUp += listener;
    public void RemoveKeyUpListener(Action<KeyCode> listener) => OnKeyUp -= listener;
    public void AddMouseDownListener(Action listener) => OnMouseDown += listener;
    public void RemoveMouseDownListener(Action listener) => OnMouseDown -= listener;

    /// <summary>Those of the mouse stay.</summary>
    public void Clear() => (OnKeyDown, OnKeyUp) = (null, null);
}
