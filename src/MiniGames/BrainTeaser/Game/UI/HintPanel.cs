/*
 * Shows the hint of the current level and closes on Btn_Sure. InitComponents must have run before
 * Show, as it finds the text that Show fills.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>The riddle's hint, to be read in peace.</summary>
public class HintPanel : BasePanel
{
    [Runtime] public Text? MainText;

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Text>();
        MainText = GetUIComponent<Text>("MainText");
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        // With no level or no hint the text is emptied, so that of an earlier level doesn't
        // remain.
        if (MainText is { Alive: true } text) text.text = GameDataMgr.Instance.LevelInfo?.Hint ?? "";
    }

    public override void OnButtonClick(string? name)
    {
        if (name == "Btn_Sure") Sure();
    }

    public void Sure() => UIManager.Instance.Hide(UIDefine.HintPanel);
}
