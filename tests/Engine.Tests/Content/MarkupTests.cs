/*
 * Checks that markup turns into the right objects and that mistakes are told with their place.
 * Make parses a text into a template of scene objects; the first two tests read the result field
 * by field, the first after copying it, and the last two catch the InvalidDataException and
 * inspect its message. A World lives as long as the test instance.
 */
using ContentBuilder;

namespace Engine.Tests.Content;

using static Game;

public sealed class MarkupTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so no scene objects carry over from one case
    /// to the next.
    /// </summary>
    readonly World world = new();
    public void Dispose() => world.Dispose();

    static SceneObject Make(string markup) => Markup.Make<SceneObject>(markup, Types);

    [Fact]
    public void The_markup_of_the_contract_means_what_it_says()
    {
        // A sprite path without a file behind it is an error, so the attribute is cut out before
        // parsing. Replace needs the exact text with its trailing space: if the XML is formatted
        // differently, nothing is cut.
        string markup = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Content", "MainWindow.xml"))
            .Replace("sprite=\"art/ui/button.png\" ", "");
        // The assertions look at a copy, so references such as the follower's target must lead
        // into the copied tree and not back to the template.
        SceneObject window = EngineObject.Copy(Make(markup));

        LayoutRect root = window.Layout!, start = (LayoutRect)root.Find("btnStart")!;
        Assert.Equal((Vector2.Zero, Vector2.One, Vector2.Zero), (root.AnchorMin, root.AnchorMax, root.SizeDelta));
        Assert.Equal((new Vector2(0.5f, 0), new(0.5f, 0), new(0, 140), new(240, 96)),
            (start.AnchorMin, start.AnchorMax, start.AnchoredPosition, start.SizeDelta));
        WindowInfo info = window.Get<WindowInfo>()!;
        Assert.Equal((WindowLayer.Normal, 1, true), (info.layer, info.group, info.Mask));
        Assert.Equal(ImageType.Sliced, start.SceneObject.Get<Image>()!.Type);
        Text text = start.SceneObject.GetInChildren<Text>()!;
        Assert.Equal(("开始", 36, TextAlignment.MiddleCenter), (text.text, text.FontSize, text.Alignment));

        Follower follower = window.Get<Follower>()!;
        Assert.Same(text.Transform, follower.target);
        Assert.Equal([new(0, 1, 0), new(0, 2, 0)], follower.offsets);
        // The path is a curve: halfway along, at 0.5, it has to give 1.5, compared to five
        // decimals.
        Assert.Equal(1.5f, follower.path.Evaluate(0.5f), 5);

        // MainWindow is added only after parsing and copying, so the method has to be looked up
        // when the button is clicked. The 3 that arrives in Started is the argument written in the
        // markup.
        MainWindow game = window.Add<MainWindow>(); // the call is bound to a component that the program adds
        start.SceneObject.Get<Button>()!.OnClick.Invoke();
        Assert.Equal(3, game.Started);
    }

    [Fact]
    public void A_field_of_every_kind_gets_the_value_that_is_written()
    {
        // One document covers the kinds of fields: plain values as attributes, lists parted by
        // semicolons, and nested values as child elements. References begin with '#', and some
        // point to objects or assets that stand further down.
        SceneObject root = Make("""
            <object name="all" tag="Player" active="false" layer="5" position="1 2 3" rotation="0 90 0" scale="2">
              <Everything small="255" large="-5000000000" precise="0.1" letter="ß" sides="Left | Top" two="1.5 -2" turn="0 90 0" area="1 2 3 4" box="0 0 0 2 4 6"
                          numbers="1; 2.5" words="a b; don't; c" thing="#child" follower="#child" any="#child Follower"
                          mixed="#child; #child Transform; #child Follower" onToggle="#/ Everything.Take">
                <price coins="4"/>
                <prices><price coins="1"/><item discount="0.25"/></prices>
                <trick><Chain><Jump height="2"/><trick><Jump height="3"/></trick></Chain></trick>
                <weapon><Weapon name="sword" damage="7" next="#bow"/></weapon>
                <weapons><Weapon name="bow" damage="9"/></weapons>
              </Everything>
              <object name="child"><Follower enabled="false" path="0 0; 2 4"/></object>
            </object>
            """);
        Everything e = root.Get<Everything>()!;
        Follower follower = root.Transform.Child(0).SceneObject.Get<Follower>()!;

        Assert.Equal(("all", "Player", false, 5), (root.Name, root.Tag, root.Active, root.Layer));
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(2)), (root.Transform.LocalPosition, root.Transform.LocalScale));
        Assert.Equal(90, root.Transform.LocalAngles.Y, 3);
        // 255 is the largest value a Byte holds, and -5000000000 is too large for an int, so
        // neither may pass through a narrower type on its way.
        Assert.Equal((255, -5_000_000_000, 0.1, 'ß', Sides.Left | Sides.Top), (e.small, e.large, e.precise, e.letter, e.sides));
        // The turn is compared with the object's own rotation because both are written as 0 90 0
        // and must give the same quaternion. The last three numbers of the box are its size.
        Assert.Equal((new Vector2(1.5f, -2), root.Transform.LocalRotation, new Rect(1, 2, 3, 4), new Vector3(2, 4, 6)),
            (e.two, e.turn, e.area, e.box.Size));
        Assert.Equal([1, 2.5f], e.numbers);
        // Semicolons part the words, the blanks around them are dropped, and blanks and
        // apostrophes inside a word stay.
        Assert.Equal(["a b", "don't", "c"], e.words);
        // The entries of a list may have different element names, here price and item. What is not
        // written stays 0, such as the coins of the second entry.
        Assert.Equal((4, 1, 0, 0.25f), (e.price.coins, e.prices[0].coins, e.prices[1].coins, e.prices[1].discount));
        Assert.Equal([2, 3], ((Chain)e.trick!).tricks.Select(t => ((Jump)t).height));
        // The same '#child' gives the object or its Follower, depending on the field's type. Where
        // the field would take either, the type name after the path decides, as in '#child
        // Follower'.
        Assert.Equal((follower.SceneObject, follower, follower), (e.thing, e.follower, e.any));
        Assert.Equal([follower.SceneObject, follower.Transform, follower], e.mixed);
        Assert.False(follower.Enabled);
        // Between the keys (0, 0) and (2, 4) the curve is straight, so 1.5 gives 3.
        Assert.Equal(3, follower.path.Evaluate(1.5f), 5);
        // DamageWhenEnabled is also 7, so the fields must be filled before the weapon is enabled.
        Assert.Equal(("sword", 7, 7), (e.weapon!.Name, e.weapon.damage, e.weapon.DamageWhenEnabled));
        // The sword names the bow before the bow's element is read, so references can be resolved
        // only once the whole text is known.
        Assert.Same(e.weapons[0], e.weapon.next);
        // The call is written without an argument, so the event's own value, true, is handed to
        // Take.
        e.onToggle.Invoke(true);
        Assert.True(e.Toggled);
    }

    /// <summary>
    /// Each case pairs a faulty text with a part of its message. Columns count from 1 and point to
    /// the name at fault: in the case with two cells, the first Everything ends at column 30, the
    /// second tag opens at 31 and its attribute cell starts at 43. For a stray '&amp;' the column
    /// is that of the sign itself.
    /// </summary>
    [Theory]
    [InlineData("<object><Imag/></object>", "(1,10): error: /text: there is no component type 'Imag'; did you mean 'Image'?")]
    [InlineData("<object><Twice/></object>",
        "2 types are called Twice: write Engine.Tests.Content.Game.Twice or Engine.Tests.Content.OtherGame.Twice")]
    [InlineData("<object name='a'><object name='b'><Image colour='#fff'/></object></object>",
        "(1,42): error: /a/b Image: there is no field 'colour'; did you mean 'color'?")]
    [InlineData("<object><Image color='#12'/></object>",
        "/text Image.color: takes a colour as #rgb, #rgba, #rrggbb or #rrggbbaa, not '#12'")]
    [InlineData("<object><Image type='Slicd'/></object>", "/text Image.type: ImageType has no 'Slicd'; did you mean 'Sliced'?")]
    [InlineData("<object><Text fontSize='big'/></object>", "/text Text.fontSize: takes a number, not 'big'")]
    [InlineData("<object><Everything small='256'/></object>", "takes a whole number that fits into Byte, not '256'")]
    [InlineData("<object><Everything cell='0'/><Everything cell='5'/></object>",
    "(1,43): error: /text Everything.cell: takes 0 to 4, not 5")]
    [InlineData("<object><Everything><cell>-1</cell></Everything></object>", "/text Everything.cell: takes 0 to 4, not -1")]
    [InlineData("<object><Everything offsets='0 0.1; 0 0.6'/></object>", "/text Everything.offsets: takes -0.5 to 0.1, not 0.6")]
    [InlineData("<object><Everything><offset>0 NaN</offset></Everything></object>", "/text Everything.offset: takes -0.5 to 0.1, not NaN")]
    [InlineData("<object><Everything two='1 2 3'/></object>", "takes 2 numbers, not '1 2 3'")]
    [InlineData("<object><Follower target='#btn/tex'/><object name='btn'><object name='text'/></object></object>",
        "there is no object 'btn/tex' below /text; did you mean 'btn/text'?")]
    [InlineData("<object><Everything follower='#/'/></object>", "/text has no Follower; it has Everything")]
    [InlineData("<object><Image sprite='art/x.png'/></object>", "/text Image.sprite: there is no file art/x.png")]
    [InlineData("<object><Button onClick='#/ MainWindow.StartGam 3'/><MainWindow/></object>",
        "MainWindow has no method 'StartGam' that takes 3; did you mean 'StartGame'?")]
    [InlineData("<object><Button onClick='#/ MainWindow.StartGame'/><MainWindow/></object>",
        "MainWindow has no method 'StartGame' without arguments")]
    [InlineData("<object><Button onClick='StartGame'/></object>", "takes calls as \"#path Type.Method argument\", not 'StartGame'")]
    [InlineData("<object><Button onClick='#ok MainWindow.StartGame 3'/></object>", "there is no object 'ok' below /text")]
    [InlineData("<object positon='1 2'/>", "an object has no 'positon'; did you mean 'position'?")]
    [InlineData("<object position='left'/>", "position takes 2 or 3 numbers, not 'left'")]
    [InlineData("<object layer='Ui'/>", "there is no layer 'Ui' in resources/Layers.xml")]
    [InlineData("<object><Everything layerMask='Default | Sky'/></object>", "there is no layer 'Sky' in resources/Layers.xml")]
    [InlineData("<object><Everything sortingLayer='Defalt'/></object>",
        "there is no sorting layer 'Defalt' in resources/Layers.xml; did you mean 'Default'?")]
    [InlineData("<object><Everything><trick height='2'/></Everything></object>", "takes one element that says which Trick")]
    [InlineData("<object><Everything><trick><Jmp/></trick></Everything></object>", "takes one element that says which Trick")]
    [InlineData("<object><Everything><tricks/></Everything></object>", "there is no field 'tricks'; did you mean 'trick'?")]
    [InlineData("<object>stray</object>", "/text: 'stray' stands where only elements can")]
    [InlineData("<object><Image></object>",
        "(1,18): error: The 'Image' start tag on line 1 position 10 does not match the end tag of 'object'.")]
    [InlineData("<object name='salt & pepper'/>", "(1,20): error: '&' has a meaning of its own in markup: in a text it is written &amp;")]
    [InlineData("<object name='?a&b=c'/>", "(1,17): error: '&' has a meaning of its own in markup: in a text it is written &amp;")]
    [InlineData("<object name='Q&A;'/>", "(1,16): error: '&' has a meaning of its own in markup: in a text it is written &amp;")]
    [InlineData("<object name='a < b'/>", "(1,17): error: '<' has a meaning of its own in markup: in a text it is written &lt;")]
    [InlineData("<Weapn damage='1'/>",
        "there is no asset type 'Weapn'; did you mean 'Weapon'?; a template begins with <object>, a scene with <scene>")]
    public void What_is_wrong_is_told_with_its_place_and_the_nearest_right_name(string markup, string expected)
    {
        string message = Assert.Throws<InvalidDataException>(() => Make(markup)).Message;
        // A text that comes from no file is called text.xml in messages.
        Assert.StartsWith("text.xml(", message);
        Assert.Contains(expected, message);
        // Problems are parted by line breaks, so a message without one proves that a single
        // mistake is not reported twice or followed by others that it caused.
        Assert.DoesNotContain('\n', message);
    }

    [Fact]
    public void One_run_finds_all_problems()
    {
        string[] lines = Assert.Throws<InvalidDataException>(() => Make("""
            <object size="1">
              <Image color="red" typ="Sliced"/>
              <Follower target="#nobody" offsets="0 1 0; 0 2"/>
              <Nothing/>
            </object>
            """)).Message.Split('\n');
        // The line number stands between "text.xml(" and the first comma. The comparison is
        // ordered, so problems must come sorted by line, even those of references.
        Assert.Equal([1, 2, 2, 3, 3, 4], lines.Select(l => int.Parse(l["text.xml(".Length..l.IndexOf(',')])));
    }
}
