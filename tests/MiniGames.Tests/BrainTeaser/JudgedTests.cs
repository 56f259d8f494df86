/*
 * Plays riddles through real input and checks what happens between a move and its verdict. Open
 * starts a riddle, Rules fetches its rule component from the current level, and drags, touches or
 * posted events then act on it while Run, Step and Until let time pass. The tests look at
 * half-finished states, so the order of steps matters: a check made after the verdict would prove
 * nothing. Progress is read from GameDataMgr.PassedIndex and from the Result panel.
 */
using MiniGames.Tests.BrainTeaser.Players;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;
using ryxTessolin.Scripts.UI;
using Kit = ryxTessolin.RovoveRidor02.Scripts.Manager;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>Riddles in which something fills before a choice is judged, and who doesn't wait for it.</summary>
public sealed class JudgedTests : RiddleTable
{
    /// <summary>
    /// Reads the component from whatever level is current, so a reference fetched before Game.Reset
    /// belongs to the old riddle and has to be fetched again.
    /// </summary>
    static T Rules<T>() where T : LevelBehavior => LevelMgr.Instance.curLevel!.Get<T>()!;

    [Theory, InlineData(20), InlineData(38), InlineData(41)]
    public void What_fills_goes_with_its_riddle_even_if_it_comes_late(int level)
    {
        manner = Manner.Shuffled;
        int before = SceneObject.FindAll<Transform>(includeInactive: true).Length;
        // Closes the riddle 0 to 11 steps after it came alive, so that the filling image is met at
        // different stages of its arrival. The 8 steps after closing give a late one time to show
        // up.
        for (int frames = 0; frames < 12; frames++)
        {
            Game.Open(level, Load, host.Hear);
            Until(static () => SceneObject.FindFirst<LevelBehavior>() is { Alive: true });
            for (int i = 0; i < frames; i++) Step();
            LevelMgr.Instance.CloseNow();
            for (int i = 0; i < 8; i++) Step();
            Assert.DoesNotContain(SceneObject.FindAll<Image>(includeInactive: true), static image => image.Name is "SandLoading" or "HeartLoading");
            Game.Close();
            Step();
            Assert.Equal(before, SceneObject.FindAll<Transform>(includeInactive: true).Length);
            Assert.Empty(Kit.EventManager.Instance.Names);
        }
    }

    [Fact]
    public void While_a_piece_is_judged_nothing_else_can_be_done()
    {
        Open(20);
        DragLevelBehavior2 rules = Rules<DragLevelBehavior2>();
        (Transform can, Transform bottle, Transform cork) = (rules.Flags[0].Transform, rules.Flags[1].Transform, rules.Flags[2].Transform);
        Vector3 slot = rules.TargetPos!.Position, corner = new(3, 3.6f, 0);
        bottle.Get<MoveToTarget>()!.Speed = 4; // it is home when the other one is being judged
        Drag(bottle.Position, corner);
        Drag(bottle.Position, slot); // can't be seized
        Drag(can.Position, slot);
        Run(0.4f);
        Assert.False(rules.isPaused);
        // The bottle has reached home while isPaused is still false, so the can's judgement is
        // still going on when the three pieces are tried.
        Until(() => !bottle.Get<MoveToTarget>()!.Enabled);
        Assert.False(rules.isPaused);
        foreach (Transform piece in (Transform[])[can, bottle, cork])
        {
            Vector3 place = piece.Position;
            Drag(place, corner);
            Assert.Equal(place, piece.Position);
        }
        GamePanel panel = UIManager.Instance.GetPanel<GamePanel>(UIDefine.GamePanel)!;
        panel.OnButtonClick("Btn_Hint");
        Assert.Equal(0, GameDataMgr.Instance.Bulb);

        Game.Reset(); // before the judgement
        Run(4);
        Assert.True(panel.Enabled);
        rules = Rules<DragLevelBehavior2>();
        Assert.True(rules.isPaused);
        this.Take(rules.Flags[2].Transform, slot);
        Until(static () => Result is { ActiveAndEnabled: true });
        Assert.Equal(20, GameDataMgr.Instance.PassedIndex);
    }

    [Fact]
    public void A_term_that_is_held_in_the_hand_does_not_count()
    {
        Open(27);
        EquationLevelBehavior0 rules = Rules<EquationLevelBehavior0>();
        this.Take(rules.items[0].Transform, rules.poses[0].Position);
        rules.items[1].Get<TargetController>()!.moveSpeed = 0.5f;
        Drag(rules.items[1].Transform.Position, rules.poses[1].Position + new Vector3(0, -0.8f, 0)); // it glides for a while
        // Holds the first term in place while the second one glides home. Arrival alone must leave
        // PassedIndex at 26; only the release lets the equation count.
        Input.Post(InputEvent.Press(OnScreen(rules.poses[0].Position)));
        Run(6);
        Assert.True(rules.items[1].Get<TargetController>()!.onTarget);
        Assert.Equal(26, GameDataMgr.Instance.PassedIndex);
        Input.Post(InputEvent.Release(OnScreen(rules.poses[0].Position)));
        Until(static () => Result is { ActiveAndEnabled: true });
    }
}
