namespace ryxTessolin.Scripts.Level;

using ryxTessolin.Scripts.Common;

/// <summary>A thing, or a button, is heard when it is touched. The last one that was touched silences those before it.</summary>
public class TouchSound : Component, IColliderPress, IPointerDown
{
    /// <summary>Its voice, or else a click.</summary>
    public SoundClip? Voice;

    public void OnColliderPress()
    {
        if (GameMgr.Instance is not { Alive: true } game) return;
        if (Voice is { Alive: true } && game.Voices is { Alive: true } voices)
        {
            voices.Stop();
            voices.PlayOnce(Voice);
        }
        else game.PlaySound(false, "Click", 0);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (Get<Button>() is { Interactable: true }) OnColliderPress();
    }
}
