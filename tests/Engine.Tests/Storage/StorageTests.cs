namespace Engine.Tests;

public sealed class StorageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("storage").FullName;

    public void Dispose()
    {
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
        Preferences.SetText("changed kind", "3");
        Preferences.SetInt("changed kind", 3);

        Preferences.Open(file); // as the next start does
        Assert.Equal((7, 1f, float.PositiveInfinity, "\"龙\"\n", 3), (Preferences.GetInt("level"), Preferences.GetFloat("volume"),
            Preferences.GetFloat("endless"), Preferences.GetText("name"), Preferences.GetInt("changed kind")));
        Assert.Equal((-1, "none", false),
            (Preferences.GetInt("name", -1), Preferences.GetText("changed kind", "none"), Preferences.Has("gone")));

        Preferences.DeleteAll();
        Preferences.Open(file);
        Assert.False(Preferences.Has("level"));
    }

    [Fact]
    public void A_damaged_file_is_kept_and_does_not_stop_the_program()
    {
        string file = Path.Combine(folder, "preferences.json");
        File.WriteAllText(file, """{ "Ints": { "level": 7""");
        Preferences.Open(file);
        Preferences.SetInt("level", 1);
        Preferences.Save();
        Preferences.Open(file);
        Assert.Equal(1, Preferences.GetInt("level"));
        Assert.Equal("""{ "Ints": { "level": 7""", File.ReadAllText(file + ".broken"));
    }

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
    public void A_device_profile_answers_as_the_phone()
    {
        string file = Path.Combine(folder, "device.json");
        File.WriteAllText(file,
            """{ "locale": "zh-Hant", "cutOut": 0.05, "batteryStatus": "Charging", /* seen */ "properties": { "ro.miui.ui.version.name": "V14" }, }""");
        Device.Profile = DeviceProfile.Load(file);
        using World world = new();
        world.Drawing.ScreenSize = new(1080, 2000);
        Assert.Equal((SystemLanguage.ChineseTraditional, "TW", BatteryStatus.Charging),
            (Device.Language, Device.Country, Device.Profile.BatteryStatus));
        Assert.Equal(new Rect(0, 0, 1080, 1900), Screen.SafeArea);
        world.Drawing.ScreenSize = new(2000, 1080);
        Assert.Equal((ScreenOrientation.LandscapeLeft, new Rect(100, 0, 1900, 1080)), (Screen.Orientation, Screen.SafeArea));
        Device.Profile = new();

        File.WriteAllText(file, "{\n\"batery\": 1 }");
        string message = Assert.Throws<FormatException>(() => DeviceProfile.Load(file)).Message;
        Assert.StartsWith($"{file}, line 2: ", message);
        Assert.Contains("batery", message);
    }
}
