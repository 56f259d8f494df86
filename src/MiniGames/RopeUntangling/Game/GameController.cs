namespace SnarvelMiniGame;

/// <summary>Something that a tap is meant for.</summary>
public interface IClickable
{
    void OnClicked();
}

/// <summary>Turns taps into clicks on what lies under the finger, and lets confetti fly.</summary>
public sealed class GameController : PembleSingleton<GameController>
{
    const float ConfettiSeconds = 4.5f;

    [Authored] Camera? _main;
    [Authored] SceneObject? confetti;

    /// <summary>Whether taps count.</summary>
    [Runtime] public bool isControllable;

    protected override void OnUpdate()
    {
        if (isControllable && Tapped(out Hit3D hit)) hit.Collider.Get<IClickable>()?.OnClicked();
    }

    /// <summary>What a finger was put on in this frame, unless something of the menus lies there.</summary>
    internal bool Tapped(out Hit3D hit)
    {
        hit = default;
        if (_main == null || !Input.ButtonPressed(0) || World.Current.Pointers.Over().Canvas != null) return false;
        Ray ray = _main.ScreenToRay(Input.MousePosition);
        return World.Current.Physics3D.RayCast(ray.Origin, ray.Direction, out hit);
    }

    public void AddConfetti(Vector3 pos)
    {
        if (confetti == null) return;
        SceneObject copy = Copy(confetti, Transform)!;
        copy.Active = true;
        copy.Transform.LocalScale = new(2);
        copy.Transform.Position = pos;
        if (copy.Get<Particles>() is { Alive: true } effect) effect.Play();
        Tween.After(ConfettiSeconds, () => DestroyNow(copy)).For(copy).RealTime();
    }
}
