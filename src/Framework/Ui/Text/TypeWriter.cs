using System.Collections;
using System.Globalization;
using Engine;
using Ostra.Common;

namespace UI;

/// <summary>Types a text while a video plays, and fades it away later; both begin at set times of the video.</summary>
public class TypeWriter : Component
{
    public Text? text;
    /// <summary>The text's key in the language tables; 0 types what stands there.</summary>
    public int langID;
    /// <summary>Seconds for the whole text.</summary>
    public float textSpeed;
    public VideoPlayer? player;
    /// <summary>Seconds of the video.</summary>
    public float playTime, fadeTime;
    public float fadeLength;

    double lastTime, deltaTime; // of the video, and behind its end of the game
    Routine? playing, fading;
    string? full, part; // what is being typed, and how far it is

    protected override void OnCreated()
    {
        if (player != null) player.OnPlay.Add(Begin);
    }

    protected override void OnDestroyed()
    {
        if (player != null) player.OnPlay.Remove(Begin);
    }

    void Begin()
    {
        if (!ActiveAndEnabled) return;
        Play();
        Fade();
    }

    protected override void OnUpdate()
    {
        deltaTime = 0;
        if (player == null || player.Paused) return;
        if (!player.Playing) lastTime += deltaTime = Clock.UnscaledDelta; // a video that is over stops nothing
        else
        {
            deltaTime = Math.Max(0, player.Time - lastTime); // it may have begun anew
            lastTime = player.Time;
        }
    }

    bool IsBefore(float time) => player != null && (player.Playing || player.Paused ? player.Time : lastTime) < time;

    public void Play()
    {
        if (text == null) return;
        string? written = langID != 0 ? GameSchemeProxy.Lang.Get(langID) : null;
        written ??= full != null && text.text == part ? full : text.text; // the video may begin anew while it is typed
        StopRoutine(playing);
        playing = StartRoutine(PlayWork(written));
    }

    public void Fade()
    {
        StopRoutine(fading);
        fading = StartRoutine(FadeWork(fadeLength));
    }

    public void SetTextAlpha(float alpha)
    {
        if (text != null) text.Color = text.Color.WithAlpha(alpha);
    }

    public IEnumerator PlayWork(string written)
    {
        if (text == null || player == null) yield break;
        (full, text.text) = (written, part = "");
        while (IsBefore(playTime)) yield return null;
        if (text == null) yield break;
        text.Enabled = true;
        SetTextAlpha(1);
        List<int> steps = FindSteps(written, text.RichText);
        double each = textSpeed / steps.Count, elapsed = 0;
        foreach (int end in steps)
        {
            while (elapsed < each)
            {
                yield return null;
                elapsed += deltaTime;
            }
            elapsed = 0;
            if (text == null) yield break;
            text.text = part = written[..end];
        }
    }

    /// <summary>Where the text is cut after each character. Tags come whole, and so does what readers take for one character.</summary>
    static List<int> FindSteps(string written, bool richText)
    {
        List<int> drawn = [], steps = [];
        TextGenerator.FindDrawn(written, richText, drawn);
        for (int i = 0; i < written.Length;)
        {
            // The first character of a tag isn't drawn; that of a picture is, but not the second.
            bool seen = drawn.BinarySearch(i) >= 0;
            bool tag = written[i] == '<' && (!seen || i + 1 < written.Length && written[i + 1] > ' ' && drawn.BinarySearch(i + 1) < 0);
            int end = i + (tag ? written.AsSpan(i).IndexOf('>') + 1 : StringInfo.GetNextTextElementLength(written.AsSpan(i)));
            if (!tag || seen) steps.Add(end);
            else if (end == written.Length && steps.Count > 0) steps[^1] = end;
            i = end;
        }
        return steps;
    }

    public IEnumerator FadeWork(float length)
    {
        while (IsBefore(fadeTime)) yield return null;
        for (double elapsed = 0; elapsed < length; elapsed += deltaTime)
        {
            SetTextAlpha((float)(1 - elapsed / length));
            yield return null;
        }
        if (text != null) text.Enabled = false;
    }
}
