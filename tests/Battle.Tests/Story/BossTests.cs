/*
 * Tests the health bar of a boss in its two ways of counting. Without stages, 3000 health is split
 * into three equal layers that empty from the top. With stages, the damage taken so far is added
 * up and shown as progress within the stage it falls in. Begin sets the data and resets the hud,
 * and it may be called again on the same hud, as the last test does.
 */
using ContentBuilder;

namespace Battle.Tests;

public sealed class BossTests : IDisposable
{
    readonly World world = new();
    readonly BattleHudBoss hud;

    public BossTests()
    {
        // The buffs stand at 5 6 here, the place to which the last test expects them to return.
        SceneObject field = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object size="720 1280"><CanvasScaler/><BattleHudManager><style><BattleHudStyle/></style></BattleHudManager>
              <object name="boss"><BattleHudBoss mp_bar="#boss/mp" layerText="#boss/layers" level="#boss/badge/level" buffList="#boss/buffs" bar="#boss/a; #boss/b" bar_di="#boss/c; #boss/d"/>
                <object name="mp"><Image/></object><object name="badge"><object name="level"><Text/></object></object><object name="buffs" position="5 6"/><object name="layers"><Text/></object>
                <object name="a"><Image/></object><object name="b"><Image/></object><object name="c"><Image/></object><object name="d"><Image/></object>
              </object>
            </object>
            """))!;
        hud = field.GetInChildren<BattleHudBoss>()!;
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Each pair is the total damage at which a stage begins and ends. Without pairs the boss is an
    /// ordinary one with layers.
    /// </summary>
    void Begin(params (double, double)[] stages)
    {
        BattleHudData data = new() { hp = 3000, hp_max = 3000, mp_max = 100, layerCount = 3 };
        data.bossHpData.isBoss = stages.Length > 0;
        foreach ((double from, double to) in stages) data.bossHpData.AddData(new(from, to));
        hud.SetData(data);
        hud.ResetHud();
    }

    /// <summary>
    /// Text, layer counted from 0, and filled part: "x3 2:1" is the third layer, full.
    /// </summary>
    string Seen => $"{hud.layerText!.text} {hud.targetLayer}:{hud.targetPercent:0.###}";

    [Fact]
    public void Layers_of_health_drain_one_after_the_other_in_time()
    {
        Begin();
        Assert.Equal("x3 2:1", Seen);
        hud.AnimateHp(-1000, 0, 0, 0);
        // 2000 are left, exactly two layers. That counts as layer 1 full, not as layer 2 empty.
        Assert.Equal("x2 1:1", Seen);
        hud.AnimateHp(-1500, 0, 0, 0);
        Assert.Equal("x1 0:0.5", Seen);
        // The target jumps with the blow while the shown layer and percent run after it; 1.1
        // seconds are enough to catch up.
        for (int i = 0; i < 11; i++) world.Step(0.1);
        Assert.Equal((0, 0.5f), (hud.currentLayer, hud.currentPercent));
        // Damage beyond the remaining 500 stops at zero.
        hud.AnimateHp(-9999, 0, 0, 0);
        Assert.Equal("x1 0:0", Seen);
    }

    [Fact]
    public void A_boss_in_stages_counts_the_damage_that_he_took()
    {
        Begin((0, 1000), (1000, 3000), (3000, 6000));
        // The blows add up to 500, 1500, 4000 and 7000. 1500 is 500 into a stage of 2000, so 0.25.
        // In the last stage the bar counts as full, at 4000 as well as beyond its end.
        foreach ((int damage, string expected) in ((int, string)[])[(500, " 0:0.5"), (1000, "x1 1:0.25"), (2500, "x2 2:1"), (3000, "x2 2:1")])
        {
            hud.AnimateHp(-damage, 0, 0, 0);
            Assert.Equal(expected, Seen);
        }
    }

    [Fact]
    public void A_boss_in_stages_leaves_nothing_to_the_next_one_on_his_field()
    {
        (bool, Vector3) Room() => (hud.level!.Transform.Parent!.SceneObject.Active, hud.buffList!.LocalPosition);
        Begin((0, 1000), (1000, 3000));
        Assert.Equal((false, new Vector3(-111, -173, 0)), Room());
        // A boss without stages on the same hud must bring back the badge and the old place of the
        // buffs.
        Begin();
        Assert.Equal((true, new Vector3(5, 6, 0)), Room());
    }
}
