/*
 * Keeps input, build cache and output together in one temporary directory, so that a test can
 * write content, build it and open the result without touching anything else. With and Without
 * edit the input and return the folder for chaining; Build must run before FileOf or Open have
 * anything to point at. It can run again after further edits, with the cache of the run before
 * still in place. Dispose deletes the directory with all of it.
 */
using ContentBuilder;

namespace Engine.Tests.Content;

/// <summary>A small content folder of its own, built as the program's is.</summary>
public sealed class ContentFolder : IDisposable
{
    public readonly string Root = Directory.CreateTempSubdirectory("content").FullName;

    public string Output => Path.Combine(Root, "program");
    public string Problems { get; private set; } = "";
    /// <summary>
    /// This and the next count are those of the latest Build.
    /// </summary>
    public int Compiled { get; private set; }
    public int Written { get; private set; }
    internal Builder? Builder { get; private set; }

    /// <summary>What the program's components are; another catalog is a program whose code changed.</summary>
    public TypeCatalog Types { get; set; } = Game.Types;

    public ContentFolder With(string path, string text) => With(path, System.Text.Encoding.UTF8.GetBytes(text));

    public ContentFolder With(string path, byte[] bytes)
    {
        string file = Path.Combine(Root, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // Writing a path a second time replaces the file, which is how a test changes content
        // between builds.
        File.WriteAllBytes(file, bytes);
        return this;
    }

    public ContentFolder Without(string path)
    {
        File.Delete(Path.Combine(Root, "content", path));
        return this;
    }

    /// <summary>A picture whose lower left pixel is red and whose others are blue.</summary>
    public static byte[] Picture(int width, int height)
    {
        Texture t = new(width, height);
        // Fill covers the whole picture, so the red pixel has to be set after it.
        t.Edit().Fill(Color.Blue.ToBytes());
        t.SetPixel(0, 0, Color.Red);
        return t.ToPng();
    }

    internal ContentFolder Build(params Generator[] generators)
    {
        // The builder is new for each run, but the cache folder is the same.
        Builder = new(Path.Combine(Root, "content"), Output, Path.Combine(Root, "cache"), Types.GetHashCode(), () => Types)
            { Generators = generators };
        bool good = Builder.Run();
        Problems = string.Join('\n', Builder.Problems.Lines());
        (Compiled, Written) = (Builder.CompiledFiles, Builder.WrittenFiles);
        // Success and an empty problem list must go together. A build with problems therefore does
        // not throw here, and the test can read Problems.
        Assert.Equal(good, Problems.Length == 0);
        return this;
    }

    public string FileOf(string bundle) => Path.Combine(Output, "package", "AssetBundles", "Android", bundle);

    /// <summary>
    /// Throws instead of returning null, so a test stops at the bundle that failed and not at a
    /// later use of it.
    /// </summary>
    public Bundle Open(string bundle) =>
        Bundle.Open(FileOf(bundle)) ?? throw new InvalidOperationException($"bundle {bundle} does not open");

    public void Dispose() => Directory.Delete(Root, true);
}
