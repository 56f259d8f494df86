using System.Collections;

namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>
/// Changes the scene, and tells how far that is: "UpdateProcess" with the progress, "ChangeScene" with the name once the scene may be seen.
/// </summary>
public class SceneMgr : BaseManager<SceneMgr>
{
    /// <summary>As long as this isn't set, a scene that was loaded isn't shown.</summary>
    public bool OpenNewScene;

    public void LoadScene(string path, string name) => MonoMgr.Instance.StartCoroutine(StartLoadScene(path, name));

    public IEnumerator StartLoadScene(string path, string name)
    {
        SceneOperation load = World.Current.Scenes.Load(path + name);
        load.Held = true;
        while (!load.Done)
        {
            EventManager.Instance.TriggerEvent("UpdateProcess", load.Progress);
            load.Held = !OpenNewScene;
            if (OpenNewScene) EventManager.Instance.TriggerEvent("ChangeScene", name);
            yield return null;
        }
    }
}
