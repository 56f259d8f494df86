using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// When the player's session ends, an X server may go before the program has heard of it. Xlib then ends the process at once: here it ends
/// as always, and saves first.
/// </summary>
static unsafe partial class LostDisplay
{
    public static void Heed() => XSetIOErrorHandler(&End);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int End(nint display)
    {
        Environment.Exit(1);
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);
}
