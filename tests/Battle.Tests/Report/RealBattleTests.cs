using System.Reflection;
using Ostra.Base;
using Ostra.Script;

namespace Battle.Tests;

/// <summary>The battles that people play, from the home screen on.</summary>
[Collection(nameof(RealGame))]
public sealed class RealBattleTests(RealGame game)
{
    void Open()
    {
        game.Errors.Clear();
        game.Open("battle");
    }

    void Leave()
    {
        game.Run("require('arena').back()");
        game.StepUntil(RealGame.IsHome);
        Assert.Empty(game.Errors);
    }

    static BattlePlayer Player => BattlePlayer.Instance!;
    void Begins() => game.StepUntil(static () => BattlePlayer.Instance is { Alive: true, playingAction: not null });
    string[] Bars() => [.. Player.roles.Values.Select(role => $"{role.node!.Hud!.SceneObject.Active} {role.node.Hud.hp} {role.node.Hud.mp}")];

    static void Click(string path)
    {
        SceneObject button = Player.Transform.Parent!.Find("screen/" + path)!.SceneObject;
        if (button.ActiveInHierarchy) button.Get<Ostra.UI.StateButton>()!.onClick.Invoke();
    }

    [Fact]
    public void Fifty_battles_in_a_row_leave_nothing_behind()
    {
        Open();
        long before = Memory(10), after = Memory(50);
        Assert.InRange(after - before, long.MinValue, 300_000);
        Leave();

        long Memory(int battles)
        {
            for (int i = 0; i < battles; i++)
            {
                Begins();
                game.Step(40);
                game.Run($"game.entry:Open({1 + i % 2}, nil, function() end)");
            }
            return GC.GetTotalMemory(forceFullCollection: true);
        }
    }

