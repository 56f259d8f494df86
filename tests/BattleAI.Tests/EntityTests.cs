/*
 * Checks the helpers that decision trees call, on hand-placed entities of a small test battle:
 * target types, distances, movement, counting of neighbours, marching, calling monsters, and the
 * agent's health and parameters. The test battle records what the helpers ask of it, such as the
 * moves of a unit and the entities created, and the cases compare those records. Some cases go
 * through several situations with the same entities, so they stop units or clear the records in
 * between.
 */
using AIService;
using BattleInterface;
using Vector2 = BattleInterface.Vector2;

namespace BattleAI.Tests;

public class EntityTests
{
    readonly TestBattle battle = new();

    [Fact]
    public void A_target_is_told_by_relation_kind_and_movement()
    {
        TestEntity own = battle.Add(1), friend = battle.Add(1, move: 2), flyer = battle.Add(2, move: 2),
            castle = battle.Add(2, kind: EntityClass.Building | EntityClass.Base, move: 0);
        int[] types = [.. new[] { own, friend, flyer, castle }.Select(target => ExternalHelper.GetSkillTargetType(own, target))];
        // The highest digit is the relation (1 oneself, 2 friend, 4 enemy), the next one the
        // movement given to Add, and the last one the kind, 1 for a creature and 2 for a building.
        Assert.Equal([0x1101, 0x2201, 0x4201, 0x4002], types);
        flyer.Context = null;
        // Without a context the relation cannot be told, so its digit is missing: 0x4201 becomes
        // 0x201.
        Assert.Equal(0x201, ExternalHelper.GetSkillTargetType(own, flyer));

        Assert.True(CAIActionMisc.CheckTargetClass(castle, EntityClass.Building));
        // All the classes asked for must be present. The castle is a building but no creature, so
        // the pair fails.
        Assert.False(CAIActionMisc.CheckTargetClass(castle, EntityClass.Creature | EntityClass.Building));
    }

    [Fact]
    public void Distances_are_cut_to_whole_numbers_and_hold_on_large_maps()
    {
        TestEntity a = battle.Add(1), b = battle.Add(1, 3, 4);
        Assert.Equal(5, CAIActionMisc.GetEntityDistance(a, b));
        // The root of 2 is 1.41 and is cut to 1.
        b.Place = new(1, 1);
        Assert.Equal(1, CAIActionMisc.GetEntityDistance(a, b));
        // The squares add up to 250 000 000 000, far beyond an int, so the sum has to be made in a
        // wider type.
        b.Place = new(300_000, -400_000);
        Assert.Equal(500_000, CAIActionMisc.GetEntityDistance(a, b));
        // A missing entity counts as farthest away, so it never wins a search for the nearest.
        Assert.Equal(int.MaxValue, CAIActionMisc.GetEntityDistance(a, null));
    }

    [Fact]
    public void Who_is_on_the_way_is_not_sent_again()
    {
        TestEntity unit = battle.Add(1);
        unit.Way = FindPathResult.enPartical;
        Vector2 goal = new(50, 0);
        Assert.True(CAIActionMisc.MoveToDestPos(unit, ref goal, out FindPathResult result));
        Assert.Equal((1, FindPathResult.enPartical), (unit.Moves, result));
        // The unit is already under way, so the call succeeds with enFound and starts no second
        // move. Only after a stop does the same goal count as a new order.
        Assert.True(CAIActionMisc.MoveToDestPos(unit, ref goal, out result));
        Assert.Equal((1, FindPathResult.enFound), (unit.Moves, result));
        CAIActionMisc.StopMove(unit);
        CAIActionMisc.MoveToDestPos(unit, ref goal, out _);
        Assert.Equal(2, unit.Moves);
    }

    [Fact]
    public void Neighbours_are_counted_by_camp()
    {
        TestEntity unit = battle.Add(1);
        battle.Add(1, 10);
        battle.Add(1, 500);
        battle.Add(2, 20);
        // An entity without a context belongs to no camp that could be compared and is left out,
        // so one enemy is counted and not two.
        battle.Add(2, 30).Context = null;
        Assert.Equal((1, 1), (CAIActionMisc.GetAroundEntityCount(unit, 100, true), CAIActionMisc.GetAroundEntityCount(unit, 100, false)));
        // The friend at exactly 500 is counted, so the radius includes its edge. The unit itself
        // is not.
        Assert.Equal(2, CAIActionMisc.GetAroundEntityCount(unit, 500, true));
    }

