/*
 * Copies the figures around the start, then sends them to the goal and later to each point pressed
 * on the ground. Send moves the flag and hands out places, while OnUpdate switches each walking
 * animation by the agent's speed.
 */
using System.Numerics;
using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Sends a hundred figures to where its ground is touched, each to a place of its own.</summary>
public sealed class Wanderers : Component, IColliderPress
{
    public SceneObject? figure;
    public SceneObject? flag;
    public Toggle? slow;
    public int count = 100;
    public Vector3 start;
    public Vector3 goal;
    public List<Color> coats = [];

    readonly List<PathAgent> agents = [];

    protected override void OnStart()
    {
        for (int i = 0; i < count; i++)
        {
            SceneObject made = Copy(figure!, start + Place(i), Quaternion.Identity);
            // Coats repeat in turn; the list must not be empty, or the remainder divides by zero.
            made.GetInChildren<SkinnedMeshRenderer>()!.Material!.Color = coats[i % coats.Count];
            agents.Add(made.Get<PathAgent>()!);
        }
        slow!.OnChange.Add(on => Clock.Scale = on ? 0.1f : 1);
        Send(goal);
    }

    protected override void OnUpdate()
    {
        foreach (PathAgent a in agents) a.Get<Animator>()!.SetBool("Move", a.Velocity.Length() > 0.6f);
    }

    protected override void OnDestroyed() => Clock.Scale = 1;

    public void OnColliderPress()
    {
        Ray ray = Camera.Main!.ScreenToRay(Input.MousePosition);
        if (World.Current.Physics3D.RayCast(ray.Origin, ray.Direction, out Hit3D hit)) Send(hit.Point);
    }

    void Send(Vector3 to)
    {
        flag!.Transform.Position = to;
        // The nearest get the innermost places, so later ones needn't push through those who
        // already stand.
        agents.Sort((a, b) => Away(a).CompareTo(Away(b)));
        // Starts at 1, as place 0 is the flag's.
        for (int i = 0; i < agents.Count; i++) agents[i].Destination = to + Place(i + 1);

        float Away(PathAgent a) => Vector3.DistanceSquared(a.Transform.Position, to);
    }

    /// <summary>As seeds lie in a sunflower.</summary>
    static Vector3 Place(int i)
    {
        (float sin, float cos) = MathF.SinCos(i * 2.399963f);
        // The root gives each figure the same area: number 100 stands 4.6 from the middle.
        return new Vector3(cos, 0, sin) * (0.46f * MathF.Sqrt(i));
    }
}
