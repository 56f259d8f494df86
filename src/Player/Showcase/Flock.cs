using System.Numerics;
using Engine;

namespace Ostra.Player.Showcase;

/// <summary>
/// Fills a box with copies of a template, which drift through it for ever and fade at its lower and upper end.
/// They give way to the pointer, and a click blows them apart.
/// </summary>
public sealed class Flock : Component
{
    public SceneObject? template;
    public int count = 100;
    public Bounds area;
    /// <summary>Units a second; each copy has its own share of it.</summary>
    public Vector3 drift = Vector3.UnitY;
    public float sway = 0.2f;
    /// <summary>The smallest and the largest size, and two colours between which the copies are tinted.</summary>
    public Vector2 sizes = Vector2.One;
    public Color tintA = Color.White, tintB = Color.White;
    /// <summary>How fast copies flicker, 0 for not at all.</summary>
    public float flicker;
    public uint seed = 1;

    Member[] members = [];

    struct Member
    {
        public Transform Transform;
        public SpriteRenderer Picture;
        public Vector3 Position, Push;
        public Color Tint;
        public float Speed, Phase;
    }

    protected override void OnCreated()
    {
        if (template == null) return;
        RandomSource random = new(seed);
        members = new Member[count];
        foreach (ref Member m in members.AsSpan())
        {
            SceneObject copy = Copy(template, Transform);
            m.Transform = copy.Transform;
            m.Picture = copy.Get<SpriteRenderer>()!;
            m.Position = area.Min + new Vector3(random.Value, random.Value, random.Value) * area.Size;
            m.Speed = random.Range(0.6f, 1.4f);
            m.Phase = random.Range(0, MathF.Tau);
            m.Tint = Color.Lerp(tintA, tintB, random.Value);
            m.Transform.LocalScale = new(random.Range(sizes.X, sizes.Y));
        }
    }

    protected override void OnUpdate()
    {
        if (Camera.Main is not { Alive: true } camera) return;
        float time = Clock.Now, dt = Clock.Delta, calm = MathF.Exp(-1.5f * dt);
        float wind = Input.ButtonPressed(0) ? 9 : 1.2f * MathF.Min(1, Input.MouseDelta.Length() * 0.1f);
        float reach = Input.ButtonPressed(0) ? 0.12f : 0.05f;
        Ray ray = camera.ScreenToRay(Input.MousePosition);
        Vector2 slope = new Vector2(ray.Direction.X, ray.Direction.Y) / ray.Direction.Z;
        Vector3 min = area.Min, size = area.Size;

        foreach (ref Member m in members.AsSpan())
        {
            m.Position += (drift * m.Speed + m.Push) * dt;
            m.Push *= calm;
            Vector3 p = (m.Position - min) / size; // leaves on one side, comes back on the other
            m.Position -= new Vector3(MathF.Floor(p.X), MathF.Floor(p.Y), MathF.Floor(p.Z)) * size;

            if (wind > 0)
            {
                float depth = m.Position.Z - ray.Origin.Z, radius = depth * reach;
                Vector2 away = new Vector2(m.Position.X - ray.Origin.X, m.Position.Y - ray.Origin.Y) - slope * depth;
                float far = away.LengthSquared() / (radius * radius);
                if (far < 1) m.Push += new Vector3(away / (away.Length() + 0.01f), 0) * (1 - far) * wind * depth * 0.04f;
            }

            float swing = time * 0.8f + m.Phase;
            m.Transform.LocalPosition = m.Position + new Vector3(MathF.Sin(swing) * sway, 0, 0);
            float height = (m.Position.Y - min.Y) / size.Y;
            float light = Math.Min(1, Math.Min(height * 8, (1 - height) * 5));
            if (flicker > 0) light *= 0.65f + 0.35f * MathF.Sin(time * flicker * m.Speed + m.Phase * 7);
            m.Picture.Color = m.Tint.WithAlpha(m.Tint.A * light);
        }
    }
}
