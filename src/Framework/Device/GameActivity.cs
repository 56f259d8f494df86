using System.Globalization;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>
/// The game's own part of the phone's system: what it asks there about place, window and keyboard. Scripts call these methods by name.
/// Sizes are in pixels.
/// </summary>
[PhoneClass, Replaceable(false)]
public sealed class GameActivity
{
    /// <summary>Flags that the game gave its window, under the numbers of the phone's system.</summary>
    public int WindowFlags;
    /// <summary>Whether the game draws beside a cut-out, under the numbers of the phone's system.</summary>
    public int layoutInDisplayCutoutMode;

    public static GameActivity Current { get; } = new();

    public string getCountryZipCode() => Device.Country;
    public string getLocalLanguage() => Device.Profile.Locale;

    /// <summary>As in GMT+08:00.</summary>
    public string getTimezoneStr()
    {
        TimeSpan offset = TimeZoneInfo.Local.GetUtcOffset(DateTime.UtcNow);
        return "GMT" + (offset < TimeSpan.Zero ? '-' : '+') + offset.ToString(@"hh\:mm", CultureInfo.InvariantCulture);
    }

    public void toastMessage(string text) => Toast.Show(text);

    /// <summary>Ends the program and starts it anew.</summary>
    public void reboot() => World.Current.Restart();

    /// <summary>Here people set in a file what phones have in their settings.</summary>
    public static void gotoAppSetting(string packageName) =>
        Toast.Show($"What {packageName} may do is written in device.json, beside the program");

    // The screen is all that there is; the display is the part that the system leaves to the game.
    public int getScreenWidth() => Screen.Width + (Screen.Width > Screen.Height ? HiddenCutOut : 0);
    public int getScreenHeight() => Screen.Height + (Screen.Width > Screen.Height ? 0 : HiddenCutOut);
    public int getDisplayWidth() => Screen.Width;
    public int getDisplayHeight() => Screen.Height;

    /// <summary>None on a screen without one.</summary>
    public DisplayCutout? getDisplayCutout() => Screen.CutOut > 0 ? new((int)Screen.CutOut) : null;

    /// <summary>The strip for clock and signal is as high as the cut-out in it; while the game fills the screen it isn't shown.</summary>
    public int getStatusbarHeight() => (int)Screen.CutOut;

    public int GetKeyboardHeight() => Screen.KeyboardHeight;
    public int GetWindowVisibleBottom() => Screen.Height - Screen.KeyboardHeight;

    static int HiddenCutOut => Device.Profile.CutOutHidden ? (int)Screen.CutOut : 0;
}

/// <summary>Where a camera interrupts the screen.</summary>
[PhoneClass, Replaceable(false)]
public sealed record DisplayCutout(int Top)
{
    public int getSafeInsetTop() => Top;
}
