/*
 * Fills a card from a hero's data and leads it through its pages: an optional tip, the
 * introduction, then his own words, after which the manager takes the card away. SetData writes
 * the texts first and switches the page last; each click then moves one page on. Opening the
 * introduction starts a routine that measures the two texts and stretches the frames from the
 * sizes remembered at creation. The manager has to be set before SetData, which takes the camp
 * picture and font size through it. Reset clears the manager and the page, so both must be given
 * anew for the next use.
 */
using System.Collections;

namespace Ostra.Battle;

/// <summary>
/// The card that introduces a hero: name, stars, camp and two texts; then his own words. A tip can come before both. It grows with its
/// texts, and goes back to the pool as it was drawn.
/// </summary>
public class BattleIntroductionBubble : Component
{
    public enum BubbleState { STATE_UNKNOWN, STATE_INTRADUCTION, STATE_TALKING, STATE_TIPS_CLICK } // scripts spell it so

    public struct BubbleStarInfo
    {
        public int langKey;
        public Color color;
    }

    public class BubbleInfo
    {
        public Vector2 sizeDelta;
        public Vector3 localPosition;
    }

    public static Dictionary<string, Color> bubbleColor = new()
    {
        ["white"] = Of(225, 223, 246), ["red"] = Of(255, 100, 100), ["yellow"] = Of(255, 220, 44),
        ["purple"] = Of(243, 141, 255), ["blue"] = Of(91, 180, 255), ["green"] = Of(111, 238, 101),
    };

    [Runtime] public BattleTalkingBubbleManager? manager;
    /// <summary>
    /// Its bottom flags decide whether the second text frame gives way upwards or downwards when
    /// the first one grows.
    /// </summary>
    public BubbleStyle style;
    /// <summary>Of a text of one line.</summary>
    public float defaultHeight = 30.667f;
    [Runtime] public LayoutRect? bubbleFrame, textFrame1, textFrame2, stars, superStar;
    /// <summary>
    /// A text and its twin get the same words and font size, or the two drawings would not match;
    /// the height is measured on the one without the underscore.
    /// </summary>
    [Runtime] public Text? info1, _info1, info2, _info2, heroName, words, tipsWord; // the first two are drawn twice
    [Runtime] public Image? camp;
    [Runtime] public Dictionary<int, BubbleStarInfo> starDesc = [];
    /// <summary>
    /// Sizes and positions before any growth. Growth is reckoned from these, so it can be applied
    /// again without adding up.
    /// </summary>
    [Runtime] public Dictionary<LayoutRect, BubbleInfo> defaultBubbleInfo = [];
    [Runtime] public BubbleState curState;
    /// <summary>
    /// Whether the super star was active at creation; pages can hide it, and Reset goes by this.
    /// </summary>
    bool showsSuperStar;

    static Color Of(float red, float green, float blue) => new(Clamp1(red, 255), Clamp1(green, 255), Clamp1(blue, 255));
    /// <summary>
    /// Divides and sets no limit: 100 of 255 gives about 0.39, and a value above max gives more
    /// than 1.
    /// </summary>
    public static float Clamp1(float value, float max) => value / max;

    public BattleIntroductionBubble()
    {
        (int Key, string Color)[] grades =
        [
            (60110, "green"), (60042, "blue"), (60043, "blue"), (60044, "purple"), (60112, "purple"), (60045, "yellow"), (60046, "yellow"),
            (60047, "red"), (60048, "red"), (60049, "white"), (60055, "white"), (60056, "white"), (60057, "white"), (60058, "white"),
            (60059, "white"),
        ];
        // Grades count from 1 while the array counts from 0, so the sixth entry, 60045, becomes
        // grade 6 in yellow.
        for (int i = 0; i < grades.Length; i++) starDesc[i + 1] = new() { langKey = grades[i].Key, color = bubbleColor[grades[i].Color] };
    }

