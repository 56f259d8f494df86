/*
 * Lets the player switch music, sound and shaking and choose one of three languages. The marks on
 * the buttons are the working state: ReFresh sets them from the stored data, and OnButtonClick
 * flips a mark and passes the result on. A language goes through Choose, which stores it, works
 * out the language in force and tells the listeners.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.BC;
using ryxTessolin.Scripts.Common;

/// <summary>Music, sounds, shaking, and the language. Without a chosen one the program's holds.</summary>
public class SettingPanel : BasePanel
{
    static readonly (string Button, LanguageType Language)[] languages =
        [("Btn_English", LanguageType.en_us), ("Btn_Spanish", LanguageType.es_es), ("Btn_Portuguese", LanguageType.pt_pt)];

    public override void InitComponents() => FindComponent<Button>();

    public override void Show(object? info = null) => ReFresh();

    /// <summary>
    /// Null if the button is missing; SetMark then does nothing and Flip reports false.
    /// </summary>
    SceneObject? Mark(string button) =>
        GetUIComponent<Button>(button) is { Alive: true } found ? Below(found, "Img_Done") : null;

    void SetMark(string button, bool shown)
    {
        if (Mark(button) is { Alive: true } mark) mark.Active = shown;
    }

    /// <returns>Whether the mark is shown now.</returns>
    bool Flip(string button)
    {
        if (Mark(button) is not { Alive: true } mark) return false;
        return mark.Active = !mark.Active;
    }

    public override void ReFresh()
    {
        GameDataMgr data = GameDataMgr.Instance;
        // If the language in force has no button here, the language marks are left as they are.
        if (languages.Any(static each => each.Language == ResourceLoad.CurLang)) MarkLanguage(ResourceLoad.CurLang);
        // Going by the code, a value other than 0 shows the mark, and a shown mark means on:
        // clicks pass the opposite of the mark to StopMusic and MuteSound.
        SetMark("Btn_Music", data.MuteMusic != 0);
        SetMark("Btn_Sound", data.MuteSound != 0);
        SetMark("Btn_Shake", data.Shake != 0);
    }

    void MarkLanguage(LanguageType chosen)
    {
        foreach ((string button, LanguageType language) in languages) SetMark(button, language == chosen);
    }

    public override void OnButtonClick(string? name)
    {
        if (GameMgr.Instance is not { Alive: true } game) return;
        switch (name)
        {
            case "Btn_Music":
                game.StopMusic(!Flip(name));
                EventManager.Instance.TriggerEvent(EventDefine.CHANGE_MUSIC);
                break;
            case "Btn_Sound":
                game.MuteSound(!Flip(name));
                EventManager.Instance.TriggerEvent(EventDefine.CHANGE_SOUND);
                break;
            case "Btn_Shake":
                GameDataMgr.Instance.Shake = Flip(name) ? 1 : 0;
                EventManager.Instance.TriggerEvent(EventDefine.CHANGE_SHAKE);
                break;
            case "Btn_Close":
                UIManager.Instance.Hide(UIDefine.SettingPanel);
                break;
            default:
                foreach ((string button, LanguageType language) in languages)
                    if (button == name) Choose(Mark(name) is { Alive: true, Active: true } ? LanguageType.None : language);
                break;
        }
        game.PlaySound(false, "Click", 0);
    }

    /// <summary>
    /// The choice is stored before TessolinEnter.Language is read, which decides what is in force.
    /// MarkLanguage clears the old marks first, as ReFresh wouldn't if the language in force has no
    /// button. After None, ReFresh marks the one in force if it is listed.
    /// </summary>
    void Choose(LanguageType language)
    {
        Preferences.SetInt("_language", (int)language);
        Preferences.Save();
        ResourceLoad.CurLang = TessolinEnter.Language;
        MarkLanguage(language);
        ReFresh();
        // Listeners get the language in force, not the choice, which may be None.
        EventManager.Instance.TriggerEvent(EventDefine.CHANGE_LANGUAGE, ResourceLoad.CurLang);
    }
}
