/*
 * Draws the shared bench's sprites through the engine, with one scene object for each. The setup
 * cuts every texture into small pictures and gives each object its picture, tint and depth. In the
 * loop the positions go from bench.Sprites into the transforms, the world steps and the window
 * presents; Swapped then moves the sprites on for the next frame and sets Done.
 */
using Engine;
using SDL;

// Every sprite is a scene object with a renderer; each frame all of them are moved, sorted by their distance and drawn.
// The time of a frame holds all that a game's frame holds: moving the objects, and World.Step.
var bench = new Bench("ostra", args);
using Window window = new("sprites", Bench.Width, Bench.Height) { Paced = false };
// Without this a swap could wait for the display, and the frame time would show its refresh rate.
// It acts on the current GL context, so the window must exist.
SDL3.SDL_GL_SetSwapInterval(0);

using World world = new();
world.Graphics = new Graphics(window.Gl, Bench.Width, Bench.Height);
var camera = new SceneObject("Camera").Add<Camera>();
// One unit is one pixel: the view is 720 high and centred on (640, -360), which puts the world's
// origin in the top left corner. The bench counts y downwards, hence the minus signs.
camera.Transform.Position = new(Bench.Width / 2f, -Bench.Height / 2f, -10);
(camera.Orthographic, camera.OrthographicSize, camera.Background) = (true, Bench.Height / 2f, Color.Black);

const int side = Bench.TextureSize / Bench.SpriteSize;
var pictures = new Sprite[bench.TextureCount * side * side];
for (int t = 0; t < bench.TextureCount; t++)
{
    Texture texture = new(Bench.TextureSize, Bench.TextureSize) { Filter = TextureFilter.Point };
    Bench.Pixels(t).CopyTo(System.Runtime.InteropServices.MemoryMarshal.AsBytes(texture.Edit()));
    for (int i = 0; i < side * side; i++)
        pictures[t * side * side + i] = new(texture, new(i % side * Bench.SpriteSize, i / side * Bench.SpriteSize, Bench.SpriteSize, Bench.SpriteSize), new(0, 1), 1);
}

Random random = new(2);
var transforms = new Transform[bench.Sprites.Length];
for (int i = 0; i < transforms.Length; i++)
{
    MovingSprite s = bench.Sprites[i];
    var renderer = new SceneObject("sprite").Add<SpriteRenderer>();
    // The inverse of the cutting above, with side = 4: texture 2, U = 8, V = 16 gives (2 * 4 + 2)
    // * 4 + 1 = 41.
    renderer.Sprite = pictures[(s.Texture * side + s.V / Bench.SpriteSize) * side + s.U / Bench.SpriteSize];
    renderer.Color = Engine.Color.FromBytes((byte)s.Tint, (byte)(s.Tint >> 8), (byte)(s.Tint >> 16), (byte)(s.Tint >> 24));
    transforms[i] = renderer.Transform;
    // The fixed seed gives the same depths at each start; the loop changes x and y and carries
    // this z along.
    transforms[i].LocalPosition = new(0, 0, random.NextSingle());
}

while (!bench.Done)
{
    bench.Start();
    for (int i = 0; i < transforms.Length; i++)
        transforms[i].LocalPosition = new(bench.Sprites[i].X, -bench.Sprites[i].Y, transforms[i].LocalPosition.Z);
    world.Step(1 / 60.0);
    bench.Submitted();
    window.Present();
    bench.Swapped();
    window.Poll();
}
if (args.ElementAtOrDefault(3) is { } picture) File.WriteAllBytes(picture, world.Graphics.Screen.Read().ToPng());
