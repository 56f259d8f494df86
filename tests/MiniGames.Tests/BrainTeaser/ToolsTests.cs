/*
 * Checks the framework's helpers in three groups: plain values and geometry, things that live in a
 * scene, and resources loaded from bundles. Scene tests post input or start something, step the
 * world by a number of frames, and then look at the result. Managers and several utilities keep
 * static state, so GameManager is shut down after every test, and the bundle test also puts back
 * the folders and switches it changed.
 */
using System.Reflection;
using System.Text;
using ContentBuilder;
using Newtonsoft.Json.Linq;
using ryxTessolin.Plugins.Corvane.VemCore.Behaviour;
using ryxTessolin.Plugins.Corvane.VemCore.Extension;
using ryxTessolin.Plugins.Corvane.VemCore.Manager;
using ryxTessolin.Plugins.Corvane.VemCore.Pool;
using ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;
using ryxTessolin.Plugins.Corvane.VemCore.Utils;
using ryxTessolin.RovoveRidor02.Scripts.AI;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>What the brain-teaser's framework offers to the game.</summary>
public sealed class ToolsTests : IDisposable
{
    readonly World world = new();

    public void Dispose()
    {
        GameManager.Shutdown();
        world.Dispose();
    }

    /// <summary>
    /// At the default 0.02 seconds, 50 frames make one second; the frame counts below are chosen by
    /// that.
    /// </summary>
    void Step(int frames = 1, double seconds = 0.02)
    {
        for (int i = 0; i < frames; i++) world.Step(seconds);
    }

    static T Make<T>(string markup) where T : EngineObject => Markup.Make<T>(markup, new TypeCatalog([typeof(GameManager).Assembly]));

    // ---- values ----

    [Fact]
    public void Requests_are_hidden_as_their_server_reads_them()
    {
        byte[] plain = Encoding.UTF8.GetBytes("""{"gamekey":"73-482-596-8-3"}"""), hidden = ParseUtil.AESEncrypt(plain);
        // A round trip alone would still pass if both directions changed together. The fixed text
        // pins the exact output that the server has to read.
        Assert.Equal("MQD65j0M4gD/Lza3OsUggg334WqJXQSvso3TA5S6zSc=", Encoding.UTF8.GetString(hidden));
        Assert.Equal(plain, ParseUtil.AESDecipher(hidden));
        Assert.Empty(ParseUtil.AESEncrypt([]));
    }

    [Fact]
    public void Random_numbers_are_the_same_everywhere()
    {
        // The generator's state is shared and moves with each draw, so the three values hold for
        // this seed and this order of calls.
        RandomUtil.SetStartSeed(5, 13, 29, 137);
        Assert.Equal(0u, RandomUtil.newRandom(0));
        Assert.Equal([2080, 272648, 2166359620], (ulong[])[RandomUtil.lfsr113(), RandomUtil.lfsr113(), RandomUtil.lfsr113()]);
    }

    /// <summary>
    /// The unit changes above a limit, not at it: 10,000 stays plain and 10,000,000 is still
    /// 10000K, while one more gives 10.00M. Decimals shrink as the number grows: 123,456 is rounded
    /// to 123.5K, but 1,234,567 is cut to 1234K. Negative numbers aren't shortened.
    /// </summary>
    [Theory]
    [InlineData(-5000000, "-5000000")]
    [InlineData(10000, "10000")]
    [InlineData(15000, "15.00K")]
    [InlineData(100000, "100K")]
    [InlineData(123456, "123.5K")]
    [InlineData(1234567, "1234K")]
    [InlineData(10000000, "10000K")]
    [InlineData(10000001, "10.00M")]
    [InlineData(12345678, "12.35M")]
    public void Large_numbers_are_short(float number, string text) => Assert.Equal(text, KMBTUtil.FloatToKMBT(number));

