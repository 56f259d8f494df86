/*
 * Opens the skill workshop in the running game and drives its preview as a user would: choose
 * heroes, show a skill, seek, step, let it run, and leave the page. The preview owns the director
 * and the battle player, and the local helpers read the director's time, advance the world at
 * thirty frames a second and collect the places of visible effects. The last part checks that
 * clock, switches and preview mode are as they were before the page opened.
 */
using Ostra.Base;

namespace Battle.Tests;

/// <summary>The page on which skills are tried, as people open it from the workshop.</summary>
[Collection(nameof(RealGame))]
public class SkillWorkshopTests(RealGame game)
{
    [Fact]
    public void Every_skill_can_be_tried_and_nothing_of_it_is_left()
    {
        game.Start();
        float longest = Clock.LongestFrame;
        game.Run("""Open("scenes", "SkillWorkshop", {"battle/workshop"})""");
        // The page loads over several frames, so the bench may exist before its first skill does;
        // both are awaited.
        game.StepUntil(() => SceneObject.Find("bench") is { Alive: true } bench && bench.Get<SkillPreview>()!.Skill != null);
        SkillPreview preview = SceneObject.Find("bench")!.Get<SkillPreview>()!;
        BattlePlayer player = preview.GetInChildren<BattlePlayer>()!;

        preview.Buff = preview.buffs[0];
        preview.Lit = true;
        Assert.NotEmpty(preview.Skills);
        foreach (Timeline skill in preview.Skills)
        {
            // The heroes take turns over the skills, starting again from the first when there are
            // more skills than heroes.
            preview.ShowHeroes(preview.heroes[Array.IndexOf(preview.Skills, skill) % preview.heroes.Count], null);
            preview.Show(skill);
            Assert.Equal(0, player.roles[2].node!.card!.animator!.Speed);
            Steps(20);
            preview.Seek((float)skill.Length / 2);
            Steps(3);
            Assert.Equal(skill.Length / 2, Now(), 4);
            preview.Step();
            Steps(5);
            // One step is a frame of 1/30 second, about 0.0333, hence the upper bound. The lower
            // one proves that time moved at all.
            Assert.InRange(Now() - skill.Length / 2, 0.001, 0.034); // less in bullet time
            preview.Halted = false;
            // A skill of 2 seconds gets 60 + 40 steps, so it runs past its end and into the next
            // round.
            Steps((int)(skill.Length * 30) + 40); // to its end, and from the beginning
        }
        Assert.DoesNotContain(preview.Skills, static skill => skill.Name.StartsWith("opening")); // it moves the field, not heroes

        // At any moment all is where it is while the skill plays.
        foreach (string name in (string[])["flurry", "leap", "shot"])
        {
            preview.Show(preview.Skills.Single(skill => skill.Name.StartsWith(name)));
            float late = (float)preview.Skill!.Length * 0.7f;
            while (Now() < late) Steps(1);
            Vector3[] played = Places();
            // Seeking to the moment just reached by playing must put the effects where playing had
            // put them, within 0.3.
            preview.Seek((float)Now());
            Assert.NotEmpty(played);
            Assert.All(Places().Zip(played), static pair => Assert.InRange((pair.First - pair.Second).Length(), 0, 0.3f));
            preview.Halted = false;
        }
        SkillEditHelper helper = preview.Get<SkillEditHelper>()!;
        helper.defenderPos = 40;
        preview.ShowHeroes(null, null); // there is no such place: nobody stands there, and nothing plays
        Assert.Single(game.Errors);
        Assert.Empty(player.roles);
        Steps(60);
        // The expected error is cleared, because the list has to be empty at the end.
        game.Errors.Clear();
        helper.defenderPos = 8;
        preview.ShowHeroes(null, null);
        Assert.Equal(2, player.roles.Count);

        // The page is left slowed and halted on purpose, so that closing it has something to
        // restore.
        preview.Speed = 0.1f;
        preview.Halted = true;

        game.Run("""Open("workshop")""");
        game.StepUntil(() => SceneObject.Find("Workshop(Clone)") != null);
        Assert.Equal((1, longest, false), (Clock.Scale, Clock.LongestFrame, Ostra.Battle.TimelinePreview.Active));
        Assert.False(Config.EnableMoveAttackBehaviour || Config.EnableDimEffect || Config.EnableCrazingBehaviour);
        Assert.Empty(game.Errors);

        static Vector3[] Places() => [.. SceneObject.FindAll<ParticleConfig>()
            .SelectMany(static effect => (SceneObject?[])[effect.sourceEffect, effect.destEffect, effect.flyingEffect])
            .OfType<SceneObject>().Where(static part => part.ActiveInHierarchy).Select(static part => part.Transform.Position)];
        double Now() => preview.Get<Director>()!.Time;
        void Steps(int count) { for (int i = 0; i < count; i++) game.World.Step(1 / 30.0); }
    }
}
