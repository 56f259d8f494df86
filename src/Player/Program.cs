using Engine;
using Silk.NET.OpenGL;

try
{
    using var window = new Window("Ostra");
    using var world = new World(followRealTime: true);
    float last = Clock.RealTime;
    while (!window.CloseRequested)
    {
        window.Poll();
        float now = Clock.RealTime;
        world.Step(now - last);
        last = now;
        window.Gl.ClearColor(0.1f, 0.12f, 0.2f, 1);
        window.Gl.Clear(ClearBufferMask.ColorBufferBit);
        window.Present();
    }
    return 0;
}
catch (WindowException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
