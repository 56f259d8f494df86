/*
 * Battle reports are built through the player the way scripts do it, and the resulting episodes
 * are inspected or played. Begin calls set the current action, and the Append calls attach to it
 * as a target, a vice action or an entry in the list of one hit, so their order decides where
 * things land. ReportStage supplies the player, actors, skills and collected errors. The later
 * tests cover limits, circular episodes, reuse after ClearBattle and the events that scripts can
 * register for.
 */
namespace Battle.Tests;

/// <summary>What scripts may say of a battle, and in which order.</summary>
public sealed class BuildingTests : IDisposable
{
    readonly ReportStage stage = new();
    BattlePlayer Player => stage.Player;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void What_is_appended_follows_from_what_was_begun_last()
    {
        // Nothing has been begun yet, so there is no action to attach to and both calls must do
        // nothing.
        Player.AppendHud(1, -1, 0, 0, 0, 1, 1);
        Assert.Null(Player.AppendAction(1, null, 0));

        Player.BeginSkill(1, [7, 8], "skill", 3);
        EpisodeAction skill = (EpisodeAction)Player.CurrentAction!;
        Player.AppendSegmentTarget([9]);
        // Hit -1 means beside the hits and lands in viceAction, while 2 in the next call names the
        // third hit.
        Player.AppendTalkingBubble(1, "Ha!", -1, 0);
        Player.AppendTalkingBubble(1, "Ha!", 2, 0);
        Player.WeaponPowerChange(13, 1, 5, 0); // beside the skill, not in it
        Player.AppendModifyHp(7, 12, 0);
        Assert.Equal((3, 1, 2), (skill.onHitAction.Count, skill.viceAction!.Count, skill.targets.Count));
        // Asking for hit 2 fills the list up to it, which leaves hit 1 empty; the change of hp
        // went to hit 0.
        Assert.Equal([1, 0, 1], skill.onHitAction.Select(hit => hit.Count));
        Assert.Same(skill, skill.onHitAction[2][0].parent);
        Assert.Throws<ArgumentOutOfRangeException>(() => Player.AppendHud(7, 1, 0, 0, -1, 1, 0));

        Player.RoundStart(2, 4);
        // The round is now the current action, so the skill keeps its two target lists, [7, 8] and
        // [9].
        Player.AppendSegmentTarget([9]);
        Assert.Equal(2, skill.targets.Count);
        Assert.Equal(["EpisodeAction", "EpisodeWeaponHub", "EpisodeRoundStart"], Player.episodes.Select(e => e.GetType().Name));
        Assert.Equal([3, 0, 4], Player.episodes.Select(e => e.reportIndex));
    }

    [Fact]
    public void A_hit_that_no_skill_has_is_refused_before_it_fills_the_memory()
    {
        Player.BeginSkill(1, "skill", 0);
        // The text has to be a real one, so that the last call below can only fail because of its
        // hit.
        EpisodeMultiSegmentFloatText? text = Player.AppendMultiSegmentFloatText();
        Assert.All((Action[])
        [
            () => Player.AppendBuffFx(7, "fire", int.MaxValue),
            () => Player.AppendReviveEpisode(7, [], int.MaxValue),
            () => Player.AppendMultiSegmentFloatTextInfo(7, "red", "9", 0, 0, 0, text, int.MaxValue, null),
        ], append => Assert.Throws<ArgumentOutOfRangeException>(append));
    }

    [Fact]
    public void An_episode_that_a_script_put_into_itself_is_an_error_and_no_more()
    {
        stage.Add(1);
        EpisodeAction skill = stage.Begin(1, ReportStage.Skill(1));
        // The skill now contains itself, so walking through it would never end. The expected
        // exception can be caught, whereas a real stack overflow would end the process.
        skill.AppendViceEpisode(skill);
        Player.RoundStart(1, 0);
        Episode round = Player.CurrentAction!;
        round.AppendSubEpisode(round, 0);
        foreach (Episode endless in (Episode[])[skill, round])
            foreach (Action<Episode> ask in (Action<Episode>[])[e => e.Play(true), e => e.Stop(), e => e.CollectLoadingTask([])])
                Assert.Throws<InsufficientExecutionStackException>(() => ask(endless));
        // The circles are taken out so that nothing walks through them after the test.
        Player.episodes.Clear();
    }

