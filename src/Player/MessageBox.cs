using System.Runtime.InteropServices;

namespace Ostra.Player;

/// <summary>Windows gives no console to what players start: there a box of the system tells what else standard error would.</summary>
static partial class MessageBox
{
    const uint Error = 0x10; // the icon

    /// <summary>Waits until the player has read it. Does nothing where standard error is read, or nobody sits.</summary>
    public static void Show(string text)
    {
        if (OperatingSystem.IsWindows() && Environment.UserInteractive && Console.OpenStandardError() == Stream.Null)
            Show(0, text, "Ostra", Error);
    }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int Show(nint window, string text, string title, uint kind);
}
