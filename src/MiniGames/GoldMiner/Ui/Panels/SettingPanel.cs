/*
 * Connects three toggles to the audio manager and the vibration setting. OnCreated reads the
 * stored values, puts them into the toggles and registers the handlers; Init then sets the
 * animators again. After that, each change goes from a toggle through its handler to the setting
 * and the animator, and there is nothing to confirm on closing.
 */
namespace Olmeth;

/// <summary>Music, effects and vibration. Those whom the switches belong to keep them.</summary>
public class SettingPanel : UIPanelBehaviour
{
    public Button? closeBtn;
    public Toggle? toggle1, toggle2, toggle3;
    /// <summary>Each shows the state of its toggle.</summary>
    public Animator? animator1, animator2, animator3;

    protected override void OnCreated()
    {
        if (closeBtn != null) closeBtn.OnClick.Add(OnClickBtnClose);
        // Without an audio manager both audio toggles start switched on, and their handlers only
        // move the animators.
        Bind(toggle1, GI.AudioMgr?.OpenBGMAudio ?? true, OnValueChanged1);
        Bind(toggle2, GI.AudioMgr?.OpenEffectAudio ?? true, OnValueChanged2);
        Bind(toggle3, Visrator.Instance.IsOn, OnValueChanged3);
        Click();
    }

    public override void Init(object? param)
    {
        base.Init(param);
        Show(animator1, toggle1 != null && toggle1.IsOn); // when the panel was created, they weren't there yet
        Show(animator2, toggle2 != null && toggle2.IsOn);
        Show(animator3, toggle3 != null && toggle3.IsOn);
    }

    static void Bind(Toggle? toggle, bool on, Action<bool> changed)
    {
        // The toggle gets its value before the handler is added, so this assignment can't reach
        // the handler. The handler is called once by hand instead, which works even without a
        // toggle.
        if (toggle != null) toggle.IsOn = on;
        changed(on);
        if (toggle != null) toggle.OnChange.Add(changed);
    }

    static void Show(Animator? animator, bool on)
    {
        // A missing toggle is shown as off by Init, and a missing animator is passed over.
        if (animator != null) animator.SetBool("IsOn", on);
    }

    public void OnValueChanged1(bool on)
    {
        if (GI.AudioMgr is { } audio) audio.OpenBGMAudio = on;
        Show(animator1, on);
    }

    public void OnValueChanged2(bool on)
    {
        Show(animator2, on);
        if (GI.AudioMgr is { } audio) audio.OpenEffectAudio = on;
    }

    public void OnValueChanged3(bool on)
    {
        Show(animator3, on);
        // Written only when it differs. The first call, from Bind, brings back the value just
        // read, so nothing is set then.
        if (Visrator.Instance.IsOn != on) Visrator.Instance.IsOn = on;
    }

    static void Click() => GI.AudioMgr?.PlayEffect(AudioConfig.Button);

    public void OnClickBtnClose()
    {
        Click();
        Close();
    }
}
