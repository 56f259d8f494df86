/*
 * Plays whole battles of the drawn punch through Bout, by touches, by calls into the game and by
 * time that Bout steps itself, and judges them by blood, states and the messages that the host has
 * heard. Bout.Begin opens a level, which empties those messages, and presses the start button;
 * Bout.Open stops before the battle. Hero, enemies and level are read from static managers, so a
 * test disposes one Bout before it makes the next.
 */
using System.Diagnostics;
using System.Numerics;
using DovrikEnter;
using Xunit.Abstractions;

namespace MiniGames.Tests.DrawnPunch;

public sealed class BoutTests(ITestOutputHelper output)
{
    [Fact]
    public void Every_level_is_won_by_strokes_at_the_nearest_enemy()
    {
        using Bout bout = new();
        List<int> lost = [];
        for (int level = 1; level <= 30; level++)
        {
            long begun = Stopwatch.GetTimestamp();
            bool won = false;
            for (int attempt = 1; attempt <= 8 && !won; attempt++)
            {
                // Fight draws its pauses from this source, so the seed belongs to one attempt.
                // Eight attempts fit into the ten numbers between two levels: level 1 uses 11 to
                // 18, level 2 uses 21 to 28.
                RandomSource.Shared.Seed((uint)(level * 10 + attempt));
                bout.Begin(level);
                float time = Clock.Now;
                // False also stands for a fight that ran out of its 90 seconds, since Fight looks
                // for a first message that starts with "Finish True".
                won = bout.Fight(90);
                output.WriteLine($"level {level}, attempt {attempt}: {(won ? "won" : "lost")} after {Clock.Now - time:0} s, " +
                    $"blood {Bout.Hero.Blood}, enemies left {Bout.Standing.Length}, {Stopwatch.GetElapsedTime(begun).TotalSeconds:0.0} s to play");
            }
            if (won) continue;
            lost.Add(level);
            foreach (PlayerItemView left in Bout.Standing.Prepend(Bout.Hero))
                output.WriteLine($"  {left.weaponType} at {left.BodyTR.Position}, {left.State}, limp: {left.controller?.isRagdoll}");
        }
        // Lost levels are gathered and judged last, so that one run names them all.
        Assert.Empty(lost);
    }

    [Fact]
    public void A_boss_hurts_who_fights_him_but_not_much()
    {
        using Bout bout = new();
        int left = 0;
        for (uint fight = 1; fight <= 4; fight++)
        {
            RandomSource.Shared.Seed(fight);
            bout.Begin(10);
            Assert.True(bout.Fight(90));
            left += Bout.Hero.Blood;
        }
        // The sum has to lie from 240 to 720, an average of 60 to 180 blood a fight, so that one
        // easy or hard fight alone doesn't decide.
        Assert.InRange(left, 4 * 60, 4 * 180);
    }

    [Fact]
    public void Whoever_is_left_alone_harms_nobody_but_the_hero()
    {
        using Bout bout = new();
        List<string> fallen = [];
        for (int level = 1; level <= 30; level++)
        {
            bout.Begin(level);
            int there = Bout.Standing.Length;
            // Two moves make a short stroke of 120 pixels, from (540, 860) to (540, 740). After it
            // the hero gets no orders for ten seconds, and whoever is missing then has fallen
            // without him being led.
            bout.Dash(-Vector3.UnitZ, 2);
            bout.Run(10);
            if (Bout.Standing.Length < there) fallen.Add($"{level}: {there - Bout.Standing.Length} of {there}");
        }
        Assert.Empty(fallen);
    }

    [Fact]
    public void The_ropes_of_the_first_levels_hold_the_hero_and_not_his_enemies()
    {
        foreach (int level in (int[])[1, 4])
        {
            using Bout bout = new(level);
            for (int i = 0; i < 6; i++)
            {
                bout.Dash(-Vector3.UnitZ, 9);
                bout.Run(0.6);
            }
            // Six strokes of 540 pixels have driven him the same way: on level 1 he must have
            // outlived them, on level 4 he must be dead.
            Assert.Equal(level == 1, Bout.Hero.State != RoleState.Die);
            if (level != 1) continue;
            EnemyItemView enemy = Bout.Standing[0];
            enemy.State = RoleState.Idle; // he doesn't stand against it
            Body3D hips = enemy.BodyTR.Get<Body3D>()!;
            // Until asks its condition before each pass, so the condition itself renews the push
            // of 12 along z. He is through when his body is below -1.
            Assert.True(bout.Until(() =>
            {
                hips.Velocity = hips.Velocity with { Z = 12 };
                return enemy.BodyTR.Position.Y < -1;
            }, 4));
        }
    }

