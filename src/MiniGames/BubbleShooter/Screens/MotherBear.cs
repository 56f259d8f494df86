namespace BrylloEnter;

/// <summary>The mother of the cubs: glad about each that comes home, and most when all are there.</summary>
public sealed class MotherBear : Component
{
    Tween? jumping;

    protected override void OnEnabled() => GameEvent.OnStatus += Look;
    protected override void OnDisabled() => GameEvent.OnStatus -= Look;

    void Look(GameState status)
    {
        if (status == GameState.WinProccess) Jump(8);
    }

    public void Jump(int times)
    {
        if (jumping is { Alive: true }) return;
        Vector3 top = Transform.LocalPosition + new Vector3(0, 0.4f, 0);
        jumping = Tween.MoveLocal(SceneObject, top, 0.16f).Repeat(times * 2, backAndForth: true);
    }
}
