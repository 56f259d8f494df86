/*
 * Fills three labels with texts in the current language whenever it is shown, and hides itself
 * when Btn_Ok is clicked. The labels are looked up by name, and one that is missing is passed
 * over.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>Says that an advertisement couldn't be had.</summary>
public class AdFailPanel : BasePanel
{
    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Text>();
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        foreach ((string name, string key) in ((string, string)[])[("Txt_Oh", "AdOh"), ("Txt_Fail", "AdFail"), ("Txt_Try", "AdTry")])
            if (GetUIComponent<Text>(name) is { Alive: true } text) text.text = I18nUtil.Instance.Get(key);
    }

    public override void OnButtonClick(string? name)
    {
        if (name == "Btn_Ok") UIManager.Instance.Hide(Name);
    }
}
