/*
 * Checks how CAIActionSkill picks, keeps and drops a target, and what it does with the outcome of
 * a cast. The constructor gives each test a fresh battle with one unit of camp 1 at the origin and
 * two skills that differ only in their id. A test places enemies along the x axis, calls Search,
 * and then reads the chosen sid or goes on to UseSkill. What the cast and the walk answer is set
 * beforehand in the unit's Result, Ready and Way.
 */
using AIService;
using BattleInterface;
using BattleTrees;

namespace BattleAI.Tests;

public class SkillTests
{
    const uint Sword = 11, Bow = 12;
    const int Enemies = 0x4103; // creatures and buildings on the ground

    readonly TestBattle battle = new();
    readonly TestEntity unit;
    readonly CAIActionSkill skills = new();

    public SkillTests()
    {
        unit = battle.Add(1);
        foreach (uint id in (uint[])[Sword, Bow]) battle.Skills[id] = new() { SearchType = Enemies, AttackRange = 100 };
        skills.Create(unit, [Sword, Bow]);
    }

    /// <summary>
    /// Drops the success flag and gives the sid of the target held afterwards, so a test that needs
    /// to see a failed search calls SearchTarget itself.
    /// </summary>
    uint Search(EnAttackPriority priority)
    {
        skills.SearchTarget(Sword, priority);
        return skills.GetTargetSerial();
    }

    /// <summary>
    /// An ally, a flyer and a filtered unit stand closer than both enemies and must be passed over.
    /// The enemy at 200 is taken although AttackRange is 100, and it is kept even when the other
    /// one moves up to 20.
    /// </summary>
    [Fact]
    public void The_nearest_one_that_the_skill_may_hit_is_the_target_until_it_dies()
    {
        battle.Add(1, 5);
        battle.Add(2, 6, move: 2);
        battle.Add(2, 7).Filtered = true;
        TestEntity enemy = battle.Add(2, 200), nearer = battle.Add(2, 300);
        Assert.Equal(enemy.Sid, Search(EnAttackPriority.NONE));
        nearer.Place = new(20, 0);
        Assert.Equal(enemy.Sid, Search(EnAttackPriority.NONE));
        enemy.State = EnEntityState.DEAD;
        Assert.Equal(nearer.Sid, Search(EnAttackPriority.NONE));
        nearer.State = EnEntityState.DEAD;
        Assert.False(skills.SearchTarget(Sword, EnAttackPriority.NONE));
        Assert.False(skills.SearchTarget(99, EnAttackPriority.NONE)); // no such skill
    }

    /// <summary>
    /// Unlike a search with NONE, a search with a priority gives up the target held before, so the
    /// calls here can follow each other on the same skill.
    /// </summary>
    [Fact]
    public void A_priority_sees_past_the_nearest_but_not_out_of_reach()
    {
        TestEntity soldier = battle.Add(2, 10), wall = battle.Add(2, 60, kind: EntityClass.Building, move: 0), far = battle.Add(2, 90);
        Assert.Equal(wall.Sid, Search(EnAttackPriority.BUILDING));
        Assert.Equal(soldier.Sid, Search(EnAttackPriority.ENTITY));
        Assert.Equal(far.Sid, Search(EnAttackPriority.FAREST));
        Assert.Equal(soldier.Sid, Search(EnAttackPriority.NEAREST));

        TestEntity asFar = battle.Add(2, -90); // offered later, it takes the place
        Assert.Equal(asFar.Sid, Search(EnAttackPriority.FAREST));

        // At 500 the wall is within the eyeshot of 1000 but beyond the attack range of 100, so the
        // search falls back to the nearest enemy, the one at 400.
        wall.Place = new(500, 0); // seen, but no target to be preferred
        soldier.State = EnEntityState.DEAD;
        far.State = asFar.State = EnEntityState.DEAD;
        TestEntity other = battle.Add(2, 400);
        Assert.Equal(other.Sid, Search(EnAttackPriority.BUILDING));
        Assert.Equal(other.Sid, Search(EnAttackPriority.FLY | EnAttackPriority.FLOOR)); // priorities can't be joined
    }

    [Fact]
    public void After_a_cast_the_caster_is_stiff_and_only_the_same_skill_is_ready()
    {
        battle.Add(2, 10);
        Search(EnAttackPriority.NONE);
        Assert.Equal(EnSkillResult.OK, skills.GetSkillResult());
        Assert.True(skills.CanUseSkill(Bow));
        // No frame passes in this test, so it is the calls that use up the stiffness: 250 at 100 a
        // frame takes three more calls, of which the third succeeds.
        unit.Result = new() { StiffTime = 250 };
        Assert.Equal(TreeStatus.Running, skills.UseSkill(Sword));
        Assert.Null(unit.Goal); // it stands, turned towards the target
        Assert.Equal((true, false), (skills.CanUseSkill(Sword), skills.CanUseSkill(Bow)));
        foreach (TreeStatus status in (TreeStatus[])[TreeStatus.Running, TreeStatus.Running, TreeStatus.Success])
            Assert.Equal(status, skills.UseSkill(Bow));
        // The calls with Bow only waited for the end of the stiffness and cast nothing.
        Assert.Equal(1, unit.Casts);
        Assert.True(skills.CanUseSkill(Bow));
        unit.Ready = false;
        Assert.False(skills.CanUseSkill(Sword));
        Assert.Equal(TreeStatus.Failure, skills.UseSkill(Sword));
    }

