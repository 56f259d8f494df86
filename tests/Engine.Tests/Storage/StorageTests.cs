/*
 * Tests how the game keeps its data: preferences, saves in the background, files replaced whole,
 * the limits on which files the game may reach, and archives, sealed texts and device profiles.
 * Each test works in a temporary folder of its own. Saves run on other threads, so a test awaits
 * them or calls SavedFile.Finish or Preferences.Open before it looks at the disk. A folder put
 * where a file should be plays the part of a failing disk. Preferences, pauses, log listeners and
 * the confinement are static, so tests put back what they change.
 */
using System.IO.Compression;
using System.Text;

namespace Engine.Tests;

public sealed class StorageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("storage").FullName;

    public void Dispose()
    {
        // Preferences are static and would go on using this folder, so they are closed before it
        // is deleted.
        Preferences.Open(null);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Preferences_outlive_the_program()
    {
        string file = Path.Combine(folder, "new", "preferences.json");
        Preferences.Open(file);
        Preferences.SetInt("level", 7);
        Preferences.SetFloat("volume", 1); // stays a float, although it looks whole
        Preferences.SetFloat("endless", float.PositiveInfinity);
        Preferences.SetText("name", "\"龙\"\n");
        Preferences.SetInt("gone", 1);
        Preferences.Delete("gone");
        // A key has one kind at a time: the number takes the place of the text, so GetText gives
        // its default below.
        Preferences.SetText("changed kind", "3");
        Preferences.SetInt("changed kind", 3);

        SavedFile.Finish();
        // Encoding.UTF8 puts a byte order mark in front, which reading has to accept.
        File.WriteAllText(file, File.ReadAllText(file), Encoding.UTF8); // as some editors save it
        Preferences.Open(file); // as the next start does
        Assert.Equal((7, 1f, float.PositiveInfinity, "\"龙\"\n", 3), (Preferences.GetInt("level"), Preferences.GetFloat("volume"),
            Preferences.GetFloat("endless"), Preferences.GetText("name"), Preferences.GetInt("changed kind")));
        Assert.Equal((-1, "none", false),
            (Preferences.GetInt("name", -1), Preferences.GetText("changed kind", "none"), Preferences.Has("gone")));

        Preferences.DeleteAll();
        Preferences.Open(file);
        Assert.False(Preferences.Has("level"));
    }

    /// <summary>What stands in the file once another program has made its changes there.</summary>
    static void Other(string file, string texts) => WholeFile.Write(file, $$"""{ "Texts": {{{texts}}} }""");

    [Fact]
    public void Programs_that_share_the_preferences_keep_what_each_has_changed()
    {
        string file = Path.Combine(folder, "preferences.json");
        Other(file, """ "a": "old", "b": "old", "c": "old", "d": "old" """);
        Preferences.Open(file);
        Preferences.SetText("a", "mine");
        Preferences.Delete("c");
        // a and c were changed here since the file was read, so these changes win: "mine" and
        // deleted. b and e are taken from the other program, and d goes because that one left it
        // out.
        Other(file, """ "a": "theirs", "b": "theirs", "c": "theirs", "e": "theirs" """); // and no d
        SavedFile.Finish();
        string[] all = ["a", "b", "c", "d", "e"];
        Assert.Equal(["mine", "theirs", "", "", "theirs"], all.Select(key => Preferences.GetText(key)));

        Other(file, """ "a": "theirs" """);
        Preferences.SetText("b", "mine");
        // Open first saves what is pending. The earlier change to a has been saved already and no
        // longer counts as one made here, so this time the other program's a stands.
        Preferences.Open(file);
        Assert.Equal(["theirs", "mine", "", "", ""], all.Select(key => Preferences.GetText(key)));

        Preferences.DeleteAll();
        Preferences.SetText("c", "mine");
        // DeleteAll also covers what another program adds before the save, such as e; c remains
        // because it was set afterwards.
        Other(file, """ "a": "theirs", "e": "theirs" """);
        SavedFile.Finish();
        Assert.Equal(["c"], Preferences.Keys);

        File.WriteAllText(file, "{"); // whoever did that
        Preferences.SetText("d", "mine");
        Preferences.Open(file);
        // c was no pending change, yet it survives the broken file: what can't be read there
        // doesn't wipe out the values held in memory.
        Assert.Equal(["", "", "mine", "mine", ""], all.Select(key => Preferences.GetText(key)));
    }

    [Fact]
    public void A_program_that_hangs_while_it_saves_keeps_no_other_from_saving()
    {
        string file = Path.Combine(folder, "preferences.json");
        Preferences.Open(file);
        using FileStream turn = GameFiles.OpenAlone(file + ".lock", TimeSpan.Zero);
        // The lock file is held throughout. Waiting for it ends after Patience, here 100 ms, and
        // the save then goes ahead without it.
        TimeSpan patience = SavedFile.Patience;
        SavedFile.Patience = TimeSpan.FromMilliseconds(100);
        try
        {
            Preferences.SetInt("level", 7);
            SavedFile.Finish();
        }
        finally { SavedFile.Patience = patience; }
        Assert.Contains("7", File.ReadAllText(file));
    }

    /// <summary>Two programs whose flushes take equally long: the second one learns of the first after its own.</summary>
    [Fact]
    public async Task Who_was_overtaken_on_a_slow_disk_adds_to_what_the_other_has_saved()
    {
        string file = Path.Combine(folder, "wins");
        List<string?> seen = [];
        // Save hands the function the file's present bytes, or null if there is no file, and asks
        // again if another program has written meanwhile. Here null gives " mine"; then "theirs"
        // is found and gives "theirs mine". So the function can run more than once and has to
        // build on what it is given.
        Exception? error = await SavedFile.Save(file, there =>
        {
            string? text = there is null ? null : Encoding.UTF8.GetString(there);
            seen.Add(text);
            if (seen.Count == 1) WholeFile.Write(file, "theirs"); // while this program's own is on its way to the disk
            return Encoding.UTF8.GetBytes(text + " mine");
        });
        Assert.Equal((null, "theirs mine"), (error, File.ReadAllText(file)));
        Assert.Equal([null, "theirs"], seen);

        // A time long past shows whether the file is touched, as a rewrite would set the present
        // one.
        File.SetLastWriteTimeUtc(file, DateTime.UnixEpoch);
        await SavedFile.Save(file, there => there);
        Assert.Equal(DateTime.UnixEpoch, File.GetLastWriteTimeUtc(file)); // what hasn't changed isn't written
        Assert.Equal(["wins", "wins.lock"], Directory.GetFiles(folder).Select(Path.GetFileName).Order());
    }

    [Fact]
    public async Task Saving_holds_nobody_up_and_the_newest_stays()
    {
        string file = Path.Combine(folder, "level");
        using ManualResetEventSlim begun = new(), disk = new(); // the disk answers when this is set
        // Acts as a slow disk: this save hangs in its function until disk is set. begun tells that
        // it has got that far, so the saves below surely come while it is under way.
        Task first = SavedFile.Save(file, _ =>
        {
            begun.Set();
            disk.Wait();
            return "0"u8.ToArray();
        });
        begun.Wait();
        for (int i = 1; i <= 100_000; i++) _ = SavedFile.Save(file, Encoding.UTF8.GetBytes($"{i}"));
        // Read gives the newest bytes handed over, although none has reached the disk.
        Assert.Equal("100000"u8, SavedFile.Read(file)!);
        Assert.False(first.IsCompleted || File.Exists(file));
        disk.Set();
        Assert.True(SavedFile.Finish());
        Assert.Equal("100000", File.ReadAllText(file));

        begun.Reset();
        disk.Reset();
        _ = SavedFile.Save(file, _ =>
        {
            begun.Set();
            disk.Wait();
            return "older"u8.ToArray();
        });
        begun.Wait();
        Task newest = Task.Run(() => SavedFile.Write(file, "newest")); // which waits
        // Gives a Write that doesn't wait the time to finish, so that the next line would notice
        // it.
        await Task.Delay(50);
        Assert.False(newest.IsCompleted);
        disk.Set();
        await newest;
        Assert.Equal("newest", File.ReadAllText(file));
        await SavedFile.Save(file, null);
        Assert.False(File.Exists(file));
        // Save hands a failure back as its result, while Write throws it.
        Assert.NotNull(await SavedFile.Save(folder, "a folder is in the way"u8.ToArray()));
        Assert.ThrowsAny<Exception>(() => SavedFile.Write(folder, "a folder is in the way"));
    }

    [Fact]
    public async Task Files_that_name_each_other_are_saved_one_after_another()
    {
        List<string> saved = [];
        using ManualResetEventSlim disk = new();
        _ = SavedFile.InOrder(() =>
        {
            disk.Wait();
            // Called from within an action, InOrder runs the new one at once. If it queued up
            // behind the action that waits for it, both would wait for ever.
            SavedFile.InOrder(() => saved.Add("a part of it")).Wait(); // as a script may that saves it in its own way
            saved.Add("a bundle");
        });
        // The failure becomes the result of the task and doesn't keep the next action from
        // running.
        Task<Exception?> refused = SavedFile.InOrder(static () => throw new IOException("the disk is full"));
        _ = SavedFile.InOrder(() => saved.Add("the list"));
        await Task.Delay(50);
        Assert.False(refused.IsCompleted || saved.Count > 0);
        disk.Set();
        SavedFile.Finish();
        Assert.Equal(["a part of it", "a bundle", "the list"], saved);
        Assert.Equal("the disk is full", (await refused)!.Message);
    }

    [Fact]
    public async Task The_log_tells_each_time_that_a_file_begins_to_fail()
    {
        string place = Path.Combine(folder, "place"), file = Path.Combine(place, "level");
        using SemaphoreSlim told = new(0);
        void Hear(LogMessage message)
        {
            if (message.Text.StartsWith(file)) told.Release();
        }
        Log.Message += Hear;
        try
        {
            for (int time = 0; time < 2; time++)
            {
                // A plain file where the folder should be makes the save fail. The Write after its
                // removal succeeds, and so the failure in the second round is a new beginning and
                // is logged again.
                File.WriteAllText(place, "in the way");
                Assert.NotNull(await SavedFile.Save(file, "1"u8.ToArray()));
                Assert.True(await told.WaitAsync(TimeSpan.FromSeconds(30)));
                File.Delete(place);
                SavedFile.Write(file, "2");
                Directory.Delete(place, recursive: true);
            }
        }
        finally { Log.Message -= Hear; }
    }

    /// <summary>As a script does that hears the log, and asks in another thread.</summary>
    [Fact]
    public async Task Whoever_hears_that_the_disk_refuses_may_ask_for_preferences()
    {
        string file = Path.Combine(folder, "preferences.json");
        Preferences.Open(file);
        Preferences.SetInt("level", 7);
        Directory.CreateDirectory(file); // in the way
        TaskCompletionSource<int> heard = new();
        void Hear(LogMessage message)
        {
            // Holds up whoever logs until another thread has read a preference. Were the message
            // sent under a lock that GetInt needs, neither could go on, and the wait of 30 s below
            // would run out.
            if (message.Text.Contains("can't be saved")) heard.TrySetResult(Task.Run(() => Preferences.GetInt("level")).Result);
        }
        Log.Message += Hear;
        try
        {
            Preferences.Save();
            Assert.Equal(7, await heard.Task.WaitAsync(TimeSpan.FromSeconds(30)));
        }
        finally { Log.Message -= Hear; }
        Directory.Delete(file);
    }

    [Fact]
    public void What_changes_while_the_disk_takes_the_rest_at_last_is_saved_too()
    {
        string file = Path.Combine(folder, "preferences.json");
        Preferences.Open(file);
        Preferences.SetText("a", new('a', 10_000_000)); // takes a moment
        Directory.CreateDirectory(file); // in the way
        TimeSpan pause = Preferences.Pause;
        // The save fails on the folder and is tried again after a pause. A second leaves time to
        // take the folder away first.
        Preferences.Pause = TimeSpan.FromSeconds(1);
        SavedFile.Finish();
        Preferences.Pause = pause;
        Directory.Delete(file);
        // A name ending in .new belongs to the file being written before it takes its final name,
        // so by now the save is under way without "b". The late change has to reach the disk with
        // no further call.
        Assert.True(SpinWait.SpinUntil(() => Directory.GetFiles(folder, "*.new").Length > 0 || File.Exists(file), // or missed the moment
            TimeSpan.FromMinutes(1)));
        Preferences.SetText("b", "late");
        Assert.True(SpinWait.SpinUntil(() => File.Exists(file) && File.ReadAllText(file).Contains("late"), TimeSpan.FromMinutes(1)));
    }

    [Fact]
    public void What_could_not_be_saved_is_saved_later_but_replaces_nothing_newer()
    {
        string file = Path.Combine(folder, "preferences.json");
        TimeSpan pause = Preferences.Pause;
        Preferences.Open(file);
        Preferences.SetText("a", "first");
        Preferences.SetText("b", "first");
        Directory.CreateDirectory(file); // in the way
        // This attempt fails while both texts are "first". What it wanted to write must not come
        // back over the changes that follow.
        SavedFile.Finish();
        Preferences.SetText("b", "second");
        Preferences.Delete("a");
        Preferences.Pause = TimeSpan.Zero;
        try
        {
            SavedFile.Finish();
            Directory.Delete(file);
            // No call asks for a save any more: the file has to appear through a new attempt in
            // the background.
            Assert.True(SpinWait.SpinUntil(() => File.Exists(file), TimeSpan.FromMinutes(1)), "it isn't tried again");
        }
        finally { Preferences.Pause = pause; }
        Preferences.Open(file);
        Assert.Equal(("second", false), (Preferences.GetText("b"), Preferences.Has("a")));
    }

    [Fact]
    public void A_damaged_file_is_kept_and_does_not_stop_the_program()
    {
        string file = Path.Combine(folder, "preferences.json");
        File.WriteAllText(file, """{ "Ints": { "level": 7""");
        // A file cut off in the middle doesn't make Open throw. The preferences start empty, the
        // next save writes a new file, and the damaged one is kept under the ending .broken.
        Preferences.Open(file);
        Preferences.SetInt("level", 1);
        Preferences.Open(file);
        Assert.Equal(1, Preferences.GetInt("level"));
        Assert.Equal("""{ "Ints": { "level": 7""", File.ReadAllText(file + ".broken"));
    }

    [Fact]
    public void A_preference_that_cannot_be_read_costs_none_of_the_others()
    {
        string file = Path.Combine(folder, "preferences.json");
        // Each entry is judged alone: "much" and 1.5 are no whole numbers and give 0, the null
        // text and the null group are passed over, and 7 and "x" stay, even after the file has
        // been saved again.
        File.WriteAllText(file, """{ "Ints": { "level": 7, "gold": "much", "steps": 1.5 }, "Texts": { "name": null, "town": "x" }, "Floats": null }""");
        Preferences.Open(file);
        Preferences.SetText("name", "Ann");
        Preferences.Open(file);
        Assert.Equal((7, 0, 0, "Ann", "x"), (Preferences.GetInt("level"), Preferences.GetInt("gold"), Preferences.GetInt("steps"),
            Preferences.GetText("name"), Preferences.GetText("town")));
    }

    [Fact]
    public void What_keeps_the_program_from_starting_is_set_aside()
    {
        string saved = Path.Combine(folder, "saved");
        File.WriteAllText(saved, "no folder");
        GameFiles.Confine(saved);
        try
        {
            // A file stands where a folder is needed, so it is moved to saved.aside. The folder in
            // the place of preferences.json has to give way as well, or the level couldn't be
            // saved and read back.
            GameFiles.ClaimFolder(saved + "/deep/er");
            Directory.CreateDirectory(saved + "/preferences.json");
            Preferences.Open(saved + "/preferences.json");
            Preferences.SetInt("level", 7);
            Preferences.Open(saved + "/preferences.json");
        }
        finally { GameFiles.Confine(null); }
        Assert.Equal(("no folder", 7), (File.ReadAllText(saved + ".aside"), Preferences.GetInt("level")));
    }

    /// <summary>
    /// Inside answers with the full path, or with null if the name leads out. A backslash separates
    /// as a slash does, and .. is accepted as long as the result lies within. The folder itself,
    /// which a/.. and an empty name lead to, doesn't count as inside.
    /// </summary>
    [Theory]
    [InlineData("a/b.txt", "a/b.txt")]
    [InlineData("a\\b.txt", "a/b.txt")]
    [InlineData("a/../b.txt", "b.txt")]
    [InlineData("..\\b.txt", null)]
    [InlineData("a/../../b.txt", null)]
    [InlineData("/etc/passwd", null)]
    [InlineData("a/..", null)]
    [InlineData("", null)]
    public void Names_from_outside_stay_in_their_folder(string name, string? place) =>
        Assert.Equal(place is null ? null : Path.GetFullPath(place, folder), SafePath.Inside(folder, name));

    [Fact]
    public void A_file_is_replaced_whole_or_not_at_all()
    {
        string path = Path.Combine(folder, "new", "a.txt");
        WholeFile.Write(path, "first");
        // Disposed without Keep, so what was written is dropped and the old file stays.
        using (WholeFile given = new(path)) given.Write("half of the sec"u8);
        Assert.Equal("first", File.ReadAllText(path));
        using (WholeFile given = new(path))
        {
            given.Write("second"u8);
            Assert.Equal("first", File.ReadAllText(path));
            given.Keep();
        }
        Assert.Equal("second", File.ReadAllText(path));
        // Two writers at once don't mix, as nothing shows under the final name before Keep. The
        // later Keep wins: slow began first but replaces "meanwhile".
        using (WholeFile slow = new(path))
        {
            slow.Write("third"u8);
            WholeFile.Write(path, "meanwhile");
            Assert.Equal("meanwhile", File.ReadAllText(path));
            slow.Keep();
        }
        Assert.Equal("third", File.ReadAllText(path));
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(path)!));

        // Three files for three rules: old has numbers in its name and is two days old, so it
        // goes; young has them too but may belong to a write in progress; other is as old but has
        // no numbers, so it isn't taken for a leftover.
        string old = path + ".7.1.new", young = path + ".7.2.new", other = path + ".new";
        foreach (string each in (string[])[old, young, other]) File.WriteAllText(each, "half");
        foreach (string each in (string[])[old, other]) File.SetLastWriteTimeUtc(each, DateTime.UtcNow.AddDays(-2));
        WholeFile.DeleteLeftovers(folder);
        Assert.Equal([path, young, other], Directory.GetFiles(Path.GetDirectoryName(path)!).Order(StringComparer.Ordinal));
    }

    /// <summary>
    /// Each entry is a way to reach a file and is given the path of one outside the game's folder,
    /// which must end in UnauthorizedAccessException. Bundle.Open answers with null and WebRequest
    /// with Error, so these two are turned into that exception here. The moves have one end inside
    /// the folder, which must not be enough.
    /// </summary>
    public static TheoryData<string, Action<string>> Changes => new()
    {
        { "write", path => WholeFile.Write(path, "x") },
        { "write a stream", path => new WholeFile(path) },
        { "append", path => GameFiles.Append(path, "x") },
        { "open", path => GameFiles.Open(path, FileMode.Open, FileAccess.ReadWrite) },
        { "make a folder", GameFiles.CreateFolder },
        { "delete", GameFiles.Delete },
        { "delete a folder", path => GameFiles.DeleteFolder(Path.GetDirectoryName(path)!) },
        { "move away", path => GameFiles.Move(path, Path.Combine(Path.GetDirectoryName(path)!, "saved", "mine")) },
        { "move there", path => GameFiles.Move(Path.Combine(Path.GetDirectoryName(path)!, "saved", "own.txt"), path) },
        { "read", path => GameFiles.Read(path) },
        { "read as text", path => GameFiles.ReadText(path) },
        { "open to read", path => GameFiles.Open(path) },
        { "list", path => GameFiles.List(Path.GetDirectoryName(path)!) },
        { "open by a script", path => new ScriptFile(path, FileMode.Open) },
        { "open as a bundle", path => { if (Bundle.Open(path) == null) throw new UnauthorizedAccessException(); } },
        {
            "ask for it as an address", path =>
            {
                WebRequest request = WebRequest.Get("file://" + path).Send();
                request.Block();
                if (request.Error != null) throw new UnauthorizedAccessException();
            }
        },
    };

    [Theory, MemberData(nameof(Changes))]
    public void The_game_stays_among_its_own_files(string what, Action<string> change)
    {
        string saved = Path.Combine(folder, "saved"), others = Path.Combine(folder, "mail.txt");
        Directory.CreateDirectory(saved);
        File.WriteAllText(others, "private");
        File.WriteAllText(Path.Combine(saved, "own.txt"), "game");
        GameFiles.Confine(saved);
        try { Assert.Throws<UnauthorizedAccessException>(() => change(others)); }
        finally { GameFiles.Confine(null); }
        // Nothing may have happened before the refusal either: the text is unchanged and the
        // folder still holds just mail.txt and saved. what names the failing case.
        Assert.True(File.ReadAllText(others) == "private" && Directory.GetFileSystemEntries(folder).Length == 2, what);
    }

    [Fact]
    public void What_came_with_the_program_or_was_chosen_is_read_and_not_written()
    {
        string program = Path.Combine(folder, "program"), chosen = Path.Combine(folder, "chosen.txt");
        WholeFile.Write(Path.Combine(program, "a.txt"), "a");
        File.WriteAllText(chosen, "b");
        string here = Directory.GetCurrentDirectory();
        // The first folder may be written to; the program's and the current one are for reading.
        GameFiles.Confine(Path.Combine(folder, "saved"), program, here);
        try
        {
            // Opens this one file for reading. A neighbour whose name merely begins the same stays
            // closed, and deleting is refused even here.
            GameFiles.Choose(chosen);
            Assert.Equal("ab", GameFiles.ReadText(Path.Combine(program, "a.txt")) + GameFiles.ReadText(chosen));
            Assert.Throws<UnauthorizedAccessException>(() => GameFiles.ReadText(chosen + "2"));
            Assert.Throws<UnauthorizedAccessException>(() => GameFiles.Delete(chosen));
            Assert.Throws<UnauthorizedAccessException>(() => GameFiles.Delete(Path.Combine(program, "a.txt")));
            string missing = Path.Combine(program, "b.txt"); // opening it to read could make it
            Assert.Throws<UnauthorizedAccessException>(() => new ScriptFile(missing, FileMode.OpenOrCreate, FileAccess.Read));
            Assert.Throws<UnauthorizedAccessException>(() => GameFiles.Open(missing, FileMode.OpenOrCreate, FileAccess.Read));
            Assert.False(File.Exists(missing));
            // Who takes the path further takes the file that was looked at, and no address that it could be read as.
            Assert.Equal(Path.Combine(here, "file:", "b"), GameFiles.ToRead("file:///a/../b"));
        }
        finally { GameFiles.Confine(null); }
    }

    [Theory]
    [InlineData("b/../a.txt", true)]
    [InlineData("../out.txt", false)]
    [InlineData("..\\out.txt", false)]
    [InlineData("/tmp/out.txt", false)]
    public void Archives_are_unpacked_into_their_folder_alone(string name, bool fits)
    {
        MemoryStream archive = new();
        using (ZipArchive zip = new(archive, ZipArchiveMode.Create, leaveOpen: true))
            foreach (string each in (string[])["first.txt", "folder/", name])
            {
                using Stream entry = zip.CreateEntry(each).Open();
                if (!each.EndsWith('/')) entry.Write("text"u8);
            }
        string target = Path.Combine(folder, "target");
        if (fits) Unpacker.Extract(archive, target);
        else Assert.Throws<InvalidDataException>(() => Unpacker.Extract(archive, target));
        // Looks through the whole test folder. After a refusal not even first.txt may lie there,
        // although it comes before the bad name in the archive.
        Assert.Equal(fits ? ["a.txt", "first.txt"] : [],
            Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void An_archive_that_becomes_too_much_is_left()
    {
        MemoryStream archive = new();
        using (ZipArchive zip = new(archive, ZipArchiveMode.Create, leaveOpen: true))
            foreach (string name in (string[])["first", "second"])
                using (Stream entry = zip.CreateEntry(name).Open()) entry.Write(new byte[1 << 20]);
        long most = Unpacker.MostBytes;
        // 1.5 MiB: the first entry of 1 MiB fits, the second would make it 2. The first stays, and
        // of the second not even a part is left.
        Unpacker.MostBytes = 3 << 19;
        try { Assert.Throws<InvalidDataException>(() => Unpacker.Extract(archive, folder)); }
        finally { Unpacker.MostBytes = most; }
        Assert.Equal(["first"], Directory.GetFiles(folder).Select(Path.GetFileName));
    }

    [Fact]
    public void A_sealed_text_opens_with_its_password_and_unchanged()
    {
        string text = Cipher.Seal("龙 3", "word");
        Assert.Equal(("龙 3", null), (Cipher.Unseal(text, "word"), Cipher.Unseal(text, "other")));
        byte[] changed = Convert.FromBase64String(text);
        // One flipped bit in the last byte must be noticed: Unseal then gives null, as it does for
        // a wrong password.
        changed[^1] ^= 1;
        Assert.Null(Cipher.Unseal(Convert.ToBase64String(changed), "word"));
    }

    [Fact]
    public void A_device_profile_answers_as_the_phone()
    {
        string file = Path.Combine(folder, "device.json");
        // The loader has to accept a comment, a comma after the last entry and a byte order mark.
        File.WriteAllText(file,
            """{ "locale": "zh-Hant", "cutOut": 0.05, "batteryStatus": "Charging", /* seen */ "properties": { "ro.miui.ui.version.name": "V14" }, }""", Encoding.UTF8);
        Device.Profile = DeviceProfile.Load(file);
        using World world = new();
        world.Drawing.ScreenSize = new(1080, 2000);
        Assert.Equal((SystemLanguage.ChineseTraditional, "TW", BatteryStatus.Charging),
            (Device.Language, Device.Country, Device.Profile.BatteryStatus));
        // The cut-out takes 0.05 of the longer side, 2000 × 0.05 = 100: off the height while
        // upright, off the left in landscape.
        Assert.Equal(new Rect(0, 0, 1080, 1900), Screen.SafeArea);
        world.Drawing.ScreenSize = new(2000, 1080);
        Assert.Equal((ScreenOrientation.LandscapeLeft, new Rect(100, 0, 1900, 1080)), (Screen.Orientation, Screen.SafeArea));
        Device.Profile = new();

        // An unknown key is an error that names the file, the line and the key, so a slip in
        // typing isn't passed over.
        File.WriteAllText(file, "{\n\"batery\": 1 }");
        string message = Assert.Throws<FormatException>(() => DeviceProfile.Load(file)).Message;
        Assert.StartsWith($"{file}, line 2: ", message);
        Assert.Contains("batery", message);
    }
}
