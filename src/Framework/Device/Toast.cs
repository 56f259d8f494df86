using System.Numerics;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>A short notice of the system, above everything else and gone by itself. A new one takes the place of the last.</summary>
[Replaceable(false)]
static class Toast
{
    const float Seconds = 2;

    static SceneObject? shown;

    public static void Show(string text)
    {
        EngineObject.Destroy(shown);
        shown = new SceneObject("Toast");
        shown.KeepAcrossScenes();
        shown.Add<Canvas>().SortingOrder = short.MaxValue;
        shown.Add<CanvasScaler>();
        ElementGroup group = shown.Add<ElementGroup>();
        group.Blocks = false;

        SceneObject panel = new("panel", shown.Transform);
        panel.Add<Image>().Color = new Color(0.13f, 0.13f, 0.15f, 0.92f);
        HorizontalGroup padding = panel.Add<HorizontalGroup>();
        padding.Padding = new Vector4(40, 24, 40, 24);
        padding.ControlWidth = padding.ExpandWidth = padding.ControlHeight = true;
        panel.Add<FitToContent>().Height = true;
        LayoutRect place = (LayoutRect)panel.Transform;
        place.AnchorMin = new Vector2(0.1f, 0.12f);
        place.AnchorMax = new Vector2(0.9f, 0.12f);
        place.SizeDelta = Vector2.Zero;

        Text label = new SceneObject("text", panel.Transform).Add<Text>();
        label.text = text;
        label.FontSize = 36;
        label.Alignment = TextAlignment.MiddleCenter;
        label.RichText = false;

        SceneObject closing = shown;
        Tween.Fade(group, 0, 0.4f).Delay(Seconds).OnDone(() => EngineObject.Destroy(closing));
    }
}
