/*
 * Plays one spoken line from beginning to end as a routine. Show starts Play, which enters the
 * bubble in the manager's dynamicBubbles, measures the words, fits the image around them and then
 * drives scale and alpha by the manager's curves. When the longer curve is over, the bubble leaves
 * the list and destroys its object. The manager walks that list to move lines or to silence them.
 */
using System.Collections;

namespace Ostra.Battle;

/// <summary>A line that a hero says. It sizes itself, comes and goes by the style's curves, and is gone.</summary>
public class BattleTalkingBubble : Component
{
    [Runtime] public BattleTalkingBubbleManager? manager;
    /// <summary>Longer lines go on below.</summary>
    public float maxWidth = 200;
    public BubbleStyle style;
    [Runtime] public Image? image;
    [Runtime] public Text? text;
    /// <summary>It goes with him.</summary>
    [Runtime] internal BattleActorNode? speaker;

    protected override void OnCreated()
    {
        manager = GetInParents<BattleTalkingBubbleManager>();
        image = Get<Image>();
        text = GetInChildren<Text>();
    }

    public void Show(string text) => StartRoutine(Play(text));

    public IEnumerator Play(string content)
    {
        manager!.dynamicBubbles.Add(this);
        text!.text = content;
        // Unseen for one frame, because its size isn't fitted yet.
        SetAlpha(0);
        yield return null;
        FitTo(DeterminSize(content));
        // DeterminSize blanks the text to measure one line, so the words must be back before
        // FitLines reads their height.
        text.text = content;
        FitLines();
        // It was first placed with the template's size; the fitted one may reach over an edge.
        manager.KeepOnScreen(Layout!);
        BattleTalkingBubbleStyle curves = manager.style!;
        Vector3 snapshot = Transform.LocalScale;
        float elapsed = 0, duration = Math.Max(curves.scale.Duration, curves.alpha.Duration);
        while (elapsed < duration)
        {
            SetScale(curves.scale.Evaluate(elapsed), snapshot);
            SetAlpha(curves.alpha.Evaluate(elapsed));
            elapsed += Clock.Delta;
            yield return null;
        }
        manager.dynamicBubbles.Remove(this);
        Destroy(SceneObject);
    }

    void FitTo(Vector2 words)
    {
        if (image == null) return;
        // Offsets of (10, 8) and (-10, -8) give margins of (20, 16).
        Vector2 margins = text!.Layout!.OffsetMin - text.Layout.OffsetMax;
        Vector2 least = image.Sprite != null ? image.Sprite.Size : Vector2.Zero;
        image.Layout!.Size = Vector2.Max(least, words + margins);
    }

    /// <summary>Whole words go on below, which can take a line more than letters.</summary>
    void FitLines()
    {
        LayoutRect? box = image != null ? image.Layout : null;
        if (box == null) return;
        float missing = text!.PreferredHeight - text.Layout!.Size.Y;
        if (missing > 0) box.Size += new Vector2(0, missing);
    }

    /// <summary>The room that the words take. Scripts spell it so.</summary>
    public Vector2 DeterminSize(string content)
    {
        text!.text = "";
        float line = text.PreferredHeight, width = 0;
        int breaks = 0;
        Font font = text.Font != null ? text.Font : Font.Standard;
        foreach (char c in content)
        {
            float advance = font.GetAdvance(c, text.FontSize, text.Style);
            // At 30 a letter and 200 wide, the seventh letter would reach 210, so it opens a
            // second line: the size is (200, 2 * line + LineSpacing).
            if (width + advance > maxWidth)
            {
                breaks++;
                width = 0;
            }
            width += advance;
        }
        return breaks == 0 ? new(width, line) : new(maxWidth, line * (breaks + 1) + text.LineSpacing * breaks);
    }

    public Color SetAlpha(Color color, float alpha) => color.WithAlpha(alpha);

    public void SetAlpha(float alpha)
    {
        if (image != null) image.Color = SetAlpha(image.Color, alpha);
        if (text != null) text.Color = SetAlpha(text.Color, alpha);
    }

    /// <summary>
    /// Starts from the snapshot each time; scaling the current value would compound from frame to
    /// frame.
    /// </summary>
    public void SetScale(float scale, Vector3 snapshot) => Transform.LocalScale = snapshot * scale;
}
