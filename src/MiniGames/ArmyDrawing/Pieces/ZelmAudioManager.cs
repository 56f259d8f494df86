namespace Kestrin;

/// <summary>What there is to be heard. It plays nothing itself: the level does.</summary>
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

    public static ZelmAudioManager GetSingleton() => singleton ??= new();

    public void SetAudioState(bool open) => openMusic = open;

    public void PlayZelmDie()
    {
        if (curDie < DieLimit) curDie++;
    }

    public void PlayZelmAdd()
    {
        if (curAdd >= maxAddMusicCnt || curAdd >= AddMusic.Length) curAdd = 0;
        curAdd++;
    }

    public void PlayZelmFight() => playFighting = true;

    public void PlayAudio(string path, bool loop) { }
    public void PlayZelmWin() { }
    public void PlayZelmFaile() { }
    public void PlayZelmMove() { }
    public void PlayZelmIdle() { }
    public void PlayZelmBgMusic() { }
    public void StopZelmBgMusic() { }
}
