using System.Reflection;

namespace Olmeth;

/// <summary>Says which template a panel is made of.</summary>
[AttributeUsage(AttributeTargets.Class)]
public class UIPrefabAttribute(string url) : Attribute
{
    public string Url { get; } = url;
}

public interface IUIObject
{
    void InitClosedCallback(Action<object?>? callback);
    void InitOpenCallback(Action<object?>? callback);
    void InitMask(SceneObject mask, bool clickDisappear);
    void SetMaskColor(Color color);
    void FadeInMask(float seconds);
    Routine WaitClose();
}

/// <summary>A panel that is no component. Its class bears a <see cref="UIPrefabAttribute"/>; its callbacks are never called.</summary>
public class UIObject : UINode, IUIObject
{
    readonly PanelParts parts = new();
    Action<object?>? m_closedCallback, m_openCallback;

    public object? Result { get; set; }

    public override void Init(object? param) => parts.FindEffects(gameObject);
    public void InitClosedCallback(Action<object?>? callback) => m_closedCallback = callback;
    public void InitOpenCallback(Action<object?>? callback) => m_openCallback = callback;
    public void InitMask(SceneObject mask, bool clickDisappear) => parts.InitMask(mask, clickDisappear, _ => Close());
    public void SetMaskColor(Color color) => parts.SetMaskColor(color);
    public void FadeInMask(float seconds) => parts.FadeInMask(seconds);
    public Routine WaitClose() => parts.WaitClose();

    /// <exception cref="Exception">The class doesn't say which template it is made of.</exception>
    public override void Close()
    {
        parts.EndWait();
        parts.DestroyMask();
        UIManager.Instance.Release((GetType().GetCustomAttribute<UIPrefabAttribute>() ?? throw new Exception()).Url);
        parts.Hide(base.Close);
    }
}
