/*
 * Runs the start screen: InitCtrl looks up the controls, InitMsg attaches the click handlers and
 * ClearMsg detaches the same ones. InitCtrl has to come first, because a handler is attached only
 * to a control that was found and is alive. Start leads into the battle, close reports a failure
 * to the game.
 */
using ryx.MiniGameBase;

namespace TraxenEnter;

/// <summary>Waits for the player to begin the level.</summary>
public class MainWindow : BaseWindowWrapper<MainWindow>
{
    Button? btnStart, btnClose;
    Text? Text;

    public override void InitCtrl()
    {
        btnStart = Util.GetChildControl<Button>(SceneObject, "Root/btnStart");
        btnClose = Util.GetChildControl<Button>(SceneObject, "Root/btnClose");
        Text = Util.GetChildControl<Text>(SceneObject, "Root/btnStart/Text");
        // With gameData 112 the label is Chinese, otherwise English; the second argument stays
        // Chinese in both cases.
        if (Text is { Alive: true } text)
            text.SceneObject.GetOrAdd<Spoken>().Say(TraxenEnter.Instance.gameData == 112 ? "点击屏幕开始" : "TAP TO START", "点击屏幕开始");
    }

    public override void InitMsg()
    {
        if (btnStart is { Alive: true } start) start.OnClick.Add(OnBtnStartClick);
        if (btnClose is { Alive: true } close) close.OnClick.Add(OnBtnCloseClick);
    }

    public override void ClearMsg()
    {
        if (btnStart is { Alive: true } start) start.OnClick.Remove(OnBtnStartClick);
        if (btnClose is { Alive: true } close) close.OnClick.Remove(OnBtnCloseClick);
    }

    public void OnBtnStartClick()
    {
        WindowMgr.Instance.OpenWindow<BattleWindow>();
        GameStateMgr.Instance.SwitchState(GameState.Battle);
    }

    public void OnBtnCloseClick() => TraxenEnter.Instance.Fail();
}
