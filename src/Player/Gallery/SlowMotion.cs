using Engine;

namespace Ostra.Player.Gallery;

/// <summary>On a toggle: lets time run at a tenth of its speed while it is on.</summary>
public sealed class SlowMotion : Component
{
    protected override void OnStart() => Get<Toggle>()!.OnChange.Add(on => Clock.Scale = on ? 0.1f : 1);

    protected override void OnDestroyed() => Clock.Scale = 1;
}
