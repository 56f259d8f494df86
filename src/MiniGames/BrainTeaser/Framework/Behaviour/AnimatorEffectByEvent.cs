namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Keeps which effect belongs to which state. None is shown: what would do that, the game does by itself.</summary>
public class AnimatorEffectByEvent : Component
{
    public record struct EffectItem(string eventName, string resPath, float delayDestroy, Vector3 offsetPos, Vector3 offsetAngle);

    readonly Dictionary<string, EffectItem> _effectDic = [];

    public void AddEventEffect(string eventName, string resPath, float delayDestroy, Vector3 offsetPos, Vector3 offsetAngle) =>
        _effectDic[eventName] = new(eventName, resPath, delayDestroy, offsetPos, offsetAngle);

    public void OnEffectEventCall(string eventName) { }
}
