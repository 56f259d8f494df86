/*
 * Connects the host with the game. What the host asks for, such as a replay or giving up, goes on
 * to BattleCtrl, while Finish and Lose report the outcome back. Through the static ICopy members,
 * shared code reaches this game's assets, windows, messages and coroutines.
 */
using ryx;

[assembly: GameFolder("casualgame/velkor")]

namespace VelkorEnter;

/// <summary>The ladder-runner game as its host sees it.</summary>
public class VelkorEnter : TemplateEntry<Launch>, ICopy
{
    public static VelkorEnter Instance => Singleton<VelkorEnter>.Instance;

    protected override string Game => "velkor";

    /// <summary>After a won run, the next level.</summary>
    protected override void Replay() => BattleCtrl.Instance.Restart();

    protected override bool TellWin() => BattleCtrl.Instance.TellWin();

    public void Finish() => Report("Finish", true, true, 100);

    protected override void Lose()
    {
        BattleCtrl.Instance.GiveUp();
        Report("Fail", false, false, 0);
    }

    static IAssets ICopy.Assets => LocalAssetMgr.Instance;
    static IWindows ICopy.Windows => WindowMgr.Instance;
    static IMessages ICopy.Messages => Send.Instance;
    static UIRoot? ICopy.Root => UIRootTwoD.Instance;
    static Routine ICopy.Run(IEnumerator steps) => CoDelegator.Coroutine(steps);
}
