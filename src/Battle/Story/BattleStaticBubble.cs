namespace Ostra.Battle;

/// <summary>A label that stands beside a node. The number behind the "_" of its name says which; scripts know the words.</summary>
public class BattleStaticBubble : Component
{
    [Runtime] public BattleTalkingBubbleManager? manager;
    public int bubbleId;
    [Runtime] public Image? image;
    [Runtime] public Text? text;

    protected override void OnCreated()
    {
        manager = GetInParents<BattleTalkingBubbleManager>();
        image = Get<Image>();
        text = GetInChildren<Text>(true);
    }

    /// <summary>It has nothing to say in this battle.</summary>
    internal bool Silent { get; private set; }

    /// <param name="words">None hides it.</param>
    public void Show(string? words)
    {
        Silent = words is null;
        if (text == null) text = GetInChildren<Text>(true); // it may never have been shown
        if (words is not null && text != null) text.text = words;
        SceneObject.Active = words is not null;
    }
}
