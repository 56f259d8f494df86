using Engine;
using Ostra.Base;

namespace Framework.Tests;

/// <summary>
/// The object pool on real bundles: "crate", "barrel" and "flag", whose templates are visible, "ghost", whose is not, and a note.
/// </summary>
sealed class PoolStage : IDisposable
{
    public readonly BundleStage Bundles;

    public PoolStage()
    {
        Bundles = new BundleStage(
            [.. new[] { "crate", "barrel",
            "flag" }.Select(name => ($"{name}/{name}.xml", $"""<object position="1 2 3"><object name="lid"/></object>""")),
            ("ghost/ghost.xml", """<object active="false"/>"""), ("note/note.txt", "sold out")]).Start();
        GameObjectPool.PrintTraceBack = null; // no scripts run here
        GameObjectPool.Initialize();
    }

    public IEnumerable<string> Errors => Bundles.Log.Lines.Where(line => line.Level >= LogLevel.Error).Select(line => line.Text);

    /// <summary>Asks, and waits for the answer.</summary>
    public SceneObject Get(string bundle, string? asset = null)
    {
        SceneObject? answer = null;
        GameObjectPool.GetAsync(bundle, asset, instance => answer = (SceneObject?)instance, false);
        Assert.Null(answer); // never inside the request
        for (int i = 0; i < 10 && answer is null; i++) Bundles.Step(1);
        Assert.NotNull(answer);
        return answer;
    }

    public void Dispose()
    {
        GameObjectPool.Destroy();
        Bundles.Dispose();
    }
}
