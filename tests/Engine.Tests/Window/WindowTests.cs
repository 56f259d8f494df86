using Silk.NET.OpenGL;

namespace Engine.Tests;

public class WindowTests
{
    [Fact]
    public void An_offscreen_window_draws_and_reads_back_exactly()
    {
        for (int round = 0; round < 2; round++) // a second one in the same process works as well
        {
            using var window = new Window("test", 64, 48, offscreen: true);
            GL gl = window.Gl;
            gl.ClearColor(0.2f, 0.4f, 0.6f, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);
            gl.Enable(EnableCap.ScissorTest);
            gl.Scissor(0, 0, 10, 10); // the lower left corner
            gl.ClearColor(1, 0, 0, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);

            byte[] pixels = window.Capture();
            Assert.Equal(64 * 48 * 4, pixels.Length);
            Assert.Equal([255, 0, 0, 255], pixels[..4]);
            Assert.Equal([51, 102, 153, 255], pixels[^4..]);
        }
    }
}