    [Fact]
    public void Texts_become_values()
    {
        JObject data = JObject.Parse("""{"a":"7","b":true,"c":{"d":1.5}}""");
        // The text "7" can be read as a number or as a string, and a missing key gives the type's
        // default, here 0.
        Assert.Equal((7, 7L, true, "7", 0), (ParseUtil.GetJsonValue<int>(data, "a"), ParseUtil.GetJsonValue<long>(data, "a"),
            ParseUtil.GetJsonValue<bool>(data, "b"), ParseUtil.GetJsonValue<string>(data, "a"), ParseUtil.GetJsonValue<int>(data, "none")));
        Assert.Equal(1.5f, ParseUtil.GetJsonValue<float>(ParseUtil.GetJsonValue<JObject>(data, "c")!, "d"));
        // Parts after the third are ignored.
        Assert.Equal(new Vector3(1, -2.5f, 3), ParseUtil.StringToVector3("1|-2.5|3|4", '|'));
        // Minutes run on past the hour: 3725 = 62 * 60 + 5.
        Assert.Equal("62:5", ParseUtil.FormatMSTime("{0}:{1}", 3725));
        Assert.Equal("a-b-c", ParseUtil.AddSep("abc", "-"));
        // A slash at the end doesn't count as an empty last part, both kinds of slash divide a
        // path, and a text that is not wholly a number becomes 0 rather than 12.
        Assert.Equal(("Stone", "c", "b", "ab", 0), (StringExtension.GetNameNoBrackets("Stone (Clone)"),
            StringExtension.GetLastPartNameOfPath("a/b/c/"), StringExtension.GetLastPartNameOfPath(@"a\b"), StringExtension.GetEnglishName("1a 文b"), StringExtension.ToInt32("12x")));
    }

    [Fact]
    public void The_plane_knows_lines_shapes_and_grids()
    {
        Vector2 place = default;
        Assert.True(ParseUtil.IntersectionPoint(new(0, 0), new(4, 4), new(0, 4), new(4, 0), ref place));
        Assert.Equal(new Vector2(2, 2), place);
        // Lines that merely share an end, here (4, 4), don't count as crossing.
        Assert.False(ParseUtil.IntersectionPoint(new(0, 0), new(4, 4), new(4, 4), new(8, 0), ref place));
        // An L lying down: a bar along the bottom up to y = 1, and a column from x = 3 to 4. The
        // point (1, 3) is within its outer bounds but in the open corner, so a test by bounds
        // alone would fail.
        List<Vector2> hook = [new(0, 0), new(4, 0), new(4, 4), new(3, 4), new(3, 1), new(0, 1)];
        Vector2[] places = [new(1, 0.5f), new(3.5f, 3), new(1, 3)];
        Assert.Equal([true, true, false], places.Select(p => ParseUtil.IsInPolygon(p, hook)));
        Assert.False(ParseUtil.IsInPolygon(default, []));
        // The point lies exactly 1 from the line, and the distance allowed is inclusive.
        Assert.True(ParseUtil.CheckPointIsInLine(new(2, 1), new(0, 0), new(4, 0), 1));
        // The line's own end is not counted as on it, even with 9 allowed.
        Assert.False(ParseUtil.CheckPointIsInLine(new(0, 0), new(0, 0), new(4, 0), 9));

        int[,] grid = { { 1, 2, 3 }, { 4, 5, 6 } };
        // True turns clockwise as the rows are written: the left column 1, 4 becomes the top row
        // 4, 1, and two rows of three become three rows of two.
        Assert.Equal(new[,] { { 4, 1 }, { 5, 2 }, { 6, 3 } }, ParseUtil.RotateArray(grid, true));
        Assert.Equal(grid, ParseUtil.RotateArray(ParseUtil.RotateArray(grid, true), false));
        // True mirrors each row from left to right; false swaps the rows from top to bottom.
        Assert.Equal(new[,] { { 3, 2, 1 }, { 6, 5, 4 } }, ParseUtil.FlipArray(grid, true));
        Assert.Equal(new[,] { { 4, 5, 6 }, { 1, 2, 3 } }, ParseUtil.FlipArray(grid, false));
    }

