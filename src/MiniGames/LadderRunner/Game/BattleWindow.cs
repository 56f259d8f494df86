namespace VelkorEnter;

/// <summary>During a run.</summary>
public class BattleWindow : BaseWindowWrapper<BattleWindow>
{
    public GameType curGameType;
    readonly Dictionary<GameType, BattlePanel> panelDic = [];

    BattlePanel? Panel => panelDic.GetValueOrDefault(curGameType) is { Alive: true } panel ? panel : null;

    public void SetGameType()
    {
        curGameType = BattleCtrl.Instance.curGameType;
        if (curGameType != GameType.None && Panel == null) GetPanel();
        foreach ((GameType type, BattlePanel panel) in panelDic) panel.SceneObject.Active = type == curGameType;
    }

    void GetPanel()
    {
        SceneObject? template = LocalAssetMgr.Instance.Load_UIPanel($"{curGameType}/Battle_{curGameType}");
        if (EngineObject.Copy(template, Transform) is not { Alive: true } made) return;
        BattlePanel panel = made.GetOrAdd<BattlePanel>();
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
