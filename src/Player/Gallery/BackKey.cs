using Engine;
using Ostra.Script;

namespace Ostra.Player.Gallery;

/// <summary>The phone's back key opens a scene. If none is named it ends the program, unless scripts run: they get the key, too.</summary>
public sealed class BackKey : Component
{
    public string scene = "";

    protected override void OnUpdate()
    {
        if (!Input.KeyPressed(KeyCode.Escape)) return;
        if (scene.Length > 0) World.Current.Scenes.Load(scene);
        else if (LuaManager.Instance == null) World.Current.Quit();
    }
}
