/*
 * Builds small content folders with the real builder, opens the bundles it writes and compares
 * what they give with what was written. Tests fill the shared content folder through With, call
 * Build, and then open bundles by name; the larger ones start from Sample. Failures while loading
 * are reported to the log rather than thrown, so the handler put on it in the constructor gathers
 * error texts in a list that the tests read. The log, the world and the resource folder outlive a
 * single test or hold resources, so Dispose has to put them back.
 */
using System.IO.Hashing;

namespace Engine.Tests.Content;

using static Game;

public sealed class BundleTests : IDisposable
{
    readonly ContentFolder content = new();
    readonly List<string> errors = [];
    World world;

    public BundleTests()
    {
        world = new();
        // Attached after the world is made, so the list starts with what the test itself causes.
        Log.Message += Note;
    }

    /// <summary>
    /// Lower levels are dropped: a warning does not make an assertion of no errors fail.
    /// </summary>
    void Note(LogMessage m) { if (m.Level >= LogLevel.Error) errors.Add(m.Text); }

    public void Dispose()
    {
        // The event is static, so a handler left on it would go on collecting the errors of later
        // tests and keep this object alive.
        Log.Message -= Note;
        world.Dispose();
        content.Dispose();
        // The folder is static too, and one test points it into the content folder that was just
        // deleted; later tests need the one beside the test program.
        Resources.Folder = Path.Combine(AppContext.BaseDirectory, "resources");
    }

    /// <summary>A window in one bundle, its pictures in another, and a bullet and an explosion that refer to each other.</summary>
    ContentFolder Sample() => content
        .With("windows/Shop.xml", """
            <object>
              <Image sprite="art/icons.png#star"/>
              <object name="ok" template="windows/parts/Button.xml" position="5 6"><Image color="#f00"/><object name="label"><Text text="OK"/></object></object>
              <Everything bullet="weapons/Bullet.xml" weapon="weapons/sword.xml" story="./story.txt" follower="weapons/Bullet.xml"/>
            </object>
            """)
        .With("windows/parts/Button.xml", """
            <object size="80 30" position="1 2"><Image sprite="art/icons.png" type="Sliced"/><Button onClick="#label SceneObject.SetActive false"/><object name="label"><Text text="?" fontSize="30"/></object></object>
            """)
        .With("windows/story.txt", "Es war einmal")
        .With("weapons/Bullet.xml", """<object><Everything bullet="weapons/Explosion.xml"/><Follower/></object>""")
        .With("weapons/Explosion.xml", """<object><Everything bullet="weapons/Bullet.xml"/></object>""")
        .With("weapons/sword.xml", """<Weapon damage="3"/>""")
        .With("art/icons.png", ContentFolder.Picture(8, 4))
        .With("art/icons.png.xml",
        """<Texture filter="Point"><sprite name="coin" area="0 0 4 4"/><sprite name="star" area="4 0 4 4" pivot="0 0" pixelsPerUnit="4"/></Texture>""");

