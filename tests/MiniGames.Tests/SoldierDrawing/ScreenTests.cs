/*
 * Checks the battle window and the counting number without a real level. OpenBattle loads a small
 * scene written as XML, presses the start button and returns the battle window; the test then
 * sends the messages that the game would send and reads texts, bar and visibility. The number is
 * tested on a lone object, and its values depend on how many frames the host has stepped.
 */
using TraxenEnter;
using Game = TraxenEnter.TraxenEnter;

namespace MiniGames.Tests.SoldierDrawing;

/// <summary>What lies on the screen before the battle: numbers and bars.</summary>
public sealed class ScreenTests : IDisposable
{
    readonly Host host = new();

    public void Dispose()
    {
        // The game is closed while its host still exists. This also runs after the test that never
        // opened it.
        Game.Instance.Close();
        host.Dispose();
    }

    Transform OpenBattle()
    {
        host.Open(Game.Instance, """
            <object name='Root'>
              <Launch/>
              <object name='Layers'><Canvas/><UIRootTwoD normalCanvas='#Layers' modalCanvas='#Layers' tipCanvas='#Layers' systemCanvas='#Layers'/></object>
              <object name='Pool' active='false'><object name='UI'>
                <object name='Win_LoadingWindow' stretch='true'><WindowInfo/><LoadingWindow/></object>
                <object name='Win_MainWindow' stretch='true'><WindowInfo/><MainWindow/><object name='Root'>
                  <object name='btnStart'><Image/><Button/><object name='Text'><Text/></object></object></object></object>
                <object name='Win_BattleWindow' stretch='true'><WindowInfo/><BattleWindow/>
                  <object name='imgSoldier'><object name='txtSoldierCount'><Text/></object></object>
                  <object name='imgEnemy'><object name='txtEnemyCount'><Text/></object></object>
                  <object name='fraction'><object name='txtGold'><Text/></object></object>
                  <object name='imgKingHP'><Image type='Filled'/></object>
                  <object name='hand' active='false'><Image/></object>
                </object>
              </object></object>
            </object>
            """);
        // Windows need some frames to appear, here and after the press below.
        host.Step(5);
        // Windows are asked for without the Win_ that their objects carry in the scene.
        Button start = WindowMgr.Instance.GetWindow("MainWindow")!.Transform.Find("Root/btnStart")!.Get<Button>()!;
        Assert.Equal("TAP TO START", start.Transform.Find("Text")!.Get<Text>()!.text);
        start.OnClick.Invoke();
        host.Step(5);
        return WindowMgr.Instance.GetWindow("BattleWindow")!.Transform;
    }

    [Fact]
    public void The_battle_window_follows_both_sides_and_hides_them_while_the_camera_moves()
    {
        Transform window = OpenBattle();
        Send.SendMsg(SendType.SoldierCountChange, 12);
        Send.SendMsg(SendType.EnemyCountChange, 7);
        // The second number is the one that the window shows.
        Send.SendMsg(SendType.GoldChange, 1, 34);
        // 0.625 is exact in binary, so the bar can be compared without a tolerance.
        Send.SendMsg(SendType.KingHPChange, 0.625f);
        Assert.Equal(("12", "7", "34"), (Read("imgSoldier/txtSoldierCount"), Read("imgEnemy/txtEnemyCount"), Read("fraction/txtGold")));
        Assert.Equal(0.625f, window.Find("imgKingHP")!.Get<Image>()!.FillAmount);

        Assert.Equal((true, true, true), Shown());
        Send.SendMsg(SendType.ToNextPhase);
        Assert.Equal((false, false, false), Shown());
        Send.SendMsg(SendType.MoveOver);
        // The end of the camera's move brings back only the two counts; the king's bar waits for
        // its own message.
        Assert.Equal((true, true, false), Shown());
        Send.SendMsg(SendType.ShowKingHP);
        Assert.Equal((true, true, true), Shown());
        Send.SendMsg(SendType.HideUI);
        Assert.Equal((false, false, false), Shown());

        string Read(string path) => window.Find(path)!.Get<Text>()!.text;
        (bool, bool, bool) Shown() => (IsShown("imgSoldier"), IsShown("imgEnemy"), IsShown("imgKingHP"));
        bool IsShown(string name) => window.Find(name)!.SceneObject.Active;
    }

    [Fact]
    public void A_number_counts_to_its_goal_unless_it_is_near_or_new()
    {
        AnimText text = new SceneObject("number").Add<AnimText>();
        text.SetHeadStr("x");
        // A new number has nothing to count from, so it jumps to 100.
        text.SetTarget(100); // the first one
        Assert.Equal("x100", text.text);
        // Three away is near enough to jump as well.
        text.SetTarget(103); // a near one
        Assert.Equal("x103", text.text);
        // A hundred away is counted, and the text stays until frames pass.
        text.SetTarget(3);
        Assert.Equal("x103", text.text);
        // 13/25 of the way from 103 to 3 is 52, which leaves 51.
        host.Step(13); // of 25 frames: down by what is cut towards the number that it began with
        Assert.Equal("x51", text.text);
        // A new goal restarts the 25 frames from 51: after five of them a fifth of the 100 is
        // added, giving 71.
        text.SetTarget(151); // from where it is
        host.Step(5);
        Assert.Equal("x71", text.text);
        // That makes 26 frames, one more than needed, and the number must stop at its goal.
        host.Step(21);
        Assert.Equal("x151", text.text);
        // Switching the object off and on makes it new again, so 0 appears at once although 151
        // was shown.
        text.SceneObject.Active = false;
        text.SceneObject.Active = true;
        text.SetTarget(0);
        Assert.Equal("x0", text.text);
    }
}
