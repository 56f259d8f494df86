using Engine;

namespace Ostra.Player.Gallery;

/// <summary>The ground shakes when this giant strikes it; then it has done with striking.</summary>
public sealed class Stamp : Component
{
    public void OnSmashFloor()
    {
        if (Camera.Main != null) Tween.Shake(Camera.Main, new(0, 0.4f, 0), 0.6f);
    }

    public void OnSmashFloorOver() => Get<Animator>()!.SetBool("SmashFloor", false);
}
