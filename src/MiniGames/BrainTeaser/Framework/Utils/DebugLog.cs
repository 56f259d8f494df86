namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>
/// What the framework and the game tell about their own course. It is silent once the game has booted; warnings and errors go to
/// <see cref="Log"/>.
/// </summary>
static class DebugLog
{
    public static bool Silent { get; set; }

    public static void Write(string text)
    {
        if (!Silent) Log.Info(text);
    }
}
