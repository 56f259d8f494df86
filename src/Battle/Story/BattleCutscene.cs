using System.Collections;

namespace Ostra.Battle;

/// <summary>
/// A scene that the battle waits for, on a canvas of its own. Whoever plays it lends it the battle's taps, and destroys it at its end.
/// </summary>
public class BattleCutscene : Component
{
    [Runtime] public BattlePlayer? player;

    protected override void OnCreated() => LocalizeText();

    public void LocalizeText()
    {
        Ostra.Common.GameSchemeProxy.LangUtil.TranslateGameObject(SceneObject);
        Ostra.Common.GameSchemeProxy.LangUtil.SetFontSize(SceneObject);
    }

    public virtual void Play() { }
    public virtual bool IsPlaying() => false;
    public virtual void Stop() { }
    /// <summary>Nobody else hears taps while the scene has them.</summary>
    public virtual void CaptureInput(BattleInput input) => input.Enabled = false;
    public virtual void ReleaseInput(BattleInput input) => input.Enabled = true;

    /// <summary>A clip on the whole scene.</summary>
    public IEnumerator PlayAnimation(AnimationClip clip)
    {
        for (float time = 0; time < clip.Length; time += Clock.Delta)
        {
            clip.Sample(SceneObject, time);
            yield return null;
        }
    }

    /// <summary>Tells the scripts which text begins, so that a voice can speak it.</summary>
    protected static void Report(Text text)
    {
        Ostra.UI.LocalizationText? key = text.Get<Ostra.UI.LocalizationText>();
        if (key != null) BattleEvent.Tell(BattleEvent.OnBattleDialog, tell => tell(key.TextKey));
    }
}
