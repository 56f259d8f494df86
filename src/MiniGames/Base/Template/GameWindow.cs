namespace Ulvane;

/// <summary>
/// A window of a game: made once, then shown and hidden by the game's window manager. While it is open it listens to its buttons and to
/// messages: <see cref="InitMsg"/> begins that, <see cref="ClearMsg"/> ends it.
/// </summary>
public abstract class GameWindow : Component
{
    protected SceneObject? emptyClose;
    WindowSettings? m_windowInfo;
    protected Tween? tweener, fader;
    protected ElementGroup? canvasGroup;

    public bool hasOpen { get; private set; }
    public string WindowName => GetType().Name;
    public WindowSettings windowInfo => m_windowInfo is { Alive: true } known ? known : m_windowInfo = Get<WindowSettings>()!;

    protected abstract IWindows Manager { get; }
    protected abstract IAssets Assets { get; }

    // ---- what windows do, in the order of their lives ----

    /// <summary>Once: finds the controls.</summary>
    public virtual void InitCtrl() { }
    public virtual void OnPreOpen() { }
    public virtual void InitMsg() { }
    /// <summary>The window is fully shown.</summary>
    public virtual void OnOpen() { }
    public virtual void InitBtn() { }
    public virtual void ClearMsg() { }
    public virtual void OnPreClose() { }
    /// <summary>The window is gone from sight; the base hides it.</summary>
    public virtual void OnClose() => SceneObject.Active = false;
    public virtual void DestroyUI() { }
    public virtual void CloseWindow() => Manager.CloseWindow(WindowName);

    protected override void OnCreated()
    {
        if (windowInfo.closeOnEmpty && emptyClose == null && Part("WindowClose", "EmptyClose", Transform) is { Alive: true } area)
        {
            emptyClose = area;
            area.Transform.MoveToFront();
            if (area.Get<Button>() is { Alive: true } button)
            {
                button.OnClick.Clear();
                button.OnClick.Add(CloseWindow);
            }
        }
        if (windowInfo.mask) AddMask();
        InitCtrl();
        canvasGroup = SceneObject.GetOrAdd<ElementGroup>();
    }

    /// <summary>A copy of one of the pieces that windows share.</summary>
    protected SceneObject? Part(string template, string name, Transform parent)
    {
        if (Assets.Load_UIPrefab(template) is not { Alive: true } found) return null;
        SceneObject part = EngineObject.Copy(found, parent);
        (part.Name, part.Layer, part.Active) = (name, SceneObject.Layer, true);
        return part;
    }

    /// <summary>Puts a mask that lies beside the window directly behind it.</summary>
    protected void PutBehind(Transform mask)
    {
        mask.SiblingIndex = Transform.SiblingIndex;
        Transform.SiblingIndex = mask.SiblingIndex + 1;
    }

    public virtual void DoOpen()
    {
        if (hasOpen) return;
        hasOpen = true;
        Reset();
        OnPreOpen();
        InitMsg();
        SceneObject.Active = true;
        StopTweens();
        PlayOpen(windowInfo.Opening, windowInfo.animTime);
        if (windowInfo.mask) ShowMask();
    }

    protected virtual void Reset()
    {
        Transform.LocalPosition = windowInfo.openPos;
        Transform.LocalScale = Vector3.One;
        if (canvasGroup is { Alive: true } group) group.Alpha = 1;
    }

    /// <summary>For masks that are made with the window, and for those that come when it opens.</summary>
    protected virtual void AddMask() { }
    protected virtual void ShowMask() { }

    public void DoClose(bool needPlay)
    {
        if (!hasOpen) return;
        hasOpen = false;
        ClearMsg();
        OnPreClose();
        StopTweens();
        if (needPlay) PlayClose(windowInfo.Closing, windowInfo.animTime);
        else OnClose();
    }

    protected virtual void PlayOpen(OpenAnimType type, float seconds)
    {
        if (type is OpenAnimType.Position)
        {
            Transform.LocalPosition = windowInfo.defaultPos;
            Track(Tween.MoveLocal(Transform, windowInfo.openPos, seconds), OnOpen);
            return;
        }
        if (Scales(type)) Transform.LocalScale = Vector3.Zero;
        if (Fades(type)) canvasGroup!.Alpha = 0;
        Play(type, 1, seconds, OnOpen);
    }

    protected virtual void PlayClose(OpenAnimType type, float seconds)
    {
        if (type is OpenAnimType.Position)
        {
            Transform.LocalPosition = windowInfo.openPos;
            Track(Tween.MoveLocal(Transform, windowInfo.defaultPos, seconds), OnClose);
            return;
        }
        Play(type, 0, seconds, OnClose);
    }

    protected static bool Scales(OpenAnimType type) => type is OpenAnimType.Scale or OpenAnimType.ScaleAndAlpha;
    protected static bool Fades(OpenAnimType type) => type is OpenAnimType.Alpha or OpenAnimType.ScaleAndAlpha;

    protected void Play(OpenAnimType type, float to, float seconds, Action done)
    {
        if (Fades(type)) fader = Tween.Fade(canvasGroup!, to, seconds).RealTime();
        if (Scales(type)) Track(Tween.Scale(Transform, to, seconds), done);
        else if (Fades(type)) fader!.OnDone(done);
        else
        {
            done();
            if (type is not OpenAnimType.None) Log.Error("未实现");
        }
    }

    protected void Track(Tween tween, Action done) => tweener = tween.RealTime().OnDone(done);

    protected void StopTweens()
    {
        tweener?.Kill();
        fader?.Kill();
        (tweener, fader) = (null, null);
    }
}

public abstract class GameWindow<TCopy> : GameWindow where TCopy : ICopy
{
    protected override IWindows Manager => TCopy.Windows;
    protected override IAssets Assets => TCopy.Assets;
}