    [Fact]
    public void Nothing_of_the_last_battle_is_left_in_the_next_one()
    {
        stage.Add(1);
        EpisodeAction first = stage.Begin(1, ReportStage.Skill(1));
        Player.AppendAddBuff(1, 3, "flame", 0);
        first.SetSkillProperty("die", 1);
        Episode buff = first.onHitAction[0][0];
        Player.ClearBattle();

        Player.BeginSkill(2, null, 0);
        // ClearBattle gives episodes back and BeginSkill takes the same object again. Without this
        // check the next ones could pass on a new object and prove nothing about resetting.
        Assert.Same(first, Player.CurrentAction);
        Assert.Equal((null, 0, true, 2u), (first.skill, first.GetSkillProperty("die"), first.IsTrackValid(7), first.caster));
        Player.AppendRemoveBuff(2, 4, 0);
        // Adding and removing a buff use the same kind of episode, so the old one returns here and
        // must have lost its icon.
        Assert.Same(buff, first.onHitAction[0][0]);
        Assert.Null(((EpisodeBuffHud)buff).icon);
    }

    [Fact]
    public void Scripts_hear_of_what_only_concerns_them()
    {
        List<string> heard = [];
        BattleEvent.BattleLuaCallBack callback = heard.Add;
        BattleEvent.WeaponPowerEventHandler power = heard.Add;
        // The handler gets the amount first but writes it last: the damage appended as 71, 72, 5
        // is heard as "72 71 5".
        BattleEvent.BattleHpChangeInfo damage = (delta, from, caster) => heard.Add($"{from} {caster} {delta}");
        BattleEvent.BattleRoleDeadInfo dead = id => heard.Add($"{id} dies");
        Player.RegisterOnLuaCallbackHandler(callback);
        Player.RegisterWeaponPowerEventHandler(power);
        Player.RegisterOnHpChangedHandler(damage);
        Player.RegisterOnRoleDeadHandler(dead);
        stage.Add(7);
        stage.Add(13);
        Player.RoundStart(1, 0);
        // Nobody has id 70: the script hears of the buff all the same, and an error is noted.
        Player.AppendRemoveBuff(70, 12, 0);
        Player.AppendCountDamage(71, 72, 5, 0);
        Player.WeaponPowerChange(13, 1, -3, 0);
        // Actor 14 isn't on the stage either, but here the power handler hears nothing and two
        // errors follow.
        Player.WeaponPowerChange(14, 1, -3, 0);
        EpisodeAction skill = stage.Begin(7, ReportStage.Skill(0.3, "0.1 OnLuaCallback shake"));
        // Targets are added to the callback's text, giving shake#7#3,4; the second skill has none
        // and gives stop#13.
        skill.targets.Add([3, 4]);
        skill.SetSkillProperty("die", 1);
        stage.Begin(13, ReportStage.Skill(0.3, "0.1 OnLuaCallback stop"));
        Player.Play();
        stage.Step(2);
        Player.UnRegisterOnLuaCallbackHandler(callback);
        Player.UnRegisterWeaponPowerEventHandler(power);
        Player.UnRegisterOnHpChangedHandler(damage);
        Player.UnRegisterOnRoleDeadHandler(dead);
        Assert.Equal(["removeBuff#70#12", "72 71 5", "-3#13", "7 dies", "shake#7#3,4", "0#13", "stop#13"], heard);
        Assert.Equal(["No pal in battle which id == 70", "No weaponPal in battle which id == 14", "Weapon actor can't find, caster = 14"],
            stage.Errors);
    }
}
