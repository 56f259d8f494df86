using System.Collections;
using System.Reflection;
using System.Reflection.Emit;
using ContentBuilder;
using Engine;
using Ostra.Base;
using Ostra.Common;
using Ostra.Script;

namespace Framework.Tests;

/// <summary>Content that needs other content.</summary>
public class Part : DataAsset
{
    public string text = "";
    public List<Part> needs = [];
}

/// <summary>
/// A bundle manager on real, small bundles: a folder of the content is one. Bundles that are held open when the test says so,
/// everything else within a few frames.
/// </summary>
sealed class BundleStage : IDisposable
{
    /// <summary>Types that content can be made of, and that no program finds: such content is newer than the program.</summary>
    static readonly Assembly newer = MakeNewer();

    public readonly BundleHouse House = new();
    public readonly LogCapture Log = new();
    public readonly List<string> Events = [];
    readonly Dictionary<string, BundleOperation> held = [];
    readonly HashSet<string> toHold = [];
    readonly Dictionary<string, int> opened = [];

    /// <param name="files">Path and text; the folder "lua" becomes the encrypted scripts.</param>
    public BundleStage(params (string Path, string Text)[] files)
    {
        Build(files);
        AssetBundleManager.trackEvent = (name, _) => Events.Add(name);
        AssetBundleManager.openFile = Open;
        EncryptResourceWorker.Decryptor = MainLoop.Decryptor;
        Device.Profile = new() { MemoryMegabytes = 8000 };
    }

    /// <summary>Makes other content in the place of the first.</summary>
    public void Build((string Path, string Text)[] files)
    {
        if (Directory.Exists(House.Folder["content"])) Directory.Delete(House.Folder["content"], true);
        House.Folder.Write("content/bundles.xml", """<bundles><bundle folder="lua" name="luascript" encrypted="true"/></bundles>""");
        House.Folder.Write("content/lua/init.lua", "-- the first script");
        foreach ((string path, string text) in files)
            House.Folder.Write("content/" + path, text);
        Builder builder = new(House.Folder["content"], House.Folder.Path, House.Folder["cache"], 1,
            () => new TypeCatalog([typeof(Part).Assembly, typeof(MainLoop).Assembly, newer]))
        {
            Passphrase = BuildSettings.BundlePassphrase,
            Generators = [],
        };
        Assert.True(builder.Run(), string.Join('\n', builder.Problems.Lines()));
    }

    static Assembly MakeNewer()
    {
        AssemblyBuilder assembly = AssemblyBuilder.DefineDynamicAssembly(new("Newer"), AssemblyBuilderAccess.Run);
        assembly.DefineDynamicModule("Newer").DefineType("Newer.Sword", TypeAttributes.Public, typeof(Part)).CreateType();
        return assembly;
    }

    /// <summary>Bundles named after their only file, which needs the others: "hero needs art and sound".</summary>
    public static (string, string)[] Parts(params string[] lines) => [.. lines.Select(line =>
    {
        string[] names = line.Split([" needs ", " and "], 0);
        string needs = string.Join(';', names[1..].Select(name => $"{name}/{name}.xml"));
        return ($"{names[0]}/{names[0].Split('.')[0]}.xml", $"""<Part text="{names[0]}" needs="{needs}"/>""");
    })];

    /// <summary>Starts the manager without a server.</summary>
    public BundleStage Start()
    {
        AssetBundleManager.s_IsLocalReviewing = true;
        AssetBundleManager.serverUpdateJson = "{}";
        House.Run(AssetBundleManager.Initialize("Android"));
        Assert.True(AssetBundleManager.HasManifest, string.Join('\n', Log.Lines));
        return this;
    }

    /// <summary>Copies the content to each host, with a configuration that names them all.</summary>
    public void Publish(params LocalServer[] hosts)
    {
        string addresses = string.Join(',', hosts.Select(host => $"\"{host.Url("update.json")}\""));
        House.Folder.Write("package/AssetBundles/Android/update.json",
            $$"""{"update_urls":[{{addresses}}],"files_url":"{{hosts[0].Url("files.txt")}}","resource_url":"{{hosts[0].Url("")}}"}""");
        foreach (string file in Directory.GetFiles(House.BuiltIn, "*", SearchOption.AllDirectories))
        foreach (LocalServer host in hosts) host.Files[Path.GetRelativePath(House.BuiltIn, file)] = File.ReadAllBytes(file);
    }

    /// <summary>A start that asks the published configuration.</summary>
    public void StartOnline()
    {
        AssetBundleManager.serverUpdateJson = null;
        House.Run(AssetBundleManager.Initialize("Android"));
        Assert.True(AssetBundleManager.HasManifest, string.Join('\n', Log.Lines));
    }

    /// <summary>For what takes real time: runs frames until it has happened.</summary>
    public void Until(Func<bool> happened, double frame = 0.01)
    {
        DateTime end = DateTime.UtcNow.AddSeconds(20);
        for (; !happened(); Thread.Sleep(1))
        {
            Assert.True(DateTime.UtcNow < end, "nothing happened for 20 seconds:\n" + string.Join('\n', Log.Lines.TakeLast(20)));
            Step(1, frame);
        }
    }

    BundleOperation Open(string path, uint crc, long offset, Predicate<ReadOnlyMemory<byte>>? test)
    {
        string name = Path.GetRelativePath(House.BuiltIn, path).Split('/')[0];
        opened[name] = opened.GetValueOrDefault(name) + 1;
        return toHold.Contains(name) ? held[name] = new(path, () => new(path, offset, crc, test))
            : Bundle.OpenAsync(path, crc, offset, test);
    }

    public void Hold(params string[] bundles) => toHold.UnionWith(bundles);

    /// <summary>The engine has opened, or failed to open, a bundle that was held.</summary>
    public void Finish(string bundle)
    {
        held.Remove(bundle, out BundleOperation? opening);
        opening!.Now();
        Step();
    }

    public int TimesOpened(string bundle) => opened.GetValueOrDefault(bundle);

    public void Step(int frames = 5, double seconds = 0.01)
    {
        for (; frames > 0; frames--) House.World.Step(seconds);
    }

    public static int CountOf(string bundle) => AssetBundleManager.GetLoadState(bundle)?.m_ReferencedCount ?? 0;
    public static bool IsOpen(string bundle) => AssetBundleManager.GetLoadState(bundle) is { IsMem: true };

    public void Dispose()
    {
        AssetBundleManager.openFile = Bundle.OpenAsync;
        AssetBundleManager.trackEvent = null;
        AssetBundleManager.serverUpdateJson = null;
        Device.Profile = new();
        LogHelpBase.bPrintT = true; // a start without a server turns it off
        House.Dispose();
        Log.Dispose();
    }
}
