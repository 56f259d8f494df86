/*
 * Plays bundle loading from request to callback through AssetLoader, and checks the counts and
 * opened files behind it. A BundleStage supplies the bundles; Hold keeps named ones from opening,
 * Finish lets one through, and Step or Until drives the loading on. Callbacks collect their
 * results in a list, which shows who was answered, when and with what. Counts, variants and open
 * bundles are static state of AssetBundleManager, reached here through the stage as well.
 */
using Engine;
using Ostra.Base;

namespace Framework.Tests;

/// <summary>Whole stories of bundles between a request and its callers.</summary>
public class LoadingTests
{
    /// <summary>
    /// The rows finish the bundles from the top down and in a mixed order, since the answer must
    /// depend on all four being open and not on which comes last.
    /// </summary>
    [Theory]
    [InlineData("hero", "art", "sound", "font")]
    [InlineData("font", "sound", "hero", "art")]
    public void A_bundle_is_answered_when_it_and_all_that_it_needs_are_open(params string[] order)
    {
        using BundleStage stage = new BundleStage(BundleStage.Parts("hero needs art and sound", "art needs font", "sound", "font")).Start();
        stage.Hold(order);
        List<string> answers = [];
        // The path leads from hero over art to font, so the text "font" proves that indirect needs
        // are connected before the callback runs.
        AssetLoader.LoadAssetAsync("hero", "", hero => answers.Add(((Part)hero!).needs[0].needs[0].text));
        stage.Step();
        for (int i = 0; i < order.Length; i++)
        {
            Assert.Empty(answers);
            // The names still missing include hero itself and font, which hero needs only through
            // art.
            Assert.Equal(order[i..].Order(), AssetBundleManager.CheckLoadDependencies("hero").Order());
            stage.Finish(order[i]);
        }
        Assert.Equal(["font"], answers);

        // Everything is here now: one pass, nothing is opened again, but everybody is counted.
        AssetLoader.LoadAssetAsync("hero", "", _ => answers.Add("again"));
        // Even with everything open the callback doesn't run inside the call; it waits for the
        // next step.
        Assert.Single(answers);
        stage.Step(1);
        Assert.Equal("again", answers[^1]);
        // Two requests for hero count two for each bundle below it, down to font, while each file
        // was opened once.
        Assert.All(order, bundle => Assert.Equal((2, 1), (BundleStage.CountOf(bundle), stage.TimesOpened(bundle))));
        Assert.Equal(4, order.Count(BundleStage.IsOpen));
    }

    [Fact]
    public void Each_caller_gets_the_kind_of_answer_that_he_asked_for()
    {
        using BundleStage stage = new BundleStage(("kit/kit.xml", """<Part text="kit"/>"""), ("kit/b.xml", """<Part text="b"/>""")).Start();
        List<string> answers = [];
        string Text(object? answer) =>
            answer is Part one ? one.text : string.Join('+', ((EngineObject[])answer!).Cast<Part>().Select(part => part.text));
        // No asset is called "whatever", yet the caller gets kit. The request made inside the
        // callback must also be served, although the answers are being handed out at that moment.
        AssetLoader.LoadAssetAsync("kit", "whatever", kit =>
        {
            answers.Add(Text(kit));
            AssetLoader.LoadAssetBundleLoadAllAssetsAsync("kit", all => answers.Add("from a callback: " + Text(all)));
        });
        // This exception must reach only the log and the event, and the callers after it still get
        // their answers.
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync("kit", _ => throw new InvalidOperationException("a caller's mistake"));
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync("kit", all => answers.Add(Text(all)));
        stage.Step(10);
        Assert.Equal(["from a callback: kit+b", "kit", "kit+b"], answers.Order());
        Assert.Contains("asset_callback_error", stage.Events);
        Assert.Contains(stage.Log.Lines, line => line.Text.StartsWith("kit|") && line.Text.Contains("a caller's mistake"));

        // What somebody destroyed is loaded again.
        AssetLoader.LoadAssetAsync("kit", "", kit => EngineObject.DestroyNow((Part)kit!));
        // The bundle stays open, but its asset is gone, so the next caller must get a newly made
        // object and not the destroyed one.
        stage.Step();
        AssetLoader.LoadAssetAsync("kit", "", kit => answers.Add("new " + Text(kit)));
        stage.Step();
        Assert.Equal("new kit", answers[^1]);
    }

    [Fact]
    public void A_release_during_a_load_keeps_the_bundle_for_the_next_request()
    {
        using BundleStage stage = new BundleStage(BundleStage.Parts("hero needs art", "art")).Start();
        stage.Hold("hero");
        List<string> answers = [];
        AssetLoader.LoadAssetAsync("hero", "", _ => answers.Add("first"));
        // The release takes the counts of hero and of art to zero while hero is still being
        // opened.
        AssetLoader.UnloadAssetBundle("hero", false);
        Assert.Equal((0, 0), (BundleStage.CountOf("hero"), BundleStage.CountOf("art")));

        AssetLoader.LoadAssetAsync("hero", "", _ => answers.Add("second"));
        stage.Finish("hero");
        Assert.Equal(1, stage.TimesOpened("hero"));
        // The new request came before the bundle arrived, so the load under way serves it, and the
        // first caller is still answered too.
        Assert.Equal(["first", "second"], answers);

        // Nobody wants it when it arrives: its callers are dropped.
        AssetLoader.UnloadAssetBundle("hero", false);
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync("hero", _ => answers.Add("never"));
        AssetLoader.UnloadAssetBundle("hero", false);
        stage.Step();
        Assert.Equal(2, answers.Count);
    }

