namespace Olmeth;

public interface IAlertManager
{
    /// <summary>Says something for a moment.</summary>
    IUIPanelBehaviour? Show(string message, string? customPath = null);
    AlertOK? AlertOK(string message, Action? onOk);
    AlertOK? AlertOkAndCancel(string message, Action? onOk, Action? onCancel);
}

/// <summary>Short messages above everything.</summary>
public class AlertManager : IAlertManager
{
    const string AlertPath = "FrameworkPrefabs/Alert", AlertOkPath = "FrameworkPrefabs/AlertOK";

    public static AlertManager Instance { get; } = new();

    public IUIPanelBehaviour? Show(string message, string? customPath = null) =>
        GI.UIMgr.Create(string.IsNullOrEmpty(customPath) ? AlertPath : customPath, message, PanelMaskMode.None, GI.UIMgr.AlertCanvas, null);

    public AlertOK? AlertOK(string message, Action? onOk) => Ask(panel => panel.ShowAlertOK(message), _ => onOk?.Invoke());

    public AlertOK? AlertOkAndCancel(string message, Action? onOk, Action? onCancel) =>
        Ask(panel => panel.ShowAlertAndCancel(message), result =>
        {
            if (result?.ToString() == "OK") onOk?.Invoke();
            else if (result?.ToString() == "Cancel") onCancel?.Invoke();
        });

    /// <summary>Fills the panel when it has come, however late that is.</summary>
    static AlertOK? Ask(Action<AlertOK> fill, Action<object?> closed) =>
        GI.UIMgr.Create(AlertOkPath, null, PanelMaskMode.Block, GI.UIMgr.AlertCanvas, closed, _ => fill((AlertOK)GI.UIMgr.GetPanel()!))
            as AlertOK;
}

/// <summary>A message that goes by itself.</summary>
public class Alert : UIPanelBehaviour
{
    const float Seconds = 2, LeastWidth = 500, ScreenShare = 0.56f;

    public SceneObject? bg;
    public Text? info;

    protected override void OnStart() => StartOnceTimer(_ => Close(), Seconds);

    public override void Init(object? param)
    {
        base.Init(param);
        if (info == null || bg == null) return;
        info.text = param as string ?? "";
        float width = info.PreferredWidth;
        Morvane.Utility.UI.SetWidth(bg, width < LeastWidth ? LeastWidth : MathF.Min(width, Screen.Width * ScreenShare));
    }
}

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
}
