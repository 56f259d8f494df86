/*
 * Runs five measurements in turn in one shared world and prints their results beside the wanted
 * values. Copies destroys its copies and LongLists its canvas, but Hooks, IdleFrames and
 * MovingFigures leave their objects behind, so the order of the calls decides what else a later
 * frame carries. MovingFigures therefore reports a difference between two states, not a whole
 * frame. Warm-up rounds or least times keep start-up costs and disturbance out of the timings.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;

// dotnet run -c Release --project bench/Scene
// What the scene core promises: copies within microseconds, frame hooks nearly as cheap as a loop, idle frames without memory.
using Window window = new("", 320, 240, offscreen: true);
using World world = new();
world.Graphics = new Graphics(window.Gl, 320, 240);
Copies();
LongLists();
Hooks();
IdleFrames();
MovingFigures();

void Copies()
{
    const int batch = 500, batches = 60;
    SceneObject template = SceneObject.CreateTemplate("unit", components: 2);
    List<SceneObject> parts = new() { template };
    // Builds a tree in which each part has up to four children: parts 1 to 4 hang under the
    // template, 5 to 8 under part 1, and part 19 under part 4.
    for (int i = 1; i < 20; i++) parts.Add(SceneObject.CreateTemplate($"part {i}", parts[(i - 1) / 4].Transform, components: 2));
    // The references point to other parts of the same tree, so a copy has more to handle than
    // plain values. Twenty Part and ten Link components make the 30 that the printed row names.
    foreach (SceneObject part in parts) part.Add<Part>().next = parts[^1].Transform;
    for (int i = 0; i < 10; i++) parts[i * 2].Add<Link>().part = parts[i].Get<Part>();

    SceneObject[] copies = new SceneObject[batch];
    double total = 0;
    long memory = 0;
    // Rounds -20 to -1 do the full work, but their time is not added to the total.
    for (int n = -20; n < batches; n++) // the first ones warm up
    {
        long before = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
        for (int i = 0; i < batch; i++) copies[i] = EngineObject.Copy(template);
        if (n >= 0) total += Stopwatch.GetElapsedTime(start).TotalMicroseconds;
        // Bytes per copy, overwritten in each round, so the last round's value is printed. It is
        // read before the copies are destroyed, which keeps that out of the count, as it is kept
        // out of the time.
        memory = (GC.GetAllocatedBytesForCurrentThread() - before) / batch;
        foreach (SceneObject copy in copies) EngineObject.DestroyNow(copy);
    }

    Print("copy of 20 objects with 30 components", $"{total / batch / batches:F1} µs", "under 20 µs, the collector's work included");
    Print("  memory", $"{memory} bytes", "the objects themselves");
}

void Hooks()
{
    const int count = 100_000;
    Idle[] all = new Idle[count];
    Type[] types = [typeof(Idle), typeof(Idle2), typeof(Idle3), typeof(Idle4)];
    SceneObject? owner = null;
    for (int i = 0; i < count; i++)
    {
        // Ten components share an object, which makes 10,000 objects; the four types take turns
        // within them.
        if (i % 10 == 0) owner = new SceneObject("idle");
        all[i] = (Idle)owner!.Add(types[i % types.Length]);
    }
    // One step before the clock runs, so that the first frame of 100,000 new components is not
    // among the measured ones.
    world.Step(0.02);
    double loop = double.MaxValue, frame = double.MaxValue;
    // Loop and frame take turns, so both meet the same conditions, and each keeps its own least
    // time.
    for (int n = 0; n < 200; n++)
    {
        long start = Stopwatch.GetTimestamp();
        Idle.CallAll(all);
        loop = Math.Min(loop, Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        start = Stopwatch.GetTimestamp();
        world.Step(0);
        frame = Math.Min(frame, Stopwatch.GetElapsedTime(start).TotalMicroseconds);
    }
    Print("100,000 empty frame hooks", $"{frame:F0} µs", $"a plain loop takes {loop:F0} µs; at most twice that");
}

void IdleFrames()
{
    new SceneObject("Camera").Add<Camera>().Orthographic = true;
    Texture texture = new(8, 8);
    for (int i = 0; i < 1000; i++) new SceneObject("sprite").Add<SpriteRenderer>().Sprite = new(texture);
    // Sixty frames go first, so that what is allocated once at the start is not charged to idle
    // frames.
    for (int i = 0; i < 60; i++) world.Step(1 / 60.0);
    long before = GC.GetTotalAllocatedBytes(true);
    for (int i = 0; i < 1000; i++) world.Step(1 / 60.0);
    // The count covers all threads, the precise form being asked for. The division is in whole
    // numbers: fewer than 1,000 bytes over the 1,000 frames print as 0.
    Print("memory of an idle frame", $"{(GC.GetTotalAllocatedBytes(true) - before) / 1000} bytes", "none");
}

// What fixed steps move is seen on its way between two places.
void MovingFigures()
{
    Transform[] figures = new Transform[270];
    for (int i = 0; i < figures.Length; i++)
    {
        figures[i] = new SceneObject("figure").Transform;
        for (int n = 0; n < 10; n++) _ = new SceneObject("bone", figures[i]);
    }
    March march = new SceneObject("march").Add<March>();
    // Measured while the March component still has an empty array, so the figures exist but stand.
    // Subtracting this leaves the cost of their movement, without the objects that earlier
    // measurements left in the world.
    double standing = Frame();
    march.Figures = figures;
    Print("270 figures of 11 objects that march", $"{Frame() - standing:F0} µs", "under 200 µs more than when they stand");

    double Frame()
    {
        double least = double.MaxValue;
        for (int n = 0; n < 500; n++)
        {
            long start = Stopwatch.GetTimestamp();
            world.Step(0.02);
            least = Math.Min(least, Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        }
        return least;
    }
}

// 1,000 rows behind a window of ten: a shop's of one size, and a chat's as high as their texts.
void LongLists()
{
    Canvas canvas = new SceneObject("canvas", layout: true).Add<Canvas>();
    canvas.SceneObject.Add<CanvasRayCaster>();
    // Puts the pointer in the middle of the 320 by 240 window, over the list, so the ray caster
    // has something to find.
    Input.Post(InputEvent.Move(new(160, 120)));
    foreach (bool chat in (bool[])[false, true])
    {
        LayoutRect window = Put<ClipArea>("window", canvas.Transform, 300, 200).Layout,
            content = Put<FitToContent>("content", window, 300, 0).Layout;
        // The content grows with its rows while the window keeps its 200, so nearly all rows lie
        // outside the clip area.
        content.SceneObject.Get<FitToContent>()!.Height = true;
        VerticalGroup group = content.SceneObject.Add<VerticalGroup>();
        (group.ControlWidth, group.ExpandWidth, group.ControlHeight) = (true, true, chat);
        List<Text> texts = [];
        for (int i = 0; i < 1000; i++)
        {
            Image row = Put<Image>("row", content, 300, 20);
            row.Color = new(0.2f, 0.3f, i % 10 * 0.1f);
            Put<Image>("picture", row.Transform, 18, 18).SceneObject.Add<LayoutSize>().Preferred = new(18, 18);
            // A chat text repeats its words 1 + i * 7 % 20 times, from 1 to 20: row 3 has 1 + 21 %
            // 20 = 2 of them. The heights thus vary in a fixed pattern, the same in each run.
            Text text = Put<Text>("text", row.Transform, 300, 20);
            (text.FontSize, text.text) = (12, chat ? string.Join(' ', Enumerable.Repeat($"word {i}", 1 + i * 7 % 20)) : $"row {i}");
            texts.Add(text);
            // Shop rows keep the sizes given to Put; only chat rows get a group that lays out
            // picture and text.
            if (!chat) continue;
            HorizontalGroup line = row.SceneObject.Add<HorizontalGroup>();
            line.ControlWidth = line.ControlHeight = true;
        }
        string what = chat ? "a chat of 1,000 lines" : "a list of 1,000 rows";
        Print(what, $"{Frames(_ => { }):F2} ms", "a frame in which nothing changes");
        // Scrolls from 5,000 to 7,093 over the 300 frames, well within the 20,000 that a thousand
        // rows of 20 take up.
        Print("  scrolled", $"{Frames(n => content.AnchoredPosition = new(0, 5000 + n * 7)):F2} ms", "each frame");
        // Seven texts take turns, and the number makes each new text differ from the one before
        // it.
        Print("  one text changed", $"{Frames(n => texts[500 + n % 7].text = $"changed {n}"):F2} ms", "each frame");
        // One text runs through lengths 0 to 199 and starts again, so its measure changes in each
        // frame.
        Print("  its length too", $"{Frames(n => texts[500].text = new('x', n % 200)):F2} ms", "each frame");
        // Removes the finished list, or the chat would be timed with the shop's rows still there.
        EngineObject.DestroyNow(window.SceneObject);
    }
    EngineObject.DestroyNow(canvas.SceneObject);

    static T Put<T>(string name, Transform parent, float width, float height) where T : Component
    {
        SceneObject o = new(name, parent, layout: true);
        o.Layout!.SizeDelta = new(width, height);
        return o.Add<T>();
    }

    // Makes 300 frames and times the last 100, giving the least. The change is timed with its
    // step, and it receives 0 to 299, never a negative number.
    double Frames(Action<int> change)
    {
        double[] times = new double[100];
        for (int n = -200; n < times.Length; n++)
        {
            long start = Stopwatch.GetTimestamp();
            change(n + 200);
            world.Step(1 / 60.0);
            if (n >= 0) times[n] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        return times.Min();
    }
}

static void Print(string what, string value, string wanted = "") => Console.WriteLine($"{what,-44}{value,14}  {wanted}");

class Part : Component
{
    public float speed = 1, angle = 90;
    public Vector3 offset = Vector3.One;
    public Transform? next;
}

class Link : Component
{
    public Part? part;
    public int number = 1;
    public string text = "";
}

class Idle : Component
{
    protected override void OnUpdate() { }

    /// <summary>
    /// Stands inside Idle because OnUpdate is protected. The calls are virtual and reach the
    /// subclasses' overrides, which makes this the fair floor for the frame hooks.
    /// </summary>
    public static void CallAll(Idle[] all)
    {
        foreach (Idle c in all) c.OnUpdate();
    }
}

// Several types, as in a game: with one alone the compiler would drop the calls.
class Idle2 : Idle { protected override void OnUpdate() { } }
class Idle3 : Idle { protected override void OnUpdate() { } }
class Idle4 : Idle { protected override void OnUpdate() { } }

sealed class March : Component
{
    /// <summary>
    /// Empty until MovingFigures fills it, so the component can run from the start without moving
    /// anything.
    /// </summary>
    public Transform[] Figures = [];

    protected override void OnFixedUpdate()
    {
        // Only the roots are moved; their ten bones are children and follow.
        foreach (Transform figure in Figures) figure.Position += new Vector3(0.01f, 0, 0);
    }
}