    [Fact]
    public void A_matrix_comes_apart_into_what_it_was_made_of()
    {
        Quaternion turn = Angles.ToRotation(20, 130, -40);
        // These matrices apply from left to right, so it scales, then turns, then moves. In
        // another order the parts could not be read back as they were put in.
        Matrix4x4 matrix = Matrix4x4.CreateScale(2, 3, 4) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(5, 6, 7);
        Assert.Equal(new(5, 6, 7), ParseUtil.GetPosByMatrix(matrix));
        Assert.Equal(new(2, 3, 4), ParseUtil.FormatFloat(ParseUtil.GetScaleByMatrix(matrix), 3));
        // A quaternion and its negative are the same turn, so the dot product may be 1 or -1.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(turn, ParseUtil.GetQuaByMatrix(matrix))), 3);
    }

    [Fact]
    public void A_closed_mesh_has_a_volume_and_a_middle()
    {
        // The three bits of i are x, y and z of a unit cube, moved by 3 along x: corner 5 is (1,
        // 0, 1) and lands on (4, 0, 1).
        Vector3[] corners = [.. Enumerable.Range(0, 8).Select(i => new Vector3(i & 1, i >> 1 & 1, i >> 2) + new Vector3(3, 0, 0))];
        int[] sides = [0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4, 2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5];
        Mesh cube = new() { Vertices = corners, Triangles = sides };
        // Doubling the size makes the volume 2 * 2 * 2 = 8 and the area 6 * 4 = 24. The sign of
        // the volume isn't relied on, and the middle is given in the mesh's own units, before the
        // scale.
        Assert.Equal(8, MathF.Abs(MeshUtil.CalculateSumVolume(cube, new(2), out Vector3 middle)), 3);
        Assert.Equal(24, MeshUtil.CalculateSumArea(cube, new(2)), 3);
        Assert.InRange(Vector3.Distance(new(3.5f, 0.5f, 0.5f), middle * 1), 0, 0.001f);
    }

    // ---- scenes ----

    [Fact]
    public void Searches_have_their_order()
    {
        SceneObject a = Make<SceneObject>("""
            <object name="A"><object name="B" active="false"><object name="D"/></object><object name="C"><object name="E"/></object></object>
            """);
        Transform root = EngineObject.Copy(a)!.Transform;
        string order = "";
        // Returning the transform ends the search and null lets it go on. E comes last in both
        // orders, so each search passes through the whole tree.
        Transform? Visit(Transform t, string until)
        {
            order += t.SceneObject.Name[0];
            return t.SceneObject.Name == until ? t : null;
        }
        TransformExtension.BFSVisit(root, Visit, "E");
        order += " ";
        TransformExtension.DFSVisit(root, Visit, "E");
        Assert.Equal("ABCDE ABDCE", order);
        List<string> paths = [];
        TransformExtension.GetAllChildrenPath(root, paths);
        Assert.Equal(["B", "B/D", "C", "C/E"], paths);
        // D is found although it is a grandchild and its parent B is inactive.
        Assert.Equal("D", TransformExtension.GetChildByName(root, "D", false, false)?.SceneObject.Name);
        // Children come before their parents here. Without the inactive ones, B drops out together
        // with D, which is below it.
        Assert.Equal(("DBECA", "ECA"), (Found(true), Found(false)));

        string Found(bool inactive) =>
            string.Concat(TransformExtension.FindComponentsInChildren<Transform>(root, true, inactive).Select(t => t.SceneObject.Name[0]));
    }

