/*
 * Loses riddles 10 and 81 on purpose and watches what follows. BreakEgg and MissSockets each open
 * their riddle and return at the moment it is lost, before it begins anew. The tests then let the
 * restart happen, or cut in with Reset, Close or Fail during that wait. They tell riddles apart by
 * comparing the level object itself, because a restart replaces it.
 */
using MiniGames.Tests.BrainTeaser.Players;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>Riddles that can be lost begin anew, but only as long as they are played.</summary>
public sealed class LostRiddleTests : RiddleTable
{
    static SceneObject? Played => LevelMgr.Instance.curLevel;
    static T Find<T>() where T : Component => Played!.GetInChildren<T>()!;

    void LetFall(string obstacle)
    {
        Touch(Find<DropLevelBehavior0>().items.Find(item => item.Name == obstacle)!);
        Run(0.2f);
    }

    /// <summary>The egg falls and bursts.</summary>
    void BreakEgg()
    {
        Open(10);
        PhysicsCB egg = Find<PhysicsCB>();
        // With the slide gone first, taking away obstacle "1" lets the egg fall to its end; it is
        // switched off when it bursts.
        LetFall("slide");
        LetFall("1");
        Until(() => !egg.SceneObject.Active);
    }

    /// <summary>The plug flies between two sockets, into the wall.</summary>
    void MissSockets()
    {
        Open(81);
        MoveBothPoint plug = Find<ItemMoveLevelBehavior>().Item1!;
        // Launches the plug when it is within 0.08 of height 0.5, between the sockets.
        Until(() => MathF.Abs(plug.Transform.Position.Y - 0.5f) < 0.08f);
        Touch(new Vector2(270, 40));
        Until(() => !plug.SceneObject.Active);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void What_was_lost_begins_anew_with_its_title(bool egg)
    {
        if (egg) BreakEgg();
        else MissSockets();
        SceneObject lost = Played!;
        Until(() => !ReferenceEquals(lost, Played));
        Run(1);
        Assert.False(lost.Alive);
        Assert.True(GameMgr.Instance!.Title is { Alive: true, text.Length: > 0 });
        RiddlePlayer.Solve(this);
        Until(static () => Result is { ActiveAndEnabled: true });
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_loss_ends_with_its_riddle(bool egg)
    {
        if (egg) BreakEgg();
        else MissSockets();
        // Comes while the restart is still pending. If the old riddle's delay outlived it, the new
        // one would be replaced within these 6 seconds.
        Game.Reset();
        SceneObject again = Played!;
        Run(6);
        Assert.Same(again, Played);

        Game.Close();
        if (egg) BreakEgg();
        else MissSockets();
        Game.Fail();
        Run(6);
        Assert.Null(Played);
    }

    [Fact]
    public void Who_has_landed_stays_and_takes_no_more_touches()
    {
        Open(81);
        MoveBothPoint plug = Find<ItemMoveLevelBehavior>().Item1!;
        SoundSource voices = GameMgr.Instance!.Voices!;
        RiddlePlayer.Solve(this);
        Assert.True(voices.Playing);
        // Waits for the voice to fall silent as well, so that any sound heard after the five
        // touches could only come from them.
        Until(() => plug.rb2!.Kind == BodyKind.Kinematic && !voices.Playing);
        Vector3 place = plug.Transform.Position;
        SceneObject won = Played!;
        for (int i = 0; i < 5; i++) Touch(new Vector2(270, 40));
        Assert.False(voices.Playing);
        Assert.Equal(place, plug.Transform.Position);
        Assert.Same(won, Played);
        Game.Close();
        Assert.Null(SceneObject.Find("Target"));
    }
}
