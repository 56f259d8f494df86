/*
 * Publishes its transform through GameEvent.canvasRoot, and on destruction clears that only if it
 * still holds this one.
 */
namespace BrylloEnter;

/// <summary>Makes the level's canvas known.</summary>
public sealed class CanvasRoot : Component
{
    protected override void OnCreated() => GameEvent.canvasRoot = Transform;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(GameEvent.canvasRoot, Transform)) GameEvent.canvasRoot = null;
    }
}