    protected override void OnCreated()
    {
        bubbleFrame = Find<LayoutRect>("BubbleFrame");
        textFrame1 = Find<LayoutRect>("BubbleFrame/TextFrame1/");
        textFrame2 = Find<LayoutRect>("BubbleFrame/TextFrame2/");
        info1 = Find<Text>("BubbleFrame/TextFrame1/Text");
        _info1 = Find<Text>("BubbleFrame/TextFrame1/Text/Text");
        info2 = Find<Text>("BubbleFrame/TextFrame2/Text");
        _info2 = Find<Text>("BubbleFrame/TextFrame2/Text/Text");
        camp = Find<Image>("BubbleFrame/Camp");
        stars = Find<LayoutRect>("BubbleFrame/Star");
        heroName = Find<Text>("BubbleFrame/Name");
        words = Find<Text>("BubbleFrame/Words");
        tipsWord = Find<Text>("BubbleFrame/TipsWord");
        superStar = Find<LayoutRect>("BubbleFrame/superStar");
        showsSuperStar = superStar != null && superStar.SceneObject.Active;
        InitBubbleDefaultInfo();

        T? Find<T>(string path) where T : Component
        {
            Transform? child = Transform.Find(path);
            return child != null ? child.Get<T>() : null;
        }
    }

    /// <summary>Remembers how the card was drawn.</summary>
    public void InitBubbleDefaultInfo()
    {
        // Taken once: a later call, when the card may have grown, must not store the stretched
        // sizes as the drawn ones.
        if (defaultBubbleInfo.Count > 0) return;
        foreach (LayoutRect? rect in (LayoutRect?[])[bubbleFrame, textFrame1, textFrame2])
            if (rect != null) defaultBubbleInfo[rect] = new() { sizeDelta = rect.SizeDelta, localPosition = rect.LocalPosition };
    }

    public void SetData(BattleBubbleData data, BubbleState state, string? tip)
    {
        SetName(data.heroName);
        SetStar(data.starLv);
        SetCamp(manager != null && manager.collection != null ? manager.collection.GetSpriteByCampID(data.campID) : null);
        SetIntroduction1(data.info1);
        SetIntroduction2(data.info2);
        SetWords(data.words);
        SetTipWords(tip);
        // Last, because opening the introduction starts the measuring, which needs the texts and
        // their font size in place.
        SwitchState(state);
    }

    public void SetName(string? text) => Write(text, heroName);
    public void SetWords(string? text) => Write(text, words);
    public void SetTipWords(string? text) => Write(text, tipsWord);
    public void SetIntroduction1(string? text) => WriteIntroduction(text, _info1, info1);
    public void SetIntroduction2(string? text) => WriteIntroduction(text, _info2, info2);

    static void Write(string? words, params Text?[] texts)
    {
        foreach (Text? text in texts)
            if (text != null) text.text = words ?? "";
    }

    void WriteIntroduction(string? words, params Text?[] texts)
    {
        Write(words, texts);
        BattlePlayer? player = manager != null && manager.hub != null ? manager.hub.player : null;
        if (player == null) return;
        // The player's font size changes the text's height and with it how far the frames grow.
        // Without a player the text keeps its own size.
        foreach (Text? text in texts)
            if (text != null) text.FontSize = player.fontSize;
    }

    public void SetCamp(Sprite? sprite)
    {
        if (camp != null) camp.Sprite = sprite;
    }

    /// <param name="grade">1 to 15; another has no words.</param>
    public void SetStar(int grade)
    {
        Text? text = stars != null ? stars.Get<Text>() : null;
        if (text == null || UtilityTool.GetLanguage is null) return;
        bool known = starDesc.TryGetValue(grade, out BubbleStarInfo info);
        text.text = known ? UtilityTool.GetLanguage(info.langKey) : "";
        // An unknown grade leaves the old colour, which does not show since its text is empty.
        if (known) text.Color = info.color;
    }

    // ---- pages ----

