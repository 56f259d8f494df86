namespace VelkorEnter;

/// <summary>A sound among the game's assets.</summary>
public class SoundData : Component
{
    public SoundClip? audioClip;
}