    /// <summary>What carries over from the last battle, on every road to the next one.</summary>
    [Fact]
    public void A_battle_that_was_left_leaves_nothing_behind()
    {
        using Bout bout = new(2);
        int made = Bout.Enemies.Count;
        bout.Game.Reset();
        bout.Run(0.05);
        bout.Game.Reset(); // while the level is still being cleared
        bout.Run(0.5);
        // A second load on top of an unfinished clearing would show here as a higher count of
        // enemies.
        Assert.Equal((made, BattleState.Wait), (Bout.Enemies.Count, Bout.State));

        // the hero falls, and the last enemy behind him
        bout.Press("btnStart");
        Bout.Hero.BeAtk(1000);
        foreach (EnemyItemView enemy in Bout.Standing) enemy.BeAtk(1000);
        bout.Run(0.2);
        // The hero fell first, so the death of the last enemy must leave the clock at its normal
        // pace.
        Assert.Equal((1f, RoleState.Die), (Clock.Scale, Bout.Hero.State));
        bout.Dash(Vector3.UnitZ, 6); // the dead don't rise for a stroke
        Assert.Equal(RoleState.Die, Bout.Hero.State);
        Assert.Empty(bout.Host.Messages);
        bout.Game.Reset(); // before the loss was told
        // Two seconds give a result that was still due the time to arrive; the reset has to have
        // dropped it.
        bout.Run(2);
        Assert.Empty(bout.Host.Messages);

        // a bonus lasts for one battle
        Send.SendMsg(SendType.BeforeBattleBonus, BonusType.IncreasingGloves);
        Assert.Equal((20, 2f), (Bout.Hero.Damage, Bout.Hero.BoxSize));
        bout.Game.Reset();
        bout.Run(0.5);
        Assert.Equal((10, 1f), (Bout.Hero.Damage, Bout.Hero.BoxSize));
        Send.SendMsg(SendType.BeforeBattleBonus, BonusType.Invulnerability);
        // This bonus meets Close where the one before met Reset. That a blow of 50 still costs
        // blood shows that it is gone.
        bout.Game.Close();
        bout.Begin(3);
        Bout.Hero.BeAtk(50);
        Assert.Equal(150, Bout.Hero.Blood);
    }

    [Theory]
    [InlineData(0, 30)]
    [InlineData(-4, 1)]
    [InlineData(31, 9)]
    [InlineData(53, 9)]
    [InlineData(60, 8)]
    public void Levels_begin_again_after_the_last_one(int asked, int played)
    {
        using Bout bout = new();
        bout.Open(asked);
        // The level that is saved is the one that is played, not the one that was asked for: after
        // 31 both numbers are 9.
        Assert.Equal((played, played), (LevelMgr.Instance.Level, LocalSave.GetInt(LevelMgr.LEVEL)));
        Assert.Equal(LevelMgr.Instance.EnemyPointList.Count, Bout.Enemies.Count);
    }

    /// <summary>Won is won, whatever the player does before he has been told, and whatever becomes of the hero.</summary>
    [Theory]
    [InlineData(0.5)] // while the last one falls slowly
    [InlineData(3)] // K.O.
    public void Whoever_goes_on_during_the_cheers_has_won(double seconds)
    {
        using Bout bout = new();
        (string What, Action Do, string[] Heard)[] ways =
        [
            ("Back", bout.Game.Close, ["Finish True True 0", "Close"]), ("Again", bout.Game.Reset, ["Finish True True 0"]),
            ("the game's own button", bout.Game.Fail, ["Finish True True 0"]),
            ("nothing", () => bout.Run(4), ["Finish True True 0"]),
        ];
        foreach ((string what, Action way, string[] heard) in ways)
        {
            // Begin returns to level 2, wherever the way before has led.
            bout.Begin(2);
            foreach (EnemyItemView enemy in Bout.Standing) enemy.BeAtk(1000);
            bout.Run(seconds);
            // Nothing has been told yet after either wait, so what is heard below comes from the
            // way itself, or from the four seconds that "nothing" lets pass.
            Assert.Empty(bout.Host.Messages);
            Bout.Hero.BodyTR.Position = new(0, -3, 0); // he slides off the ring
            bout.Run(0.1);
            way();
            Assert.True(heard.SequenceEqual(bout.Host.Messages), $"{what}: {string.Join(", ", bout.Host.Messages)}");
            if (what != "Again") continue;
            bout.Run(0.5);
            Assert.Equal((3, 3, BattleState.Wait), (LevelMgr.Instance.Level, LevelMgr.Instance.LogLevel, Bout.State));
        }
    }

    [Fact]
    public void A_win_is_told_once_and_leads_to_the_next_level()
    {
        using Bout bout = new(1);
        foreach (EnemyItemView enemy in Bout.Standing) enemy.BeAtk(1000);
        Assert.True(bout.Until(() => bout.Host.Messages.Count > 0, 8));
        // The hero dies after the win was told, and that must not bring a second result.
        Bout.Hero.BeAtk(1000);
        bout.Run(2);
        Assert.Equal(["Finish True True 0"], bout.Host.Messages);
        bout.Game.Reset();
        bout.Run(0.5);
        Assert.Equal((2, 2), (LevelMgr.Instance.Level, LevelMgr.Instance.LogLevel));
    }
}
