/*
 * Shows one line of text and closes itself after closeTime, 1.5 seconds by default. ShowTip sets
 * the text and opens the window, OnPreOpen puts the counter at zero, and OnUpdate adds the frame
 * time until the limit is reached.
 */
namespace VelkorEnter;

/// <summary>A word to the player, which goes by itself.</summary>
public class MsgTipWindow : BaseWindowWrapper<MsgTipWindow>
{
    [Runtime] public Text? txtTitle;
    [Runtime] public Button? btnClose;
    [Runtime] public float curTime;
    public float closeTime = 1.5f;

    public override void InitCtrl()
    {
        txtTitle = Util.GetChildControl<Text>(SceneObject, "imgBG/txtTitle");
        btnClose = Util.GetChildControl<Button>(SceneObject, "btnClose");
    }

    public void ShowTip(string text)
    {
        Util.SetText(txtTitle, text);
        WindowMgr.Instance.OpenWindow<MsgTipWindow>();
    }

    public override void OnPreOpen() => curTime = 0;

    public override void InitMsg()
    {
        if (btnClose is { Alive: true } button) button.OnClick.Add(OnCloseClick);
    }

    public override void ClearMsg()
    {
        if (btnClose is { Alive: true } button) button.OnClick.Remove(OnCloseClick);
    }

    protected override void OnUpdate()
    {
        curTime += Clock.Delta;
        if (curTime < closeTime) return;
        curTime = 0;
        CloseWindow();
    }

    /// <summary>
    /// Just fills the counter; the next OnUpdate finds the limit reached and closes the window.
    /// </summary>
    void OnCloseClick() => curTime = closeTime;
}
