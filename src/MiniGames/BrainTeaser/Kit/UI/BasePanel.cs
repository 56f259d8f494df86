namespace ryxTessolin.RovoveRidor02.Scripts.UI;

/// <summary>
/// A screen or a part of one. Its controls are known by the names of their objects, and all its buttons report to
/// <see cref="OnButtonClick"/>.
/// </summary>
public abstract class BasePanel : Component, IBackKey
{
    static readonly string[] waysBack = ["Btn_Close", "Btn_Ok", "Btn_Sure", "Btn_Return", "Btn_ReturnToHome"];

    readonly Dictionary<string, List<Component>> controllers = [];
    bool _autoReFresh;

    /// <summary>Once, before it is first shown: the place for <see cref="FindComponent{T}()"/>, buttons first.</summary>
    public abstract void InitComponents();

    public virtual void ReFresh() { }
    public virtual void Open(object? info = null) => Show();

    public virtual void Close(object? info = null)
    {
        Hide();
        Destroy(SceneObject);
    }

    public virtual void Show(object? info = null) { }
    public virtual void Hide(object? info = null) { }
    public virtual void OnButtonClick(string? name) { }

    /// <summary>The back key presses the button that leads back, if a finger could do so.</summary>
    public bool OnBackKey()
    {
        if (!Enabled) return false;
        string? way = Array.Find(waysBack, name =>
            GetUIComponent<Button>(name) is { Alive: true, Interactable: true } button && button.SceneObject.ActiveInHierarchy);
        if (way is not null) OnButtonClick(way);
        return way is not null;
    }

    protected override void OnUpdate()
    {
        if (_autoReFresh) ReFresh();
    }

    public void AutoReFresh(bool on) => _autoReFresh = on;

    public void FindComponent<T>() where T : Component => FindComponent<T>(SceneObject);

    /// <summary>Gets to know every control of a kind, hidden ones too. A button whose name is known already reports no clicks.</summary>
    public void FindComponent<T>(SceneObject owner) where T : Component
    {
        foreach (T control in owner.GetAllInChildren<T>(includeInactive: true))
        {
            string name = control.Name;
            if (!controllers.TryGetValue(name, out List<Component>? known))
            {
                controllers[name] = known = [];
                if (control is Button button) button.OnClick.Add(() => OnButtonClick(name));
            }
            known.Add(control);
        }
    }

    /// <summary>The last one of that name and kind.</summary>
    public T? GetUIComponent<T>(string name) where T : Component =>
        controllers.TryGetValue(name, out List<Component>? known) ? known.OfType<T>().LastOrDefault() : null;

    /// <summary>All of that name, with none in place of those of another kind.</summary>
    public List<T?>? GetUIComponents<T>(string name) where T : Component =>
        controllers.TryGetValue(name, out List<Component>? known) ? [.. known.Select(static c => c as T)] : null;

    /// <summary>What stands below a part of the panel, if there is such a thing.</summary>
    protected static SceneObject? Below(Component part, string path) =>
        part.Transform.Find(path) is { Alive: true } found ? found.SceneObject : null;

    /// <summary>Shows or hides the object of a control, if the panel has it.</summary>
    protected void SetShown<T>(string name, bool shown) where T : Component
    {
        if (GetUIComponent<T>(name) is { Alive: true } control) control.SceneObject.Active = shown;
    }

    protected void SetClickable(string name, bool clickable)
    {
        if (GetUIComponent<Button>(name) is { Alive: true } button) button.Interactable = clickable;
    }
}
