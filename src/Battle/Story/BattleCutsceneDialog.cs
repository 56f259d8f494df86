using System.Collections;

namespace Ostra.Battle;

/// <summary>Texts that are typed out one after the other. A tap completes a text, the next one goes on.</summary>
public class BattleCutsceneDialog : TappedCutscene
{
    [Authored]
    public class Shot
    {
        public AnimationClip? fadeIn, fadeOut;
        public Text[] scripts = [];
        /// <summary>What is chosen from after the text of the same place; it may be shorter.</summary>
        public SceneObject?[] selection = [];
    }

    /// <summary>Tells the scripts of each text.</summary>
    public bool report = true;
    /// <summary>Seconds for a character, and after a whole text.</summary>
    public float textSpeed;
    /// <summary>Seconds until the scene goes on without a tap.</summary>
    public float autoNext;
    /// <summary>Shown while it waits for one.</summary>
    public Image? nextButton;
    public List<Shot> shotList = [];

    BattleInput? listening;
    float timer;

    public override void Play()
    {
        if (!isPlaying) StartRoutine(PlayWork());
    }

    public override void Stop()
    {
        StopListening();
        End();
    }

    protected override void OnDestroyed() => StopListening();

    void StopListening()
    {
        if (listening != null) listening.DeregisterOnClickHandler(OnClick);
        listening = null;
    }

    public IEnumerator PlayWork()
    {
        isPlaying = true;
        listening = player != null && player.hub != null ? player.hub.input : null;
        if (listening != null) listening.RegisterOnClickHandler(OnClick);
        foreach (Shot shot in shotList) yield return PlayShot(shot);
        StopListening();
        isPlaying = false;
    }

    public IEnumerator PlayShot(Shot shot)
    {
        if (shot.scripts.Length == 0)
        {
            AnimationClip? only = shot.fadeIn != null ? shot.fadeIn : shot.fadeOut;
            if (only != null) yield return PlayAnimation(only);
            yield break;
        }
        if (shot.fadeIn != null) StartRoutine(PlayAnimation(shot.fadeIn));
        for (int i = 0; i < shot.scripts.Length; i++)
        {
            Text text = shot.scripts[i];
            SceneObject? panel = i < shot.selection.Length ? shot.selection[i] : null;
            text.SceneObject.Active = true;
            yield return ShowTextOneByOne(text);
            yield return panel != null ? WaitForSelection(panel) : WaitForAutoNext();
            ShowNext(false);
            text.SceneObject.Active = false;
        }
        if (shot.fadeOut != null) StartRoutine(PlayAnimation(shot.fadeOut));
    }

    void ShowNext(bool shown)
    {
        if (nextButton != null) nextButton.SceneObject.Active = shown;
    }

    public IEnumerator ShowTextOneByOne(Text text)
    {
        if (report) Report(text);
        string whole = text.text;
        text.text = "";
        timer = 0;
        for (int i = 1; i <= whole.Length; i++)
        {
            if (CheckInput(true))
            {
                text.text = whole;
                break;
            }
            while (timer < textSpeed && !signaled) yield return Tick();
            timer = 0;
            text.text = whole[..i];
        }
        while (timer < textSpeed && !CheckInput(true)) yield return Tick();
        ShowNext(true);
    }

    public IEnumerator WaitForAutoNext()
    {
        for (timer = 0; timer < autoNext && !CheckInput(true);) yield return Tick();
    }

    /// <summary>Any tap goes on, and so do the panel's buttons: which one, they tell by themselves.</summary>
    public IEnumerator WaitForSelection(SceneObject panel)
    {
        panel.Active = true;
        while (!CheckInput(true)) yield return null;
        panel.Active = false;
    }

    /// <summary>Waits one frame, and counts it.</summary>
    IEnumerator Tick()
    {
        yield return null;
        timer += Clock.Delta;
    }

    /// <summary>For the buttons of a selection.</summary>
    public void OnSelect() => Signal();
}
