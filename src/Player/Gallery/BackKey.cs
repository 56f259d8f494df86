using Engine;

namespace Ostra.Player.Gallery;

/// <summary>The phone's back key opens a scene, or ends the program if none is named.</summary>
public sealed class BackKey : Component
{
    public string scene = "";

    protected override void OnUpdate()
    {
        if (!Input.KeyPressed(KeyCode.Escape)) return;
        if (scene.Length > 0) World.Current.Scenes.Load(scene);
        else World.Current.Quit();
    }
}
