using System.Collections;

namespace Ostra.UI;

/// <summary>Shows subtitles in the time of a video, from its start on.</summary>
public class SubtitlePlayer : Component
{
    public Text? text;
    /// <summary>Milliseconds by which all lines come later.</summary>
    public int offset;
    public SubtitleData? subtitle;
    /// <summary>Milliseconds in which a line appears, and vanishes.</summary>
    public int fade = 100;
    public VideoPlayer? player;

    Routine? work;

    protected override void OnCreated()
    {
        if (player == null) return;
        player.OnPlay.Add(PlayOwn);
        player.OnError.Add(Log.Error);
    }

    protected override void OnDestroyed()
    {
        if (player == null) return;
        player.OnPlay.Remove(PlayOwn);
        player.OnError.Remove(Log.Error);
    }

    void PlayOwn()
    {
        if (subtitle != null) Play(subtitle);
    }

    public void Play(SubtitleData subtitle)
    {
        StopRoutine(work);
        if (ActiveAndEnabled) work = StartRoutine(PlayWork(subtitle));
    }

    public void Stop()
    {
        StopRoutine(work);
        if (text != null) text.text = "";
    }

    public IEnumerator PlayWork(SubtitleData subtitle)
    {
        if (text == null) yield break;
        if (subtitle.font != null) (text.Font, text.FontSize, text.Style) = (subtitle.font, subtitle.fontSize, subtitle.fontStyle);
        text.text = "";
        int shown = -1;
        for (int i = 0; i < subtitle.data.Count;)
        {
            if (text == null || player == null) yield break;
            int now = (int)(player.Time * 1000), start = offset + subtitle.data[i].start, end = offset + subtitle.data[i].end;
            if (now >= end)
            {
                text.text = "";
                i++;
                continue;
            }
            if (now >= start && shown != i)
            {
                text.text = subtitle.data[i].text;
                shown = i;
            }
            float alpha = fade > 0 ? Math.Clamp(Math.Min(now - start, end - now) / (float)fade, 0, 1) : 1;
            if (text.Color.A != alpha) text.Color = text.Color.WithAlpha(alpha);
            yield return null;
        }
    }
}
