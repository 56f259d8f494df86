/*
 * Each step that ScaleBack reports compares the thing's scale with its MaxScale, and the first
 * match wins.
 */
namespace ryxTessolin.Scripts.Level;

/// <summary>A thing has to be drawn as large as it gets.</summary>
public class ScaleLevelBehavior1 : LevelBehavior
{
    public TouchToScale? Target;

    protected override void OnStart()
    {
        if (Target is { Alive: true } thing) thing.ScaleBack = Judge;
        base.OnStart();
    }

    public void Judge()
    {
        if (Target is not { Alive: true } thing) return;
        Vector3 scale = thing.Transform.LocalScale;
        // Exact comparison can succeed because Pinch limits with MathF.Min, which yields
        // MaxScale's own value.
        if (scale.X != thing.MaxScale.X || scale.Y != thing.MaxScale.Y) return;
        thing.ScaleBack = null;
        thing.Enabled = false;
        Win();
    }
}