    /// <summary>
    /// Follows one window through three bundles: first its own assets, then what its template
    /// contributed, then its references into the other bundles, and last what remains when those
    /// bundles close. The closing steps must stay at the end, since they destroy objects that the
    /// earlier assertions look at.
    /// </summary>
    [Fact]
    public void What_is_written_comes_out_of_the_bundles_and_refers_across_them()
    {
        Sample().Build();
        Assert.Equal("", content.Problems);
        // The three are opened before anything is loaded, because the window's pictures lie in art
        // and its bullet and weapon in weapons.
        Bundle art = content.Open("art"), weapons = content.Open("weapons"), windows = content.Open("windows");
        Assert.Equal(["windows/Shop.xml", "windows/parts/Button.xml", "windows/story.txt"], windows.AssetNames);

        // Neither folder, ending nor case is needed to find an asset: "shop" gives
        // windows/Shop.xml, and the full path on the next line must give the very same object, not
        // a second one.
        SceneObject shop = windows.Load<SceneObject>("shop")!;
        Assert.Same(shop, windows.Load("windows/Shop.xml"));
        Sprite star = shop.Get<Image>()!.Sprite!;
        Assert.Equal(("star", new Rect(4, 0, 4, 4), TextureFilter.Point), (star.Name, star.Area, star.Texture.Filter));
        // The pattern "is var coin" matches whatever comes, even null, so it only names the
        // result: asking for one sprite of the picture gives its first, coin, while star is the
        // second of the list.
        Assert.Same(star, art.Load<Sprite>("icons") is var coin ? art.LoadAll<Sprite>()[1] : null);
        Assert.Equal("coin", coin!.Name);
        // The lower left pixel is the one that Picture paints red.
        Assert.Equal(Color.Red, art.Load<Texture>("icons.png")!.GetPixel(0, 0));

        // The placed template keeps what is not changed, and its own references lead inside it.
        LayoutRect ok = (LayoutRect)shop.Transform.Find("ok")!;
        Image image = ok.SceneObject.Get<Image>()!;
        // Position and colour come from the window, which overrides the template's "1 2" and sets
        // a red the template does not have. Size and type come from the template. The sprite is
        // written there without a "#" part, so it is the picture's first, coin.
        Assert.Equal((new Vector2(5, 6), new(80, 30), ImageType.Sliced, Color.Red, coin),
            (ok.AnchoredPosition, ok.SizeDelta, image.Type, image.Color, image.Sprite));
        Text label = ok.Find("label")!.SceneObject.Get<Text>()!;
        // The label is matched by name: its text changes from "?" to "OK", while the font size of
        // 30 stays.
        Assert.Equal(("OK", 30), (label.text, label.FontSize));
        // The click runs on a copy. Its "#label" has to lead to the copy's own label, so that one
        // goes inactive and the label of the loaded asset stays active.
        SceneObject live = EngineObject.Copy(shop);
        live.GetInChildren<Button>()!.OnClick.Invoke();
        Assert.False(live.Transform.Find("ok/label")!.SceneObject.Active);
        Assert.True(label.SceneObject.Active);

        Everything e = shop.Get<Everything>()!;
        // "./story.txt" is looked up beside the window's file, the other paths from the content
        // root. The weapon is named after its file, without folder and ending.
        Assert.Equal(("Es war einmal", 3, "sword"), (e.story!.Text, e.weapon!.damage, e.weapon.Name));
        // Both fields name weapons/Bullet.xml; the one typed as a component gets that component of
        // the same object.
        Assert.Same(e.bullet!.Get<Follower>(), e.follower);
        // Bullet refers to Explosion and Explosion to Bullet, so two steps along the references
        // must end at the object they began with, not at a further copy.
        Assert.Same(e.bullet, e.bullet.Get<Everything>()!.bullet!.Get<Everything>()!.bullet);
        Assert.Empty(errors);

        // Closing without assets ends the bundle but leaves what was loaded from it: the bullet
        // still counts as existing, the bundle no longer does.
        weapons.Close(withAssets: false);
        Assert.True(e.bullet);
        Assert.False(weapons);
        art.Close(withAssets: true);
        // A destroyed object compares equal to null although the variable still holds a reference,
        // and the same goes for the sprite that the placed image refers to.
        Assert.True(star == null && image.Sprite == null);
        // The component belongs to the windows bundle, so it outlives the picture it showed.
        Assert.True(shop.Get<Image>());
    }

    [Fact]
    public void Bundles_open_from_files_at_an_offset_and_test_their_checksum()
    {
        Sample().Build();
        byte[] bundle = File.ReadAllBytes(content.FileOf("art"));
        string file = Path.Combine(content.Root, "all.bin");
        // The bundle starts at offset 3 and is followed by foreign bytes, so its end cannot be
        // taken from the length of the file.
        File.WriteAllBytes(file, [1, 2, 3, .. bundle, 9, 9, 9, .. new byte[100_000]]);
        // Taken over the bundle's own bytes, without those put before and after it.
        uint crc = Crc32.HashToUInt32(bundle);

        // longer than what is held in memory: read when asked for
        using (FileStream large = File.OpenWrite(file)) large.SetLength(large.Length);
        Assert.Equal("icons", Bundle.Open(file, crc, offset: 3)!.Load<Texture>("icons")!.Name);
        Assert.NotNull(Bundle.Open(bundle, crc));
        Assert.Null(Bundle.Open(file, crc + 1, offset: 3));
        // Offset 4 is one byte past the bundle's start, so its opening bytes do not match.
        Assert.Null(Bundle.Open(file, 0, offset: 4));
        Assert.Null(Bundle.Open(bundle.AsMemory(0, bundle.Length - 1)));
        Assert.Null(Bundle.Open("nowhere"));
        // The texts are compared in the order of the failed calls: wrong checksum, wrong start,
        // one byte too few. The slice leaves out what the missing file "nowhere" reports.
        Assert.Equal([$"{file} can't be opened: its CRC-32 is {crc}, expected was {crc + 1}",
            $"{file} can't be opened: no bundle: it begins with something else",
            $"a bundle in memory can't be opened: the bundle is cut off: {bundle.Length - 1} bytes of {bundle.Length} are there"],
            errors[..3]);
    }

