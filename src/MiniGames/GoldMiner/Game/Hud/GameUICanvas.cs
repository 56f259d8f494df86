/*
 * Connects the buttons to settings, closing and the developers' shortcuts, and shows the counts of
 * four props. OnCreated claims Instance; OnStart hooks up the buttons and the event. A button or
 * count text that the template lacks is passed over. Counts are read from GI.Data at the start and
 * at RefreshPropEvent, so a changed count shows only after that event.
 */
namespace Olmeth;

/// <summary>
/// The buttons around the field, and what the player has of each prop. Those for developers are only where the template has them.
/// </summary>
public class GameUICanvas : BaseBehaviour
{
    const float DoubleTap = 0.5f; // seconds

    static GameUICanvas? instance;
    public static GameUICanvas? Instance => instance is { Alive: true } ? instance : null;

    public Button? lastDebugBtn, nextDebugBtn, deleteDeBugBtn, moneyDebugBtn, testDebugBtn;
    public Button? prop1, prop2, prop3, prop4, settingBtn, closeBtn, lucklySpinBtn;
    public Transform? moneyIcon;
    public Text? prop1Text, prop2Text, prop3Text, prop4Text;
    /// <summary>
    /// Starts this low so that even a tap at time zero is accepted.
    /// </summary>
    float tapped = -DoubleTap;

    protected override void OnCreated()
    {
        // The first living one keeps the place; another takes it only once that one is gone.
        if (Instance == null) instance = this;
    }

    protected override void OnStart()
    {
        On(lastDebugBtn, static () => GoTo(GI.Data.Level - 1));
        On(nextDebugBtn, static () => GoTo(GI.Data.Level + 1));
        On(deleteDeBugBtn, ArchiveLocalRWTool.ClearArchive);
        On(moneyDebugBtn, static () =>
        {
            GI.Data.Money += 10000;
            GI.Data.ExchangeCount++;
        });
        On(testDebugBtn, static () => OlmethyEnter.Instance.Reset());
        On(settingBtn, OpenSettings);
        On(closeBtn, static () => OlmethyEnter.Instance.Close());
        AddEvent(typeof(EventConfig.RefreshPropEvent), RefreshPropEvenHandler);
        RefreshPropEvenHandler(null);
    }

    static void On(Button? button, Action click)
    {
        if (button != null) button.OnClick.Add(click);
    }

    static void GoTo(int level)
    {
        GI.Data.Level = level;
        GameManager.Instance!.levelManager.SetLevel(GI.Data.Level);
    }

    void OpenSettings()
    {
        if (!CanOpen()) return;
        GI.UIMgr.Create(PrefabConfig.SettingPanel_path, null, PanelMaskMode.None, SceneObject.GetInParents<Canvas>(), null);
    }

    /// <summary>Not at the end of a level, nor while a panel is on its way from an earlier tap.</summary>
    bool CanOpen()
    {
        if (GameManager.Instance!.levelManager.Ended || Clock.UnscaledNow < tapped + DoubleTap) return false;
        // Only an accepted tap is noted, so refused ones don't lengthen the wait: after one at
        // 10.0, a tap at 10.3 is refused and one at 10.5 opens.
        tapped = Clock.UnscaledNow;
        return true;
    }

    public void RefreshPropEvenHandler(BaseEvent? evt)
    {
        Show(prop1Text, GI.Data.Prop1);
        Show(prop2Text, GI.Data.Prop2);
        Show(prop3Text, GI.Data.Prop3);
        Show(prop4Text, GI.Data.Prop4);

        static void Show(Text? text, int count)
        {
            if (text == null) return;
            text.text = $"{count}";
            // At zero the text's parent disappears with all it holds, not just the number. The
            // text therefore needs a parent.
            text.Transform.Parent!.SceneObject.Active = count > 0;
        }
    }
}
