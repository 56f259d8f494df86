namespace Engine;

/// <summary>
/// Loading in two halves: reading and decoding on another thread, then making engine objects, a few milliseconds a frame.
/// </summary>
public abstract class LoadOperation : Operation
{
    internal Task Reading { get; private set; } = Task.CompletedTask;

    internal void Begin() => Reading = Task.Run(Read);

    private protected abstract void Read();

    /// <summary>Makes the next thing on the main thread; false when nothing is left to make.</summary>
    internal abstract bool MakeNext();
}

/// <summary>A bundle that is being opened.</summary>
public sealed class BundleOperation : LoadOperation
{
    readonly string source;
    readonly Func<BundleFile> open;
    BundleFile? file;
    string? error;
    bool builtIn;

    internal BundleOperation(string source, Func<BundleFile> open) => (this.source, this.open) = (source, open);

    /// <summary>None until it is open, and when it could not be opened.</summary>
    public Bundle? Bundle { get; private set; }

    internal Bundle? Now(bool builtIn = false)
    {
        this.builtIn = builtIn;
        Read();
        MakeNext();
        return Bundle;
    }

    private protected override void Read()
    {
        try { file = open(); }
        catch (Exception e) { error = e.Message; }
    }

    internal override bool MakeNext()
    {
        if (file is not null)
        {
            Bundle = new(file);
            World.Current.Bundles.Add(Bundle, builtIn);
            Complete();
        }
        else
        {
            Log.Error($"{source} can't be opened: {error}");
            Fail(error!);
        }
        return false;
    }
}

/// <summary>Assets that are being loaded.</summary>
public class AssetOperation : LoadOperation
{
    readonly BundleEntry[] wanted;
    readonly Func<EngineObject[]> result;
    readonly List<BundleEntry> order = []; // what is referred to comes before what refers to it
    int made;

    internal AssetOperation(BundleEntry[] wanted, Func<EngineObject[]> result) => (this.wanted, this.result) = (wanted, result);

    public EngineObject[] Assets { get; private set; } = [];

    /// <summary>The first one; none if there is no such asset.</summary>
    public EngineObject? Asset => Assets.Length > 0 ? Assets[0] : null;

    private protected override void Read()
    {
        HashSet<BundleEntry> seen = [];
        foreach (BundleEntry e in wanted) Gather(e);

        void Gather(BundleEntry e)
        {
            if (!seen.Add(e) || e.Loaded) return;
            try
            {
                if (e.Prepare() is PackedTree tree)
                    foreach ((string path, _) in tree.Assets)
                        if (World.Current.Bundles.Find(path, e.Bundle) is { } other) Gather(other);
            }
            catch { } // whoever makes the asset meets the error again and logs it
            order.Add(e);
        }
    }

    internal override bool MakeNext()
    {
        if (made < order.Count)
        {
            if (order[made].Bundle.Alive && order[made].Load() is [Texture picture, ..] && World.Current.Graphics is { } graphics)
                picture.Send(graphics);
            made++;
            Progress = made / (order.Count + 1f);
            return true;
        }
        Finish();
        return false;
    }

    private protected virtual void Finish()
    {
        Assets = result();
        Complete();
    }
}

/// <summary>A scene whose assets are read before it takes the place of the others.</summary>
public sealed class SceneOperation : AssetOperation
{
    readonly BundleEntry? scene;
    readonly bool add;

    /// <param name="scene">None if there is no such scene.</param>
    internal SceneOperation(BundleEntry? scene, bool add) : base(scene is null ? [] : [scene], static () => []) =>
        (this.scene, this.add) = (scene, add);

    /// <summary>As long as this is set, the scene isn't shown, though all of it may be read. Its progress stays below 1.</summary>
    public bool Held { get; set; }

    private protected override void Finish() =>
        World.Current.Scenes.Load(scene!.Name, Roots, add, this).Completed += loaded =>
        {
            if (loaded.Error is { } error) Fail(error);
            else Complete();
        };

    IReadOnlyList<SceneObject> Roots()
    {
        EngineObject[] roots = scene!.Load();
        if (roots.Length == 0) throw new InvalidDataException("its objects can't be made");
        scene.Forget(destroy: false); // the scene gets copies
        return [.. roots.Cast<SceneObject>()];
    }
}
