/*
 * Checks what a hero's bars show for given health, energy, shield and buffs, and what resets,
 * clearing and death leave behind. Begin loads the data and starts the manager; a test then
 * changes values on the hud, and Bars steps time and reads the images as fractions. Changes go to
 * the hud at once, while the images that follow are moved by the frames. Errors that the code logs
 * are collected in a list, so that a test can expect none or an exact text.
 */
using ContentBuilder;
using Ostra.Base;

namespace Battle.Tests;

/// <summary>The bars of a hero with 100 of health, 50 of energy and a level.</summary>
public sealed class HudTests : IDisposable
{
    readonly World world = new();
    readonly BattleHudManager manager;
    readonly BattleHud hud;
    readonly List<string> errors = [];

    /// <summary>
    /// Listens before the field is built, so that errors during its setup are collected too. The
    /// style's speed of 0.5 means that a following bar moves half of its length in a second.
    /// </summary>
    public HudTests()
    {
        Log.Message += Listen;
        SceneObject field = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object size="720 1280">
              <CanvasScaler/><BattleHudManager><style><BattleHudStyle animatSpeed="0.5"/></style></BattleHudManager>
              <object name="hud" size="200 20">
                <BattleHud hp_bg="#hud/hp" hp_di="#hud/hp/lost" hp_bar="#hud/hp/bar" mp_bg="#hud/mp" mp_bar="#hud/mp/bar"
                           sp_bg="#hud/sp" sp_bar="#hud/hp/shield" level="#hud/level" buffList="#hud/buffs Transform">
                  <hpBlinkGraphics>
                    <hpBlinkGraphic showModel="Trigger" graphic="#hud/danger"/><hpBlinkGraphic showModel="Always" graphic="#hud/hp"/>
                  </hpBlinkGraphics>
                </BattleHud>
                <object name="hp" size="200 20"><Image/>
                  <object name="lost" size="200 20"><Image type="Filled" fillMethod="Horizontal"/></object>
                  <object name="bar" size="200 20"><Image type="Filled" fillMethod="Horizontal"/></object>
                  <object name="shield" size="200 20"><Image type="Filled" fillMethod="Horizontal"/></object>
                </object>
                <object name="mp" size="100 10"><Image/><object name="bar" size="100 10"><Image type="Filled" fillMethod="Horizontal"/></object></object>
                <object name="sp" size="200 10"><Image/></object>
                <object name="level"><Text/></object>
                <object name="buffs"/>
                <object name="danger" active="false"><Image/></object>
              </object>
            </object>
            """));
        manager = field.Get<BattleHudManager>()!;
        hud = manager.huds.Single();
    }

    /// <summary>
    /// Log.Message is static; without leaving it, this instance would go on hearing the errors of
    /// later tests.
    /// </summary>
    public void Dispose()
    {
        Log.Message -= Listen;
        world.Dispose();
    }

    void Listen(LogMessage message)
    {
        if (message.Level >= LogLevel.Error) errors.Add(message.Text);
    }

    /// <summary>
    /// The direction and the data have to be there before InitializeAfterLoad, which takes the
    /// present values as those that Reset returns to.
    /// </summary>
    void Begin(BattleHudStyle.Direction direction, double hp = 100, float mp = 25)
    {
        hud.directionOverride = direction;
        hud.SetData(new() { hp = hp, hp_max = 100, mp = mp, mp_max = 50, sp_max = 100, level = 7 });
        manager.InitializeAfterLoad();
    }

    /// <summary>Health, what trails behind it, energy, shield: all from 0 to 1.</summary>
    string Bars(double after = 0)
    {
        // The margin catches what is left by subtracting 0.05 again and again; otherwise a rest
        // near zero could add a frame.
        for (; after > 1e-6; after -= 0.05) world.Step(0.05);
        return string.Join(' ', new[] { hud.hp_bar, hud.hp_di, hud.mp_bar, hud.sp_bar! }.Select(bar =>
        {
            // A bar may shrink in width, in height or by its fill amount. Multiplying all three
            // shares gives the same number for each direction, as the two that aren't used stay at
            // 1. Energy is measured against its own background, the rest against that of the
            // health. An inactive bar counts as 0.
            Vector2 full = (bar == hud.mp_bar ? hud.mp_bg : hud.hp_bg).Layout.Size;
            float part = bar.SceneObject.Active ? bar.FillAmount * bar.Layout.Size.X / full.X * bar.Layout.Size.Y / full.Y : 0;
            return $"{part:0.##}";
        }));
    }

    [Theory]
    [InlineData(BattleHudStyle.Direction.Horizontal)]
    [InlineData(BattleHudStyle.Direction.Vertical)]
    [InlineData(BattleHudStyle.Direction.Fill)]
    public void Health_jumps_and_the_others_follow(BattleHudStyle.Direction direction)
    {
        Begin(direction, 80);
        Assert.Equal("0.8 0.8 0.5 0", Bars(0.2));
        Assert.Equal("7", hud.level!.text);
        // Health drops from 80 to 50 at once. What trails behind loses 0.5 a second: 0.8 - 0.4 *
        // 0.5 = 0.6. Energy rises at the same speed from 0.5 to 0.7.
        hud.AnimateHp(-30, 2, 1, 30);
        hud.AnimateMp(25);
        Assert.Equal("0.5 0.8 0.5 0", Bars());
        Assert.Equal("0.5 0.6 0.7 0", Bars(0.4));
        Assert.Equal("0.5 0.5 1 0", Bars(1));
        // Losing more than there is stops at 0, and the trail goes down from 0.5 to 0.4 in 0.2
        // seconds.
        hud.AnimateHp(-500, 2, 1, 500);
        Assert.Equal("0 0.4 1 0", Bars(0.2));
        manager.Reset();
        Assert.Equal("0.8 0.8 0.5 0", Bars(0.2));
        Assert.Empty(errors);
    }

    [Fact]
    public void What_the_report_says_stays_within_the_bar()
    {
        Begin(BattleHudStyle.Direction.Fill);
        hud.AnimateHp(-99, 0, 1, 0);
        // 0.2 of 100 would be 0.002 of the bar, but a hero with any health left keeps at least
        // 0.01.
        hud.ModifyHp(1, 0.2);
        Assert.StartsWith("0.01 ", Bars()); // he still lives
        hud.ModifyMaxHp(1, 0);
        Assert.Equal((1, 0.2), (hud.data!.hp_max, hud.hp));
        // With large health the report's numbers are thousandths: 200,000 makes a maximum of 200,
        // 500,000 is cut down to it, and a loss of 2,500 takes 2.5, which leaves 197.5.
        hud.data.isLargeHp = true;
        hud.ModifyMaxHp(1, 200_000);
        hud.ModifyHp(1, 500_000);
        hud.AnimateHp(-2500, 0, 1, 0);
        Assert.Equal(197.5, hud.hp);
        Assert.Empty(errors);

        // 25 - 40 gives -15, which is logged as it is, while the stored energy stops at 0. The
        // gain of 80 afterwards fills the bar and goes no further than 1.
        hud.AnimateMp(-40);
        Assert.Equal(("异常扣除能量，能量为负:-15", 0), (errors.Single(), hud.mp));
        hud.AnimateMp(80);
        Assert.Contains(" 1 ", Bars(3));
        // A maximum of 0 can't be divided by, so the shield reports an error.
        hud.data.sp_max = 0;
        hud.AnimateSp(5);
        Assert.Equal("Invalid sp max value", errors[^1]);
    }

    [Fact]
    public void Every_showing_begins_with_the_health_that_the_battle_was_loaded_with()
    {
        (double, double) Health() => (hud.hp, hud.data!.hp_max);
        Begin(BattleHudStyle.Direction.Fill, 80);
        // Two rounds show that the changes of one showing don't slip into the starting values of
        // the next.
        for (int showing = 0; showing < 2; showing++)
        {
            hud.ModifyMaxHp(1, 50);
            hud.ModifyHp(1, 20);
            Assert.Equal((20, 50), Health());
            manager.Reset();
            Assert.Equal((80, 100), Health());
        }
        hud.ModifyHp(1, 20);
        // Initializing again makes the present health of 20 the new start, so the following Reset
        // no longer goes back to 80.
        manager.InitializeAfterLoad(); // he stays for the next enemies
        manager.Reset();
        Assert.Equal((20, 100), Health());
    }

    [Fact]
    public void A_shield_lies_behind_the_health_or_over_its_end()
    {
        (double Hp, int Shield, float Shown, FillOrigin From)[] table =
        [
            (60, 30, 0.9f, FillOrigin.Left), (80, 50, 0.5f, FillOrigin.Right), (100, 100, 1, FillOrigin.Right), (50, 0, 0, FillOrigin.Left),
        ];
        foreach ((double hp, int shield, float shown, FillOrigin from) in table)
        {
            Begin(BattleHudStyle.Direction.Fill, hp);
            hud.AnimateSp(shield);
            world.Step(0.02);
            // A shield starts growing where the health ends, so that it is seen from the first
            // frame. One frame of 0.02 seconds adds about 0.01, well within the margin. With full
            // health it grows from 0.
            float hidden = hp < 100 ? (float)hp / 100 : 0; // behind the health, or there is none yet
            if (shield > 0) Assert.InRange(hud.sp_bar!.FillAmount, hidden, hidden + 0.02f);
            Bars(6);
            Assert.Equal((shield > 0, shield == 0), (hud.sp_bar!.SceneObject.Active, hud.sp_bg!.SceneObject.Active));
            if (shield > 0) Assert.Equal((shown, from), (MathF.Round(hud.sp_bar.FillAmount, 3), hud.sp_bar.FillOrigin));
            hud.AnimateSp(-100);
        }
    }

    [Fact]
    public void Buffs_are_counted_and_leave_with_the_hero_or_with_the_battle()
    {
        Begin(BattleHudStyle.Direction.Fill);
        GameObjectPool.Initialize();
        manager.style!.buffIcons = DataAsset.Create<Ostra.UI.SpriteAssets>();
        manager.style.buffTemplate = Markup.Make<SceneObject>("<object><Image/><object name='count'><Text/></object></object>");
        Role role = new(null) { id = 3 };
        // The same buff twice makes one icon with the count 2; a single one hides its count, which
        // Icons writes as "-".
        hud.AddBuff(role, 7, "fire");
        hud.AddBuff(role, 7, null);
        hud.AddBuff(role, 8, "ice");
        Assert.Equal("2 -", Icons());
        hud.RemoveBuff(3, 7);
        Assert.Equal("- -", Icons());
        hud.RemoveBuff(3, 7);
        // Nothing of buff 7 is left here, and role 4 has no buff 8. Both removals must leave the
        // remaining icon alone.
        hud.RemoveBuff(3, 7);
        hud.RemoveBuff(4, 8);
        Assert.Equal("-", Icons());
        hud.NotifyDead();
        Assert.Equal("", Icons());
        hud.AddBuff(role, 7, "fire");
        manager.Reset(); // the battle begins anew
        Assert.Equal("", Icons());
        GameObjectPool.Destroy();

        string Icons()
        {
            // The frame lets removed icons leave the field before they are counted.
            world.Step(0.02);
            return string.Join(' ', hud.buffList!.GetAllInChildren<Text>().Select(count => count.Enabled ? count.text : "-"));
        }
    }

    [Fact]
    public void Full_energy_shines_and_danger_blinks_until_the_battle_is_cleared()
    {
        GameObjectPool.Initialize();
        manager.style!.enableHpWarningBlink = true;
        manager.style.mpEffect = Markup.Make<SceneObject>("<object/>");
        Material own = new(Shader.Find("Sprite")!);
        own.SetFloat("_UseUIBlink", 0);
        hud.hp_bg.Material = own;
        for (int battle = 0; battle < 3; battle++)
        {
            // Both values start one short of their limit: 49 of 50 energy doesn't shine, and 31 of
            // 100 health isn't danger, but 30 is.
            Begin(BattleHudStyle.Direction.Fill, hp: 31, mp: 49);
            Assert.Equal((false, false, own), Look());
            hud.AnimateMp(1);
            hud.AnimateHp(-1, 0, 1, 1);
            (bool shines, bool danger, Material? blinking) = Look();
            // The blinking is done on a copy of the material. The hero's own one must not get the
            // keyword, as others may share it.
            Assert.True(shines && danger && blinking!.HasKeyword("UI_BLINK") && !own.HasKeyword("UI_BLINK"));
            if (battle == 0)
            {
                hud.AnimateMp(-1);
                hud.AnimateHp(1, 0, 1, 0);
                Assert.Equal((false, false, own), Look());
                hud.AnimateHp(-1, 0, 1, 0);
                // Leaving danger puts the own material back but keeps the copy, and the next
                // danger uses the same one again.
                Assert.Same(blinking, Look().Material);
            }
            manager.Clear();
            Assert.Equal((false, false, own), Look());
            world.Step(0.02);
            // Clear gives up the copy, which is gone after a frame. Without that, every battle
            // would leave a material behind.
            Assert.False(blinking!.Alive);
        }
        GameObjectPool.Destroy();

        (bool Shines, bool Danger, Material? Material) Look() =>
            (hud.effect != null, hud.hpBlinkGraphics[0].graphic!.SceneObject.Active, hud.hp_bg.Material);
    }

    [Fact]
    public void Bars_are_there_for_those_who_live()
    {
        Begin(BattleHudStyle.Direction.Fill, 50);
        // The role is matched to its bar through the shared hud data, not through an id.
        Role role = new(null) { hudData = hud.data! };
        manager.NotifyDead(role);
        Assert.False(hud.SceneObject.Active);
        manager.NotifyRevive(role);
        Assert.True(hud.SceneObject.Active);
        manager.FadeInBar();
        Bars(1);
        // Half of the alpha is reached after a second; the tolerance allows for a frame more or
        // less. The images must carry the same alpha as the manager.
        Assert.Equal(0.5f, manager.alpha, 0.06f);
        Assert.Equal(manager.alpha, hud.hp_bar.Color.A);
        // A place without data hides its bar on Reset, and further frames must cope with the
        // missing data without logging an error.
        hud.SetData(null);
        manager.Reset();
        Assert.False(hud.SceneObject.Active);
        Bars(0.1);
        Assert.Empty(errors);
    }
}
