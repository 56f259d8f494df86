/*
 * Drives a real window offscreen and checks what passes through it in both directions: pixels
 * drawn and read back, and SDL events that become input. Poll takes in events and settings, Step
 * hands the input to the game and draws, and Present ends a frame and keeps its pace. Each test
 * opens its own window, but Screen, Clock, Input and the state of SDL are static and outlast it.
 */
using Silk.NET.OpenGL;

namespace Engine.Tests;

public class WindowTests
{
    [Fact]
    public void An_offscreen_window_draws_and_reads_back_exactly()
    {
        for (int round = 0; round < 2; round++) // a second one in the same process works as well
        {
            using Window window = new("test", 64, 48, offscreen: true);
            GL gl = window.Gl;
            gl.ClearColor(0.2f, 0.4f, 0.6f, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);
            gl.Enable(EnableCap.ScissorTest);
            gl.Scissor(0, 0, 10, 10); // the lower left corner
            gl.ClearColor(1, 0, 0, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);

            byte[] pixels = window.Capture();
            Assert.Equal(64 * 48 * 4, pixels.Length);
            // The rows come from the bottom up, so the first pixel lies in the red square and the
            // last is the upper right corner. There 0.2, 0.4 and 0.6 times 255 give 51, 102 and
            // 153.
            Assert.Equal([255, 0, 0, 255], pixels[..4]);
            Assert.Equal([51, 102, 153, 255], pixels[^4..]);
        }
    }

    /// <summary>What the person does beside the picture doesn't reach the game; what it draws doesn't reach the sides.</summary>
    [Fact]
    public unsafe void An_upright_picture_stays_upright_in_a_wide_window()
    {
        using Window window = new("test", 90, 160, offscreen: true);
        using World world = new();
        Graphics graphics = new(window.Gl, window.Width, window.Height);
        world.Graphics = graphics;
        Camera camera = new SceneObject("camera").Add<Camera>();
        (camera.Background, camera.Viewport) = (Color.Red, new(0, 0, 1, 0.5f));

        Texture Frame()
        {
            // The order matters: Poll learns the new size of the window, Resize passes it on, and
            // Step draws with it.
            window.Poll();
            graphics.Resize(window.Width, window.Height, window.Left, window.Bottom);
            world.Step(0.02);
            // Both must begin with the same pixel of the picture, so a capture leaves out the
            // strips at its sides.
            Assert.Equal(window.Capture()[..4], graphics.Screen.Read().Pixels[..1].ToArray().SelectMany(BitConverter.GetBytes));
            return graphics.Screen.Read();
        }
        // The camera fills the lower half, rows 0 to 79 of 160, so this is its last pixel.
        Frame().Is(Color.Red, 89, 79);

        int count;
        SDL.SDL_Window** all = SDL.SDL3.SDL_GetWindows(&count);
        // Resized through SDL itself, so the window has to find out in its next Poll.
        SDL.SDL3.SDL_SetWindowSize(all[0], 150, 160);
        Texture p = Frame();
        // The picture stays 90 wide, and the other 60 are split into 30 on each side.
        Assert.Equal((90, 160, 30, 0), (window.Width, window.Height, window.Left, window.Bottom));
        p.Is(Color.Red, 89, 79);
        p.Is(Color.Black, 89, 80);
        byte[] side = new byte[4];
        // Column 29 of the whole window is the last one of the left strip, which must be dark but
        // neither black nor the camera's red.
        window.Gl.ReadPixels<byte>(29, 10, 1, 1, PixelFormat.Rgba, PixelType.UnsignedByte, side);
        Assert.InRange(side[0], 1, 30);

        void Button(float x, float y, bool down)
        {
            SDL.SDL_Event e = default;
            e.type = (uint)(down ? SDL.SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL.SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP);
            (e.button.button, e.button.down, e.button.x, e.button.y) = (1, down, x, y);
            SDL.SDL3.SDL_PushEvent(&e);
        }
        // The press at 10 falls into the left strip and is dropped, and its release is dropped
        // with it, although 40 lies in the picture.
        Button(10, 20, true);
        Button(40, 20, false);
        Frame();
        Assert.Empty(Input.Events.ToArray());
        Button(40, 20, true);
        Button(140, 20, false);
        Frame();
        // A press in the picture keeps its release, even at 140, beyond the right edge at 120. x
        // loses the strip, 40 - 30 = 10, and y is turned to count upwards, 159 - 20 = 139.
        Assert.Equal([new Vector2(10, 139), new Vector2(110, 139)], Input.Events.ToArray().Select(e => e.Position));

        Screen.Orientation = ScreenOrientation.LandscapeLeft;
        Frame();
        Assert.True(window.Width > window.Height);
    }

