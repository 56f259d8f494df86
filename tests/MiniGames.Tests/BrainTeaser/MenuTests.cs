/*
 * Walks through the menus by pressing their buttons by name and checks the saved data behind them.
 * Enter opens the main menu if there is none, presses a button there and hands over to Await,
 * which steps the program until the wanted panel stands alone. Bulbs fly before they are counted,
 * so many checks let time pass between a press and the count. GameDataMgr is shared by the panels,
 * and the tests also write to it to set up money, days and bulbs.
 */
using ryx;
using ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.UI;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>The menus, as they stand around the riddles when the brain-teaser is a program of its own.</summary>
public sealed class MenuTests : RiddleTable
{
    static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>
    /// Gives a panel only if exactly one exists; none or two both give null. A panel opened twice
    /// therefore makes Await run out instead of passing unnoticed.
    /// </summary>
    static T? Panel<T>() where T : BasePanel =>
        SceneObject.FindAll<T>() is [{ } only] ? only : null;

    /// <summary>
    /// Waits half a second more once the panel is there, so that it has settled before a button is
    /// pressed, and then looks it up again.
    /// </summary>
    T Await<T>() where T : BasePanel
    {
        Until(static () =>
        {
            if (Panel<T>() is { Alive: true }) return true;
            Thread.Sleep(2); // the program reads its content on other threads
            return false;
        }, 200);
        Run(0.5f);
        return Panel<T>()!;
    }

    T Enter<T>(string button) where T : BasePanel
    {
        if (Panel<MainPanel>() is null) UIManager.Instance.OpenSafeImmediately<MainPanel>(UIDefine.MainPanel, UILayer.mid);
        Await<MainPanel>().OnButtonClick(button);
        return Await<T>();
    }

    static bool Shows(BasePanel panel, string button) => panel.GetUIComponent<Button>(button)!.ActiveAndEnabled;

    [Fact]
    public void The_program_begins_with_the_menu_and_comes_back_to_it()
    {
        World.Current.Scenes.Load("Riddles");
        MainPanel menu = Await<MainPanel>();
        Assert.Null(Panel<GamePanel>());
        // Goes round twice because the sign-in panel comes by itself only after the first return
        // from the levels.
        for (int round = 0; round < 2; round++)
        {
            menu.OnButtonClick("Btn_Level");
            Await<LevelPanel>().OnButtonClick("Btn_Return");
            if (round == 0) // shown once
            {
                SignInPanel days = Await<SignInPanel>();
                Assert.True(Await<TopBarPanel>().Img_Bulb!.ActiveAndEnabled); // where bulbs fly
                days.OnButtonClick("Btn_Return");
            }
            menu = Await<MainPanel>();
            menu.OnButtonClick("Btn_Start");
            // A second press must not open a second game panel, or Await below would find two and
            // give none.
            menu.OnButtonClick("Btn_Start");
            Assert.True(Await<GamePanel>().OnBackKey());
            menu = Await<MainPanel>();
            Assert.False(menu.OnBackKey());
            Assert.Null(Panel<GamePanel>());
        }
        World.Current.Scenes.Load("", static () => []); // ends the program
        Run(0.2f);
        Open(1); // has its riddle at once again
    }

    [Fact]
    public void Each_day_brings_its_bulbs_once_also_those_that_were_still_flying()
    {
        Open(1);
        SignInPanel days = Enter<SignInPanel>("Btn_SignIn");
        days.OnButtonClick("Btn_Get");
        // Pressed twice, yet SignCount and Bulb end at 1.
        days.OnButtonClick("Btn_Get");
        Run(2);
        Assert.Equal((1, 1, false), (Data.SignCount, Data.Bulb, Shows(days, "Btn_Get")));
        // The result has to lie within a day's seconds, 24 * 3600 = 86400, and never be 0 on a day
        // already taken.
        Assert.InRange(SignInPanel.CheckSignIn(), 1, 86400);

        (Data.SignCount, Data.dateTime) = (6, DateTime.Now.AddDays(-1));
        Run(1.2f); // it was midnight
        Assert.True(Shows(days, "Btn_GetDouble"));
        days.OnButtonClick("Btn_GetDouble");
        // Leaves while bulbs are in flight; all 10 of that press must still land, 1 + 10 = 11.
        days.OnButtonClick("Btn_Return");
        Run(1);
        Assert.Null(Panel<SignInPanel>());
        Assert.Equal((7, 11), (Data.SignCount, Data.Bulb));
        Assert.Empty(SceneObject.FindAll<AdMaskPanel>());

        Data.dateTime = DateTime.Now.AddDays(-1); // another week
        days = Enter<SignInPanel>("Btn_SignIn");
        days.OnButtonClick("Btn_Get");
        // After the seventh day the count starts at 1 again instead of going to 8.
        Assert.Equal(1, Data.SignCount);
    }

