/*
 * Links the drawn-punch game to its host: restart and suspend come in as a message and a state
 * change, while wins and losses go out through Report. The ICopy members map to this game's own
 * singletons.
 */
using ryx;

[assembly: GameFolder("casualgame/dovrik")]

namespace DovrikEnter;

/// <summary>The drawn-punch game as its host sees it.</summary>
public class DovrikEnter : TemplateEntry<Launch>, ICopy
{
    public static DovrikEnter Instance => Singleton<DovrikEnter>.Instance;

    public int maxLevel = 30;

    protected override string Game => "dovrik";

    protected override void Replay() => Send.SendMsg(SendType.RestartGame);

    public override void Suspend() => state = GAME_STATE.SUSPEND;

    protected override bool TellWin()
    {
        // Until the battle is won this changes nothing, so it can be asked repeatedly; GoOn runs
        // before the win is reported.
        if (!BattleMgr.Instance.isWon) return false;
        BattleMgr.Instance.GoOn();
        Finish();
        return true;
    }

    public void Finish() => Report("Finish", true, true, 0);

    protected override void Lose() => Report("Fail", false, false, 51);

    static IAssets ICopy.Assets => LocalAssetMgr.Instance;
    static IWindows ICopy.Windows => WindowMgr.Instance;
    static IMessages ICopy.Messages => Send.Instance;
    static UIRoot? ICopy.Root => UIRootTwoD.Instance;
    static Routine ICopy.Run(IEnumerator steps) => CoDelegator.Coroutine(steps);
}
