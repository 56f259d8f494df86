/*
 * Gives menus a common way to open, close and fade. IMenu lets SnarvelGame handle them all alike,
 * and IDynamicMenu is for parts that move over a given time. Subclasses call FadeBackground, which
 * runs Fade through ColorLerp and keeps the routine in the caller's slot.
 */
using System.Collections;

namespace SnarvelMiniGame;

public enum MenuState { none, close, open, sub }

public interface IMenu
{
    bool isOpened { get; }
    void Open();
    void Close();
}

public interface IDynamicMenu
{
    void SetAsClosed();
    void Open(float inTime);
    void Close(float inTime);
    void Sub(float inTime);
}

/// <summary>A menu that is shown and hidden as a whole.</summary>
public abstract class MenuAbs<T> : PembleSingleton<T>, IMenu where T : MenuAbs<T>
{
    /// <summary>What belongs to it.</summary>
    public SceneObject? components;
    protected bool _isOpened;

    public virtual bool isOpened => _isOpened;

    public virtual void Open() => ShowAll(true);
    public virtual void Close() => ShowAll(false);

    void ShowAll(bool open)
    {
        _isOpened = open;
        if (components != null) components.Active = open;
    }

    /// <summary>Fades an image. What the slot held before ends.</summary>
    protected void ColorLerp(ref Routine? slot, Image image, Color from, Color to, float inTime, Action? onStart, Action? onDone)
    {
        // A stopped fade doesn't reach its onDone, so a menu that is reopened while it closes
        // isn't hidden afterwards.
        slot?.Stop();
        slot = StartRoutine(Fade(image, from, to, inTime, onStart, onDone));
    }

    static IEnumerator Fade(Image image, Color from, Color to, float inTime, Action? onStart, Action? onDone)
    {
        image.Color = from;
        onStart?.Invoke();
        // At 60 frames a second and an inTime of 0.5, t grows by about 1/30 a frame. The last t
        // falls short of 1, so the exact end colour is set after the loop.
        for (float t = 0; t < 1; t += Clock.Delta / inTime)
        {
            image.Color = Color.Lerp(from, to, t);
            yield return GameManager.FrameEnd;
        }
        image.Color = to;
        onDone?.Invoke();
    }

    /// <summary>Shows a background before it fades, or hides it when it has.</summary>
    protected void FadeBackground(ref Routine? slot, Image? image, float alpha, float inTime, bool shows, Action? onDone = null)
    {
        if (image == null) return;
        SceneObject background = image.SceneObject;
        // Starts from the present colour, so a fade that cuts off another goes on without a jump.
        ColorLerp(ref slot, image, image.Color, image.Color with { A = alpha }, inTime, () =>
        {
            if (shows) background.Active = true;
        }, () =>
        {
            if (!shows) background.Active = false;
            onDone?.Invoke();
        });
    }
}
