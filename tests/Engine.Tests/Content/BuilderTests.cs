/*
 * Runs the content builder on small folders of files and checks what it compiles, writes and
 * complains about. ContentFolder carries each test: With and Without change source files, Build
 * runs the builder, and Compiled, Written and Problems tell about the latest run. Builds in one
 * test share the same folder, so a later step relies on what earlier ones left there, and their
 * order matters. Generator tests pass a Levels object to Build, and tests of the result open the
 * finished bundles in a World.
 */
using System.Text.Json.Nodes;
using System.Xml.Linq;
using System.Xml.Schema;
using ContentBuilder;
using SkiaSharp;

namespace Engine.Tests.Content;

using Drawing = ContentBuilder.Drawing;
using Element = ContentBuilder.Element;

public sealed class BuilderTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new object of this class for each test, so no test sees files or
    /// build results of another.
    /// </summary>
    readonly ContentFolder content = new();
    public void Dispose() => content.Dispose();

    [Fact]
    public void Only_what_changed_is_made_again()
    {
        // Four source files in three top folders; each of these folders becomes a bundle of its
        // own.
        content
            .With("a/Window.xml", """<object><Image sprite="art/x.png"/><object template="b/Part.xml"/></object>""")
            .With("b/Part.xml", """<object><Text text="1"/></object>""")
            .With("b/Other.xml", "<object/>")
            .With("art/x.png", ContentFolder.Picture(1, 1))
            .Build();
        Assert.Equal((4, 6), (content.Compiled, content.Written)); // three bundles, the manifest, the hash list under its two names
        content.Build();
        Assert.Equal((0, 0), (content.Compiled, content.Written));

        content.With("b/Part.xml", """<object><Text text="12"/></object>""").Build(); // also stands inside the window
        // The window holds Part.xml as a template, so both are compiled. The bundles a and b are
        // two of the four files written; art has no share in the change.
        Assert.Equal((2, 4), (content.Compiled, content.Written));

        content.With("b/All.xml", """<SpriteAtlas sprites="art/*.png"/>""").Build().With("art/y.png", ContentFolder.Picture(1, 1)).Build();
        Assert.Equal(2, content.Compiled);
        using (World world = new())
        {
            // The atlas in b refers to sprites that lie in art, so that bundle is opened first.
            content.Open("art");
            Assert.Equal(["x", "y"], content.Open("b").Load<SpriteAtlas>("All")!.sprites.Select(s => s.Name));
        }

        content.Without("b/Other.xml").With("c/New.txt", "x").Build();
        // Only the new text file is compiled. Taking Other.xml away calls for no compiling, as no
        // file refers to it.
        Assert.Equal(1, content.Compiled);
        Assert.True(File.Exists(content.FileOf("c")));
        File.WriteAllText(content.FileOf("d~"), "what a build left that was ended");
        content.Without("c/New.txt").Build();
        // A bundle whose last source file is gone is deleted, and so is the leftover with the '~'.
        Assert.False(File.Exists(content.FileOf("c")) || File.Exists(content.FileOf("d~")));
    }

    [Fact]
    public void A_component_with_other_fields_concerns_the_files_that_use_it()
    {
        // Three files, of which only Bow.xml uses Weapon. The other two show that a change of the
        // type stays with its users.
        content.With("a/Bow.xml", """<Weapon damage="1"/>""").With("a/Window.xml", "<object><Text/></object>").With("a/x.txt", "").Build();
        content.Types = new(Game.Types.All); // other code, the same fields
        Assert.Equal(0, content.Build().Compiled);
        // The old Weapon has to go out as the new one comes in, because markup knows both by the
        // same name.
        content.Types = new(Game.Types.All.Where(t => t != typeof(Game.Weapon)).Append(typeof(LaterGame.Weapon)));
        Assert.Equal(1, content.Build().Compiled);
        content.Types = new(Game.Types.All.Where(t => t != typeof(Game.Weapon)));
        // With the type gone the file is looked at again although its text is the same. Column 2
        // is where the element's name begins, after the '<'.
        Assert.StartsWith("a/Bow.xml(1,2): error: there is no asset type 'Weapon'", content.Build().Problems);
    }

    [Fact]
    public void A_game_that_fetches_its_own_updates_has_a_record_of_all_that_it_needs()
    {
        string Built(string name) => File.ReadAllText(content.FileOf($"games/quiz/pkg/{name}.json"));
        // Panel needs near/bow.xml, which in turn needs far/bow.xml, while nothing in the game
        // needs other/bow.xml. With each="file" every file in games/quiz is its own bundle. The
        // folder "package" is passed on as plain files, without its own name in front:
        // package/games/quiz/pkg/appinfo.json comes out as games/quiz/pkg/appinfo.json.
        content
            .With("bundles.xml", """<bundles><bundle folder="games/quiz" each="file"/><bundle folder="package" asFiles="true"/></bundles>""")
            .With("games/quiz/res/Ui/Panel.prefab.xml", """<object><Everything weapon="near/bow.xml"/></object>""")
            .With("near/bow.xml", """<Weapon next="far/bow.xml"/>""").With("far/bow.xml", "<Weapon/>").With("other/bow.xml", "<Weapon/>")
            .With("package/games/quiz/pkg/Release/a.db", "rows")
            .With("package/games/quiz/pkg/appinfo.json", "\uFEFF" + """{"appVersion":"3"}""") // as some editors save it
            .Build();
        JsonNode record = JsonNode.Parse(Built("assetinfo"))!;
        // The bundle far is reached only by way of near and has to be listed all the same; other
        // has to be missing. The bundles stand in the order of their names, which the index 1
        // below relies on.
        Assert.Equal(["ResAssetbundle/far", "ResAssetbundle/games/quiz/res/Ui/Panel.prefab", "ResAssetbundle/near", "Release/a.db"],
            record["allAssetBundles"]!.AsArray().Concat(record["needReleaseAsset"]!.AsArray()).Select(file => (string?)file!["bundleName"]));
        JsonNode panel = record["allAssetBundles"]![1]!;
        // What a bundle needs is listed with the indirect needs, so far stands here although Panel
        // names only near.
        Assert.Equal("""["ResAssetbundle/far","ResAssetbundle/near"]""", panel["depends"]!.ToJsonString());
        // The resource name is in lower case, has no ".prefab", and has "resource/resources" where
        // the folder is called "res".
        Assert.Equal("assets/games/quiz/resource/resources/ui/panel", (string?)panel["resources"]![0]!["ResourceName"]);
        Assert.Equal(new FileInfo(content.FileOf("games/quiz/res/Ui/Panel.prefab")).Length, (long)panel["fileSize"]!);

        string before = Built("appinfo");
        // The fields that the author wrote stay in front, and the hash is added behind them.
        Assert.StartsWith("""{"appVersion":"3","assetTotalHash":""", before);
        content.With("other/bow.xml", """<Weapon damage="1"/>""").Build();
        // The hash covers just what the game needs. A change to other/bow.xml leaves the record as
        // it was, whereas one to the plain file a.db alters it, because that file is in the list
        // too.
        Assert.Equal(before, Built("appinfo"));
        content.With("package/games/quiz/pkg/Release/a.db", "more").Build();
        Assert.NotEqual(before, Built("appinfo"));
        content.With("package/games/quiz/pkg/appinfo.json", "{").Build();
        // A record that can't be read is told as a problem of the source file in the package
        // folder, not of the built one.
        Assert.StartsWith("package/games/quiz/pkg/appinfo.json: error: ", content.Problems);
    }

    [Fact]
    public void Broken_content_is_told_in_every_run_until_it_is_mended_and_replaces_nothing()
    {
        // A good build comes first, so that there is a bundle which the broken one could wrongly
        // replace.
        content.With("a/Window.xml", "<object/>").With("art/x.png", ContentFolder.Picture(1, 1)).Build();
        DateTime before = File.GetLastWriteTimeUtc(content.FileOf("a"));
        content
            .With("a/Window.xml",
            """<object><Image sprite="art/x.png#arm"/><Everything weapon="art/x.png" bullet="a/Weapon.xml" follower="a/Bullet.xml" any="art/y.png"/></object>""")
            .With("a/Weapon.xml", """<Weapon damage="much"/>""")
            .With("a/Bullet.xml", """<object template="a/Bullet.xml"/>""")
            .With("a/Closed.xml", "<object>")
            .With("art/x.png", "no picture")
            .With("art/water.glsl", "#pragma queue\n#pragma colour")
            .With("lua/games.lua", "return {\n  'army'\n  'ropes',\n}")
            .With("bundles.xml", """<bundles><bundle folder="b"/><bundle folder="a" encripted="true"/></bundles>""");
        for (int run = 0; run < 2; run++)
            Assert.Equal("""
                a/Bullet.xml(1,2): error: a/Bullet.xml can't be placed here: it would hold itself
                a/Closed.xml(1,9): error: Unexpected end of file has occurred. The following elements are not closed: object.
                a/Weapon.xml(1,9): error: Weapon.damage: takes a number, not 'much'
                a/Window.xml(1,16): error: /Window Image.sprite: art/x.png has no part 'arm'
                a/Window.xml(1,52): error: /Window Everything.weapon: takes a Weapon, but art/x.png is a Texture
                a/Window.xml(1,71): error: /Window Everything.bullet: takes a SceneObject, but a/Weapon.xml is a Weapon
                a/Window.xml(1,93): error: /Window Everything.follower: takes a Follower, but the root of a/Bullet.xml has none
                a/Window.xml(1,117): error: /Window Everything.any: there is no file art/y.png; did you mean 'art/x.png'?
                art/water.glsl(1,1): error: '#pragma queue': queue N, tag NAME VALUE, property NAME VALUES, keywords NAMES, pass, cull N, vertex or fragment was expected
                art/x.png: error: this is no PNG, JPEG or WebP picture
                bundles.xml(1,11): error: there are no files in the folder 'b'
                bundles.xml(1,49): error: a bundle has no 'encripted'; did you mean 'encrypted'?
                lua/games.lua(3,1): error: '}' expected (to close '{' at line 1) near ''ropes''
                """, content.Build().Problems);
        // The time of writing shows that the bundle from the good build was not even written anew.
        Assert.Equal(before, File.GetLastWriteTimeUtc(content.FileOf("a")));

        content.Without("a/Window.xml").Without("a/Weapon.xml").Without("a/Bullet.xml").Without("a/Closed.xml").Without("art/x.png")
            .Without("art/water.glsl").Without("bundles.xml").Without("lua/games.lua");
        Assert.Equal("", content.With("a/Good.xml", "<object/>").Build().Problems);

        // A bundle is a file under its own name, so "a" can't be a file while "a/part" needs a
        // folder "a". Without a line in bundles.xml, Good.xml falls into the bundle of its top
        // folder, and the two collide.
        content.With("a/part/Odd.xml", "<object/>").With("bundles.xml", """<bundles><bundle folder="a/part"/></bundles>""");
        Assert.Equal(
            "a/Good.xml: error: it would be in the bundle 'a', but that is the folder of the bundle 'a/part' (a/part/Odd.xml); bundles.xml can name one of them differently",
            content.Build().Problems);

        // Now two named bundles need the folder "a". The message gives their number and one of
        // them as an example, and offers the line that would help the file, with its full folder
        // a/new/deep.
        content.With("a/more/Odd.xml", "<object/>").With("a/new/deep/One.xml", "<object/>").Without("a/Good.xml")
            .With("bundles.xml", """<bundles><bundle folder="a/part"/><bundle folder="a/more"/></bundles>""");
        Assert.Equal(
            "a/new/deep/One.xml: error: it would be in the bundle 'a', but that is the folder of 2 bundles, of 'a/more' for one (a/more/Odd.xml); bundles.xml needs a line for it: <bundle folder=\"a/new/deep\"/>",
            content.Build().Problems);
    }

    [Fact]
    public void Names_that_mean_nothing_are_told_where_they_stand()
    {
        // Only the engine's own types are known here, so suggestions such as PlayOnce or Graphic
        // come from the engine and not from the test game.
        content.Types = new(typeof(Component).Assembly);
        // Right and wrong entries stand side by side, so that a check which is too strict shows up
        // as well. The first coin just fits: 4 + 4 is the picture's width of 8, and its borders 2
        // + 2 fill its width of 4. The star ends at 4 + 5 = 9, and the second coin's borders of 3
        // + 2 are more than 4. The floor's sprite is 32 wide on a picture of 8, which is allowed
        // because the texture repeats.
        content
            .With("art/icons.png", ContentFolder.Picture(8, 8))
            .With("art/icons.png.xml", """
                <Texture>
                  <sprite name="coin" area="4 0 4 8" border="2 4 2 4"/> <sprite name="star" area="4 0 5 8"/>
                  <sprite name="coin" area="0 0 4 4" border="3 0 2 0"/>
                </Texture>
                """)
            .With("art/icon.png.xml", """<Texture filter="Point"/>""")
            .With("art/floor.png", ContentFolder.Picture(8, 8))
            .With("art/floor.png.xml", """<Texture wrap="Repeat"><sprite area="0 0 32 32"/></Texture>""")
            .With("art/Lamp.glsl", "uniform float Power, Times[2];\nvoid main() { Result = vec4(Power * Times[0]); }")
            .With("art/lamp.xml", """<Material shader="art/Lamp.glsl"><number name="Power" value="1"/><number name="Powre" value="1"/></Material>""")
            .With("art/wave.xml", """
                <AnimationClip>
                  <curve field="positon.y" keys="0 0; 1 1"/> <curve field="size.z" keys="0 0; 1 1"/> <curve field="scale" keys="0 0; 1 1; 0.5 1"/>
                  <curve field="SpriteRenderer.colour.a" keys="0 0; 1 1"/> <curve field="Imag.fillAmount" keys="0 0; 1 1"/>
                  <curve field="Graphic.color.a" keys="0 0; 1 1"/> <curve field="Engine.Light.intensity" keys="0 0; 1 1"/> <curve field="active" keys="0 1"/>
                  <curve field="LayoutRect.pivot.x" keys="0 0; 1 1"/> <curve field="Transform.localScale" keys="0 0; 1 1"/>
                  <flipbook frames="art/icons.png#coin"/> <flipbook field="Image.sprit" frames="art/icons.png#coin"/>
                  <event time="0" method="PlayOnce"/> <event time="0" method="text" text="go"/> <event time="0" method="PlayOnec"/>
                  <event time="0" method="MoveToEnd"/>
                </AnimationClip>
                """)
            .With("art/glow.xml", """
                <AnimationClip events="0 PlayOnce; 1 PlayOnec"><curve field="Graphic.colour" keys="0 0; 1 1"/><curve/></AnimationClip>
                """)
            .With("art/moves.xml", """
                <AnimatorController bools="walking" triggers="hit" floats="pace 1; walking">
                  <state name="Idle"/> <state name="Walk" speedBy="pac"/> <state name="Walk" blendBy="pace"/>
                  <transition from="Idel" to="Walk" when="walking; pace > 0.5"/> <transition to="Wlak" when="!walkin"/>
                  <transition from="Walk" to="Idle" when="hit = 1"/>
                  <layer name="Face"><state name="Smile"/><transition from="Idle" to="Smile" after="1"/></layer>
                </AnimatorController>
                """)
            .With("art/wood.xml", """
                <Material shader="Lit" keywords="WET"><color name="_Colour" value="#f80"/><number name="_ZWrite" value="1"/></Material>
                """)
            .With("resources/Layers.xml", """<Layers names="Default; Water"/>""")
            .With("resources/Physics.xml", """<PhysicsDefaults passing="Water Water; Watr Default"/>""")
            .With("bundles.xml", """<bundles><bundle folder="art" first="Wave.xml"/><bundel folder="art" encrypted="yes"/></bundles>""");
        // Some rules that the list shows: parameters of all kinds share one set of names, so a
        // float can't be called "walking" beside a bool. States belong to their layer, so "Idle"
        // is unknown in Face and no suggestion is made. A trigger can't be compared with a number.
        // Upper and lower case count in file names: Wave.xml is not wave.xml.
        Assert.Equal("""
            art/glow.xml(1,16): error: AnimationClip.events: no component has a method 'PlayOnec'; did you mean 'PlayOnce'?
            art/glow.xml(1,55): error: AnimationClip.curve.field: Graphic has no 'colour' that a clip can change; did you mean 'color'?
            art/glow.xml(1,96): error: AnimationClip.curve: a clip can't change ''
            art/icon.png.xml(1,2): error: Texture: it stands beside no picture: there is no file art/icon.png; did you mean 'art/icons.png'?
            art/icons.png.xml(2,77): error: Texture.sprite.area: x, y, width and height leave the picture, which has 8 x 8 pixels
            art/icons.png.xml(3,11): error: Texture.sprite.name: two sprites of the picture are called 'coin'
            art/icons.png.xml(3,38): error: Texture.sprite.border: left and right, or bottom and top, are more than the sprite's 4 x 4 pixels
            art/lamp.xml(1,74): error: Material.number.name: the shader art/Lamp.glsl has no 'Powre'; did you mean 'Power'?
            art/moves.xml(1,52): error: AnimatorController.floats: two parameters are called 'walking'
            art/moves.xml(2,43): error: AnimatorController.state.speedBy: there is no float 'pac'; did you mean 'pace'?
            art/moves.xml(2,66): error: AnimatorController.state.name: two states are called 'Walk'
            art/moves.xml(3,15): error: AnimatorController.transition.from: there is no state 'Idel'; did you mean 'Idle'?
            art/moves.xml(3,78): error: AnimatorController.transition.to: there is no state 'Wlak'; did you mean 'Walk'?
            art/moves.xml(3,88): error: AnimatorController.transition.when: there is no parameter 'walkin'; did you mean 'walking'?
            art/moves.xml(4,37): error: AnimatorController.transition.when: 'hit = 1' is no condition; it takes a bool or trigger, '!bool', or an int or float with >, < or = and a number
            art/moves.xml(5,55): error: AnimatorController.layer.transition.from: there is no state 'Idle'
            art/wave.xml(2,10): error: AnimationClip.curve.field: a clip can't change 'positon.y'; did you mean 'position.y'?
            art/wave.xml(2,53): error: AnimationClip.curve.field: a clip can't change 'size.z'; did you mean 'size.x'?
            art/wave.xml(2,107): error: AnimationClip.curve.keys: a point's time is before that of the point in front of it
            art/wave.xml(3,10): error: AnimationClip.curve.field: SpriteRenderer has no 'colour.a' that a clip can change; did you mean 'color'?
            art/wave.xml(3,67): error: AnimationClip.curve.field: a clip can't change 'Imag.fillAmount'; did you mean 'Image'?
            art/wave.xml(6,53): error: AnimationClip.flipbook.field: Image has no 'sprit' that a clip can change; did you mean 'sprite'?
            art/wave.xml(7,97): error: AnimationClip.event.method: no component has a method 'PlayOnec'; did you mean 'PlayOnce'?
            art/wood.xml(1,24): error: Material.keywords: the shader Lit has no keyword 'WET'
            art/wood.xml(1,46): error: Material.color.name: the shader Lit has no '_Colour'; did you mean '_Color'?
            bundles.xml(1,11): error: there is no file Wave.xml in the folder 'art' that could stand first
            bundles.xml(1,50): error: only <bundle> stands here, not <bundel>
            bundles.xml(1,70): error: encrypted takes true or false, not 'yes'
            resources/Physics.xml(1,18): error: PhysicsDefaults.passing: there is no layer 'Watr' in resources/Layers.xml; did you mean 'Water'?
            """, content.Build().Problems);

        content.Without("art/icons.png.xml").Without("art/lamp.xml").Without("art/wave.xml").Without("art/moves.xml").Without("art/wood.xml")
            .With("art/glow.xml", """<AnimationClip events="0 PlayOnce"/>""").Without("resources/Physics.xml").Without("bundles.xml").With("art/icon.png", ContentFolder.Picture(1, 1));
        Assert.Equal("", content.Build().Problems);
        // Once more with nothing changed: a problem remembered from before the mending would come
        // back here.
        Assert.Equal("", content.Build().Problems);
    }

    /// <summary>
    /// Lets each test supply the generator's work as a delegate. The files in "sheets" are its
    /// input; as long as they stay the same, a further build need not run it.
    /// </summary>
    sealed class Levels(Action<GeneratorOutput> run) : Generator
    {
        public override string SourceFolder => "sheets";
        public override void Run(GeneratorOutput output) => run(output);
    }

    [Fact]
    public void Generated_files_join_the_authored_ones()
    {
        int runs = 0;
        Levels levels = new(output =>
        {
            // Counted inside the delegate, so the number tells how often the generator really ran,
            // not how often a build was asked for.
            runs++;
            foreach (string line in File.ReadLines(output.Sources.Single().File))
                output.Markup($"game/{line}.xml", new Element("Weapon", ("damage", line.Length)));
            output.Markup("game/quad.xml",
                new Element("Mesh", ("vertices", (Vector3[])[new(0, 0, 0), new(0, 1, 0), new(1, 1, 0.1f)]),
                ("triangles", (int[])[0, 1, 2])));
            output.Picture("game/dot.png", 4, 4, canvas => canvas.Clear(SKColors.Red));
        });
        // The sheet would give the sword a damage of 5, the length of its name, but an authored
        // file of the same path exists, and its 100 has to win. The second build finds nothing
        // changed, so the generator has run once and nothing is compiled.
        content.With("sheets/names.csv", "bow\nsword").With("game/sword.xml", """<Weapon damage="100"/>""").Build(levels).Build(levels);
        Assert.Equal((1, 0, ""), (runs, content.Compiled, content.Problems));
        // Sheets are only input for the generator, so no bundle is made of their folder.
        Assert.False(File.Exists(content.FileOf("sheets")));

        using World world = new();
        Bundle game = content.Open("game");
        Assert.Equal((3, 100), (game.Load<Game.Weapon>("bow")!.damage, game.Load<Game.Weapon>("sword")!.damage));
        Mesh quad = game.Load<Mesh>("quad")!;
        // The markup gives vertices and triangles only; the mesh still has a normal for each of
        // the three vertices. The 0.1 shows that fractions survive the way through the markup.
        Assert.Equal((new Vector3(1, 1, 0.1f), 2, 3), (quad.Vertices[2], quad.Triangles[2], quad.Normals.Length));
        Assert.Equal(Color.Red, game.Load<Texture>("dot")!.GetPixel(1, 1));

        // Both sources of the sword vanish together, the line in the sheet and the authored file.
        // If the second run did not clear away what the first one generated, the old sword.xml
        // would come up again in the bundle.
        content.With("sheets/names.csv", "bow").Without("game/sword.xml").Build(levels);
        Assert.Equal(2, runs);
        Assert.DoesNotContain("game/sword.xml", content.Open("game").AssetNames);

        content.With("sheets/names.csv", "").Build(new Levels(static output => output.Markup("game/bow.xml", new Element("Weapon", ("damage", "much")))));
        string told = Assert.Single(content.Builder!.Problems.Lines(content.Builder.FileOf));
        // A problem in generated markup has to lead to a file that can be opened. The part before
        // the '(' is its path on the disk, and the faulty attribute can be read there.
        Assert.Contains("damage=\"much\"", File.ReadAllText(told[..told.IndexOf('(')]));
    }

    [Fact]
    public void A_generator_that_fails_leaves_what_its_last_good_run_made()
    {
        string sheet = Path.Combine(content.Root, "content", "sheets", "names.csv");
        int runs = 0;
        Levels levels = new(output =>
        {
            runs++;
            string text = File.ReadAllText(sheet);
            // Written before either failure, so that a failed run has already put out something
            // new. That has to be dropped together with the rest.
            output.Text("game/names.txt", text);
            if (text == "throws") _ = int.Parse(text);
            if (text == "refuses") output.Problems.Add(new("game/names.txt"), "no");
            else output.Text("game/more.txt", text);
        });
        // An exception in a generator is told as a problem with the place in the source code where
        // it was thrown, which is this file.
        Assert.Contains("BuilderTests.cs(", content.With("sheets/names.csv", "throws").Build(levels).Problems);

        content.With("sheets/names.csv", "good").Build(levels);
        // Remembered so that the sheet can later be made to look just as it did in the good run.
        DateTime written = File.GetLastWriteTimeUtc(sheet);
        foreach (string mistake in (string[])["throws", "refuses"])
        {
            Assert.Single(content.With("sheets/names.csv", mistake).Build(levels).Problems.Split('\n'));
            content.With("sheets/names.csv", "good");
            // With text and time as they were, the sheet counts as unchanged since the last good
            // run. The generator is not run again, and the failed run in between leaves neither a
            // problem nor its half-finished output behind.
            File.SetLastWriteTimeUtc(sheet, written);
            Assert.Equal("", content.Build(levels).Problems);
            Assert.All(["game/names.txt", "game/more.txt"], path => Assert.Equal("good", File.ReadAllText(content.Builder!.FileOf(path))));
        }
        // One run that throws at first, one good one and the two mistakes of the loop. Going back
        // to the good sheet adds none.
        Assert.Equal(4, runs);
    }

    [Fact]
    public void A_picture_is_painted_anew_when_anything_in_its_drawing_changed_and_only_then()
    {
        // Makes a new paint for each call, so two runs of the same drawing share no paint objects.
        // They can be recognised as equal only by what the paints contain.
        static SKPaint Ink(byte light = 0) => new() { Color = new(light, 0, 0), IsAntialias = true, IsStroke = true, StrokeWidth = 3 };
        // Draws a bitmap in which a single pixel is set, so Photo(100) and Photo(101) differ by
        // one step of red in one pixel.
        static Action<SKCanvas> Photo(byte light) => c =>
        {
            using SKBitmap photo = new(8, 8);
            photo.SetPixel(7, 7, new(light, 0, 0));
            c.DrawBitmap(photo, 4, 4, SKSamplingOptions.Default);
        };
        (int Width, Action<SKCanvas> Draw)[] drawings =
        [
            (32, static c => c.DrawCircle(16, 16, 10, Ink())),
            (33, static c => c.DrawCircle(16, 16, 10, Ink())),
            (33, static c => c.DrawCircle(16, 16, 10, Ink(light: 1))),
            (33, static c => c.DrawCircle(16, 16, 10, new() { BlendMode = SKBlendMode.Plus })),
            (33, static c => c.DrawCircle(16, 16, 10, new() { MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 2) })),
            (33, static c => c.DrawCircle(16, 16, 10, new() { MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 3) })),
            (33, static c => Painting.Outlined(c, 2, static c => c.DrawCircle(16, 16, 10, Ink()))),
            (33, static c => Painting.Outlined(c, 2, static c => c.DrawCircle(16, 16, 10, Ink(light: 1)))),
            (33, Photo(100)),
            (33, Photo(101)),
        ];
        int runs = 0;
        string Painted(int width, Action<SKCanvas> draw)
        {
            Levels levels = new(output => output.Picture("game/dot.png", width, 32, draw));
            // The number in the sheet changes with each build and forces the generator to run.
            // Without that, the second build would be skipped as a whole and would say nothing
            // about comparing drawings.
            Assert.Equal("", content.With("sheets/names.csv", $"{runs++}").Build(levels).Problems);
            return content.Builder!.FileOf("game/dot.png");
        }
        // Neighbours in the list differ by little: a width of 32 or 33, red of 0 or 1, a blur of 2
        // or 3, also inside the nested drawing of Outlined. Each is built while the file still
        // holds something else, so it has to be painted and match a direct painting byte for byte.
        foreach ((int width, Action<SKCanvas> draw) in drawings)
        {
            using Drawing drawing = new(width, 32, 0, false, draw);
            string file = Painted(width, draw);
            Assert.Equal(drawing.Paint().File, File.ReadAllBytes(file));
            byte[] other = ContentFolder.Picture(1, 1);
            File.WriteAllBytes(file, other);
            // The file was overwritten with a strange picture. If that is still there after
            // another run with the same drawing, nothing was painted.
            Assert.Equal(other, File.ReadAllBytes(Painted(width, draw)));
        }
    }

    [Fact]
    public void Assets_inside_of_a_templates_fields_come_along_where_it_is_placed()
    {
        // The weapon has no file of its own but is written inside a field of the template. Box and
        // Hall place that template, one in an object and one in a scene, and both have to take the
        // weapon along.
        content.With("a/Bow.xml", """<object><Everything><weapon><Weapon damage="3"/></weapon></Everything></object>""")
            .With("a/Box.xml", """<object><object template="a/Bow.xml"/></object>""")
            .With("a/Hall.xml", """<scene><object template="a/Bow.xml"/></scene>""").Build();
        Assert.Equal("", content.Problems);
        using World world = new();
        Assert.Equal(3, content.Open("a").Load<SceneObject>("Box")!.GetInChildren<Game.Everything>(true)!.weapon!.damage);
    }

    [Fact]
    public void The_schema_for_editors_knows_what_can_be_written()
    {
        // Any build writes the schema into the content folder; the text file is there just to have
        // something to build.
        content.With("a/x.txt", "").Build();
        XmlSchemaSet schema = new();
        schema.Add("", Path.Combine(content.Root, "content", ".schema", "content.xsd"));
        // Gives back the messages of the validation, so an empty list means that the markup is
        // valid. Because a handler is passed, problems are collected instead of thrown.
        List<string> Check(string markup)
        {
            List<string> problems = [];
            XDocument.Parse(markup).Validate(schema, (_, e) => problems.Add(e.Message));
            return problems;
        }
        Assert.Empty(Check(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Content", "MainWindow.xml"))));
        // Covers nested forms: a value written as an element, a list of such values, and an asset
        // inside a field.
        Assert.Empty(
            Check(
            """<scene><object><Everything small="1"><price coins="1"/><prices><price coins="4"/></prices><weapon><Weapon name="x"/></weapon></Everything></object></scene>"""));
        // One misspelt attribute, one value and one element. Each may cause only a single message,
        // and that has to quote the wrong word.
        Assert.Contains("'typ'", Assert.Single(Check("""<object><Image typ="Sliced"/></object>""")));
        Assert.Contains("'Slced'", Assert.Single(Check("""<object><Image type="Slced"/></object>""")));
        Assert.Contains("'Imag'", Assert.Single(Check("<object><Imag/></object>")));
    }
}