    [Fact]
    public void Bulbs_cost_coins_and_arrive_even_if_the_shop_is_left_at_once()
    {
        Open(1);
        // Exactly enough for the three purchases that follow the refused one, which leave 0 coins.
        Data.Money = 340;
        ShopPanel shop = Enter<ShopPanel>("Btn_Shop");
        shop.OnButtonClick("Btn_GetByMoney4"); // too dear
        shop.OnButtonClick("Btn_GetByMoney3");
        shop.OnButtonClick("Btn_GetByMoney2"); // while the others fly
        shop.OnButtonClick("Btn_GetByMoney2");
        Assert.Equal(0, Data.Money);
        Run(0.5f);
        // Coins go at once, but bulbs are counted as they land: 5 or 6 after half a second, and 7
        // once the rest arrive after the shop is closed.
        Assert.InRange(Data.Bulb, 5, 6);
        shop.OnButtonClick("Btn_Close");
        Run(1);
        Assert.Equal(7, Data.Bulb);
        Enter<ShopPanel>("Btn_Shop").OnButtonClick("Btn_GetByAd");
        Run(2);
        Assert.Equal(8, Data.Bulb);
        Assert.Empty(SceneObject.FindAll<AdMaskPanel>());
    }

    [Fact]
    public void Who_has_no_bulb_for_a_hint_gets_one_in_the_shop_and_comes_back_to_the_riddle()
    {
        // Written before Open, so that the game starts with it. The debt counts as nothing: the
        // bar shows x0, and one bulb gained makes 1, not -88.
        Preferences.SetInt("_bulb", -89); // older programs give hints on credit
        Open(1);
        GamePanel panel = Await<GamePanel>();
        panel.OnButtonClick("Btn_Hint");
        ShopPanel shop = Await<ShopPanel>();
        Assert.False(panel.GetUIComponent<Text>("Txt_Hint")!.ActiveAndEnabled);
        Assert.Equal("x0", Await<TopBarPanel>().Txt_Bulb!.text);
        shop.OnButtonClick("Btn_GetByAd");
        shop.OnButtonClick("Btn_Close");
        Run(2);
        // All panels of the detour have to be gone, leaving the riddle with its one bulb; the next
        // hint spends it.
        Assert.Equal((null, null, null, 1), (Panel<ShopPanel>(), Panel<TopBarPanel>(), Panel<MainPanel>(), Data.Bulb));
        panel.OnButtonClick("Btn_Hint");
        Assert.Equal((true, 0), (panel.GetUIComponent<Text>("Txt_Hint")!.ActiveAndEnabled, Data.Bulb));
    }

    [Fact]
    public void Settings_are_kept_and_a_language_that_is_given_up_makes_room_for_the_programs()
    {
        // Stands for the program's own language, which the player's choice covers as long as it
        // lasts.
        Preferences.SetText("language", "zh");
        Open(1);
        SettingPanel settings = Enter<SettingPanel>("Btn_Setting");
        // Sound is pressed twice and so ends where it began, while music is changed once. That is
        // why the values after reopening differ: 0 for music, 1 for sound.
        foreach (string button in (string[])["Btn_Spanish", "Btn_Music", "Btn_Sound", "Btn_Sound"]) settings.OnButtonClick(button);
        Assert.Equal("empezar", Panel<MainPanel>()!.GetUIComponent<Text>("Text_Start")!.text);
        settings.OnButtonClick("Btn_Close");
        Game.Close();
        Run(0.2f);
        Open(1);
        Assert.Equal((LanguageType.es_es, 0, 1), (ResourceLoad.CurLang, Data.MuteMusic, Data.MuteSound));
        // Pressing the language already chosen gives it up, and zh applies again.
        Enter<SettingPanel>("Btn_Setting").OnButtonClick("Btn_Spanish");
        Assert.Equal(LanguageType.zh_cn, ResourceLoad.CurLang);
    }
}
