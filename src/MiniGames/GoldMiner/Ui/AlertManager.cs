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
