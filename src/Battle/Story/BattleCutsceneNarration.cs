/*
 * Tells lines of text one after another, shot by shot. PlayWork runs PlayShot for each shot, which
 * hides all its lines and then passes them singly to ShowTextOneByOne; that brings a line in
 * through Move or Type and, if needClick is set, waits. A told line isn't hidden when the next
 * begins. After the last shot the scene stays for waitTime before isPlaying turns false.
 */
using System.Collections;

namespace Ostra.Battle;

/// <summary>Lines that are told: they fade in, float in or are typed.</summary>
public class BattleCutsceneNarration : TappedCutscene
{
    /// <summary>The first that is set counts; none shows a line at once.</summary>
    [Flags]
    public enum AnimationStyle { FadeIn = 1, Flow = 2, Type = 4 }

    [Authored]
    public class Script
    {
        public AnimationStyle style;
        public Text? txt;
        /// <summary>It waits for a tap, or for <see cref="autoNext"/> seconds.</summary>
        public bool needClick;
    }

    [Authored]
    public class Shot
    {
        public Script[] scripts = [];
    }

    /// <summary>Tells the scripts of each line.</summary>
    public bool report = true;
    public Curve posy = new(), alpha = new();
    /// <summary>Seconds for a character.</summary>
    public float textSpeed;
    public float autoNext;
    /// <summary>Seconds after the last line.</summary>
    public float waitTime;
    public List<Shot> shotList = [];
    /// <summary>
    /// Shared by Move and the waits. Each sets it to zero first, which works because they run one
    /// after another.
    /// </summary>
    [Runtime] public float timeElapsed;

    public override void Play()
    {
        if (!isPlaying) StartRoutine(PlayWork());
    }

    public override void Stop() => End();
    public void Skip() => End();

    public IEnumerator PlayWork()
    {
        isPlaying = true;
        foreach (Shot shot in shotList) yield return PlayShot(shot);
        for (timeElapsed = 0; timeElapsed < waitTime;) yield return Tick();
        isPlaying = false;
    }

    public IEnumerator PlayShot(Shot shot)
    {
        // All lines turn transparent before the first is told, or later ones could be read ahead
        // of their turn. Each script needs its txt.
        foreach (Script script in shot.scripts) script.txt!.Color = new(1, 1, 1, 0);
        foreach (Script script in shot.scripts) yield return ShowTextOneByOne(script);
    }

    public IEnumerator ShowTextOneByOne(Script script)
    {
        Text text = script.txt!;
        // Drops a signal left from before this line. One that comes while the line appears isn't
        // looked at until the wait below, which then ends at once.
        signaled = false;
        if (report) Report(text);
        // Typed and unstyled lines keep this colour; Move goes on to change its alpha.
        text.Color = Color.White;
        if ((script.style & AnimationStyle.FadeIn) != 0) yield return Move(text, false);
        else if ((script.style & AnimationStyle.Flow) != 0)
        {
            // Leaves the whole line, its wait included, whereas a FadeIn without alpha keys leaves
            // just Move and still waits.
            if (posy.Keys.Count == 0 || alpha.Keys.Count == 0) yield break;
            yield return Move(text, true);
        }
        else if ((script.style & AnimationStyle.Type) != 0) yield return Type(text);
        if (!script.needClick) yield break;
        for (timeElapsed = 0; !CheckInput(true) && timeElapsed < autoNext;) yield return Tick();
    }

    IEnumerator Move(Text text, bool flows)
    {
        if (alpha.Keys.Count == 0) yield break; // shown at once
        // A plain fade also lasts as long as the longer curve: 1 second for posy and 0.4 for alpha
        // make 1.
        float length = Math.Max(posy.Duration, alpha.Duration);
        // The <= gives a length of zero one pass too, so that the curves' values are applied.
        for (timeElapsed = 0; timeElapsed <= length;)
        {
            text.Color = text.Color.WithAlpha(alpha.Evaluate(timeElapsed));
            if (flows) text.Layout!.AnchoredPosition = text.Layout.AnchoredPosition with { Y = posy.Evaluate(timeElapsed) };
            yield return Tick();
        }
    }

    IEnumerator Type(Text text)
    {
        string whole = text.text;
        text.text = "";
        for (int i = 1; i <= whole.Length; i++)
        {
            // With a textSpeed of zero the whole line appears within one frame; above zero each
            // character takes at least a frame.
            for (float timer = 0; timer < textSpeed; timer += Clock.Delta) yield return null;
            // The text grows as a prefix: "abc" shows a, then ab, then abc.
            text.text = whole[..i];
        }
    }

    /// <summary>Waits one frame, and counts it.</summary>
    IEnumerator Tick()
    {
        yield return null;
        timeElapsed += Clock.Delta;
    }
}
