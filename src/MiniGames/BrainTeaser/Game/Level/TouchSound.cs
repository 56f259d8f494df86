namespace ryxTessolin.Scripts.Level;

using ryxTessolin.Scripts.Common;

/// <summary>A thing is heard when it is touched.</summary>
public class TouchSound : Component, IColliderPress
{
    /// <summary>Its voice, or else a click.</summary>
    public SoundClip? Voice;

    public void OnColliderPress()
    {
        if (GameMgr.Instance is not { Alive: true } game) return;
        if (Voice != null && game.Sound2 is { Alive: true } source) source.PlayOnce(Voice);
        else game.PlaySound(false, "Click", 0);
    }
}