    [Fact]
    public void Rows_fill_shrink_and_scroll()
    {
        ScrollBehaviour row = new SceneObject("row").Add<ScrollBehaviour>();
        (row.lines, row.spaceDis, row.visibleDis) = ([default, new(0, -1, 0)], 1, 2.5f);
        List<int> shown = [];
        row.itemRenderer = (index, item, show) => shown.Add(show ? index : -1);
        Assert.Null(row.GetItemTrans(0));
        row.numItems = 7;
        Assert.Equal([0, 1, 2, 3, 4, 5, 6], shown);
        Assert.Equal(new Vector3(1.5f, -1, 0), row.GetItemTrans(5)!.LocalPosition);
        // The share is held to its range, so 9 means the far end: four spaces of content less 2.5
        // visible leave 1.5 to scroll.
        row.SetScrollPer(9);
        Assert.Equal(-1.5f, row.Transform.LocalPosition.X);
        shown.Clear();
        row.numItems = 3;
        // The old places are gone through in order. Three items now need two on a line, so places
        // 0 and 1 keep their items, place 4, the first of the second line, gets item 2, and the
        // others are told to hide.
        Assert.Equal([0, 1, -1, -1, 2, -1, -1], shown);
        // Two spaces of content fit into 2.5, so the row moves back to its start.
        Assert.Equal(0, row.Transform.LocalPosition.X);
        Assert.Null(row.GetItemTrans(3));
        row.numItems = -9;
        Assert.Equal(0, row.numItems);
    }

    [Fact]
    public void An_animation_runs_backwards_and_each_end_is_told()
    {
        SceneObject o = new("arm");
        Animator animator = o.Add<Animator>();
        // Swing moves x from 0 to 10 in one second, and takes its speed from the parameter named
        // speed, which starts at 1.
        animator.Controller = Make<AnimatorController>("""
            <AnimatorController floats="speed 1">
              <state name="Rest"/>
              <state name="Swing" speedBy="speed"><clip><AnimationClip length="1"><curve field="position.x" keys="0 0; 1 10"/></AnimationClip></clip></state>
            </AnimatorController>
            """);
        SingleInAnimator single = o.Add<SingleInAnimator>();
        AnimatorHelper helper = o.Add<AnimatorHelper>();
        helper.stateNameList = ["Swing"];
        int ends = 0;
        List<string> left = [];
        helper._doneCall = left.Add;
        single.AddDoneCall(() => ends++);
        single.Play("Swing", false);
        Step(25);
        float half = o.Transform.LocalPosition.X;
        Assert.InRange(half, 4.5f, 5.5f);
        // Turning round starts from where the arm is, not from the clip's end: ten frames are 0.2
        // seconds, or about 2 back from the half.
        single.Play("Swing", true);
        Step(10);
        Assert.InRange(o.Transform.LocalPosition.X, half - 2.5f, half - 1.5f);
        Assert.Equal(0, ends);
        Step(40);
        Assert.Equal(0, o.Transform.LocalPosition.X, 3);
        // The end may be told again on later frames, so handlers can't count on a single call.
        // What matters is that it wasn't told before the arm got there.
        Assert.InRange(ends, 1, 40);
        single.Play("Swing", false);
        // Cleared after Play, so that what is counted belongs to this run. It needs about 50 of
        // the 60 frames to arrive.
        ends = 0;
        Step(60);
        Assert.Equal(10, o.Transform.LocalPosition.X, 3);
        Assert.InRange(ends, 1, 15);
        Assert.Contains("Swing", left);
    }

    [Fact]
    public void Two_fingers_pinch_or_turn_the_short_way()
    {
        InputManager input = InputManager.Instance;
        List<float> turns = [], pinches = [];
        string calls = "";
        input.onRotateEvent = turns.Add;
        input.onWheelEvent = pinches.Add;
        input.onDown = (finger, _) => calls += $"d{finger}";
        input.onDownScene = (finger, _) => calls += $"s{finger}";
        input.onUpScene = (finger, _) => calls += $"u{finger}";
        // Posted events are taken up by the next Step.
        Input.Post(InputEvent.Press(new(300, 300)));
        Input.Post(InputEvent.Press(new(200, 301), finger: 1));
        Step();
        // Seen from finger 0, the angle goes from about 179.4 to -174.9 degrees. Plain subtraction
        // would give a turn of some 354; the short way is 5.7, which is reported as 6.
        Input.Post(InputEvent.Move(new(200, 291), finger: 1)); // across the left side, where angles jump
        Step();
        // The distance grows from about 100.4 to 151.0 while the angle changes by little more than
        // one degree, so this counts as a pinch and adds no turn.
        Input.Post(InputEvent.Move(new(150, 283), finger: 1));
        Step();
        Assert.Equal([6], turns.Select(MathF.Abs));
        Assert.InRange(Assert.Single(pinches), 49, 52);
        Input.Post(InputEvent.Release(new(300, 300)));
        Step();
        // From here a press must leave no trace in calls, and the Shutdown below has to give the
        // world its pointers back.
        input.SetInputEnabled(false);
        Input.Post(InputEvent.Press(new(300, 300)));
        Step();
        Assert.Equal("d0s0d1s1u0", calls);
        GameManager.Shutdown();
        Assert.True(world.Pointers.Enabled);
    }

