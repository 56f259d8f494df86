/// <summary>Sounds of one hit of a skill.</summary>
public class AudioExTrack : SoundTrack, IHitTrack
{
    public int segment;
    int IHitTrack.Segment => segment;
}
