using System.Numerics;
using Scripting.Replacement;

namespace Zorvo.Desktop;

/// <summary>
/// What the SDK asks the person at the desk, above everything that the game shows. One question stands at a time, others wait their
/// turn, and scenes may change meanwhile. Texts have both languages, with a line between them.
/// </summary>
[Replaceable(false)]
sealed class Question : Component, IBackKey
{
    /// <summary>A choice under one of these names is what the back key means.</summary>
    public const string Cancel = "Cancel|取消", Close = "Close|关闭";

    static readonly Color paper = new(1, 0.96f, 0.88f), plum = new(0.23f, 0.16f, 0.3f), gold = new(1, 0.78f, 0.29f),
        quiet = new(0.93f, 0.86f, 0.8f), shade = new(0.1f, 0.08f, 0.16f, 0.72f);

    static readonly Queue<(string Title, string Text, (string Label, Action Act)[] Choices)> waiting = []; // main thread only
    static Question? shown;

    Action? back;

    /// <summary>From any thread. One of the choices is called on the main thread; the first is what most people want.</summary>
    public static void Ask(string title, string text, params (string Label, Action Act)[] choices) => Dispatcher.Post(() =>
    {
        waiting.Enqueue((title, text, choices));
        if (!shown) ShowNext();
    });

    /// <summary>The player's language out of "English|中文".</summary>
    public static string Say(string both)
    {
        int line = both.IndexOf('|');
        return line < 0 ? both : Device.PlayersLanguage.IsChinese() ? both[(line + 1)..] : both[..line];
    }

    static void ShowNext()
    {
        if (!waiting.TryDequeue(out (string Title, string Text, (string, Action)[] Choices) next)) return;
        SceneObject screen = new("Question");
        screen.KeepAcrossScenes();
        screen.Add<Canvas>().SortingOrder = short.MaxValue - 2; // below pages and notices of the system
        CanvasScaler scaler = screen.Add<CanvasScaler>();
        (scaler.ReferenceSize, scaler.ScreenMatch) = (new(1080, 1080), ScreenMatch.Expand); // upright or not
        screen.Add<CanvasRayCaster>();
        shown = screen.Add<Question>();
        shown.Build(Say(next.Title), next.Text, next.Choices);
    }

    void Build(string title, string text, (string Label, Action Act)[] choices)
    {
        LayoutRect behind = Box("behind", Transform);
        (behind.AnchorMin, behind.AnchorMax, behind.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        behind.SceneObject.Add<Image>().Color = shade;

        LayoutRect panel = Box("panel", Transform);
        panel.SizeDelta = new(860, 0);
        Paint(panel, paper);
        VerticalGroup column = panel.SceneObject.Add<VerticalGroup>();
        column.ControlWidth = column.ControlHeight = column.ExpandWidth = true;
        (column.Padding, column.Spacing) = (new(60, 50, 60, 50), 24);
        panel.SceneObject.Add<FitToContent>().Height = true;

        Write(Box("title", panel), title, 52).Style = FontStyle.Bold;
        Write(Box("text", panel), text, 38);
        Box("gap", panel).SceneObject.Add<LayoutSize>().Min = new(0, 10);
        for (int i = 0; i < choices.Length; i++)
        {
            (string label, Action act) = choices[i];
            if (label is Cancel or Close) back = act;
            LayoutRect button = Box($"choice{i}", panel);
            Paint(button, i == 0 ? gold : quiet);
            button.SceneObject.Add<LayoutSize>().Min = new(0, 104);
            button.SceneObject.Add<Button>().OnClick.Add(() => Choose(act));
            LayoutRect place = Box("label", button);
            (place.AnchorMin, place.AnchorMax, place.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
            Write(place, Say(label), 40).Style = i == 0 ? FontStyle.Bold : FontStyle.Normal;
        }
    }

    public bool OnBackKey()
    {
        if (back != null) Choose(back);
        return true;
    }

    /// <summary>A second click in the same frame chooses nothing more.</summary>
    void Choose(Action act)
    {
        if (shown != this) return;
        shown = null;
        Destroy(SceneObject);
        act();
        if (!shown) ShowNext();
    }

    /// <summary>Whoever takes the question away takes no other with it.</summary>
    protected override void OnDestroyed()
    {
        if (shown == this) shown = null;
    }

    static LayoutRect Box(string name, Transform parent) => (LayoutRect)new SceneObject(name, parent, layout: true).Transform;

    static void Paint(LayoutRect place, Color color)
    {
        Image image = place.SceneObject.Add<Image>();
        (image.Sprite, image.Type, image.Color) = (Resources.Load<Sprite>("startup/panel"), ImageType.Sliced, color);
    }

    static Text Write(LayoutRect place, string text, float size)
    {
        Text label = place.SceneObject.Add<Text>();
        (label.text, label.FontSize, label.Color, label.Alignment) = (text, size, plum, TextAlignment.MiddleCenter);
        (label.RichText, label.PointerTarget) = (false, false);
        return label;
    }
}
