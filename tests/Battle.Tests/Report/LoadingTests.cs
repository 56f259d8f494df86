namespace Battle.Tests;

/// <summary>What a battle of the real content waits for before it begins.</summary>
public sealed class LoadingTests : ContentTests
{
    [Fact]
    public void A_battle_begins_without_what_does_not_exist_and_says_what_that_is()
    {
        Add(1, 0, knight);
        player.SetupPrelude("no/prelude");
        player.SetupPreludeCutscene("no/scene");
        player.SetupSuspend(1, "no/halt");
        player.BeginSkill(1, "no/skill", 0);
        player.AppendAction(1, "no/reaction", 0);
        player.AppendBuffFx(1, "no/flash", 0);
        player.AppendAddSustainedBuffFx(1, 1, 1, "no/ice", 0);
        player.AppendWinningStreak(1, 1, "no/stars", 0, 0, 0, 0);
        player.EndSkill();
        player.BeginSkill(1, "", 1);
        Load();
        foreach (string missing in (string[])["prelude", "scene", "halt", "skill", "reaction", "flash", "ice", "stars"])
            Assert.Contains($"no/{missing} never comes", errors);
    }

    [Fact]
    public void Of_several_fields_and_backgrounds_the_last_that_was_named_is_shown()
    {
        const string other = "art/maps/battle/layout/field_F3B3_F3B3_1.prefab", place = "art/maps/battle/background/";
        Add(1, 0, knight);
        player.SetBackground(place + "meadow.prefab");
        player.Load();
        player.SetLayout(other, -1);
        Until(() => player.hub != null);
        Until(() => player.backgroundLoader.loadingState == LoadingState.Loading);
        player.SetBackground(place + "cavern.prefab");
        Load();
        Assert.Equal("F3B3", player.hub!.Get<BattleLayoutDescriptor>()!.descriptor[..4]);
        Assert.StartsWith("cavern", player.backgroundLoader.background!.Name);
        Assert.Single(SceneObject.FindAll<BattleComponentHub>());
    }
}
