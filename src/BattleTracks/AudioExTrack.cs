/// <summary>Sounds of one hit of a skill.</summary>
public class AudioExTrack : SoundTrack
{
    public int segment;
}
