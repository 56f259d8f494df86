using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Mesa's software driver frees its buffers after each frame, and by default the C library hands such pages back to the kernel,
/// which can cost ten times the drawing. It is told to keep them.
/// </summary>
static partial class NativeMemory
{
    const int TrimThreshold = -1, MapThreshold = -3; // M_TRIM_THRESHOLD, M_MMAP_THRESHOLD

    public static void KeepFreedPages()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            mallopt(TrimThreshold, 1 << 30);
            mallopt(MapThreshold, 1 << 30);
        }
        catch (TypeLoadException) { } // a C library without these settings
    }

    /// <summary>Hands back what is free by now.</summary>
    public static void GiveBack()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { malloc_trim(0); }
        catch (TypeLoadException) { } // a C library without it
    }

    [LibraryImport("libc")]
    private static partial int malloc_trim(nuint pad);

    [LibraryImport("libc")]
    private static partial int mallopt(int parameter, int value);
}
