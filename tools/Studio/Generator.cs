using System.Collections.Concurrent;
using System.Text;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// Content that is written by code: levels that follow a rule, pictures that are drawn, tables turned into another form.
/// What it makes joins the authored files as if it lay among them; an authored file of the same path goes before it.
/// The builder finds every class of an assembly ".Art" that derives from this one, and runs it when its code or its sources changed.
/// </summary>
public abstract class Generator
{
    public virtual string Name => GetType().FullName!;

    /// <summary>The folder of the sources it works on, which are then no content themselves; "" if it needs none.</summary>
    public virtual string SourceFolder => "";

    public abstract void Run(GeneratorOutput output);

    internal bool WorksOn(Source file) => SourceFolder.Length > 0 && file.FilePath.StartsWith(SourceFolder + "/", StringComparison.Ordinal);
}

/// <summary>
/// Where a generator puts its files, by content path. Several threads can do so at once. They join the content when all went well:
/// until then, and after a mistake, it has those of the last good run.
/// </summary>
public sealed class GeneratorOutput(string folder, IReadOnlyList<Source> sources, Problems problems)
{
    readonly string changed = folder + "~";
    readonly ConcurrentDictionary<string, bool> made = []; // the files, and whether each differs from the last good run's
    readonly (long Stamp, Dictionary<string, Painted> Pictures) last = ReadRecord(folder);
    readonly ConcurrentDictionary<string, Painted> painted = [];

    /// <param name="Stamp">Of the drawing.</param>
    /// <param name="Added">How much larger the picture became at each edge.</param>
    readonly record struct Painted(long Stamp, SKRectI Added);

    /// <summary>The files of the generator's own folder.</summary>
    public IReadOnlyList<Source> Sources => sources;
    public Problems Problems => problems;

    /// <summary>What the files of the last good run were made of, or 0 if they aren't all there.</summary>
    internal long Stamp => last.Stamp;

    /// <summary>Tells what the last good run was made of, its pictures one by one, as long as all its files are there.</summary>
    static string RecordOf(string folder) => Path.Combine(folder, ".stamp");

    static (long, Dictionary<string, Painted>) ReadRecord(string folder)
    {
        if (!File.Exists(RecordOf(folder))) return (0, []);
        string[] lines = File.ReadAllLines(RecordOf(folder));
        if (lines.Length == 0 || !long.TryParse(lines[0], out long stamp)) return (0, []);
        Dictionary<string, Painted> pictures = [];
        foreach (string[] parts in lines.Skip(1).Select(static line => line.Split('|')))
        {
            int[] edges = [.. parts[2].Split(' ').Select(int.Parse)];
            pictures[parts[0]] = new(long.Parse(parts[1]), new(edges[0], edges[1], edges[2], edges[3]));
        }
        return (stamp, pictures);
    }

    void WriteRecord(long stamp)
    {
        StringBuilder record = new($"{stamp}\n");
        foreach ((string path, (long drawing, SKRectI added)) in painted)
            record.Append($"{path}|{drawing}|{added.Left} {added.Top} {added.Right} {added.Bottom}\n");
        OutputFile.Write(RecordOf(folder), Encoding.UTF8.GetBytes(record.ToString()));
    }

    public void Bytes(string path, byte[] data)
    {
        string file = Path.GetFullPath(Path.Combine(folder, path));
        // one that is the same keeps its time, so that nothing seems changed
        bool same = File.Exists(file) && File.ReadAllBytes(file).AsSpan().SequenceEqual(data);
        if (!same) OutputFile.Write(Path.Combine(changed, path), data);
        made[file] = !same;
    }

    public void Text(string path, string text) => Bytes(path, Encoding.UTF8.GetBytes(text));

    /// <summary>Plays a sound of some length.</summary>
    /// <param name="loudness">By what it is for, or some decibels more or less.</param>
    public void Sound(string path, double seconds, Action<Synth> play, double loudness = Loudness.Effect)
    {
        Synth synth = new(seconds);
        play(synth);
        Bytes(path, synth.ToWave(loudness));
    }

    /// <summary>A template, a scene or a data asset.</summary>
    public void Markup(string path, Element root)
    {
        MemoryStream memory = new();
        root.Write(memory);
        Bytes(path, memory.ToArray());
    }

    /// <summary>Draws a picture; y points down, as on every canvas. It is painted only if the last good run drew another one.</summary>
    /// <param name="mipmaps">For what is shown much smaller in small windows, or seen from afar.</param>
    public void Picture(string path, int width, int height, Action<SKCanvas> draw, bool mipmaps = false)
    {
        Picture(path, width, height, room: 0, grows: false, draw);
        if (mipmaps) Text(path + ".xml", """<Texture mipmaps="true"/>""");
    }

    /// <param name="room">How far is painted beyond each edge.</param>
    /// <param name="grows">Whether the picture becomes larger there, by as much as it needs.</param>
    /// <returns>By how much it did at each edge: more than there was room for where something is cut.</returns>
    public SKRectI Picture(string path, int width, int height, int room, bool grows, Action<SKCanvas> draw)
    {
        using Drawing drawing = new(width, height, room, grows, draw);
        long stamp = drawing.Stamp();
        string file = Path.GetFullPath(Path.Combine(folder, path));
        if (last.Pictures.TryGetValue(path, out Painted picture) && picture.Stamp == stamp && File.Exists(file)) made[file] = false;
        else
        {
            (byte[] png, SKRectI added) = drawing.Paint();
            picture = new(stamp, added);
            Bytes(path, png);
        }
        painted[path] = picture;
        return picture.Added;
    }

    /// <summary>A game's picture on the home screen, 800 by 480. Its corners are rounded here.</summary>
    public void Poster(string game, Action<SKCanvas> draw) => Picture($"games/{game}.png", 800, 480, c =>
    {
        c.ClipRoundRect(new(new(0, 0, 800, 480), 52), antialias: true);
        draw(c);
    }, mipmaps: true);

    /// <summary>Takes over what is new, and takes away what only an earlier run made.</summary>
    internal void Keep(long stamp)
    {
        Directory.CreateDirectory(folder);
        File.Delete(RecordOf(folder));
        foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            if (!made.ContainsKey(Path.GetFullPath(file))) File.Delete(file);
        foreach ((string file, _) in made.Where(static each => each.Value))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.Move(Path.Combine(changed, Path.GetRelativePath(folder, file)), file, overwrite: true);
        }
        WriteRecord(stamp);
        Drop();
    }

    internal void Drop()
    {
        if (Directory.Exists(changed)) Directory.Delete(changed, recursive: true);
    }
}
