namespace Ostra.Battle;

/// <summary>The mixer's groups, for sounds of battles; none before the game's mixer is there.</summary>
public static class BattleAudio
{
    public static SoundGroup? master, bgm, sfx, ui, battle;

    public static void Initialize(SoundMixer? mixer)
    {
        if (mixer == null) return;
        master = Find("Master");
        bgm = Find("Master/BGM");
        sfx = Find("Master/SFX");
        ui = Find("Master/UI");
        battle = Find("Master/SFX/Battle");

        SoundGroup? Find(string path)
        {
            SoundGroup? group = mixer.Find(path);
            if (group == null) Log.Error($"the sound mixer has no group {path}");
            return group;
        }
    }
}
