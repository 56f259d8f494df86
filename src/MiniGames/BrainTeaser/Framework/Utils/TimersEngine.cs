namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>Moves the timers on.</summary>
public class TimersEngine : Component
{
    protected override void OnUpdate() => GameTimers.inst.Update();
}