    /// <summary>
    /// The rows build on each other. The record goes down by 1, then by 100, then by 1 again; a way
    /// that is found removes it, and a missing record reads as int.MaxValue. The last row starts a
    /// new record at that same value, which is why Known is checked as well.
    /// </summary>
    [Fact]
    public void Too_far_a_target_is_walked_to_forgotten_and_remembered_as_hard_to_reach()
    {
        TestEntity enemy = battle.Add(2, 300);
        unit.Result = new() { status = SkillResultStatus.SRS_TOO_FAR };
        (FindPathResult Way, bool Known, int Priority)[] table =
        [
            (FindPathResult.enNotFound, true, int.MaxValue - 1), (FindPathResult.enError, true, int.MaxValue - 101),
            (FindPathResult.enPartical, true, int.MaxValue - 102), (FindPathResult.enFound, false, int.MaxValue),
            (FindPathResult.enPartical, true, int.MaxValue),
        ];
        foreach ((FindPathResult way, bool known, int priority) in table)
        {
            unit.Way = way;
            // Clears the goal, so the one compared below was set by this row's walk.
            unit.StopMove();
            Search(EnAttackPriority.NONE);
            Assert.Equal(TreeStatus.Success, skills.UseSkill(Sword));
            Assert.Equal((EnSkillResult.TooFar, 0u, enemy.Place), (skills.GetSkillResult(), skills.GetTargetSerial(), unit.Goal));
            Assert.Equal((known, priority), (unit.AI!.IsPriorityRecordExist(enemy.Sid), unit.AI.GetTargetPriority(enemy.Sid)));
        }
        // Taking 100 from int.MinValue + 50 would wrap round to a large positive number and make
        // the target look easy; the value has to stop at int.MinValue.
        unit.AI!.SetTargetPriority(enemy.Sid, int.MinValue + 50);
        (unit.Way, unit.Goal) = (FindPathResult.enError, null);
        Search(EnAttackPriority.NONE);
        skills.UseSkill(Sword);
        Assert.Equal(int.MinValue, unit.AI.GetTargetPriority(enemy.Sid));
    }

    /// <summary>
    /// A higher number means easier to reach, and a unit without a record beats both: it is chosen
    /// at 30 although the others stand at 10 and 20. Among the recorded ones 9 wins over 3, again
    /// against the distance.
    /// </summary>
    [Fact]
    public void Among_targets_that_are_hard_to_reach_the_easiest_is_chosen()
    {
        TestEntity hard = battle.Add(2, 10), easier = battle.Add(2, 20), unknown = battle.Add(2, 30);
        unit.AI!.SetTargetPriority(hard.Sid, 3);
        unit.AI.SetTargetPriority(easier.Sid, 9);
        Assert.Equal(unknown.Sid, Search(EnAttackPriority.NONE));
        unknown.State = EnEntityState.DEAD;
        Assert.Equal(easier.Sid, Search(EnAttackPriority.NONE));
    }

    [Fact]
    public void A_forced_target_is_taken_by_skills_that_have_one_and_may()
    {
        TestEntity first = battle.Add(2, 10), flyer = battle.Add(2, 20, move: 2), second = battle.Add(2, 30);
        Search(EnAttackPriority.NONE);
        // Sword can't hit a flyer, so the switch is refused and the old target stays.
        skills.ForceSwitchTarget(flyer);
        Assert.Equal(first.Sid, skills.GetTargetSerial());
        skills.ForceSwitchTarget(second);
        Assert.Equal(second.Sid, skills.GetTargetSerial());
        skills.SearchTarget(Bow, EnAttackPriority.NONE); // had none, so it searches
        Assert.Equal(first.Sid, skills.GetTargetSerial());
    }

    /// <summary>
    /// Two living monsters plus the two that Bow would call make 4, which a limit of 4 still allows
    /// and a limit of 3 doesn't. With Open false the limit isn't reached, even at 0; an unknown
    /// skill with Open true counts as reached.
    /// </summary>
    [Fact]
    public void Calling_has_a_limit_that_counts_the_living()
    {
        battle.Skills[Bow].MonsterNumber = 2;
        TestEntity one = battle.Add(1), two = battle.Add(1);
        foreach (TestEntity monster in (TestEntity[])[one, two, one]) Call(monster); // the same one counts once
        (uint Skill, bool Open, int Limit, bool Reached)[] table =
            [(Bow, true, 4, false), (Bow, true, 3, true), (99, false, 0, false), (99, true, 9, true)];
        foreach ((uint skill, bool open, int limit, bool reached) in table)
            Assert.Equal(reached, skills.IsReachCallMonsterLimit(skill, open, limit));
        battle.Die(one);
        Assert.Equal(1, unit.AI!.GetCallMonsterNum(unit.Sid));
        battle.Die(two);
        Assert.Equal(0, unit.AI.GetCallMonsterNum(unit.Sid));
        // With the last called monster dead, no subscription to a death may be left.
        Assert.Empty(battle.Sinks);

        void Call(TestEntity monster)
        {
            // Create has to run once before the first monster is added; after that the count is
            // above zero and it is skipped.
            if (unit.AI!.GetCallMonsterNum(unit.Sid) == 0) unit.AI.Create(unit);
            unit.AI.AddCallMonster(unit.Sid, monster.Sid, 1);
        }
    }
}