    /// <summary>The system has turned it already, and only tells.</summary>
    [Fact]
    public unsafe void The_wheel_turns_the_way_that_the_player_has_set()
    {
        using Window window = new("test", 16, 16, offscreen: true);
        using World world = new();
        SDL.SDL_Event e = default;
        e.type = (uint)SDL.SDL_EventType.SDL_EVENT_MOUSE_WHEEL;
        (e.wheel.x, e.wheel.y, e.wheel.direction) = (1, -2, SDL.SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED);
        SDL.SDL3.SDL_PushEvent(&e);
        window.Poll();
        world.Step(0.02);
        // The event is marked as flipped, yet its numbers must arrive as they are and not be
        // negated once more.
        Assert.Equal([new Vector2(1, -2)], Input.Events.ToArray().Select(turned => turned.Position));
    }

    [Fact]
    public void The_screen_may_sleep_unless_the_game_says_otherwise()
    {
        using Window window = new("test", 16, 16, offscreen: true);
        // The second false checks that the setting can also be taken back; each value reaches SDL
        // in Poll.
        foreach (bool awake in new[] { false, true, false })
        {
            Screen.NeverSleeps = awake;
            window.Poll();
            Assert.Equal(!awake, (bool)SDL.SDL3.SDL_ScreenSaverEnabled());
        }
    }

    [Fact]
    public void Frames_that_no_screen_shows_are_drawn_all_the_same_and_pile_up_nowhere()
    {
        using Window window = new("test", 300, 300, offscreen: true);
        using World world = new();
        world.Graphics = new Graphics(window.Gl, 300, 300);
        new SceneObject("camera").Add<Camera>();
        Canvas canvas = new SceneObject("canvas", layout: true).Add<Canvas>();
        for (int i = 0; i < 300; i++) new SceneObject("image", canvas.Transform).Add<Image>().Layout.SizeDelta = new(20);

        long Memory(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                world.Step(0.02);
                window.Present();
            }
            // Bytes shifted by 20 bits are MiB.
            return Environment.WorkingSet >> 20;
        }
        // Operands are evaluated from left to right, so this is the memory after 700 frames less
        // that after the first 100, which cover the warming up. Growth up to 30 MiB passes, and
        // shrinking is no failure.
        Assert.InRange(-Memory(100) + Memory(600), -1000, 30);
    }

    [Fact]
    public void The_game_gets_fewer_frames_when_it_wishes_for_fewer_but_never_more_than_60()
    {
        using Window window = new("test", 16, 16, offscreen: true) { Paced = true };
        double Seconds(int wish, int frames)
        {
            Clock.TargetFrameRate = wish;
            long start = System.Diagnostics.Stopwatch.GetTimestamp(); // after a picture that came late the next one would come sooner
            window.Present(); // the first rest after a change may still be the old one
            for (int i = 0; i < frames; i++) window.Present();
            return System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        try
        {
            // Three frames at 10 a second last 0.3 seconds; the wide upper limit is for slow
            // machines.
            Assert.InRange(Seconds(10, 3), 0.29, 2);
            // Both wishes must end at 60 a second: 12 / 60 = 0.2 seconds, where 300 a second would
            // take 0.04.
            foreach (int wish in new[] { 300, -1 }) Assert.InRange(Seconds(wish, 12), 0.19, 1);
        }
        finally { Clock.TargetFrameRate = 60; }
    }
}
