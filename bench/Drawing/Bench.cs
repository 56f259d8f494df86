using System.Diagnostics;

struct MovingSprite
{
    public int X, Y, Dx, Dy;         // position and movement per frame, in pixels
    public int Texture, U, V;        // which texture, and the corner of the piece of it that is shown
    public uint Tint;                // R in the lowest byte, then G, B, A
}

/// <summary>The work and the clocks that every renderer measured here shares.</summary>
/// <remarks>
/// For each frame until <see cref="Done"/>: <see cref="Start"/>, clear, draw all sprites,
/// <see cref="Submitted"/>, swap, <see cref="Swapped"/>.
/// </remarks>
sealed class Bench
{
    public const int Width = 1280, Height = 720, SpriteSize = 8, TextureSize = 32;
    const int WarmUpFrames = 60, MeasuredFrames = 300, MaxSeconds = 55;
    const int WarmUpSeconds = 2; // of drawing: until then the runtime still compiles what it found busy

    public readonly MovingSprite[] Sprites;
    public readonly int TextureCount;

    readonly string label;
    readonly int holdSeconds;
    readonly List<double> frame = [], submission = [], cpu = [];
    readonly long begin = Stopwatch.GetTimestamp();
    long start, firstStart;
    TimeSpan cpuStart;
    int warmUp; // frames that don't count

    /// <param name="args">MODE [N [SECONDS to keep the last frame on the screen, for a screenshot]]</param>
    public Bench(string library, string[] args)
    {
        string mode = args.ElementAtOrDefault(0) ?? "one-texture";
        int count = int.Parse(args.ElementAtOrDefault(1) ?? "10000");
        holdSeconds = int.Parse(args.ElementAtOrDefault(2) ?? "0");
        label = $"{library,-9} {mode,-20} {count,6}";
        TextureCount = mode switch
        {
            "one-texture" => 1,
            "16-textures-sorted" or "16-textures-shuffled" => 16,
            _ => throw new ArgumentException($"unknown mode {mode}"),
        };

        var random = new Random(1);
        Sprites = new MovingSprite[count];
        foreach (ref var s in Sprites.AsSpan())
            s = new MovingSprite
            {
                X = random.Next(Width - SpriteSize), Y = random.Next(Height - SpriteSize),
                Dx = random.Next(-3, 4), Dy = random.Next(-3, 4),
                Texture = random.Next(TextureCount),
                U = random.Next(TextureSize / SpriteSize) * SpriteSize, V = random.Next(TextureSize / SpriteSize) * SpriteSize,
                Tint = (uint)random.NextInt64(1L << 32) | 0x80808080,
            };
        if (mode == "16-textures-sorted")
            Sprites = [.. Sprites.OrderBy(s => s.Texture)];
    }

    /// <summary>True after the last frame to measure, or earlier when time is up.</summary>
    public bool Done { get; private set; }

    /// <summary>RGBA pixels: a grid of soft discs, in a colour of the texture's own.</summary>
    public static byte[] Pixels(int texture)
    {
        var pixels = new byte[TextureSize * TextureSize * 4];
        for (int i = 0; i < TextureSize * TextureSize; i++)
        {
            double x = i % TextureSize % SpriteSize - 3.5, y = i / TextureSize % SpriteSize - 3.5;
            pixels[i * 4] = (byte)(255 - texture % 4 * 80);
            pixels[i * 4 + 1] = (byte)(255 - texture / 4 * 80);
            pixels[i * 4 + 2] = (byte)(255 - texture * 10);
            pixels[i * 4 + 3] = (byte)Math.Clamp(255 * (4.5 - Math.Sqrt(x * x + y * y)) / 2, 0, 255);
        }
        return pixels;
    }

    public void Start()
    {
        cpuStart = Environment.CpuUsage.TotalTime;
        start = Stopwatch.GetTimestamp();
        if (firstStart == 0) firstStart = start;
    }

    public void Submitted() => submission.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);

    public void Swapped()
    {
        frame.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        cpu.Add((Environment.CpuUsage.TotalTime - cpuStart).TotalMilliseconds);
        if (frame.Count <= WarmUpFrames || Stopwatch.GetElapsedTime(firstStart).TotalSeconds < WarmUpSeconds) warmUp = frame.Count;
        int measured = frame.Count - warmUp;
        Done = measured == MeasuredFrames || measured > 0 && Stopwatch.GetElapsedTime(begin).TotalSeconds > MaxSeconds;
        if (Done)
        {
            Console.WriteLine($"{label} {At(frame, 0.5),8:F2} {At(frame, 0.95),8:F2} {At(submission, 0.5),8:F2} {At(cpu, 0.5),8:F2} {measured,7}");
            Thread.Sleep(holdSeconds * 1000);
        }
        foreach (ref var s in Sprites.AsSpan())
        {
            s.X = (s.X + s.Dx + Width - SpriteSize) % (Width - SpriteSize);
            s.Y = (s.Y + s.Dy + Height - SpriteSize) % (Height - SpriteSize);
        }
    }

    double At(List<double> times, double quantile) =>
        times.Skip(warmUp).Order().ElementAt((int)(quantile * (times.Count - warmUp - 1)));
}
