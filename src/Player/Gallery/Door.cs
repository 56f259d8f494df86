using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Opens another scene at a click.</summary>
public sealed class Door : Component, IPointerClick
{
    public string scene = "";

    public void OnPointerClick(PointerEvent e) => World.Current.Scenes.Load(scene);
}
