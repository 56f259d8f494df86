/*
 * Times simulation and drawing of a particle system separately, for a plain effect and for one
 * with rotation, drag, curves and colours. Each effect gets its own object, is run until it is
 * full, and is then moved and drawn by turns for 200 frames. The table shows the medians.
 */
using System.Diagnostics;
using Engine;

// dotnet run -c Release --project bench/Particles
// What 50,000 living particles cost in a frame. Moving them on should cost no more than drawing them.
const int Count = 50_000, Frames = 200;

using Window window = new("", 640, 360, offscreen: true);
using World world = new();
// The graphics use the window's GL, so the window is created first and, by the order of the
// usings, disposed last.
world.Graphics = new Graphics(window.Gl, window.Width, window.Height);
Camera camera = new SceneObject("Camera").Add<Camera>();
(camera.Orthographic, camera.OrthographicSize) = (true, 180);
camera.Transform.Position = new(0, 0, -100);

(string Name, Action<Particles> Set)[] effects =
[
    ("plain", static _ => { }),
    ("turning, with curves and colours", static p =>
    {
        (p.Rotation, p.Turn, p.Drag) = (new(0, 360), new(-90, 90), 0.3f);
        (p.SizeOverLife, p.SpeedOverLife) = (Curve.Ease(0, 1, 1, 0.2f), Curve.Line(0, 1, 1, 0.5f));
        p.ColorOverLife = new(new(1, 0.8f, 0.3f), new(1, 0.2f, 0, 0));
    }),
];

Console.WriteLine($"{"ms a frame",-36}{"moving",10}{"drawing",10}");
foreach ((string name, Action<Particles> set) in effects)
{
    Particles p = new SceneObject(name).Add<Particles>();
    // twice of what can live: always full
    (p.Limit, p.Life, p.Speed, p.Size, p.Gravity, p.Rate) = (Count, new(1.5f, 2.5f), new(20, 80), 1, 10, Count);
    set(p);
    // Three seconds exceed the longest life of 2.5, so the first particles have died and the ages
    // are mixed.
    p.Simulate(3);
    List<double> moving = [], drawing = [];
    for (int frame = 0; frame < Frames; frame++)
    {
        moving.Add(Time(() => p.Simulate(1 / 60f, false, false, false)));
        drawing.Add(Time(camera.Draw));
    }
    Console.WriteLine($"{name,-36}{Median(moving),10:0.000}{Median(drawing),10:0.000}   {p.Count} particles");
    // Removed at once, or the next effect would be drawn together with this one.
    EngineObject.DestroyNow(p.SceneObject);
}

static double Time(Action action)
{
    long start = Stopwatch.GetTimestamp();
    action();
    return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}

// Of 200 times this takes the 101st in order, so a few slow frames hardly move it. The list must
// not be empty.
static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);
