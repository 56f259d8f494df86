/*
 * Shows pictures one after another, each until waitTime is over or ShowNext is called. Play starts
 * PlayWork, which fades each picture in, lets ShowImage hold it, and fades the last one out before
 * isPlaying turns false. curIndex is the shared position: ShowImage moves it when the time runs
 * out, ShowNext when the viewer is quicker, and signaled tells ShowImage of the latter. The length
 * of zh_texs sets the number of rounds in either language.
 */
using System.Collections;

namespace Ostra.Battle;

/// <summary>A story in pictures, for each language its own. The battle hears no taps meanwhile; a button shows the next picture.</summary>
public class BattleCutsceneCartoon : BattleCutscene
{
    /// <summary>Seconds that a picture stays.</summary>
    public float waitTime = 8;
    public float fadeInTime = 0.5f, fadeOutTime = 0.5f, startAlpha = 0.3f, endAlpha = 0.1f;
    public RawImage? image;
    /// <summary>A picture with words, such as the button's.</summary>
    public Ostra.UI.SpriteSwitcher? nextImage;
    public Texture[] zh_texs = [], en_texs = [];
    [Runtime] public int curIndex;
    [Runtime] public bool signaled, isPlaying;
    [Runtime] public ElementGroup? cg;

    static bool InChinese => Ostra.Common.GameSchemeProxy.Lang.GetUseLang() == "zh";

    public override bool IsPlaying() => isPlaying;

    public override void Play()
    {
        if (!isPlaying) StartRoutine(PlayWork());
    }

    public override void Stop()
    {
        StopAllRoutines();
        // A Stop that ShowNext has put off would otherwise still come, and could cut short a later
        // play.
        CancelCalls(nameof(Stop));
        isPlaying = false;
    }

    public IEnumerator PlayWork()
    {
        isPlaying = true;
        cg = image != null ? image.Get<ElementGroup>() : null;
        if (nextImage != null) nextImage.Switch(InChinese ? 0 : 1);
        // The loop just bounds the number of rounds; curIndex picks the picture.
        foreach (Texture _ in zh_texs)
        {
            if (curIndex >= zh_texs.Length) break; // hasty viewers: the last one would flash up once more
            if (cg != null)
            {
                cg.Alpha = startAlpha;
                FadeTo(1, fadeInTime);
            }
            yield return ShowImage();
            if (cg == null || curIndex < zh_texs.Length) continue;
            FadeTo(endAlpha, fadeOutTime);
            yield return Wait.Seconds(fadeOutTime);
        }
        isPlaying = false;
    }

    void FadeTo(float alpha, float seconds)
    {
        if (cg == null) return;
        // An earlier fade that is still under way would pull the alpha against the new one.
        Tween.KillAll(cg);
        Tween.Fade(cg, alpha, seconds);
    }

    public IEnumerator ShowImage()
    {
        Texture[] pictures = InChinese ? zh_texs : en_texs;
        // A place needs a picture in both languages. Otherwise it is passed over, but still
        // counted, so that the rounds move on.
        if (curIndex >= zh_texs.Length || curIndex >= en_texs.Length || image == null)
        {
            curIndex++;
            yield break;
        }
        image.Texture = pictures[curIndex];
        for (float timer = 0; timer < waitTime; timer += Clock.Delta)
        {
            // ShowNext has already moved curIndex, so this leaves before the step below: from 2 it
            // goes to 3, not to 4.
            if (CheckInput(true)) yield break;
            yield return null;
        }
        curIndex++;
    }

    public void ShowNext()
    {
        curIndex++;
        // With three pictures, a press on the last makes curIndex 3: it fades out, and Stop
        // follows after fadeOutTime. Further presses make it 4 or more and do nothing, so a second
        // Stop isn't planned.
        if (curIndex < zh_texs.Length) signaled = true;
        else if (curIndex == zh_texs.Length)
        {
            FadeTo(endAlpha, fadeOutTime);
            CallLater(nameof(Stop), fadeOutTime);
        }
    }

    /// <param name="reset">Uses the wish up.</param>
    public bool CheckInput(bool reset)
    {
        bool was = signaled;
        if (reset) signaled = false;
        return was;
    }
}
