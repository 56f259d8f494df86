/*
 * Keeps a panel per kind of game in panelDic and forwards the window's calls to the one for
 * curGameType. OnPreOpen calls SetGameType, which reads the current game, makes its panel if none
 * is alive and shows that one alone; the other calls rely on that choice. A missing panel is
 * skipped.
 */
namespace VelkorEnter;

/// <summary>The window of a state of the game: shows a panel for each kind of game, made when it is first needed.</summary>
public abstract class PanelWindow<TWindow, TPanel> : BaseWindowWrapper<TWindow>
    where TWindow : PanelWindow<TWindow, TPanel> where TPanel : Component, IGamePanel
{
    [Runtime] public GameType curGameType;
    protected readonly Dictionary<GameType, TPanel> panelDic = [];

    /// <summary>Between the game's name and the panel's.</summary>
    protected abstract string Prefix { get; }

    protected TPanel? Panel => panelDic.GetValueOrDefault(curGameType) is { Alive: true } panel ? panel : null;

    public void SetGameType()
    {
        curGameType = BattleCtrl.Instance.curGameType;
        if (curGameType != GameType.None && Panel == null) GetPanel();
        foreach ((GameType type, TPanel panel) in panelDic) panel.SceneObject.Active = type == curGameType;
    }

    void GetPanel()
    {
        // For Quenlar and the prefix "/Main_" the path is "Quenlar/Main_Quenlar".
        SceneObject? template = LocalAssetMgr.Instance.Load_UIPanel(curGameType + Prefix + curGameType);
        // Without a live copy nothing is stored, so the next SetGameType tries again.
        if (EngineObject.Copy(template, Transform) is not { Alive: true } made) return;
        TPanel panel = made.GetOrAdd<TPanel>();
        // Runs before the panel is stored, so Panel doesn't hand out one whose controls are still
        // to be looked up.
        panel.InitCtrl();
        panelDic[curGameType] = panel;
    }

    public override void OnPreOpen()
    {
        SetGameType();
        if (Panel is { Alive: true } panel) panel.OnPreOpen();
    }

    public override void OnOpen()
    {
        if (Panel is { Alive: true } panel) panel.OnOpen();
    }

    public override void InitMsg()
    {
        if (Panel is { Alive: true } panel) panel.InitMsg();
    }

    public override void ClearMsg()
    {
        if (Panel is { Alive: true } panel) panel.ClearMsg();
    }

    public override void Clear()
    {
        base.Clear();
        panelDic.Clear();
    }
}