    [Fact]
    public void An_army_marches_on_the_nearest_walls_of_the_enemy()
    {
        // The keep is a base at 100 and the tower a building at 200. Kind 2 leads to the tower
        // although it is farther, and 3 allows both, so the nearer keep wins.
        TestEntity unit = battle.Add(1), keep = battle.Add(2, 100, kind: EntityClass.Base),
            tower = battle.Add(2, 200, kind: EntityClass.Building), own = battle.Add(1, 50, kind: EntityClass.Building);
        (int Kinds, bool Own, TestEntity Goal)[] table =
            [(0, false, keep), (1, false, keep), (2, false, tower), (3, false, keep), (0, true, own)];
        foreach ((int kinds, bool ownCamp, TestEntity goal) in table)
        {
            // A unit on its way would not be sent again and would keep the goal of the row before.
            unit.StopMove();
            CAIActionMisc.MoveToEnemyBase(unit, ownCamp, kinds);
            Assert.Equal(goal.Place, unit.Goal);
        }
        keep.State = tower.State = EnEntityState.DEAD;
        unit.StopMove();
        CAIActionMisc.MoveToEnemyBase(unit, false, 3);
        Assert.Null(unit.Goal);
    }

    [Fact]
    public void Called_monsters_have_the_owners_camp_and_the_right_level()
    {
        TestEntity caller = battle.Add(1, 40), owner = battle.Add(2);
        caller.SetPropValue((int)ENTITYPROP.prop_id, 7);
        // Group 5 exists in levels 1 and 2, group 6 in level 1 alone. The caller's own row, 7, has
        // level 2.
        battle.Monsters.AddRange(
        [
            new() { id = 7, groupId = 1, groupLevel = 2 }, new() { id = 20, groupId = 5, groupLevel = 1 },
            new() { id = 21, groupId = 5, groupLevel = 2 }, new() { id = 30, groupId = 6, groupLevel = 1 },
        ]);

        // Monster 20 asked for at level 2 becomes 21 of the same group, while FieldNo keeps the
        // 20. Camp and master come from the owner, not from the caller.
        CAIActionMisc.CallMonster(caller, 20, 2, owner.Sid, 50, 10, false, 2);
        CreateEntityContext[] two = [.. battle.Created];
        Assert.Equal([(21u, 2u, owner.GetMasterID(), 20u, 50), (21u, 2u, owner.GetMasterID(), 20u, 51)],
            two.Select(c => (c.EntityID, c.CampID, c.MasterID, c.FieldNo, c.Position.x)));

        (uint Monster, bool Dynamic, int Level, uint Id)[] table =
            [(20, true, 0, 21), (20, false, 9, 20), (30, true, 0, 30), (99, false, 1, 99)];
        // With the dynamic flag the caller's level 2 is used, so 20 becomes 21. Where the group
        // lacks the wanted level, as with 9 or for monster 30, or where the monster is unknown,
        // the id stays as it was asked.
        foreach ((uint monster, bool dynamic, int level, uint id) in table)
        {
            battle.Created.Clear();
            CAIActionMisc.CallMonster(caller, monster, 1, 0, 50, 0, dynamic, level);
            // There is no free place so near, so they come where the caller stands.
            Assert.Equal((id, 1u, 40), battle.Created.Select(c => (c.EntityID, c.CampID, c.Position.x)).Single());
        }
        battle.Created.Clear();
        CAIActionMisc.CallMonster(caller, 20, 3, 77, 50, 10, false, 1); // nobody has this sid
        CAIActionMisc.CallMonster(caller, 20, 0, 0, 50, 10, false, 1);
        Assert.Empty(battle.Created);
    }

    [Fact]
    public void Trees_read_health_in_percent_and_parameters_call_their_handlers()
    {
        TestEntity unit = battle.Add(1);
        CEntityController agent = new();
        agent.Create(unit, []);
        (int Health, int Most, int Percent)[] table = [(333, 1000, 33), (5, 0, 0), (2_000_000_000, 2_000_000_000, 100), (-1, 1000, 0)];
        // The rows cover cutting (33.3 to 33), a maximum of zero, a product with 100 that would
        // overflow an int, and health below zero, which reads as 0.
        foreach ((int health, int most, int percent) in table)
        {
            unit.SetPropValue((int)ENTITYPROP.prop_hp, health);
            unit.SetPropValue((int)ENTITYPROP.prop_max_hp, most);
            Assert.Equal(percent, agent.GetPercentHP(false));
        }
        Assert.Equal(-1, agent.GetPercentHP(true));
        Assert.Equal(0.25f, agent.GetRandom());
        Assert.Equal(BattleTrees.TreeStatus.Failure, agent.UseSkill(5));

        List<int> heard = [];
        agent.AddCustomParamHandler("x", (_, value) => heard.Add(value));
        agent.SetCustomParam("x", 5, true);
        agent.SetCustomParam("x", 5, true);
        // The last argument adds to the parameter instead of setting it: the handler hears the 5
        // that was passed each time, while the stored value grows to 10.
        Assert.Equal([5, 5], heard);
        Assert.Equal(10, agent.GetCustomParam("x"));
    }
}
