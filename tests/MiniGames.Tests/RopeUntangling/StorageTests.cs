/*
 * Tests what the game keeps on disk and how it shows numbers: settings files, files with a
 * password, protected preferences and text formats. xUnit makes a new instance for each test, so
 * the constructor points the static ContentFolders.Current at a fresh temporary folder and Dispose
 * puts the earlier value back. The settings test calls SavedFile.Finish before it reads a saved
 * file itself.
 */
using SnarvelMiniGame;

namespace MiniGames.Tests;

public sealed class StorageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("saves").FullName;
    /// <summary>
    /// Field initializers run before the constructor's body, so this holds the value from before
    /// the redirection.
    /// </summary>
    readonly ContentFolders folders = ContentFolders.Current;
    readonly World world = new();

    public StorageTests() => ContentFolders.Current = folders with { Persistent = folder };

    public void Dispose()
    {
        world.Dispose();
        ContentFolders.Current = folders;
        // Comes before the folder is deleted, so that a save still under way doesn't lose its
        // target.
        SavedFile.Finish();
        Directory.Delete(folder, recursive: true);
    }

    public sealed class Choice
    {
        public int number = 3;
        public Vector3 place = new(1, 2, 3);
    }

    [Fact]
    public void Settings_are_saved_whole_and_damaged_ones_set_aside()
    {
        string file = Path.Combine(folder, "(Choice).pemble");
        // The folder is new, so Open falls back on the defaults, and the next lines show that
        // these get written too.
        Assert.Equal(3, FileManager.Open<Choice>().number);
        SavedFile.Finish();
        Assert.Equal("""{"number":3,"place":{"x":1,"y":2,"z":3}}""", File.ReadAllText(file));
        FileManager.Save(new Choice { number = 5 });
        // The rejected object carries number 3, so reading 5 next proves that the earlier save
        // stands.
        FileManager.Save(new Choice { place = new(float.NaN) }); // can't be written, and ends no program
        Assert.Equal(5, FileManager.Open<Choice>().number);
        SavedFile.Finish();
        // Encoding.UTF8 puts a byte order mark in front, which Open has to accept.
        File.WriteAllText(file, File.ReadAllText(file), System.Text.Encoding.UTF8); // as some editors save it
        Assert.Equal(5, FileManager.Open<Choice>().number);
        File.WriteAllText(file, "{\"number\":");
        Assert.Equal(3, FileManager.Open<Choice>().number);
        Assert.Equal("{\"number\":", File.ReadAllText(file + ".damaged"));

        // File.Move throws if its target exists, so no new settings file may have taken the place
        // by now.
        File.Move(file + ".damaged", file);
        // With a folder under that name the damaged file can't be set aside, and Open must still
        // return defaults.
        Directory.CreateDirectory(file + ".damaged"); // in the way
        Assert.Equal(3, FileManager.Open<Choice>().number);
    }

    [Fact]
    public void A_file_with_a_password_opens_with_it_alone()
    {
        // Folder a doesn't exist yet, so saving has to create it.
        Assert.Equal(Path.Combine(folder, "a/b.txt"), FileUtilities.SaveFileWithPassword("绳子", "a/b.txt", "open"));
        string first = File.ReadAllText(Path.Combine(folder, "a/b.txt"));
        FileUtilities.SaveFileWithPassword("绳子", "a/b.txt", "open");
        Assert.NotEqual(first, File.ReadAllText(Path.Combine(folder, "a/b.txt"))); // another salt each time
        Assert.Equal("绳子", FileUtilities.LoadFileWithPassword("a/b.txt", "open"));
        Assert.Null(FileUtilities.LoadFileWithPassword("a/b.txt", "shut"));
        FileUtilities.SerializeObjectToFile(new Choice { number = 8 }, "c", "open");
        Assert.Equal(8, FileUtilities.DeserializeObjectFromFile<Choice>("c", "open")!.number);
        FileUtilities.DeleteFile("c");
        Assert.Null(FileUtilities.DeserializeObjectFromFile<Choice>("c"));

        byte[] sealedText = EncryptionHelper.Encrypt("rope", "open", "saltsalt")!;
        // A wrong salt gives an empty text here, while a wrong password for a file gives null.
        Assert.Equal((16, "rope", ""), (sealedText.Length, EncryptionHelper.Decrypt(sealedText, "open", "saltsalt"),
            EncryptionHelper.Decrypt(sealedText, "open", "othersalt")));
        Assert.Null(EncryptionHelper.Encrypt("rope", "open", "abc")); // six bytes
        // The accent goes, the slash becomes one underscore, and the two dots together become
        // another.
        Assert.Equal("a_b_", FileUtilities.SanitizeFileName("á/b.."));
    }

    [Fact]
    public void Protected_numbers_cant_be_read_or_changed_by_hand()
    {
        Assert.Equal(7, ProtectedPreferences.GetInt("coins", 7));
        foreach (int value in (int[])[0, -12, int.MaxValue, int.MinValue])
        {
            ProtectedPreferences.SetInt("coins", value);
            Assert.Equal(value, ProtectedPreferences.GetInt("coins", 7));
        }
        // The value isn't found under its plain name.
        Assert.False(Engine.Preferences.Has("coins"));
        Assert.Equal(7, ProtectedPreferences.GetInt("coin", 7));
    }

    [Fact]
    public void Numbers_and_texts_as_people_read_them()
    {
        (double Number, string Text)[] short1 = [(1000, "1K"), (1500, "1.5K"), (999, "999"), (1e6, "1M"), (-2.5e6, "-2.5M"),
            (1234567890, "1.235B")];
        foreach ((double number, string text) in short1) Assert.Equal((text, text), (number.ToKMB(), ((decimal)number).ToKMB()));
        Assert.Equal(("9", "1.234.567", "-1234"), (9.0.NumberFormatVN(), 1234567.0.NumberFormatVN(), (-1234.0).NumberFormatVN()));
        Assert.Equal(("1,23M", "1.234"), (1234567.0.NumberAutoKMBFormatVN(5), 1234.0.NumberAutoKMBFormatVN(5)));
        // Hex digits follow the order of the arguments: 128 gives 80 and 10 gives 0a.
        Assert.Equal(("<color=#00ffffff>x</color>", "<color=#800a0000>x</color>"),
            ("x".Color(0f, 1, 1, 1), "x".Color(128, 10, (byte)0, 0)));
        Assert.Equal("Duong Oi", "Đương Ới".StripVietnameseAccent());

        List<char> letters = [.. "pqrs"];
        string Choices(int k) => string.Join(' ',
            ProbabilityAndMathematicalStatistics.MatrixSelections(letters, k).Select(c => string.Concat(c)));
        // Choices keep the order of the letters, and five out of four letters gives none.
        Assert.Equal(("pq pr ps qr qs rs", "pqrs", "", "p q r s"), (Choices(2), Choices(4), Choices(5), Choices(1)));
        // Three things have 2^3 - 1 = 7 non-empty selections, five can't be arranged out of three,
        // and half of 7 is cut from 3.5 to 3.
        Assert.Equal((7, 0, 3), (ProbabilityAndMathematicalStatistics.CombinationTotalSelections(3),
            ProbabilityAndMathematicalStatistics.Arrangement(3, 5), 7.GetHundredPercent(50)));
    }
}
