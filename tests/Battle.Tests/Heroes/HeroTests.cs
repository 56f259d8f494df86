/*
 * The hero prefabs of the Android package are opened one by one and each is driven through its
 * moves with animator triggers. A hero has to start from idle, reach the state named like the
 * trigger and be back in idle before the next move. Any log message during the run fails the test.
 */
using System.Reflection;

namespace Battle.Tests;

/// <summary>The heroes that players see.</summary>
public sealed class HeroTests : IDisposable
{
    /// <summary>
    /// The path comes from assembly metadata: the package folder lies beside what the key Player
    /// points to.
    /// </summary>
    static readonly string folder = Path.Combine(Path.GetDirectoryName(typeof(HeroTests).Assembly
        .GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Player").Value!)!, "package/AssetBundles/Android");

    readonly World world = new();
    readonly List<string> said = [];

    public HeroTests() => Log.Message += Note;

    public void Dispose()
    {
        Log.Message -= Note;
        world.Dispose();
    }

    void Note(LogMessage m) => said.Add(m.Text);

    [Fact]
    public void Every_hero_knows_its_moves_and_waits_when_they_are_over()
    {
        Bundle.Open(Path.Combine(folder, "art/materials"));
        string[] heroes = Directory.GetFiles(Path.Combine(folder, "art/characters"), "*.prefab");
        // Without a minimum, an empty folder would pass the test.
        Assert.True(heroes.Length >= 7);
        foreach (string file in heroes)
        {
            Bundle.Open(Path.ChangeExtension(file, ".png"));
            Card card = EngineObject.Copy(Bundle.Open(file)!.LoadAll<SceneObject>()[0])!.Get<Card>()!;
            Animator moves = card.animator!;
            world.Step(0.02);
            Assert.NotEmpty(card.spriteMeshes);
            Assert.NotEqual(default, card.config!.anchor);
            Assert.True(card.materials.Values.SelectMany(m => m).All(m => m.HasProperty("_EnableGray") && m.HasProperty("_UseDissolve")));
            // die has to be last, since the loop expects idle before each move and nobody returns
            // from die.
            foreach (string move in (string[])["attack", "hit", "chuchang", "die"])
            {
                Assert.Equal("idle", moves.GetState().Name);
                moves.SetTrigger(move);
                for (int i = 0; i < 10; i++) world.Step(0.02);
                Assert.Equal(move, moves.GetState().Name);
                // After 0.2 seconds to enter the move, 2.4 seconds are left for it to end.
                for (int i = 0; i < 120; i++) world.Step(0.02);
            }
            Assert.Equal("die", moves.GetState().Name); // who has fallen stays down until he is shown anew
            EngineObject.DestroyNow(card.SceneObject);
        }
        Assert.Empty(said);
    }
}
