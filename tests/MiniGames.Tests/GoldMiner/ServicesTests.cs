/*
 * Checks what the gold miner keeps on disk and in memory: the settings for sound and vibration,
 * and the save file with money and props. Every test first builds a Stage, which points the
 * persistent folder at a temporary one and loads empty settings. Saving goes on in the background,
 * so a test calls SavedFile.Finish or awaits the save before it reads a file itself. Loading again
 * stands for the next start of the program.
 */
using System.Text;
using Morvane;
using Olmeth;
using Task = System.Threading.Tasks.Task;

namespace MiniGames.Tests.GoldMiner;

public class ServicesTests
{
    /// <summary>
    /// Looks the folder up at each call, so it must be called while the Stage lives; otherwise it
    /// points into the real folder.
    /// </summary>
    static string Saved(string name) => Path.Combine(ContentFolders.Current.Persistent, name);

    [Fact]
    public void Settings_begin_with_sound_and_vibration_and_are_found_again()
    {
        using Stage stage = new();
        AudioManager audio = new Engine.SceneObject("AudioManager").Add<AudioManager>();
        Assert.Equal((true, true, 0.8f, 0.8f), (audio.OpenBGMAudio, audio.OpenEffectAudio, audio.VolumeBGM, audio.VolumeEffect));
        Visrator vibration = new() { IsOn = false };
        // Out of range on purpose: volumes end at 1, and the clamped value is the one found again
        // after loading.
        audio.VolumeBGM = 1.5f;
        audio.OpenBGMAudio = false;
        Assert.Equal(1, audio.VolumeBGM);

        SettingData.Load(); // the next start
        Assert.False(new Visrator().IsOn);
        AudioManager next = new Engine.SceneObject("AudioManager").Add<AudioManager>();
        Assert.Equal((false, true, 1f, 0.8f), (next.OpenBGMAudio, next.OpenEffectAudio, next.VolumeBGM, next.VolumeEffect));
        Assert.False(vibration.IsOn);
        SavedFile.Finish();
        string text = File.ReadAllText(Saved("SettingData.json"));
        Assert.StartsWith("{\"$type\":", text);
        // Numbers are kept as text with a point, whatever the culture of the machine.
        Assert.Contains("\"effectVolumeKey\":\"0.8\"", text);
    }

    [Fact]
    public void Whoever_reads_settings_that_are_still_being_saved_loses_none()
    {
        using Stage stage = new();
        SettingData.SetAndSave("music", "on");
        SavedFile.Finish();
        using ManualResetEventSlim begun = new();
        SavedFile.Save(Saved("SettingData.json"), there =>
        {
            begun.Set();
            Thread.Sleep(100); // a slow disk
            return there;
        });
        // Makes sure that the slow save is already running, so that the change and the load that
        // follow really fall into it.
        begun.Wait();
        SettingData.SetAndSave("music", "off");
        SettingData.Load();
        SavedFile.Finish();
        Assert.Contains("\"music\":\"off\"", File.ReadAllText(Saved("SettingData.json")));
    }

    /// <summary>
    /// A decimal comma is still read as 0.8. A word, a file cut short and a list instead of an
    /// object all lead to the default of 0.5. The files are written with a byte order mark, which
    /// must not hinder reading either.
    /// </summary>
    [Theory]
    [InlineData("{\"$type\":\"System.Collections.Generic.Dictionary`2[[System.String]]\",\"bgmVolumeKey\":\"0,8\"}", 0.8f)]
    [InlineData("{\"bgmVolumeKey\":\"loud\"}", 0.5f)]
    [InlineData("{\"bgmVol", 0.5f)]
    [InlineData("[]", 0.5f)]
    public void Old_and_damaged_settings_are_no_reason_to_stop(string file, float volume)
    {
        using Stage stage = new();
        File.WriteAllText(Saved("SettingData.json"), file, new UTF8Encoding(true));
        SettingData.Load();
        Assert.Equal(volume, SettingData.Get("bgmVolumeKey", 0.5f));
    }

