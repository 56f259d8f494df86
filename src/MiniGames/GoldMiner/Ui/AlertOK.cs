namespace Olmeth;

/// <summary>A message with a button, or with two to choose from.</summary>
public class AlertOK : UIPanelBehaviour
{
    public SceneObject? titleBG;
    public Text? titleText, messageText, okBtnText, ok1BtnText, cancelBtnText;
    /// <summary>The only one, or the pair.</summary>
    public Button? okBtn, okBtn1, cancelBtn;

    protected override void OnCreated()
    {
        okBtn!.OnClick.Add(() => Answer("OK"));
        okBtn1!.OnClick.Add(() => Answer("OK"));
        cancelBtn!.OnClick.Add(() => Answer("Cancel"));
    }

    void Answer(string answer)
    {
        Result = answer;
        Close();
    }

    public void ShowAlertOK(string message) => Show(message, false);
    public void ShowAlertAndCancel(string message) => Show(message, true);

    void Show(string message, bool choice)
    {
        okBtn!.SceneObject.Active = !choice;
        okBtn1!.SceneObject.Active = cancelBtn!.SceneObject.Active = choice;
        messageText!.text = message;
    }

    public void IsShowTitle(bool shown) => titleBG!.Active = shown;
    public void SetTitleText(string text) => titleText!.text = text;
    public void SetOKBtnTitle(string text) => ok1BtnText!.text = okBtnText!.text = text;
    public void SetCancelBtnTitle(string text) => cancelBtnText!.text = text;

    public override bool OnBackKey()
    {
        Answer("Cancel");
        return true;
    }
}