    /// <summary>
    /// Overwrites a few bytes at a time and loads whatever still opens. An exception that escapes
    /// fails the test directly; one that was caught and logged is found by the search through the
    /// errors at the end.
    /// </summary>
    [Fact]
    public void A_damaged_bundle_is_refused_or_gives_fewer_assets_but_never_breaks_the_program()
    {
        Sample().Build();
        byte[] sound = File.ReadAllBytes(content.FileOf("windows"));
        // The fixed seed makes a failure repeatable.
        RandomSource random = new(7);
        for (int i = 0; i < 4000; i++)
        {
            byte[] bytes = [.. sound];
            // The damage starts once at each byte in turn, as far as 4000 rounds reach; rounds
            // left over start at random places. The inner loop stops at the end of the file, so
            // damage to the last byte stays one byte long.
            int at = i < sound.Length ? i : random.Range(0, sound.Length);
            for (int n = random.Range(1, 4); n > 0 && at < sound.Length; n--) bytes[at++] = (byte)random.Range(0, 256);
            // Null means the bundle was refused, which is a good outcome here.
            if (Bundle.Open(bytes) is not { } bundle) continue;
            bundle.LoadAll();
            // Without this, the bundles that open would pile up together with their assets over
            // the rounds.
            bundle.Close(withAssets: true);
        }
        Assert.All(errors, e => Assert.DoesNotContain("NullReference", e));
    }

    [Fact]
    public void Loads_over_frames_end_with_everything_that_the_asset_refers_to()
    {
        Sample().Build();
        // The file "missing" does not exist; asking for it must give an operation that ends with
        // an error, not an exception.
        BundleOperation[] opening = [.. new[] { "art", "weapons", "windows", "missing" }.Select(b => Bundle.OpenAsync(content.FileOf(b)))];
        Assert.All(opening, o => Assert.False(o.Done));
        // Operations finish inside a step of the world, so before it none is done, even the one
        // that fails.
        world.Step(0.02);
        Assert.All(opening, o => Assert.True(o.Done));
        Assert.Null(opening[3].Bundle);
        Assert.Contains("missing", opening[3].Error);

        // The last request asks the weapons bundle for an asset that only windows has.
        AssetOperation one = opening[2].Bundle!.LoadAsync("Shop", typeof(SceneObject)), all = opening[1].Bundle!.LoadAllAsync(),
            none = opening[1].Bundle!.LoadAsync("Shop");
        List<string> order = [];
        one.Completed += _ => order.Add("one");
        all.Completed += _ => order.Add("all");
        Assert.Null(one.Asset);
        world.Step(0.02);
        // Both end in the same step, and their handlers run in the order of the requests.
        Assert.Equal(["one", "all"], order);
        // The sprite comes from art, which was never asked for it directly: the operation may end
        // only when such references are filled.
        Assert.Equal("star", ((SceneObject)one.Asset!).Get<Image>()!.Sprite!.Name);
        Assert.Equal(["Bullet", "Explosion", "sword"], all.Assets.Select(a => a.Name));
        // An unknown name ends the operation with no asset, so a caller waiting for it is not left
        // hanging.
        Assert.True(none.Done && none.Asset is null);
    }

    [Fact]
    public void Assets_that_nothing_uses_can_be_released()
    {
        Sample().Build();
        Bundle art = content.Open("art"), windows = content.Open("windows");
        // Weak references let the test see whether an object is gone without keeping it alive.
        WeakReference story = Load(), picture = new(art.Load<Texture>("icons"));
        Sprite star = art.LoadAll<Sprite>()[1]; // keeps its picture and the picture's other sprites
        Resources.ReleaseUnused();
        Assert.False(story.IsAlive);
        // The picture is held by nothing here but its sprite, and still a new load must give the
        // old object.
        Assert.Same(picture.Target, art.Load<Texture>("icons"));
        Assert.Same(star, art.LoadAll<Sprite>()[1]);

        // Inlined, the loaded text could stay reachable from the calling method's stack, and the
        // release would rightly keep it.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        WeakReference Load() => new(windows.Load<TextAsset>("story"));
    }