    [Fact]
    public void What_is_wrong_with_a_bundle_is_said_by_name()
    {
        using BundleStage stage = new BundleStage(BundleStage.Parts("hero needs art", "art", "lost", "cut")).Start();
        // Holding hero and art leaves time to damage art after its load has been requested.
        stage.Hold("hero", "art");
        File.Delete(stage.House.BuiltIn + "lost");
        File.WriteAllText(stage.House.BuiltIn + "cut", "no bundle");
        byte[] scripts = File.ReadAllBytes(stage.House.BuiltIn + "luascript.zip");
        // One flipped bit in the last byte keeps the length, so only a test of the content can
        // notice it.
        scripts[^1] ^= 1;
        File.WriteAllBytes(stage.House.BuiltIn + "luascript.zip", scripts);
        List<string> without = [];
        foreach (string bundle in new[] { "lost", "cut", "luascript", "hero", "unheard of", "" })
            AssetLoader.LoadAssetAsync(bundle, "", asset => without.Add(asset == null ? bundle : "something"));
        File.WriteAllText(stage.House.BuiltIn + "art", "damaged meanwhile");
        stage.Finish("hero");
        stage.Finish("art");
        stage.Until(() => without.Count == 6); // whoever waits hears that he waits in vain, also for what his bundle needs
        Assert.Equal(["", "cut", "hero", "lost", "luascript", "unheard of"], without.Order(StringComparer.Ordinal));
        Assert.Contains("asset_load_error", stage.Events);

        string[] errors = stage.Log.Lines.Where(line => line.Level == LogLevel.Error).Select(line => line.Text).ToArray();
        foreach (string bundle in new[] { "cut", "hero", "unheard of" }) Assert.Contains(bundle + " never comes", errors);
        foreach (string bundle in new[] { "lost", "cut", "art" })
        {
            Assert.Contains("m_AssetBundle create null:" + bundle, errors);
            Assert.Contains(errors, text => text.StartsWith(stage.House.BuiltIn + bundle + " can't be opened: "));
        }
        Assert.Contains(errors, text => text.StartsWith("Downloading luascript"));
        AssetBundleManager.GetLoadedAssetBundle("hero", out string? reason, true);
        // The file of hero itself is whole, so the reason given under its name stems from art.
        Assert.Contains("no bundle", reason);
    }

    [Fact]
    public void What_is_made_of_types_that_the_program_lacks_is_known_beforehand_and_answered()
    {
        using BundleStage stage = new BundleStage(
            [("armoury/armoury.xml", "<Sword/>"), ("squire/squire.xml", """<Part needs="armoury/armoury.xml"/>"""), ("cook/cook.xml", "<Part/>")]).Start();
        // The program has no type for Sword. CanMake therefore denies armoury and also squire,
        // which needs it, and an unknown name as well.
        Assert.Equal([false, false, true, false], new[] { "armoury", "squire", "cook", "nobody" }.Select(AssetBundleManager.CanMake));
        List<string> answers = [];
        foreach (string bundle in new[] { "armoury", "squire", "cook" })
            AssetLoader.LoadAssetAsync(bundle, "", asset => answers.Add($"{bundle} {asset != null}"));
        stage.Until(() => answers.Count == 3);
        // Loading is more lenient than CanMake: squire still arrives as an object, and only
        // armoury itself comes back as null.
        Assert.Equal(["armoury False", "cook True", "squire True"], answers.Order());
    }

    [Fact]
    public void The_scripts_are_decrypted_for_either_kind_of_request()
    {
        using BundleStage stage = new BundleStage().Start();
        List<string> answers = [];
        AssetLoader.LoadAssetAsync("luascript", "", script => answers.Add(((TextAsset)script!).Text));
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync("luascript", all => answers.Add(((EngineObject[])all!)[0].Name));
        stage.Until(() => answers.Count == 2);
        // A single request gives the text already decrypted, a request for everything gives an
        // array whose first asset is init.
        Assert.Equal(["-- the first script", "init"], answers);
    }

    [Fact]
    public void The_best_variant_serves_requests_and_releases_of_any()
    {
        using BundleStage stage = new BundleStage(BundleStage.Parts("hero.hd", "hero.sd", "team needs hero")).Start();
        // The order of this list is the order of preference, so a request for hero.hd is served by
        // hero.sd, and so is the plain name hero that team needs.
        AssetBundleManager.Variants = ["sd", "hd"];
        List<string> answers = [];
        void Take(object? hero) => answers.Add(((Part)hero!).text);
        AssetLoader.LoadAssetAsync("hero.hd", "", Take);
        AssetLoader.LoadAssetAsync("team", "", team => Take(((Part)team!).needs[0]));
        stage.Step();
        Assert.Equal(["hero.sd", "hero.sd"], answers);
        Assert.Equal(0, stage.TimesOpened("hero.hd"));

        AssetBundleManager.Variants = ["hd"]; // who holds the other one goes on with it
        AssetLoader.LoadAssetAsync("hero.hd", "", Take);
        stage.Step();
        Assert.Equal("hero.sd", answers[^1]);
        // By now hero.sd is counted three times: twice for requests under the name hero.hd and
        // once for team. Releases under hero.hd must therefore find hero.sd; only at zero may the
        // new preference take effect.
        AssetLoader.UnloadAssetBundle("hero.hd", false);
        AssetLoader.UnloadAssetBundle("hero.hd", false);
        AssetLoader.UnloadAssetBundle("team", false);
        Assert.Equal(0, BundleStage.CountOf("hero.sd"));
        AssetLoader.LoadAssetAsync("hero.hd", "", Take);
        stage.Step();
        Assert.Equal("hero.hd", answers[^1]);
        // The list is static and would steer the choice of variants in other tests.
        AssetBundleManager.Variants = [];
    }
}