    public void SwitchState(BubbleState state)
    {
        // Asking for the current page does nothing, not even a new measurement. Reset therefore
        // goes back to STATE_UNKNOWN, or a card used again could not open on the page it was left
        // on.
        if (state == curState) return;
        curState = state;
        if (state == BubbleState.STATE_UNKNOWN) return;
        // The parts of the introduction go on or off together, so that one page shows at a time.
        foreach (Component? part in (Component?[])[textFrame1, info1, _info1, textFrame2, info2, _info2, camp, stars, heroName])
            Show(part, state == BubbleState.STATE_INTRADUCTION);
        Show(words, state == BubbleState.STATE_TALKING);
        Show(tipsWord, state == BubbleState.STATE_TIPS_CLICK);
        if (state == BubbleState.STATE_INTRADUCTION) StartRoutine(DetermineFrameSize(0));
        else Show(superStar, false);
    }

    static void Show(Component? part, bool shown)
    {
        if (part != null) part.SceneObject.Active = shown;
    }

    /// <summary>The next page; after the last the card closes.</summary>
    public void SwitchState()
    {
        switch (curState)
        {
            case BubbleState.STATE_INTRADUCTION: SwitchState(BubbleState.STATE_TALKING); break;
            // Without a manager nobody can take the card away, so the click changes nothing.
            case BubbleState.STATE_TALKING when manager != null: manager.DestroyBattleIntroductionBubble(); break;
            case BubbleState.STATE_TIPS_CLICK: SwitchState(BubbleState.STATE_INTRADUCTION); break;
        }
    }

    public void onClick() => SwitchState();

    /// <summary>Makes room for texts of several lines.</summary>
    public IEnumerator DetermineFrameSize(float wait)
    {
        yield return wait; // the texts have to lay themselves out first
        // What exceeds one line: a text 50 high grows by 50 - 30.667 = 19.333, while one of a
        // single line or less gives 0, so frames never shrink below their drawn size.
        float first = Growth(info1), second = Growth(info2);
        if (first == 0 && second == 0) yield break;
        // The outer frame holds both texts and takes the sum: growths of 20 and 10 make it 30
        // higher, and the inner frames take their own share.
        Grow(bubbleFrame, first + second);
        Grow(textFrame1, first);
        Grow(textFrame2, second);
        if (textFrame2 == null || !defaultBubbleInfo.TryGetValue(textFrame2, out BubbleInfo? drawn)) yield break;
        // Called after the growth, so that the manager gets the frame at its new size.
        if (manager != null && bubbleFrame != null) manager.KeepOnScreen(Layout!, bubbleFrame);
        bool upwards = (style & (BubbleStyle.BottomLeft | BubbleStyle.BottomRight)) != 0;
        // The second frame moves by the whole growth of the first, so they keep their distance:
        // with a growth of 20 it goes 20 up for a bottom style, otherwise 20 down.
        textFrame2.LocalPosition = drawn.localPosition + new Vector3(0, upwards ? first : -first, 0);

        float Growth(Text? text) => text == null ? 0 : Math.Max(0, text.Layout!.Size.Y - defaultHeight);
    }

    void Grow(LayoutRect? rect, float by)
    {
        if (rect == null || !defaultBubbleInfo.TryGetValue(rect, out BubbleInfo? drawn)) return;
        // Adds to the drawn height, not the present one, so 0 restores it; the width stays as
        // drawn.
        rect.SizeDelta = drawn.sizeDelta + new Vector2(0, by);
    }

    public void Reset()
    {
        Grow(bubbleFrame, 0);
        Grow(textFrame1, 0);
        Grow(textFrame2, 0);
        if (textFrame2 != null && defaultBubbleInfo.TryGetValue(textFrame2, out BubbleInfo? drawn))
            textFrame2.LocalPosition = drawn.localPosition;
        Show(superStar, showsSuperStar);
        (manager, curState) = (null, BubbleState.STATE_UNKNOWN);
    }
}