    [Fact]
    public void A_battle_that_is_given_up_is_lost_whatever_comes_of_it()
    {
        Open();
        Begins();
        game.Lines.Clear();
        game.Run("game.entry:Fail()");
        Player.Stop();
        game.Step(300);
        Assert.Equal("mini-game battle, level 1: Finish false", Assert.Single(game.Lines, static line => line.Contains(": Finish ")));
        Leave();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_battle_that_is_given_up_while_it_loads_is_lost_and_does_not_come(int frames)
    {
        Open();
        Begins();
        game.Run("lost = 0 game.entry:Open(2, nil, function(_, values) lost = lost + 1 assert(not values[0]) end)");
        game.Step(frames);
        game.Run("game.entry:Fail() game.entry:Fail()");
        game.Step(300);
        Assert.Null(Player.playingAction);
        game.Run("assert(lost == 1, lost) game.entry:Reset()");
        Begins();
        game.Run("game.entry:Fail() assert(lost == 2, lost)");
        Leave();
    }

    [Fact]
    public void A_replay_begins_as_the_battle_did_also_after_its_end_was_shown()
    {
        Open();
        Begins();
        string[] atFirst = [.. Player.roles.Values.Select(role => $"True {role.hudData.hp} 0")];
        game.Step(300);
        Player.Stop();
        Assert.Contains(Bars(), bars => bars.StartsWith("False 0 "));
        game.Run("game.entry:Reset()");
        Assert.Equal(atFirst, Bars());
        Assert.All(Player.roles.Values, role => Assert.True(role.node!.card!.SceneObject.ActiveInHierarchy));
        game.Lines.Clear();
        game.StepUntil(() => game.Lines.Contains("mini-game battle, level 1: Finish true"));
        Leave();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(5)]
    public void A_replay_is_the_same_show_and_ends_the_same_however_fast_its_frames_come(int level)
    {
        Open();
        Begins();
        game.Run($"game.entry:Open({level}, nil, function() end)");
        Begins();
        string[] first = Watch(1 / 30.0), end = Bars();
        Assert.Equal(first, Watch(1 / 30.0));
        foreach (double frame in (double[])[1 / 60.0, 0.1])
        {
            Watch(frame); // whoever is just busy, or just not any more, may take a blow in another way
            Assert.Equal(end, Bars());
        }
        Leave();

        string[] Watch(double frame)
        {
            List<string> story = [];
            bool over = false;
            BattleEvent.RoundActionBindHandler acts = (_, skill, action) =>
                story.Add($"{action.caster} {skill.Name}: {string.Join(' ', Bars())}");
            BattleEvent.BattleEventHandler ends = name => over = name == "BattleEnd";
            Player.Replay();
            BattleEvent.OnRoundActionBind += acts;
            BattleEvent.OnBattleEvent += ends;
            for (int i = 0; i < 10000 && !over; i++) game.World.Step(frame);
            BattleEvent.OnRoundActionBind -= acts;
            BattleEvent.OnBattleEvent -= ends;
            return [.. story];
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(15)]
    [InlineData(200)]
    public void Whoever_leaves_takes_along_what_he_listens_to(int frames)
    {
        for (int i = 0; i < 3; i++)
        {
            Open();
            game.Step(frames);
            Leave();
            Assert.Empty(typeof(BattleEvent).GetFields().Where(slot => slot.GetValue(null) is not null).Select(slot => slot.Name));
            Assert.Empty(BattlePlayer.activeList);
        }
    }

    [Fact]
    public void A_player_who_is_destroyed_gives_back_the_field_and_its_heroes()
    {
        game.Start();
        SceneObject? screen = null;
        AssetLoader.LoadAssetAsync("battle/screen", "", template => screen = EngineObject.Copy((SceneObject)template!));
        game.StepUntil(() => screen != null);
        BattlePlayer player = Player;
        player.BattleBegin(1);
        player.RegisterActor(1, 0, "art/characters/knight.prefab");
        player.Load();
        game.StepUntil(() => player.roles[1].IsLoaded());
        SceneObject field = player.hub!.SceneObject, hero = player.roles[1].roleGO!;
        EngineObject.DestroyNow(screen);
        Assert.True(field && hero);
        Assert.False(field.ActiveInHierarchy || hero.ActiveInHierarchy);
        Assert.Empty(GameObjectPool.CorruptedObjectPools());
        AssetLoader.UnloadAssetBundle("battle/screen", false);
    }

    /// <summary>As children play: everything at any moment, and taps on the field between.</summary>
    [Fact]
    public void Nothing_that_is_done_in_a_wild_row_breaks_a_battle()
    {
        Open();
        RandomSource chance = new(1);
        bool faster = false;
        for (int i = 0; i < 400; i++)
        {
            Begins();
            switch (chance.Range(0, 8))
            {
                case 0: Click("skip"); break;
                case 1: game.Run("game.entry:Reset()"); break;
                case 2: game.Run($"game.entry:Open({chance.Range(1, 7)}, nil, function() end)"); break;
                case 3: Player.SkipToPostlude(); break;
                case 4:
                    Leave();
                    Assert.Equal(1, Clock.Scale);
                    Open();
                    break;
                case 5:
                    Click("pace");
                    faster |= Clock.Scale == 2;
                    break;
                default:
                    Vector2 place = new(chance.Range(0, 720), chance.Range(0, 2) == 0 ? chance.Range(130, 540) : chance.Range(720, 1150));
                    Input.Post(InputEvent.Press(place));
                    game.Step(1);
                    Input.Post(InputEvent.Release(place));
                    break;
            }
            game.Step(chance.Range(0, 5) == 0 ? chance.Range(0, 200) : chance.Range(0, 12));
        }
        Leave();
        Assert.Equal((0, 1), (BattlePlayer.activeList.Count, Clock.Scale));
        Assert.True(faster);
    }

    [Fact]
    public void A_battle_that_is_shown_again_needs_no_new_effects()
    {
        Open();
        Begins();
        HashSet<ParticleConfig> first = Watch(), again = Watch();
        Assert.NotEmpty(first);
        Assert.Subset(first, again);
        Leave();

        HashSet<ParticleConfig> Watch()
        {
            HashSet<ParticleConfig> seen = [];
            Player.Replay();
            for (int i = 0; i < 300; i++)
            {
                game.Step(1);
                seen.UnionWith(SceneObject.FindAll<ParticleConfig>());
            }
            return seen;
        }
    }

    [Fact]
    public void Whoever_fights_next_is_neither_lit_nor_frozen_nor_faded()
    {
        Open();
        RandomSource chance = new(4);
        HashSet<string> seen = [];
        for (int i = 0; i < 30; i++)
        {
            Begins();
            game.Step(16); // what was dark clears up
            Assert.Equal([], Marks());
            for (int n = chance.Range(20, 100); n > 0; n--)
            {
                game.Step(10);
                seen.UnionWith(Marks());
            }
            switch (i % 4)
            {
                case 0: game.Run("game.entry:Reset()"); break;
                case 1: game.Run($"game.entry:Open({1 + i % 3}, nil, function() end)"); break;
                case 2:
                    Player.Stop();
                    game.Step(60);
                    Assert.Equal([], Marks());
                    game.Run("game.entry:Reset()");
                    break;
                default:
                    Leave();
                    Open();
                    break;
            }
        }
        Leave();
        Assert.Equal(["dark", "faded", "frozen", "lit", "near"], seen.Order());

        static IEnumerable<string> Marks()
        {
            BattlePlayer player = Player;
            if (player.dimPlaneRenderer!.Get<SpriteRenderer>() is { ActiveAndEnabled: true, Color.A: > 0 }) yield return "dark";
            if (player.hub!.Zoom != 1) yield return "near";
            foreach (BattleActorNode node in player.roles.Values.Select(static role => role.node!))
            {
                if (node.card!.meshes.Concat(node.card.spriteMeshes.OfType<Renderer>()).Any(static part => part.SortingLayer != "Default")
                    || node.Hud!.Get<Canvas>() is { Alive: true, SortingLayer: "HudLayer1" }) yield return "lit";
                if (node.card.animator!.Speed == 0) yield return "frozen";
                if (node.card.spriteMeshes.Any(static part => SpriteMeshInstanceReflection.GetColor(part).A < 1)) yield return "faded";
            }
        }
    }

    [Fact]
    public void Who_is_frozen_when_the_rest_is_skipped_cheers_as_the_others_do()
    {
        Open();
        Begins();
        game.Step(150); // the heroes have come
        foreach (Role role in Player.roles.Values) role.node!.Hud!.AddBuff(role, 1, "frozen");
        Click("skip");
        game.Step(60);
        Role[] winners = [.. Player.roles.Values.Where(static role => !role.IsDead())];
        Assert.NotEmpty(winners);
        Assert.All(winners, static role => Assert.DoesNotContain(1, role.node!.Hud!.buffs![role.id]));
        Leave();
    }

    [Fact]
    public void Every_battle_ends_well()
    {
        Open();
        Begins();
        game.Run("""
            lost = {}
            function count() return #require "battles" end
            function try(level) game.entry:Open(level, nil, function(_, values) if not values[0] then lost[#lost + 1] = level end end) end
            """);
        int battles = LuaEnvironment.LuaEnv!.Get<Func<int>>("count")!();
        for (int level = 1; level <= battles; level++)
        {
            game.Run($"try({level})");
            Begins();
            Player.Stop();
        }
        game.Run("assert(#lost == 0, 'lost: ' .. table.concat(lost, ', '))");
        Leave();
    }
}
