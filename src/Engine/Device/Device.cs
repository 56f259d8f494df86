using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>What the game asks its phone for. The answers come from a profile; clipboard and web pages are this machine's own.</summary>
public static unsafe class Device
{
    /// <summary>The phone platform's code: one content set serves every desktop.</summary>
    public const int Platform = 11;

    const int PagePause = 1000; // milliseconds between two pages

    static string clipboard = "";
    static long nextPage;

    public static DeviceProfile Profile { get; set; } = new();
    public static SystemLanguage Language => Locale.Parse(Profile.Locale).SystemLanguage;

    /// <summary>
    /// What the player has chosen in the game, else the device's. Either may change at any time. A saved "language" beside a
    /// "language_chosen" of 0 is no choice: the game took it by itself.
    /// </summary>
    public static SystemLanguage PlayersLanguage =>
        Preferences.GetInt("language_chosen", 1) != 0 && Preferences.GetText("language") is { Length: > 0 } chosen
            && !Profile.Locale.StartsWith(chosen, StringComparison.Ordinal) ? Locale.Parse(chosen).SystemLanguage : Language;

    public static string Country => Locale.Parse(Profile.Locale).Country;

    /// <summary>Memory runs low: whoever can spare some gives it back. Main thread.</summary>
    public static event Action? LowMemory;
    public static void WarnOfLowMemory() => LowMemory?.Invoke();

    /// <summary>The clipboard's text; without a window, one of the program's own.</summary>
    public static string Clipboard
    {
        get => HasWindow ? SDL_GetClipboardText() ?? "" : clipboard;
        set
        {
            if (HasWindow) SDL_SetClipboardText(value);
            else clipboard = value;
        }
    }

    /// <summary>The system's browser.</summary>
    internal static Func<string, bool> Browser { get; set; } = static page => SDL_OpenURL(page);

    /// <summary>
    /// Opens a page in the system's browser. Local files and programs are refused: addresses come from outside. So is whatever follows at
    /// once: a player asks for one page at a time.
    /// </summary>
    /// <returns>Whether the system took it.</returns>
    public static bool OpenPage(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps)
        {
            Log.Warning($"Not opened, because only http and https pages are: {address}");
            return false;
        }
        if (Environment.TickCount64 < nextPage) return false;
        nextPage = Environment.TickCount64 + PagePause;
        return Browser(uri.AbsoluteUri);
    }

    /// <summary>A desk doesn't shake, but the gamepads on it do.</summary>
    public static void Vibrate(TimeSpan time)
    {
        if (!HasWindow || SDL_WasInit(SDL_InitFlags.SDL_INIT_GAMEPAD) == 0 && !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD)) return;
        using SDLArray<SDL_JoystickID>? pads = SDL_GetGamepads();
        for (int i = 0; i < pads?.Count; i++)
        {
            SDL_Gamepad* pad = SDL_GetGamepadFromID(pads[i]);
            if (pad == null) pad = SDL_OpenGamepad(pads[i]);
            SDL_RumbleGamepad(pad, ushort.MaxValue, ushort.MaxValue, (uint)Math.Clamp(time.TotalMilliseconds, 0, uint.MaxValue));
        }
    }

    /// <summary>Language and country of this machine, "en-US" where it names none.</summary>
    internal static string MachineLocale
    {
        get
        {
            using SDLPointerArray<SDL_Locale>? locales = SDL_GetPreferredLocales();
            if (locales is not { Count: > 0 }) return "en-US";
            string language = PtrToStringUTF8(locales[0].language) ?? "en", country = PtrToStringUTF8(locales[0].country) ?? "";
            return country == "" ? language : $"{language}-{country}";
        }
    }

    static bool HasWindow => SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0;
}