    [Fact]
    public void Settings_that_another_program_keeps_to_itself_start_empty()
    {
        using Stage stage = new();
        string file = Saved("SettingData.json");
        File.WriteAllText(file, "{\"music\":\"off\"}");
        using (File.Open(file, FileMode.Open, FileAccess.Read, FileShare.None)) SettingData.Load();
        Assert.Equal("on", SettingData.Get("music", "on"));
        // Once the lock is gone the old value is found, so the failed load has not overwritten the
        // file.
        SettingData.Load();
        Assert.Equal("off", SettingData.Get("music", "on"));
    }

    [Fact]
    public async Task What_the_player_has_is_saved_whole_and_the_newest_wins()
    {
        using Stage stage = new();
        DataManager data = GI.Data;
        List<Task> saves = [];
        for (int money = 1; money <= 50; money++)
        {
            data.Money = money;
            saves.Add(ArchiveLocalRWTool.AsyncSaveArchive());
        }
        // Only the last save is awaited; by then the earlier ones must be complete too, and none
        // may have put an older amount over 50.
        await saves[^1];
        Assert.All(saves, s => Assert.True(s.IsCompleted));
        data.Money = 7;
        Assert.True(ArchiveLocalRWTool.TryReadArchive());
        Assert.Equal(50, data.Money);
        Assert.StartsWith("{\"version\":\"1.0.0\",\"money\":50,\"prop1\":", File.ReadAllText(Saved("save.dat")));

        File.WriteAllText(Saved("save.dat"), "{\"version\":\"0.9\",\"money\":3}");
        // A save of another version is refused: the values in memory stay, and the file is gone
        // afterwards.
        Assert.False(ArchiveLocalRWTool.TryReadArchive());
        Assert.Equal(50, data.Money);
        Assert.False(ArchiveLocalRWTool.IsArchiveExsit());
        Assert.False(File.Exists(Saved("save.dat")));
    }

    [Fact]
    public async Task Programs_that_share_a_save_file_keep_what_each_has_won()
    {
        using Stage stage = new();
        DataManager data = GI.Data;
        (data.Money, data.Prop1, data.Prop2) = (100, 2, 1);
        await ArchiveLocalRWTool.AsyncSaveArchive();

        // The other program has won 500 coins and used one prop since the common save. This one
        // then wins 30 coins and two of the second prop. Saving adds its own changes to what the
        // file holds: 600 + 30 = 630, 1 + 0 = 1 and 1 + 2 = 3, while its memory keeps 130, 2 and
        // 3.
        Another("\"money\":100,\"prop1\":2", "\"money\":600,\"prop1\":1");
        (data.Money, data.Prop2) = (130, 3);
        await ArchiveLocalRWTool.AsyncSaveArchive();
        await ArchiveLocalRWTool.AsyncSaveArchive(); // adds nothing twice
        Assert.Equal((130, 2, 3), (data.Money, data.Prop1, data.Prop2));
        Assert.True(ArchiveLocalRWTool.TryReadArchive());
        Assert.Equal((630, 1, 3), (data.Money, data.Prop1, data.Prop2));

        Another("\"money\":630", "\"money\":10");
        // Down 30 from 630, while the file is down to 10: 10 - 30 would be -20, so the sum is held
        // at 0.
        data.Money = 600; // both spent the same coins
        await ArchiveLocalRWTool.AsyncSaveArchive();
        Assert.True(ArchiveLocalRWTool.TryReadArchive());
        Assert.Equal(0, data.Money);

        static void Another(string before, string after)
        {
            string text = File.ReadAllText(Saved("save.dat"));
            // Replace changes nothing when the text is not found, and the test would then prove
            // nothing.
            Assert.Contains(before, text);
            File.WriteAllText(Saved("save.dat"), text.Replace(before, after));
        }
    }

    [Fact]
    public void Only_real_changes_are_told()
    {
        using Stage stage = new();
        int told = 0;
        stage.Scene.AddEvent(typeof(EventConfig.RefreshMoneyEvent), _ => told++);
        DataManager data = new();
        (data.Money, data.Level) = (0, 1);
        (data.Money, data.Level) = (-5, 0);
        // Neither setting the starting values again nor values below the lowest, which become 0
        // and 1, may raise the event.
        Assert.Equal((0, 0, 1), (told, data.Money, data.Level));
        (data.Money, data.Level) = (5, 2);
        Assert.Equal((2, 5, 2), (told, data.Money, data.Level));
    }
}
