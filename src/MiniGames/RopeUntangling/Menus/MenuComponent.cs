/*
 * Slides a part between three authored positions. Open, Close and Sub all go through Slide, which
 * notes the new state, stops the slide in progress and starts another from wherever the part is
 * now.
 */
using System.Collections;

namespace SnarvelMiniGame;

/// <summary>A part of a menu that slides in and out.</summary>
public sealed class MenuComponent : Component, IDynamicMenu, INeedsLayout
{
    [Authored] Vector2 _openedPos, _closedPos, _subPos;
    [Authored] bool _isLocked;
    MenuState _curMenuState;
    Routine? slide;

    public MenuState curMenuState => _curMenuState;
    /// <summary>It stays where it is, whatever the menu does.</summary>
    public bool isLocked { get => _isLocked; set => _isLocked = value; }

    /// <summary>
    /// Jumps there at once, even if the part is locked, and leaves curMenuState alone.
    /// </summary>
    public void SetAsClosed() => Layout!.AnchoredPosition = _closedPos;
    public void Open(float inTime) => Slide(MenuState.open, _openedPos, inTime);
    public void Close(float inTime) => Slide(MenuState.close, _closedPos, inTime);
    public void Sub(float inTime) => Slide(MenuState.sub, _subPos, inTime);

    void Slide(MenuState state, Vector2 to, float inTime)
    {
        if (_isLocked) return;
        // Names where the part is heading, not where it has arrived.
        _curMenuState = state;
        slide?.Stop();
        // In an inactive hierarchy only the state changes; the part isn't moved.
        if (SceneObject.ActiveInHierarchy) slide = StartRoutine(SlideTo(to, inTime));
    }

    IEnumerator SlideTo(Vector2 to, float inTime)
    {
        Vector2 from = Layout!.AnchoredPosition;
        for (float t = 0; t < 1; t += Clock.Delta / inTime)
        {
            Layout.AnchoredPosition = Vector2.Lerp(from, to, t);
            yield return GameManager.FrameEnd;
        }
        // The loop ends short of the target, so the exact position is set here.
        Layout.AnchoredPosition = to;
    }
}
