/*
 * Checks how an AI part carries a unit through its life: when its tree starts, why Create may
 * refuse, which events reach the tree, and how units are counted per camp. The tests drive a
 * TestBattle by hand: Begin adds a unit and creates its AI, NextFrame lets trees run, Die, Fire
 * and RunTimers deliver events, and Heard collects what the trees answered through PopoTalk. A
 * frame has to run the subscribing lines of a Listen tree before events are fired at it.
 */
using BattleInterface;

namespace BattleAI.Tests;

public class PartTests
{
    /// <summary>
    /// Count leaves a 1 in prop_life whenever it runs, so a test can reset the property and see
    /// whether it ran again. Listen answers with a different number for each kind of event, or with
    /// the event's own value.
    /// </summary>
    const string Trees = """
        tree Count
          SetCustomParam("ticks", 1, true)
          SetNumProp(prop_life, 1)
        tree Listen
          once all
            SetCustomParam("SubscribeEvent_Die", 1, false)
            SetCustomParam("SubscribeEvent_MasterDie", 1, false)
            SetCustomParam("SubscribeEvent_Hurt", 1, false)
            SetCustomParam("GlobalCounter", 1, false)
          on Event_Die
            PopoTalk(event)
          on Event_MasterDie
            PopoTalk(1000)
          on Event_Hurt
            PopoTalk(2000)
          on Event_CounterUpdate
            PopoTalk(event)
        """;

    readonly TestBattle battle = new(Trees);

    IEnumerable<uint> Heard()
    {
        // Copied into an array before Clear empties the list. The cast throws if a report of
        // another kind was fired.
        uint[] all = [.. battle.Reports.Cast<PopoTalkReportContext>().Select(r => r.PopoID)];
        battle.Reports.Clear();
        return all;
    }

    TestEntity Begin(string tree, uint camp = 1, uint caller = 0)
    {
        TestEntity entity = battle.Add(camp, tree: tree);
        entity.SetPropValue((int)ENTITYPROP.prop_callsid, (int)caller);
        Assert.True(entity.AI!.Create(entity));
        return entity;
    }

    /// <summary>
    /// The wait is prop_born divided by the 100 of a frame, rounded down, but at least one frame:
    /// 1500 gives 15, 250 gives 2 and 0 gives 1. The dead unit keeps the 0 written into prop_life,
    /// which shows that its tree no longer runs.
    /// </summary>
    [Fact]
    public void An_entity_thinks_once_it_is_born_and_as_long_as_it_lives()
    {
        (int Born, int Frames)[] table = [(1500, 15), (0, 1), (250, 2)];
        foreach ((int born, int frames) in table)
        {
            TestEntity entity = battle.Add(1, tree: "Count");
            entity.SetPropValue((int)ENTITYPROP.prop_born, born);
            entity.AI!.Create(entity);
            for (int i = 1; i <= frames; i++)
            {
                Assert.Equal(0, entity.GetPropValue((int)ENTITYPROP.prop_life));
                battle.NextFrame();
            }
            Assert.Equal(1, entity.GetPropValue((int)ENTITYPROP.prop_life));
            entity.SetPropValue((int)ENTITYPROP.prop_life, 0);
            entity.State = EnEntityState.DEAD;
            battle.NextFrame();
            Assert.Equal(0, entity.GetPropValue((int)ENTITYPROP.prop_life));
        }
    }

    [Fact]
    public void Whoever_cannot_think_says_why()
    {
        TestEntity calm = battle.Add(1), lost = battle.Add(1, tree: "Nowhere"), unknown = battle.Add(1), ended = battle.Add(1, tree: "Count");
        unknown.Row = null;
        ended.AI!.Create(ended);
        ended.AI.Destroy();
        lost.SetPropValue((int)ENTITYPROP.prop_id, 9);
        Assert.Equal([true, false, false, false], new[] { calm, lost, unknown, ended }.Select(e => e.AI!.Create(e)));
        Assert.Equal(
            ["CAIPart.Create: Load tree 'Nowhere' FAIL!  sid=2  id=9", "CAIPart.Create: oMonsterCfg == null  sid=3  id=0",
            "CAIPart.Create: m_oEntityController == null  sid=4  id=0"], battle.Said.Select(s => s.Text));
        battle.NextFrame();

        // The earlier failure isn't remembered: the same part can be created once its tree can be
        // found.
        battle.Files["Data/AI/Nowhere.tree"] = "tree Nowhere\n  wait 5"; // a file of its own
        Assert.True(lost.AI!.Create(lost));
    }

    [Fact]
    public void Trees_hear_what_they_asked_for_until_they_are_restored()
    {
        TestEntity caller = battle.Add(1), called = Begin("Listen", caller: caller.Sid), free = Begin("Listen");
        battle.NextFrame();
        battle.NextFrame();
        battle.RunTimers();
        Assert.Equal([2u, 2], Heard()); // both know how many of them there are
        // Nobody called the last one.
        Assert.Equal([called.Sid, caller.Sid, called.Sid, free.Sid, free.Sid], battle.Sinks.Select(s => s.Sid));

        // The called unit listens to its caller's death and answers 1000. For its own death the
        // event's value is the murderer's sid, hence 44 and not 33.
        battle.Die(caller, murderer: 33);
        battle.Fire(BattleEventType.Damage, called.Sid, new Hurt());
        battle.Die(called, murderer: 44);
        Assert.Equal([1000u, 2000, 44], Heard());

        // Restore and Destroy both have to give back the subscriptions and the place in the count.
        called.AI!.Restore();
        free.AI!.Destroy();
        Assert.Empty(battle.Sinks);
        battle.RunTimers();
        Assert.Empty(Heard());
    }

    sealed class Hurt : EventContext
    {
        public override BattleEventType EventType => BattleEventType.Damage;
    }

    [Fact]
    public void Each_camp_is_counted_by_itself()
    {
        TestEntity[] all = [Begin("Listen"), Begin("Listen"), Begin("Listen"), Begin("Listen", camp: 2)];
        battle.NextFrame();
        battle.RunTimers();
        Assert.Equal([3u, 3, 3, 1], Heard());
        battle.Service.AddCounterObserver(EnCounterType.MonsterID4, all[0]); // is counted already
        battle.Service.UpdateCounter(EnCounterType.MonsterID4, 5);
        Assert.Empty(battle.Timers);
        // Leaving changes the count, so a timer is started again and the two left in camp 1 hear
        // 2; camp 2 hears nothing, as its count stayed the same.
        battle.Service.RemoveCounterObserver(all[0]);
        battle.RunTimers();
        Assert.Equal([2u, 2], Heard());
    }
}
