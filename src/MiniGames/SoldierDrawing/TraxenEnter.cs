/*
 * Connects the game with its host: it turns a replay into a message, reports how a round ended and
 * names the game's own services for shared code through ICopy.
 */
using ryx;

[assembly: GameFolder("casualgame/traxen")]

namespace TraxenEnter;

/// <summary>The soldier-drawing game as its host sees it.</summary>
public class TraxenEnter : TemplateEntry<Launch>, ICopy
{
    public static TraxenEnter Instance => Singleton<TraxenEnter>.Instance;

    /// <summary>112 is another look with rules of its own.</summary>
    public int gameData;

    protected override string Game => "traxen";

    public void InitGameData(int _type)
    {
        Log.Info("InitGameData");
        Log.Info($"_type:{_type}");
        gameData = _type;
    }

    protected override void Replay() => Send.SendMsg(SendType.Replay);

    protected override bool TellWin()
    {
        // A level that isn't won reports nothing and returns false.
        if (!LevelMgr.Instance.IsWon) return false;
        Finish();
        return true;
    }

    /// <summary>
    /// A win is reported with true and 100, a loss with false and 0.
    /// </summary>
    public void Finish() => Report("Finish", true, 100);

    protected override void Lose() => Report("Fail", false, 0);

    /// <summary>
    /// Explicit static members, reached only through a type parameter bound to ICopy; each looks
    /// its service up when asked.
    /// </summary>
    static IAssets ICopy.Assets => LocalAssetMgr.Instance;
    static IWindows ICopy.Windows => WindowMgr.Instance;
    static IMessages ICopy.Messages => Send.Instance;
    static UIRoot? ICopy.Root => UIRootTwoD.Instance;
    static Routine ICopy.Run(IEnumerator steps) => CoDelegator.Coroutine(steps);
}
