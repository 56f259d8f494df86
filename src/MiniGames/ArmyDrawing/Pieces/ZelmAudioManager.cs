namespace Kestrin;

public enum ZelmSound { Add, Die, Fight, Dig, Music, MusicEnd }

/// <summary>What there is to be heard. It plays nothing itself: the level's <see cref="WembricSounds"/> does.</summary>
public class ZelmAudioManager
{
    const int DieLimit = 3;

    static ZelmAudioManager? singleton;

    public bool openMusic = true;
    public int curDie, curAdd, maxAddMusicCnt = 7;
    public string[] AddMusic = ["add1.mp3", "add2.mp3", "add3.mp3", "add4.mp3", "add5.mp3", "add6.mp3", "add7.mp3"];
    public bool playFighting;
    public string audioRootPath = "Assets/MiniGame/Audios/Wembric/";
    public float dieMusicTime = 0.6f, addRestTime = 2, fightMusicTime = 1.15f;
    public int addDelayId = -1;

    public event Action<ZelmSound>? Wanted;

    public static ZelmAudioManager GetSingleton() => singleton ??= new();

    public void SetAudioState(bool open) => openMusic = open;

    public void PlayZelmDie()
    {
        if (curDie < DieLimit) curDie++;
        Wanted?.Invoke(ZelmSound.Die);
    }

    /// <summary>Each one is a step higher than the one before, seven in all.</summary>
    public void PlayZelmAdd()
    {
        if (curAdd >= maxAddMusicCnt || curAdd >= AddMusic.Length) curAdd = 0;
        curAdd++;
        Wanted?.Invoke(ZelmSound.Add);
    }

    public void PlayZelmFight()
    {
        playFighting = true;
        Wanted?.Invoke(ZelmSound.Fight);
    }

    public void PlayZelmDig() => Wanted?.Invoke(ZelmSound.Dig);
    public void PlayZelmBgMusic() => Wanted?.Invoke(ZelmSound.Music);
    public void StopZelmBgMusic() => Wanted?.Invoke(ZelmSound.MusicEnd);

    // Scripts may give these something to do.
    public void PlayAudio(string path, bool loop) { }
    public void PlayZelmWin() { }
    public void PlayZelmFaile() { }
    public void PlayZelmMove() { }
    public void PlayZelmIdle() { }
}