    [Fact]
    public void The_manifest_knows_dependencies_and_variants_and_the_first_asset_is_what_a_bundle_is_about()
    {
        // The rules cover the ways to cut content: lua becomes one bundle under another name,
        // heroes gives one for each file, demo one for each folder in it, and files is put out as
        // plain files. The two skins folders differ in the ending after the dot, which makes them
        // variants of "skins".
        content
            .With("bundles.xml",
            """<bundles passphrase="secret" version="7"><bundle folder="lua" name="luascript" encrypted="true"/><bundle folder="heroes" each="file"/><bundle folder="demo" each="folder"/><bundle folder="files" asFiles="true"/></bundles>""")
            .With("heroes/Knight.xml", """<object><Image sprite="skins/face.png"/></object>""")
            .With("heroes/Mage.xml", """<object><Everything bullet="heroes/Knight.xml"/></object>""")
            .With("skins.sd/face.png", ContentFolder.Picture(1, 1)).With("skins.hd/face.png", ContentFolder.Picture(2, 2))
            .With("demo/crate/a.txt", "").With("demo/crate/crate.png", ContentFolder.Picture(1, 1))
            .With("demo/crate/crate.xml", "<object/>").With("demo/crate/b.xml", "<object/>")
            .With("lua/init.lua", "print 'hi'").With("lua/ui/home.lua", "-- home")
            .With("files/update.json", "{}")
            .Build();
        Assert.Equal("", content.Problems);
        BundleManifest manifest = content.Open("Android").Load<BundleManifest>("AssetBundleManifest")!;
        // The folder put out as plain files does not appear, as it makes no bundle.
        Assert.Equal(["demo/crate", "heroes/Knight", "heroes/Mage", "luascript", "skins.hd", "skins.sd"], manifest.AllBundles);
        Assert.Equal(["skins.hd", "skins.sd"], manifest.AllBundlesWithVariant);
        Assert.Equal(["heroes/Knight"], manifest.GetDirectDependencies("heroes/Mage"));
        // Mage names only Knight; the picture's bundle comes in through Knight. The path
        // "skins/face.png" fits both variants, and the manifest lists hd.
        Assert.Equal(["heroes/Knight", "skins.hd"], manifest.GetAllDependencies("heroes/Mage"));
        // By name a.txt would lead. Instead crate.xml, which bears the folder's name, comes first,
        // ahead of the picture of that name.
        Assert.Equal(["demo/crate/crate.xml", "demo/crate/crate.png", "demo/crate/b.xml", "demo/crate/a.txt"],
            content.Open("demo/crate").AssetNames);
        Assert.Equal("{}", File.ReadAllText(content.FileOf("update.json")));

        // Either variant serves what refers to the common path.
        content.Open("skins.sd");
        // The sd picture is 1 wide and the hd one 2, so the width tells which was used: the open
        // one, though the manifest names the other.
        Assert.Equal(1, content.Open("heroes/Knight").Load<SceneObject>("Knight")!.Get<Image>()!.Sprite!.Texture.Width);
    }

