using Ostra.Base;
using Utility;

namespace com.notch;

/// <summary>
/// Tells scripts which part of the screen is free of a cut-out ("notch"). Phones say in different ways that they have one; the
/// answer is kept, the area is asked anew each time.
/// </summary>
public class NotchHelper : Component
{
    public const int VIVO_NOTCH = 0x20, VIVO_FILLET = 8;
    public const int FLAG_FULLSCREEN = 1024;
    public const int LAYOUT_IN_DISPLAY_CUTOUT_MODE_SHORT_EDGES = 1;
    public const string WINDOW_SERVICE = "window";
    const int FirstSystemWithCutOuts = 28;

    /// <summary>Pixels that a game in landscape keeps free on the side of the cut-out.</summary>
    public static int OFFSET = 80;
    public static bool isNotch;
    public static bool? hasNotch;

    static GameActivity? activity;
    static Rect safeArea;

    public static void Init() => activity = GameActivity.Current;

    /// <summary>In pixels, from the bottom left.</summary>
    public static Rect GetSafeArea()
    {
        Init();
        safeArea = Screen.SafeArea;
        isNotch = hasNotchScreen();
        SetOffset(OFFSET);
        return safeArea;
    }

    public static void SetOffset(int offset)
    {
        if (!isNotch) safeArea = Screen.SafeArea;
        else if (Screen.Orientation == ScreenOrientation.LandscapeLeft)
            safeArea = new Rect(offset, 0, Screen.Width - offset, Screen.Height);
        else if (Screen.Orientation == ScreenOrientation.LandscapeRight) safeArea = new Rect(0, 0, Screen.Width - offset, Screen.Height);
    }

    /// <summary>For a script to put its own in place.</summary>
    public static void Log(string str) { }

    /// <summary>Whether there is a cut-out that the game must avoid: the phone's owner may have hidden it.</summary>
    public static bool hasNotchScreen()
    {
        if (hasNotch == null)
        {
            bool found = isAndroidP() != null || getInt("ro.miui.notch") == 1 || hasNotchAtHuawei() || hasNotchAtOPPO() || hasNotchAtVivo();
            if (found) ForceFullScreen();
            hasNotch = found && !IsNotchSwitchOpen();
        }
        return hasNotch.Value;
    }

    /// <summary>The cut-out as newer systems tell it; none on older ones.</summary>
    public static DisplayCutout? isAndroidP()
    {
        if (getSystemVersion() < FirstSystemWithCutOuts || activity?.getDisplayCutout() is not { } cutOut) return null;
        ForceAndroidPFullScreen();
        SetOffset(cutOut.getSafeInsetTop());
        return cutOut;
    }

    public static int getSystemVersion() => Rom.getSystemLevel();

    /// <summary>A number among the properties of a MIUI system; 0 on all others.</summary>
    public static int getInt(string key) => isXiaomi() && int.TryParse(Rom.getProp(key), out int value) ? value : 0;

    public static bool isXiaomi() => Rom.isMiui();

    public static bool hasNotchAtHuawei() => AskMaker("hasNotchAtHuawei", "com.huawei.android.util.HwNotchSizeUtil", "hasNotchInScreen");

    public static bool hasNotchAtVivo() => AskMaker("hasNotchAtVivo", "android.util.FtFeature", "isFeatureSupport", VIVO_NOTCH);

    public static bool hasNotchAtOPPO()
    {
        bool found = Device.Profile.Features.Contains("com.oppo.feature.screen.heteromorphism");
        if (found) SetOffset(OFFSET);
        return found;
    }

    /// <summary>Only this maker's phones have the class.</summary>
    static bool AskMaker(string question, string className, string method, params object[] arguments)
    {
        try
        {
            if (!PhoneObject.Class(className).Call<bool>(method, arguments)) return false;
        }
        catch (PhoneException e)
        {
            Log($"{question} ClassNotFoundException {e.Message}");
            return false;
        }
        SetOffset(OFFSET);
        return true;
    }

    public static void ForceFullScreen()
    {
        if (activity != null) activity.WindowFlags |= FLAG_FULLSCREEN;
    }

    public static void ForceAndroidPFullScreen()
    {
        if (activity != null) activity.layoutInDisplayCutoutMode = LAYOUT_IN_DISPLAY_CUTOUT_MODE_SHORT_EDGES;
    }

    /// <summary>Whether the phone's owner has hidden the cut-out: the system then gives the game less than the whole screen.</summary>
    public static bool IsNotchSwitchOpen() =>
        activity != null && activity.getDisplayHeight() is var display and not 0 && activity.getScreenHeight() is var screen and not 0
            && display != screen;

    public static int GetScreenHeight() => Ask(activity => activity.getScreenHeight());
    public static int GetScreenWidth() => Ask(activity => activity.getScreenWidth());
    public static int GetDisplayHeight() => Ask(activity => activity.getDisplayHeight());
    public static int GetDisplayWidth() => Ask(activity => activity.getDisplayWidth());
    public static int GetStatusbarHeight() => Ask(activity => activity.getStatusbarHeight());
    public static int GetKeyboardHeight() => Ask(activity => activity.GetKeyboardHeight());
    public static int GetWindowVisibleBottom() => Ask(activity => activity.GetWindowVisibleBottom());

    static int Ask(Func<GameActivity, int> question)
    {
        if (activity != null) return question(activity);
        Engine.Log.Error("NotchHelper.Init must be called before the window is measured");
        return 0;
    }
}
