/*
 * Builds the panel shown before a run and passes the window's calls on to its level row. InitCtrl
 * looks up the skin button and the row; InitMsg and ClearMsg then add and remove the same click
 * handler, so they must be called in pairs. Both parts are optional and are checked for life
 * before use.
 */
namespace VelkorEnter;

/// <summary>Before a run: the levels around the next one, and the way to the skins.</summary>
public class MainPanel : Component, IGamePanel
{
    [Runtime] public Button? btnSkin;
    [Runtime] public LevelPanel? levelPanel;

    public virtual void InitCtrl()
    {
        btnSkin = Util.GetChildControl<Button>(SceneObject, "Root/btnSkin");
        // Without this row levelPanel stays null, and the later calls pass it over.
        if (Transform.Find("Root/level") is not { Alive: true } row) return;
        levelPanel = row.SceneObject.GetOrAdd<LevelPanel>();
        levelPanel.InitCtrl();
    }

    public virtual void OnPreOpen()
    {
        if (levelPanel is { Alive: true } levels) levels.OnPreOpen();
    }

    public virtual void OnOpen()
    {
        if (levelPanel is { Alive: true } levels) levels.OnOpen();
    }

    public virtual void InitMsg()
    {
        if (btnSkin is { Alive: true } button) button.OnClick.Add(OnBtnSkinClick);
        if (levelPanel is { Alive: true } levels) levels.InitMsg();
    }

    public virtual void ClearMsg()
    {
        if (btnSkin is { Alive: true } button) button.OnClick.Remove(OnBtnSkinClick);
        if (levelPanel is { Alive: true } levels) levels.ClearMsg();
    }

    public void OnBtnSkinClick()
    {
        SoundMgr.Instance.PlaySound("click");
        if (TopWindow.Instance is { Alive: true } bar) bar.RefreshBtn(false, true, SkinWindow.Instance);
        WindowMgr.Instance.OpenWindow<SkinWindow>();
    }

    public void OnBtnSetClick() => SoundMgr.Instance.PlaySound("click");
}
