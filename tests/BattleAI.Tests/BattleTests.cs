/*
 * Runs whole battles with the rules and the stage loaded from the built asset bundles, and checks
 * that they can be repeated, come to an end and do not allocate while units think. A field is
 * stepped directly in most cases; the first one lets the stage step it from world frames. Deaths
 * are caused by setting health to zero and take effect in the next step. The bundles stay open for
 * the life of the instance and are closed before the world is disposed.
 */
using System.Reflection;
using Armies;
using Engine;
using Engine.Tests;

namespace BattleAI.Tests;

/// <summary>Battles with the game's own rules, trees and stage.</summary>
public sealed class BattleTests : IDisposable
{
    readonly World world;
    readonly Bundle[] bundles;

    public BattleTests()
    {
        // The build writes the path of the player into the metadata of this assembly; the content
        // lies in folders next to it.
        string folder = Path.GetDirectoryName(typeof(BattleTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .Single(a => a.Key == "Player").Value)!;
        Resources.Folder = Path.Combine(folder, "resources");
        world = new();
        folder = Path.Combine(folder, "package/AssetBundles/Android");
        // The armies bundle has to stay last, because the rules and the screen are loaded through
        // bundles[^1].
        bundles = [.. new[] { "Data", "common", "arena", "armies" }.Select(name => Bundle.Open(Path.Combine(folder, name))!)];
    }

    public void Dispose()
    {
        foreach (Bundle bundle in bundles) bundle.Close(true);
        world.Dispose();
    }

    Rules Rules => bundles[^1].Load<Rules>("Rules")!;

    [Fact]
    public void The_same_seed_gives_the_same_battle_at_any_speed_and_frame_rate()
    {
        (double Frame, float Speed)[] table = [(1 / 60.0, 4), (1 / 144.0, 7.3f), (0.3, 2)];
        List<(uint, int, uint)> ends = [];
        List<string> errors = [];
        Log.Message += Hear;
        void Hear(LogMessage message)
        {
            if (message.Level >= LogLevel.Error) errors.Add(message.Text + message.Stack);
        }
        // The pairs cover very different amounts of game time in a frame, from about 0.05 seconds
        // (7.3 / 144) to 0.6 (0.3 * 2). If the steps of the field depended on the frame, the
        // results would drift apart.
        foreach ((double frame, float speed) in table)
        {
            SceneObject screen = EngineObject.Copy(bundles[^1].Load<SceneObject>("Armies")!);
            ArmyStage stage = screen.GetInChildren<ArmyStage>()!;
            stage.speed = speed;
            stage.Begin(2);
            while (stage.Field!.Winner == 0) world.Step(frame);
            ends.Add((stage.Field.Winner, stage.Field.CastCount, stage.Field.EndedAt));
            EngineObject.DestroyNow(screen);
        }
        // Winner, number of casts and time of the end have to agree in all three runs, so only one
        // distinct entry remains.
        Assert.Single(ends.Distinct());
        Log.Message -= Hear;
        Assert.Empty(errors);
    }

    [Fact]
    public void Every_battle_ends_and_both_camps_can_win()
    {
        // Indexed by the winner, where 0 stands for a battle that had none when the time limit was
        // reached.
        int[] wins = new int[3];
        HashSet<int> casts = [];
        for (uint seed = 1; seed <= 40; seed++)
        {
            Field field = new(Rules, seed);
            while (field.Winner == 0 && field.Time < 600_000) field.Step();
            wins[field.Winner]++;
            casts.Add(field.CastCount);
            field.Close();
        }
        Assert.Equal(0, wins[0]);
        Assert.InRange(wins[1], 10, 30);
        Assert.True(casts.Count > 20, "seeds hardly differ");
    }

    [Fact]
    public void Thinking_needs_no_memory_and_its_steps_are_told_to_who_listens()
    {
        Rules rules = Rules;
        // With a billion health nobody dies during the measurement, so the same units go on
        // thinking and casting.
        foreach (Monster monster in rules.monsters) monster.health = 1_000_000_000;
        Field field = new(rules, 3, withArmies: false);
        // Even i stand in camp 1 at x = 800 and odd ones in camp 2 at x = 1100, and either camp
        // gets ten of both kinds.
        for (int i = 0; i < 40; i++) field.Add(i % 4 < 2 ? 1 : 3, (uint)i % 2 + 1, 800 + i % 2 * 300, 20 + i * 16);
        field.Add(1, 1, 1850, 680); // sees nobody
        // A first run before the measurement lets lists and caches grow to their size, which would
        // otherwise count as memory.
        for (int i = 0; i < 400; i++) field.Step();
        int casts = field.CastCount;
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 400; i++) field.Step();
        }));
        // Proves that the measured steps were busy ones, as an idle field would need no memory
        // either.
        Assert.True(field.CastCount > casts + 200);

        List<string> told = [];
        // Set after the measurement, because the texts for a listener do need memory.
        field.Listener = (_, text) => told.Add(text);
        for (int i = 0; i < 40; i++) field.Step();
        Assert.Contains(told, text => text.StartsWith("[AI-UseSkill]: Use skill SUCC.  uiSkillID="));
    }

    /// <summary>Looks around when somebody dies.</summary>
    sealed class Witness(Field field) : BattleInterface.IEventExecuteSink
    {
        public List<int> Seen { get; } = [];

        public void OnExecute(BattleInterface.EnEventSourceType type, uint sid, BattleInterface.IBattleField at,
            BattleInterface.EventContext? context)
        {
            List<BattleInterface.IMapUnit> there = [];
            // The circle lies around the far corner of the field. The farthest unit stands 140 and
            // 40 away from it, about 146, so the radius of 300 takes in all three.
            field.GetBattleMap().GetUnitsByCircle(new(field.Rules.width, field.Rules.height), 300, ref there, static _ => false);
            Seen.Add(there.Count);
        }
    }

    [Fact]
    public void Who_hears_of_a_death_sees_those_who_are_left()
    {
        Field field = new(Rules, 1, withArmies: false);
        Witness witness = new(field);
        for (int i = 0; i < 3; i++)
        {
            Unit unit = field.Add(1, 1, field.Rules.width - 40 - i * 50, field.Rules.height - 40)!;
            field.GetEventDispatcher().Subscribe(witness, (int)BattleInterface.BattleEventType.EntityDie,
                BattleInterface.EnEventSourceType.ENTITY, unit.Sid);
            unit.SetPropValue((int)BattleInterface.ENTITYPROP.prop_hp, 0);
        }
        field.Step();
        // All three are at zero health before the one step, yet they leave one after another: the
        // first to die is already gone from the map when its death is told, and two are left.
        Assert.Equal([2, 1, 0], witness.Seen);
    }

    [Fact]
    public void Wolves_go_with_their_caller_and_a_fallen_castle_ends_the_battle()
    {
        Field field = new(Rules, 1, withArmies: false);
        Unit caller = field.Add(5, 1, 400, 300)!, castle = field.Add(9, 2, 700, 300)!;
        while (field.Units.Count < 6) field.Step();
        // The loop above ended with caller, castle and four wolves. The extra steps show that no
        // more are called.
        for (int i = 0; i < 200; i++) field.Step();
        Assert.Equal(4, field.Units.Count(unit => unit.Row.look == "wolf")); // as many as its tree wants
        caller.SetPropValue((int)BattleInterface.ENTITYPROP.prop_hp, 0);
        // Two steps, as the wolves may fall a step later than their caller.
        for (int i = 0; i < 2; i++) field.Step();
        Assert.DoesNotContain(field.Units, unit => unit.Row.look == "wolf");
        castle.SetPropValue((int)BattleInterface.ENTITYPROP.prop_hp, 0);
        field.Step();
        Assert.Equal((1u, null), (field.Winner, field.Base(2)));
    }
}