    /// <summary>
    /// Writes down what the machine does with it: "+calm" on entering, "calm" for a turn of work,
    /// "-calm" on leaving.
    /// </summary>
    class Moody(string name, List<string> said) : IState
    {
        public void OnEnter() => said.Add("+" + name);
        public void Do() => said.Add(name);
        public void OnExit() => said.Add("-" + name);
    }

    sealed class Angry(List<string> said) : Moody("angry", said);

    [Fact]
    public void States_change_by_the_first_condition_that_holds()
    {
        List<string> said = [];
        Moody calm = new("calm", said);
        Angry angry = new(said);
        bool hit = false, alarm = false;
        StateMac mind = new();
        mind.AddTransition(calm, angry, () => hit);
        // Has the same condition as the line above, so the order of adding decides, and this one
        // must not be taken.
        mind.AddTransition(calm, calm, () => hit);
        mind.AddAnyTransition(calm, () => alarm);
        mind.SetState(calm);
        // Does nothing, as a new machine is stopped until isStopped is cleared, although SetState
        // has already entered calm.
        mind.Do();
        mind.isStopped = false;
        mind.Do();
        hit = true;
        // One Do leaves the old state, enters the new one and lets it work at once.
        mind.Do();
        // This transition belongs to no state in particular, so it applies while angry, which has
        // none of its own.
        alarm = true;
        mind.Do();
        Assert.Equal("+calm calm -calm +angry angry -angry +calm calm", string.Join(' ', said));
    }

    // ---- bundles ----

