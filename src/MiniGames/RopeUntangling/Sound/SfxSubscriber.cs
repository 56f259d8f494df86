using System.Collections;

namespace SnarvelMiniGame;

public sealed class SfxSubscriber : AudioSubscriber
{
    protected override void OnEnabled() => AudioManager.UpdateSfxVolumn += UpdateVolumn;
    protected override void OnDisabled() => AudioManager.UpdateSfxVolumn -= UpdateVolumn;

    public override void UpdateVolumn() => (Source.Mute, Source.Volume) = (AudioManager.muteSFX, AudioManager.sfxVol);

    public void SFXPlayOneShot(SoundClip? clip, bool stopPrevious)
    {
        if (AudioManager.muteSFX || !audioOn) return;
        if (stopPrevious) Source.Stop();
        Source.PlayOnce(clip);
    }
}
