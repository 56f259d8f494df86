/*
 * Checks which language a text appears in, using built-in JSON files and changing preferences and
 * device locales. It first asks without a manager, then adds one and reads the results through a
 * label and through GetText. The preferences carry over from one table to the next, so the order
 * of the steps matters.
 */
using Engine;
using Zorvo.Desktop;

namespace Framework.Tests;

public class LocalisationTests
{
    [Fact]
    public void Labels_show_the_chosen_language_or_the_devices_then_the_default_then_the_key()
    {
        using BuiltInContent content = new(
            ("i18n/default.json", """{"start":"Start","wait":"Wait","n":3}"""),
            ("i18n/zh_CN.json", """{"start":"开始"}"""),
            ("i18n/zh_HK.json", """{"start":"開始"}"""),
            ("i18n/kr_KR.json", """{"start":"시작"}"""),
            ("i18n/th_TH.json", "broken"));
        using World world = new();
        using LogCapture log = new();
        // No manager exists yet, so the key itself comes back and a warning is logged.
        Assert.Equal("start", I18NManager.GetText("start"));
        Assert.Null(I18NManager.GetText(null));
        Assert.Contains((LogLevel.Warning, "国际化化异常:start"), log.Lines);

        new SceneObject("texts").Add<I18NManager>();
        SceneObject place = new("label");
        Text text = place.Add<Text>();
        I18NText label = place.Add<I18NText>();
        (string Chosen, string Locale, string Shown)[] table =
        [
            ("zh", "en-US", "开始"), ("zh", "zh-HK", "開始"), ("en", "zh-CN", "Start"),
            ("", "zh-CN", "开始"), ("", "zh-HK", "開始"), ("", "th-TH", "Start"), ("", "fr-FR", "Start"),
        ];
        foreach ((string chosen, string locale, string shown) in table)
        {
            Preferences.SetText("language", chosen);
            Device.Profile = Device.Profile with { Locale = locale };
            // The key is the same in each pass, so the label has to look its text up on every
            // assignment, not only on a change.
            label.i18nKey = "start";
            Assert.Equal(shown, text.text);
        }

        // What the game speaks without a choice leaves the device's language to the start.
        Preferences.SetText("language", "en");
        (int Chosen, string Locale, string Shown, string Asked)[] saved =
            [(0, "ko-KR", "시작", "Close"), (1, "ko-KR", "Start", "Close"), (1, "zh-CN", "Start", "Close"), (0, "zh-CN", "开始", "关闭")];
        foreach ((int chosen, string locale, string shown, string asked) in saved)
        {
            // The first table left language_chosen unset, and there the stored language won. A 0
            // lets the device's language win over the stored en, and a 1 brings en back. The
            // question falls back to English for Korean.
            Preferences.SetInt("language_chosen", chosen);
            Device.Profile = Device.Profile with { Locale = locale };
            Assert.Equal((shown, asked), (I18NManager.GetText("start"), Question.Say(Question.Close)));
        }
        // The device is still at zh-CN, whose file holds only start, so wait and n come from the
        // default file.
        Assert.Equal(["Wait", "3", "none"], new[] { "wait", "n", "none" }.Select(I18NManager.GetText));
        label.i18nKey = "";
        Assert.Equal("", text.text);
    }
}
