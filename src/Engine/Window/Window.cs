using System.ComponentModel;
using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// The program's window with its OpenGL 3.3 context, or the same without any display. Everything here is for the thread that made it.
/// A frame is: <see cref="Poll"/>, step the world, draw, <see cref="Present"/>.
/// </summary>
[Browsable(false)] // scripts have the Screen
public sealed unsafe class Window : IDisposable
{
    /// <summary>Without a display SDL draws by EGL, which only Linux has. Elsewhere the window stays hidden.</summary>
    static readonly bool hasEgl = OperatingSystem.IsLinux();

    SDL_Window* window;
    SDL_GLContextState* context;
    bool shown;
    ((int, int, int, int) Before, (int, int, int, int) After)? turn; // where the window was around its last one
    readonly float slimness; // of the picture, at least: the long side by the short one
    readonly DesktopInput input;
    readonly FramePacer pacer = new();

    /// <param name="width">In the screen's own units; where the screen is dense, the picture has more pixels. 0: portrait, as large as
    /// fits.</param>
    public Window(string title, int width = 0, int height = 0, bool offscreen = false)
    {
        NativeMemory.KeepFreedPages();
        Offscreen = offscreen;
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // the program has its own
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"); // unless the game wants none
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that brings the window to the front counts
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, offscreen && hasEgl ? "offscreen" : null!);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw offscreen && hasEgl ? NoDriver() : new WindowException($"No window can be opened: there is no display ({SDL_GetError()}).");
        if (SDL_GetCurrentVideoDriver() == "x11") LostDisplay.Heed(() => Lost?.Invoke());

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);

        if (width <= 0 || height <= 0) (width, height) = PortraitSize();
        SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN // until there is something to see
            | (offscreen ? SDL_WindowFlags.SDL_WINDOW_BORDERLESS // has any size
                : SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        int room = offscreen ? Math.Max(width, height) : 0; // there the picture's memory keeps its first size: it takes both orientations
        window = SDL_CreateWindow(title, Math.Max(width, room), Math.Max(height, room), flags);
        if (window != null) context = SDL_GL_CreateContext(window);
        if (offscreen && context != null) SDL_SetWindowSize(window, width, height);
        if (context == null)
        {
            WindowException fault = NoDriver();
            Dispose();
            throw fault;
        }

        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        input = new(this, window);
        slimness = Math.Max(width, height) / (float)Math.Min(width, height);
        Screen.Start(width > height);
        Paced = !offscreen;
        ReadSize();
    }

    public GL Gl { get; } = null!;
    public bool Offscreen { get; }

    /// <summary>Whether <see cref="Present"/> holds the program at 60 frames a second. Offscreen it doesn't unless asked.</summary>
    public bool Paced
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            SDL_GL_SetSwapInterval(value && !Offscreen ? 1 : 0);
        }
    }

    /// <summary>
    /// The size of the picture in pixels. It stands upright or lies, as the game asked; in a squarer window there is room beside it.
    /// </summary>
    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>The picture's lower left corner in the window.</summary>
    public int Left { get; private set; }
    public int Bottom { get; private set; }
    internal int FullHeight { get; private set; }

    /// <summary>The close button was pressed, or the system asked the program to end.</summary>
    public bool CloseRequested { get; private set; }
    public bool Minimised { get; private set; }
    public bool Focused { get; private set; } = true;

    /// <summary>
    /// The display went before the program, as an X server may when the player's session ends. There is no way back: the program ends when
    /// this returns.
    /// </summary>
    public event Action? Lost;

    /// <summary>Takes in what happened since the last call: the window's own state, and input for the next frame.</summary>
    public void Poll()
    {
        if (Screen.TurnRequested) Turn();
        bool awake = Screen.NeverSleeps && !Minimised;
        if (awake == SDL_ScreenSaverEnabled()) _ = awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
        input.Update();
        SDL_Event e;
        while (SDL_PollEvent(&e))
            if (!input.Take(e)) Take(e);
    }

    /// <summary>Shows the finished picture and waits until the next one is due: at most 60 a second, whatever the screen does.</summary>
    /// <param name="keep">Leaves the one before in its place.</param>
    public void Present(bool keep = false)
    {
        // Some systems let a program wait for a window that nobody sees. But somebody has to wait: the driver stores up what isn't drawn
        // yet.
        if (Offscreen || Minimised || keep || Screen.TurnRequested) Gl.Finish(); // before a window turns, its picture is askew
        else
        {
            if (!shown) SDL_ShowWindow(window);
            shown = true;
            SDL_GL_SwapWindow(window);
        }
        if (!Paced) return;
        ulong rest = pacer.Next();
        if (Minimised) RestMinimised(rest);
        else SDL_DelayPrecise(rest);
    }

    /// <summary>Shows one colour at once, while there is no picture yet.</summary>
    public void Fill(Color color)
    {
        Gl.Disable(EnableCap.ScissorTest);
        Gl.ClearColor(color.R, color.G, color.B, 1);
        Gl.Clear(ClearBufferMask.ColorBufferBit);
        bool paced = Paced;
        Paced = false;
        Present();
        Paced = paced;
    }

    /// <summary>The frames of a minimised game are far apart, but it is there at once when it is wanted.</summary>
    void RestMinimised(ulong nanoseconds)
    {
        ulong now = SDL_GetTicksNS(), end = now + nanoseconds;
        for (; Minimised && !CloseRequested && now < end; now = SDL_GetTicksNS())
            if (SDL_WaitEventTimeout(null, (int)((end - now) / 1_000_000) + 1)) Poll();
    }

    /// <summary>The pixels drawn so far in this frame, four bytes each (red, green, blue, alpha), the bottom row first.</summary>
    public byte[] Capture()
    {
        byte[] pixels = new byte[Width * Height * 4];
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        Gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        Gl.ReadPixels<byte>(Left, Bottom, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        return pixels;
    }

    /// <summary>Saves the picture drawn so far in this frame as PNG, opaque as the screen shows it.</summary>
    public void SavePicture(string file)
    {
        byte[] pixels = Capture();
        using SKBitmap picture = new(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        int row = Width * 4;
        Span<byte> target = picture.GetPixelSpan();
        for (int y = 0; y < Height; y++) pixels.AsSpan((Height - 1 - y) * row, row).CopyTo(target[(y * row)..]);
        using SKData png = picture.Encode(SKEncodedImageFormat.Png, 100);
        WholeFile.Write(file, png.Span);
    }

    static WindowException NoDriver()
    {
        string remedy = OperatingSystem.IsWindows()
            ? "It comes with the driver of the graphics card; virtual machines and remote desktops often have none."
            : "On Linux the packages libgl1, libegl1 and libgl1-mesa-dri bring one.";
        return new($"No window can be opened: there is no OpenGL 3.3 driver ({SDL_GetError()}). {remedy}");
    }

    public void Dispose()
    {
        if (context != null) SDL_GL_DestroyContext(context);
        if (window != null) SDL_DestroyWindow(window);
        context = null;
        window = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    void Take(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED: CloseRequested = true; break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED: Minimised = true; break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED: Minimised = false; break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: Focused = true; break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: Focused = false; break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY: Device.WarnOfLowMemory(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED: ReadSize(); break;
        }
    }

    /// <summary>9 to 16, with room for the system's bars.</summary>
    (int Width, int Height) PortraitSize()
    {
        SDL_Rect free;
        int height = !Offscreen && SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free) ? free.h * 9 / 10 / 16 * 16 : 960;
        return (height / 16 * 9, height);
    }

    /// <summary>
    /// A game asked for the other orientation: the window swaps its sides about its middle, as far as the screen has room, and turns back
    /// to where it was unless the player moved it meanwhile. One that is wide already, or fills the screen, stays as it is.
    /// </summary>
    void Turn()
    {
        Screen.TurnRequested = false;
        (int Left, int Top, int Width, int Height) now = Place();
        const SDL_WindowFlags full = SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;
        if ((SDL_GetWindowFlags(window) & full) == 0 && now.Width > now.Height != Screen.Wide)
        {
            (int left, int top, int width, int height) = turn is { } last && last.After == now ? last.Before : Turned(now);
            if (!Offscreen) SDL_SetWindowPosition(window, left, top);
            SDL_SetWindowSize(window, width, height);
            SDL_SyncWindow(window);
            turn = (now, Place());
            if (shown) Fill(Graphics.Sides); // what the system shows there until the next picture may be anything
        }
        ReadSize();
    }

    (int Left, int Top, int Width, int Height) Place()
    {
        int left, top, width, height;
        SDL_GetWindowPosition(window, &left, &top);
        SDL_GetWindowSize(window, &width, &height);
        return (left, top, width, height);
    }

    (int Left, int Top, int Width, int Height) Turned((int Left, int Top, int Width, int Height) now)
    {
        SDL_Rect free;
        (int width, int height) = (now.Height, now.Width);
        if (Offscreen || !SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(window), &free)) return (now.Left, now.Top, width, height);
        float fit = Math.Min(1, Math.Min(free.w / (float)width, free.h / (float)height));
        (width, height) = ((int)(width * fit), (int)(height * fit));
        int titleBar;
        SDL_GetWindowBordersSize(window, &titleBar, null, null, null);
        return (Math.Max(free.x, Math.Min(now.Left + now.Width / 2 - width / 2, free.x + free.w - width)),
            Math.Max(free.y + titleBar, Math.Min(now.Top + now.Height / 2 - height / 2, free.y + free.h - height)), width, height);
    }

    void ReadSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        (Width, Height, FullHeight) = (width, height, height);
        if (Screen.Wide) Height = Math.Min(height, (int)MathF.Ceiling(width / slimness));
        else Width = Math.Min(width, (int)MathF.Ceiling(height / slimness));
        (Left, Bottom) = ((width - Width) / 2, (height - Height) / 2);
    }
}
