using System.Numerics;
using Engine;

namespace Ostra.Player.Gallery;

/// <summary>A camera that goes with somebody, and begins the scene anew when he has fallen out of it.</summary>
public sealed class Watcher : Component
{
    public string path = "", scene = "";

    Transform target = null!;
    Vector3 away;

    protected override void OnStart()
    {
        target = SceneObject.Find(path)!.Transform;
        away = Transform.Position - target.Position;
    }

    protected override void OnLateUpdate()
    {
        Vector3 wanted = target.SeenPosition + away;
        wanted.Y = Transform.Position.Y;
        Transform.Position = Vector3.Lerp(Transform.Position, wanted, 1 - MathF.Exp(-3 * Clock.Delta));
        if (target.Position.Y < -4) World.Current.Scenes.Load(scene);
    }
}
