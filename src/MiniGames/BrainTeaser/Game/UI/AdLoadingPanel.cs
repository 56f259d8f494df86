/*
 * Show starts a routine that counts TotalTime down once a second and redraws the label, while
 * OnUpdate watches the same field and hides the panel when it reaches 0.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>Says that an advertisement is loading, for five seconds at most.</summary>
public class AdLoadingPanel : BasePanel
{
    public int TotalTime = 5, remainder = 3;

    public override void InitComponents() => FindComponent<Text>();

    public override void Show(object? info = null)
    {
        base.Show(info);
        StartRoutine(Time());
    }

    public IEnumerator Time()
    {
        for (; TotalTime >= 0; TotalTime--)
        {
            // From 5 down to 0 the remainders are 2, 1, 0, 2, 1, 0, so the dots go two, three, one
            // and over again.
            string dots = (TotalTime % remainder) switch { 0 => ".", 1 => "...", _ => ".." };
            if (GetUIComponent<Text>("Txt_Loading") is { Alive: true } text) text.text = I18nUtil.Instance.Get("AdLoad") + dots;
            yield return Wait.Seconds(1);
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (TotalTime == 0) UIManager.Instance.Hide(UIDefine.AdLoadingPanel);
    }
}
