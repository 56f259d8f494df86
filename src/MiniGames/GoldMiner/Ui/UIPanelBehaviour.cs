namespace Olmeth;

public interface IUIPanelBehaviour
{
    /// <summary>Handed to whoever waits for the panel's opening or its end.</summary>
    object? Result { get; set; }
    void Init(object? param);
    void InitOpenCallback(Action<object?>? callback);
    void InitClosedCallback(Action<object?>? callback);
    void InitMask(SceneObject mask, bool clickDisappear);
    void SetMaskColor(Color color);
    void FadeInMask(float seconds);
    /// <summary>A routine can wait for it: it runs until the panel closes.</summary>
    Routine WaitClose();
    void Close();
}

/// <summary>Base of the game's panels. Each <see cref="UIShowHideBaseEffect"/> beside it shows it and hides it.</summary>
public class UIPanelBehaviour : BaseBehaviour, IUIPanelBehaviour, IBackKey
{
    readonly PanelParts parts = new();
    bool closing;
    Action<object?>? m_closedCallback, m_openCallback;

    public object? Result { get; set; }

    /// <summary>The panel is there. Whoever overrides it calls it first.</summary>
    public virtual void Init(object? param)
    {
        parts.FindEffects(SceneObject);
        m_openCallback?.Invoke(Result);
    }

    public void InitOpenCallback(Action<object?>? callback) => m_openCallback = callback;
    public void InitClosedCallback(Action<object?>? callback) => m_closedCallback = callback;
    public void InitMask(SceneObject mask, bool clickDisappear) => parts.InitMask(mask, clickDisappear, OnClick_Mask);
    void OnClick_Mask(PointerEvent e) => Close();
    public void SetMaskColor(Color color) => parts.SetMaskColor(color);
    public void FadeInMask(float seconds) => parts.FadeInMask(seconds);
    public Routine WaitClose() => parts.WaitClose();

    /// <summary>The object is destroyed when its longest effect has ended; then the callback is called.</summary>
    public virtual void Close()
    {
        UIManager.Instance.GetAllPanelList().Remove(this);
        parts.EndWait();
        if (closing) return; // a second click while it fades
        closing = true;
        parts.Hide(DestaroyPanel);
    }

    public virtual bool OnBackKey()
    {
        if (!closing) Close();
        return true;
    }

    void DestaroyPanel()
    {
        Destroy(SceneObject);
        parts.DestroyMask();
        m_closedCallback?.Invoke(Result);
    }

    /// <summary>Also where something else ended the panel: its canvas, or the game.</summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UIManager.Instance.GetAllPanelList().Remove(this);
        parts.EndWait();
        parts.DestroyMask();
    }
}
