/*
 * Tests the numbers that float over heroes: how they are shortened and scaled, where they stand,
 * and when they go away. The constructor builds a canvas with a manager and two styles and links
 * it with the hub of a ReportStage. Most tests call FloatText directly, let time pass and read the
 * manager's textList; the last one reaches it through the hits of a skill. Positions are measured
 * on the canvas, so tests that look at them set a battle camera first.
 */
using ContentBuilder;

namespace Battle.Tests;

public sealed class FloatTextTests : IDisposable
{
    readonly ReportStage stage = new();
    readonly BattleFloatTextManager texts;

    public FloatTextTests()
    {
        // "damage" plays a clip of 0.5 seconds and grows with the share of health lost. "total"
        // has a fixed duration of -1 and stays until it is cleared. The canvas is 1280 high, so
        // its edges lie 640 from the middle.
        SceneObject canvas = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object size="720 1280">
              <BattleFloatTextManager><styles><BattleFloatTextStyleCollection><styles>
                <BattleFloatTextStyle styleName="damage">
                  <animation><AnimationClip><curve field="position.y" keys="0 0; 0.5 9"/></AnimationClip></animation>
                  <scaleInfos><scaleInfo playerProperty="HP" enable="true"><scaleRanges><scaleRange max="0.1"/><scaleRange max="0.3" scale="1.2"/><scaleRange scale="1.5"/></scaleRanges></scaleInfo></scaleInfos>
                </BattleFloatTextStyle>
                <BattleFloatTextStyle styleName="total"><animationInfo durationType="FixedTime" duration="-1"/></BattleFloatTextStyle>
              </styles></BattleFloatTextStyleCollection></styles></BattleFloatTextManager>
              <object name="FloatText"><object name="Tween"><HorizontalGroup/><object name="Text"><Text/></object><object name="picture"><Image/></object></object></object>
            </object>
            """))!;
        texts = canvas.Get<BattleFloatTextManager>()!;
        stage.Hub.textManager = texts;
        texts.hub = stage.Hub;
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Inactive objects are searched too, so texts that still wait for their time are listed as
    /// well.
    /// </summary>
    string Shown() => string.Join("; ", texts.textList.Select(text => text.animated!.GetInChildren<Text>(true)!.text));

    /// <summary>
    /// Only numbers with a sign are shortened. From 100000 on they are written in k, and above
    /// 1000000 in m, so exactly 1000000 is still "1000k". The rest is cut off and not rounded:
    /// 123456.7 becomes 123k.
    /// </summary>
    [Theory]
    [InlineData("-99999", "-99999")]
    [InlineData("-100000", "-100k")]
    [InlineData("+1000000", "+1000k")]
    [InlineData("+1000001", "+1m")]
    [InlineData("- 123456.7", "- 123k")]
    [InlineData("-5000000000", "-5000m")] // beyond 32 bits
    [InlineData("+120000 of +1200001", "+120k of +1m")] // one stands inside the other
    [InlineData("120000", "120000")]
    public void Large_numbers_are_shortened(string text, string expected) => Assert.Equal(expected, texts.FormatByUnits(text, null));

    [Fact]
    public void Heavy_blows_are_written_large()
    {
        Role role = stage.Add(1);
        // With 1000 health, 50 is a share of 0.05 and falls in the first range, 200 is 0.2 and
        // gets 1.2, and 2000 is beyond each limit and gets 1.5.
        role.hudData.hp_max = 1000;
        BattleFloatTextStyle style = texts.styles!.GetStyleByName("damage")!;
        // Healing changes nothing.
        foreach ((double damage, float scale) in ((double, float)[])[(-50, 1), (-200, 1.2f), (-2000, 1.5f), (50, 1.5f)])
        {
            // The scale is stored in the shared style, so the order of the cases matters: healing
            // leaves the 1.5 of the blow before it.
            texts.CalculateTextScale(style, [damage], role, -1);
            Assert.Equal(new Vector3(scale), style.Scale);
        }
    }

    [Fact]
    public void Texts_end_by_themselves_or_with_the_battle_and_are_used_again()
    {
        Role role = stage.Add(1);
        texts.FloatText("damage", "-7", role.node!.Transform, 0.2f, false, 0, 0, role, null);
        texts.FloatText("total", "-9", role.node.Transform, 0, false, 0, 0, role, null);
        // A style name that is not in the collection shows nothing and does not throw.
        texts.FloatText("unknown", "-1", role.node.Transform, 0, false, 0, 0, role, null);
        Assert.Equal("-7; -9", Shown());
        // The texts must go on when the transform they follow is destroyed.
        EngineObject.DestroyNow(role.node.SceneObject); // whom they follow
        // "-7" waits 0.2 and plays for 0.5, so it is over after one second, while "-9" has no end
        // of its own.
        stage.Step(1);
        Assert.Equal("-9", Shown());
        texts.Clear();
        Assert.Equal("", Shown());
        // The cleared texts are back in the pools, from which later ones are taken.
        Assert.Equal((2, 3), (texts.goPools.Count, texts.textPools.Count));
    }

    [Fact]
    public void A_text_stays_with_its_hero_in_the_picture_and_keeps_its_size()
    {
        Role role = stage.Add(1);
        // 7 of 10 health is a share of 0.7, which gives the scale of 1.5 expected below.
        role.hudData.hp_max = 10;
        Camera camera = stage.Hub.battleCamera = new SceneObject("view").Add<Camera>();
        camera.Transform.Position = new(0, 0, -9);
        // The canvas moves with the camera. When the camera goes right, the hero moves left in the
        // picture, and his texts must move left with him.
        texts.Transform.SetParent(camera.Transform);
        texts.FloatText("damage", "-7", role.node!.Transform, 0, false, 0, 0, role, null);
        texts.FloatText("damage", "-7", role.node.Transform, 0.2f, false, 0, 0, role, null);
        BattleFloatText now = texts.textList.First!.Value, later = texts.textList.Last!.Value;
        Vector2 before = now.rect!.AnchoredPosition;
        camera.Transform.Position += new Vector3(1, 0, 0);
        stage.Step(0.1);
        Assert.True(now.rect.AnchoredPosition.X < before.X);
        // The clip moves the text but must not take its scale away.
        Assert.Equal(new Vector3(1.5f), now.animated!.Transform.LocalScale);
        while (!later.root!.Active) stage.World.Step(0.05);
        // The later text was asked for before the camera moved. It must appear where the hero is
        // now, not where he was then.
        Assert.Equal(now.rect.AnchoredPosition.X, later.rect!.AnchoredPosition.X); // in its first frame already

        texts.FloatText("total", "-9", role.node.Transform, 0, false, 0, 0, role, null); // stays when its animation is over
        // The 0.5 seconds of an ordinary text are over, and this one still has to follow.
        stage.Step(0.5);
        BattleFloatText total = texts.textList.Last!.Value;
        before = total.rect!.AnchoredPosition;
        camera.Transform.Position += new Vector3(1, 0, 0);
        stage.Step(0.1);
        Assert.True(total.rect.AnchoredPosition.X < before.X);
    }

    /// <summary>
    /// At 5 and -5 the hero stands at the edge of what the camera sees, where texts have less room
    /// to give way.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)] // where the picture ends
    [InlineData(-5)]
    public void Texts_over_one_hero_keep_apart_wherever_he_is_seen(float place)
    {
        Camera camera = stage.Hub.battleCamera = new SceneObject("view").Add<Camera>();
        camera.Transform.Position = new(0, 0, -9);
        Role role = stage.Add(1);
        role.node!.Transform.Position = new(0, place, 0);
        // Two equal heights and one only 10 away would overlap if the manager took them as they
        // are.
        foreach (float height in (float[])[0, 0, 70, 10])
            texts.FloatText("damage", "-7", role.node.Transform, 0, false, 0, height, role, null);
        float[] heights = [.. texts.textList.Select(static text => text.rect!.AnchoredPosition.Y).Order()];
        // Sorted by height, neighbours must be at least 20 apart, yet not more than 100, so that
        // the stack stays together.
        for (int i = 1; i < heights.Length; i++) Assert.InRange(heights[i] - heights[i - 1], 20, 100);
        Assert.InRange(heights[0], -640, heights[^1]);
        Assert.InRange(heights[^1], heights[0], 640);
    }

    /// <summary>
    /// One second is played with 60 or with 20 pictures, as the spacing must hold with long steps
    /// too.
    /// </summary>
    [Theory]
    [InlineData(60)]
    [InlineData(20)]
    public void A_flurry_of_numbers_stays_near_its_hero_and_can_be_read(int pictures)
    {
        Camera camera = stage.Hub.battleCamera = new SceneObject("view").Add<Camera>();
        camera.Transform.Position = new(0, 0, -9);
        Role[] beside = [stage.Add(1), stage.Add(2)];
        beside[1].node!.Transform.Position = new(2, 0, 0);
        // Each hero gets eight numbers 0.08 apart, the last after 0.56 seconds, so many are
        // visible together.
        foreach (Role role in beside)
            for (int hit = 0; hit < 8; hit++)
                texts.FloatText("damage", $"-{100 + hit}", role.node!.Transform, hit * 0.08f, false, 0, 50, role, null);
        int most = 0;
        for (int frame = 0; frame < pictures; frame++)
        {
            stage.World.Step(1.0 / pictures);
            // Texts that still wait have an inactive root and take no room yet.
            BattleFloatText[] seen = [.. texts.textList.Where(static text => text.root!.Active)];
            // The clip moves the inner object, so the visible place is the text's position plus
            // that offset.
            Vector2[] places =
                [.. seen.Select(static text => text.rect!.AnchoredPosition + text.animated!.Transform.LocalPosition.AsVector2())];
            for (int i = 0; i < seen.Length; i++)
            {
                // The hero's place is brought from the world to the screen and then into the
                // canvas, so that it can be compared with the texts.
                Assert.True(((LayoutRect)texts.Transform).TryGetLocalPoint(
                    camera.WorldToScreen(seen[i].binded!.Position).AsVector2(), camera, out Vector2 hero));
                Assert.InRange(Vector2.Distance(places[i], hero), 0, 200);
                // Each pair is compared once. It is enough to be apart in one direction: more than
                // 50 sideways or more than 25 in height.
                for (int j = 0; j < i; j++)
                    Assert.True(Vector2.Abs(places[i] - places[j]) is var apart && (apart.X > 50 || apart.Y > 25), $"{places[i]} {places[j]}");
            }
            most = Math.Max(most, seen.Length);
        }
        // Of the 16 numbers at least 10 must be seen at once, so room must not be made by hiding
        // most of them.
        Assert.InRange(most, 10, 16);
    }

    [Fact]
    public void Where_heroes_stand_in_a_crowd_each_keeps_his_newest_number()
    {
        stage.Hub.battleCamera = new SceneObject("view").Add<Camera>();
        stage.Hub.battleCamera.Transform.Position = new(0, 0, -9);
        // Ids 1 to 12 are all roles, and all twelve stand in one place, so there is not enough
        // room for 36 texts.
        Role[] crowd = [.. Enumerable.Range(1, 12).Select(id => stage.Add((uint)id))];
        foreach (Role role in crowd)
            for (int hit = 0; hit < 3; hit++) texts.FloatText("damage", $"-{100 + hit}", role.node!.Transform, 0, false, 0, 50, role, null);
        // Older texts may give way, but the last one of each hero must be his third, "-102".
        Assert.All(crowd, role => Assert.Equal("-102",
            texts.textList.Last(text => text.binded == role.node!.Transform).animated!.GetInChildren<Text>(true)!.text));
    }

    [Fact]
    public void One_text_shows_the_hits_of_a_flurry_one_after_the_other_also_in_the_replay()
    {
        stage.Add(1);
        EpisodeAction action = stage.Begin(1, ReportStage.Skill(1, "0.1 OnHit 0", "0.3 OnHit 1", "0.5 OnHit 2"));
        EpisodeMultiSegmentFloatText total = stage.Player.AppendMultiSegmentFloatText()!;
        // The entries are added as 2, 0, 1 but must be shown by the number of their hit: hit 0
        // shows "-1".
        foreach (int hit in (int[])[2, 0, 1]) // in any order
        {
            stage.Player.AppendMultiSegmentFloatTextInfo(1, "total", $"-{hit + 1}", 0, 0, 0, total, hit, null);
            stage.Player.AppendHud(1, -1, 0, 0, hit, 1, 1);
        }
        // The second time plays the same action again, so nothing may be used up by the first.
        for (int time = 0; time < 2; time++)
        {
            action.Play(false);
            foreach (string expected in (string[])["-1", "-2", "-3"])
            {
                // The hits come at 0.1, 0.3 and 0.5 and are looked at after 0.2, 0.4 and 0.6, each
                // 0.1 after its own hit.
                stage.Step(0.2);
                Assert.Equal(expected, Shown());
            }
            action.Stop();
            // The text of the first playing must be gone before the second begins.
            texts.Reset();
        }
        Assert.Empty(stage.Errors);
    }
}
