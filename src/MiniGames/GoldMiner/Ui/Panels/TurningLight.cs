namespace Olmeth;

/// <summary>Rays that turn behind something won, for as long as a panel is open.</summary>
static class TurningLight
{
    const float Seconds = 8;

    public static Tween? Turn(Transform? light) =>
        light == null ? null : Tween.Spin(light, new(0, 0, 360), Seconds).Repeat(-1).Eased(Ease.Linear);
}
