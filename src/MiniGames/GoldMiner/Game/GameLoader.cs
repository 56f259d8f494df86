using System.Collections;

namespace Olmeth;

/// <summary>Prepares what the game stands on, and goes. It has an object of its own for that, below the root.</summary>
public class GameLoader : Component
{
    protected override void OnCreated()
    {
        string scene = World.Current.Scenes.Current.Name;
        Log.Info("[Scene] GameLoader : " + scene);
        SceneController.Instance.AttachScene(SceneController.FindSceneClass(scene));
        SceneController.Instance.CurScene!.SceneCoroutine = new SceneObject("SceneCoroutine").Add<SceneCoroutineHost>();
        MorvaneFrameworkLog.SetLogHelper(new DefaultLogHelper());
        if (GameManager.Instance == null)
        {
            new SceneObject("GameManager").Add<GameManager>();
            new SceneObject("AudioManager").Add<AudioManager>();
        }
        SetTargetFrame();
        EngineObject.Destroy(SceneObject);
    }

    public void SetTargetFrame() => Clock.TargetFrameRate = 60;
}
