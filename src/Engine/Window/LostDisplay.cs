using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Xlib ends the process when its display is gone, wherever the program just is. Here it ends in order.</summary>
static unsafe partial class LostDisplay
{
    static readonly Lock gate = new();
    static Action? last;

    public static void Heed(Action end)
    {
        last = end;
        XSetIOErrorHandler(&End);
    }

    /// <summary>Another thread that misses the display waits here for the end, which itself may come here again.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int End(nint display)
    {
        lock (gate)
        {
            if (Interlocked.Exchange(ref last, null) is { } end) Background.Run(end);
            Environment.Exit(1);
            return 0;
        }
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);
}