    [Fact]
    public void Bundles_stay_as_long_as_somebody_needs_them()
    {
        string root = Directory.CreateTempSubdirectory("brain").FullName;
        ContentFolders folders = ContentFolders.Current;
        ContentFolders.Current = ContentFolders.Below(root);
        // Comes after the folders are swapped and before any path is asked for, so that paths are
        // worked out from the temporary root.
        FileUtils.ClearInstance();
        try
        {
            string mine = ResourceLoad.GetPackageResPath() + "/ResAssetbundle/";
            Directory.CreateDirectory(mine);
            File.Copy(Host.Bundles + "demo/puff", mine + "puff");
            File.Copy(Host.Bundles + "items", PathUtil.AppContentPath + "items"); // among the program's own, not downloaded
            File.Copy(Host.Bundles + "art/sound/ui/300001.mp3", mine + "click");
            // Puff needs items, which is listed twice and must still be opened once. The entry
            // "gone" is announced but can't be loaded. Names are in small letters, while the calls
            // below also use capitals and backslashes.
            File.WriteAllText(mine + "../assetinfo.json", """
                {"allAssetBundles":[
                  {"bundleName":"ResAssetbundle/puff","depends":["ResAssetbundle/items"],"resources":[
                    {"ResourceName":"assets/casualgame/tessolin/resource/resources/fx/puff","ResourcePath":"demo/puff/Puff.xml"},
                    {"ResourceName":"assets/casualgame/tessolin/resource/resources/fx/cloud","ResourcePath":"demo/puff/cloud.png"},
                    {"ResourceName":"assets/casualgame/tessolin/resource/resources/fx/gone","ResourcePath":"demo/puff/gone.png"}]},
                  {"bundleName":"ResAssetbundle/click","resources":[
                    {"ResourceName":"assets/casualgame/tessolin/resource/resources/click","ResourcePath":"art/sound/ui/300001.mp3"}]},
                  {"bundleName":"ResAssetbundle/items","resources":[]},
                  {"bundleName":"ResAssetbundle/items","resources":[]}]}
                """);
            GameManager.Instance.Init("Test", 60, 1080, 1920, null, true);
            ResourceLoad.EnableAssetBundle = true;
            // Opened past the resource manager, so nothing the manager unloads may close it. It is
            // already counted in before.
            Bundle host = Bundle.Open(Host.Bundles + "demo/crate")!;
            int before = Bundle.Opened.Count;

            AssetBundleManager.ReleaseAB(AssetBundleManager.FindFullName("FX\\Puff")!); // never loaded
            Assert.Equal(before, Bundle.Opened.Count);
            SceneObject puff = ResourceLoad.LoadPrefab("fx/Puff")!;
            Texture cloud = ResourceLoad.LoadTexture("fx/cloud")!;
            Assert.Equal(cloud, ResourceLoad.LoadTexture("fx/cloud"));
            Assert.Null(ResourceLoad.LoadTexture("fx/gone"));
            Assert.Null(ResourceLoad.LoadPrefab("fx/nobody"));
            // Two more are open: puff, shared by the prefab and the texture, and items, on which
            // it depends. The failed loads leave nothing behind.
            Assert.Equal(before + 2, Bundle.Opened.Count);

            EngineObject.DestroyNow(puff);
            // The texture was loaded twice, so one return isn't enough, and it is still alive 1.6
            // seconds later.
            ResourceLoad.UnloadResource(cloud);
            Step(80);
            Assert.True(cloud.Alive);
            ResourceLoad.UnloadResource(cloud);
            ResourceLoad.UnloadResource(cloud); // once too often
            Step(80);
            // The surplus return did no harm to the count, and once the last user is gone both
            // bundles close after a while, not at once.
            Assert.Equal((false, before), (cloud.Alive, Bundle.Opened.Count));

            SoundManager sounds = SoundManager.Instance;
            int now = sounds.Play2DEffect("click"), later = sounds.Play2DEffect("click", 0.2f), silent = sounds.Play2DEffect("nothing");
            sounds.PlayBackground("click");
            Step(5);
            // A tenth of a second has passed, so the sound delayed by 0.2 is still waiting; eight
            // more frames bring it to 0.26.
            Assert.Equal((true, false), (sounds.Is2DEffectPlaying(now), sounds.Is2DEffectPlaying(later)));
            Assert.Null(sounds.GetAudioSource(silent));
            Step(8);
            Assert.True(sounds.Is2DEffectPlaying(later));
            Step(250);
            // Finished effects give up their sources, so an old number leads to null, just as that
            // of a sound that doesn't exist.
            Assert.Equal((null, null), (sounds.GetAudioSource(now), sounds.GetAudioSource(later)));
            Assert.Equal(before + 1, Bundle.Opened.Count); // the track goes on
            sounds.StopBackground();
            Step(80);
            Assert.Equal(before, Bundle.Opened.Count);

            string done = "";
            ResourceLoad.PreloadResource(["fx/puff"], false, "first", () => done += "1");
            ResourceLoad.PreloadResource(["fx/cloud"], true, "second", () => done += "2");
            ResourceLoad.PreloadResource(["nothing"], true, "third", () => done += "3");
            // Silences the second callback before it can come, though the texture itself can still
            // be loaded directly on the next line.
            ResourceLoad.StopPreloadByName("second");
            Assert.NotNull(ResourceLoad.LoadTexture("fx/cloud")); // while it still opens
            Step(80);
            // A name that can't be found still reports that it is done, here ahead of the first,
            // so a caller waiting for it isn't left hanging.
            Assert.Equal("31", done);
            ResourceLoad.UnloadAllResource();
            Step(5);
            Assert.Equal((before, true), (Bundle.Opened.Count, host.Alive));
        }
        finally
        {
            // These settings are static and would reach into other tests. The folder is deleted
            // last, when the manager has let go of the bundles opened from it.
            ResourceLoad.EnableAssetBundle = false;
            GameManager.Shutdown();
            AssetBundleManager.ResetAll();
            ContentFolders.Current = folders;
            Directory.Delete(root, recursive: true);
        }
    }
}
