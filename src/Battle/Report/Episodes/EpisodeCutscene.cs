namespace Ostra.Battle;

/// <summary>A scene that the battle waits for: a dialog, a narration, a story in pictures.</summary>
public class EpisodeCutscene : TemplateEpisode
{
    public BattleCutscene? cutscene;
    BattleInput? input; // the one that the scene took, though the field may be gone by then

    public override void Play(bool main)
    {
        End();
        if (objectTemplate == null || player!.hub == null) return;
        BattleComponentHub hub = player.hub;
        SceneObject scene = EngineObject.Copy(objectTemplate, hub.Transform);
        scene.Active = true;
        cutscene = scene.Get<BattleCutscene>();
        if (cutscene == null)
        {
            EngineObject.Destroy(scene);
            return;
        }
        Canvas? canvas = scene.Get<Canvas>();
        if (canvas != null) canvas.Camera = hub.battleCamera;
        if (hub.bubbleManager != null) hub.bubbleManager.DestroyBattleIntroductionBubble(); // no tap could close it now
        input = hub.input;
        if (input != null) cutscene.CaptureInput(input);
        cutscene.player = player;
        cutscene.Play();
    }

    public override bool IsPlaying()
    {
        if (cutscene == null) return false;
        if (cutscene.IsPlaying()) return true;
        End();
        return false;
    }

    public override void Stop()
    {
        if (cutscene != null) cutscene.Stop();
        End();
    }

    void End()
    {
        if (cutscene != null)
        {
            if (input != null) cutscene.ReleaseInput(input);
            EngineObject.Destroy(cutscene.SceneObject);
        }
        (cutscene, input) = (null, null);
    }

    public override void Clear()
    {
        Stop();
        base.Clear();
    }
}