    [Fact]
    public void Encrypted_bundles_and_the_hash_list_have_the_form_that_the_content_update_reads()
    {
        content.With("bundles.xml",
            """<bundles passphrase="secret" version="7"><bundle folder="lua" name="luascript" encrypted="true"/></bundles>""")
            .With("lua/init.lua", "print 'hi'").With("lua/ui/home.lua", "-- home").Build();
        byte[] stored = File.ReadAllBytes(content.FileOf("luascript.zip"));
        using System.Security.Cryptography.Aes aes = System.Security.Cryptography.Aes.Create();
        // The 32 characters are used as they stand, as 32 bytes, which selects AES-256; the 16
        // characters below fill one block as the starting vector.
        aes.Key = "5eb65d433a752f20d1da4eb86c784c8a"u8.ToArray(); // the MD5 text of "secret"
        byte[] bundle = aes.DecryptCbc(stored, "f8bd445e05707c8a"u8); // from the middle of that of "luascript"

        // That the decrypted bytes open shows that the padding is gone and encryption wraps the
        // whole bundle.
        Assert.Equal(["init", "home"], Bundle.Open(bundle)!.LoadAll<TextAsset>().Select(t => t.Name));
        string list = File.ReadAllText(content.FileOf("files.txt"));
        // An entry ends with the length and checksum of the file as stored, then the checksum of
        // the decrypted bundle, so both forms can be tested.
        Assert.Contains($"\"{stored.Length}\",\"{Crc32.HashToUInt32(stored)}\",\"{Crc32.HashToUInt32(bundle)}\"]", list);
        // The 7 is the version from bundles.xml, here written as text.
        Assert.StartsWith("""{"isDirty":false,"list":{"Android":["7",""", list);
        Assert.EndsWith("""},"key2mark":null,"mark2list":null,"acc":null}""", list);
    }

    [Fact]
    public void The_program_finds_its_own_resources_and_scenes_by_name()
    {
        // The constructor's world was made while the resource folder was another one. It is
        // replaced after the folder is set, and the new one knows the layers written below.
        world.Dispose();
        content.With("bundles.xml", """<bundles><bundle folder="resources" builtIn="true"/></bundles>""")
            .With("resources/Levels/Level1.json", "{}").With("resources/Levels/Level1.xml", """<Weapon damage="1"/>""")
            .With("resources/Start.xml",
            """<scene><object name="camera"/><object name="hero" tag="Player"><Everything weapon="resources/Levels/Level1.xml"/></object></scene>""")
            .With("resources/Layers.xml", """<Layers names="Default; ; Water" sortingNames="Default; Top"/>""")
            .With("resources/Pond.xml", """<object layer="Water"><Everything layerMask="Water | Default" sortingLayer="Top"/></object>""")
            .With("other/Second.xml", """<scene><object name="second"/></scene>""")
            .Build();
        Resources.Folder = Path.Combine(content.Output, "resources");
        world = new();

        // Two files share the name Level1; the requested type decides between the json and the
        // xml, and case does not matter.
        Assert.Equal("{}", Resources.Load<TextAsset>("levels/level1")!.Text);
        Weapon weapon = Resources.Load<Weapon>("Levels/Level1")!;
        Assert.Null(Resources.Load("Levels/Level2"));
        Everything pond = Resources.Load<Everything>("Pond")!;
        // The empty second name still takes a place, so Default is 0 and Water 2. The mask "Water
        // | Default" is then 4 + 1 = 5.
        Assert.Equal((2, 5, "Water"), (pond.SceneObject.Layer, pond.layerMask, world.Drawing.Layers.NameOf(2)));
        Operation start = world.Scenes.Load("Start");
        // Asking for a scene changes nothing yet; its objects appear with the next step.
        Assert.Null(SceneObject.Find("hero"));
        world.Step(0.02);
        Assert.True(start.Done);
        // The scene's reference leads to the weapon loaded before, not to another copy.
        Assert.Same(weapon, SceneObject.FindWithTag("Player")!.Get<Everything>()!.weapon);

        Assert.Equal("no open bundle holds a scene 'Second'", world.Scenes.Load("Second").Error);
        Bundle other = content.Open("other");
        // Scenes are listed apart from assets, so a bundle with nothing but a scene loads no
        // assets.
        Assert.Equal(("other/Second.xml", 0), (other.SceneNames[0], other.LoadAll().Length));
        SceneOperation second = world.Scenes.Load("Second", add: true);
        // A held operation gets ahead but does not finish, however many steps pass: its progress
        // stays below 1 and none of its objects can be found.
        second.Held = true;
        for (int i = 0; i < 3; i++) world.Step(0.02);
        Assert.True(!second.Done && second.Progress is > 0 and < 1 && !SceneObject.Find("second"));
        second.Held = false;
        world.Step(0.02);
        // The hero of the first scene is still there because the second was added, not put in its
        // place.
        Assert.True(SceneObject.Find("second") && SceneObject.Find("hero"));
        Bundle.CloseAll(withAssets: true);
        // Resources belong to the program and not to an opened bundle, so closing all of those
        // leaves the weapon alive.
        Assert.True(weapon);
    }
}
