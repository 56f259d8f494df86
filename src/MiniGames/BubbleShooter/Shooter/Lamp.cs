/*
 * Counts bursts of one colour up to fifteen, then on a tap hands a power to the ball in front.
 * Ball.OnBallDestroyed feeds Fill while the component is enabled; OnClick picks the ball and
 * starts FlyToBall, which moves the flash and ends in ApplyPower. The field ball carries the
 * target from the tap to the end of the flight.
 */
namespace BrylloEnter;

/// <summary>Fills while balls of its colour burst; a full one lets its light fly to the ball in front when it is tapped.</summary>
public sealed class Lamp : Component
{
    const int Balls = 15; // that fill it

    public Image? fillRect;
    public ItemColor colorLamp;
    public SceneObject? light, lightningEffect;
    public Powerups powerup;

    int filled;
    Ball? ball;

    protected override void OnStart()
    {
        if (colorLamp == 0) Log.Warning("lamp's color not defined");
        ShowCharge();
        lightningEffect!.Active = false;
    }

    protected override void OnEnabled() => Ball.OnBallDestroyed += Fill;
    protected override void OnDisabled() => Ball.OnBallDestroyed -= Fill;

    public void Fill(ItemColor color)
    {
        // A full lamp takes no more, so the count stays within 0 to 15.
        if (color != colorLamp || filled == Balls) return;
        // BlockedGame counts too, since bursts come before AfterShot sets the status back to
        // Playing.
        if (GameEvent.Instance is not { GameStatus: GameState.Playing or GameState.BlockedGame }) return;
        filled++;
        ShowCharge();
        Tween.KillAll(SceneObject);
        Transform.LocalScale = new(filled == Balls ? 1.5f : 1.12f);
        Tween.Scale(SceneObject, 1, filled == Balls ? 0.6f : 0.2f).Eased(Ease.OutBack);
        if (filled == Balls) SoundBase.Play(s => s.powerup_fill);
    }

    void ShowCharge()
    {
        // The cast avoids whole-number division: 6 of 15 gives 0.4, not 0.
        fillRect!.FillAmount = (float)filled / Balls;
        light!.Active = filled == Balls;
    }

    public void OnClick()
    {
        mainscript main = mainscript.Instance!;
        ball = main.boxCatapult!.Busy;
        if (filled < Balls || GameEvent.Instance!.GameStatus != GameState.Playing) return;
        // With no ball in front, or one that already has a power, the charge is kept.
        if (ball is not { PowerUp: Powerups.NONE, colorBoost: false }) return;
        light!.Active = false;
        SoundBase.Play(s => SoundBase.Any(s.powerup_click));
        StartRoutine(FlyToBall());
    }

    IEnumerator FlyToBall()
    {
        const float seconds = 0.5f;
        SceneObject flash = lightningEffect!;
        flash.Active = true;
        flash.Transform.LocalPosition = default;
        Tween.Move(flash, ScreenPlace(ball!.Transform.Position), seconds).Eased(Ease.InQuad);
        yield return Wait.Seconds(seconds);
        flash.Active = false;
        ApplyPower();
    }

    /// <summary>The lamp hangs on a canvas over the screen, the ball in the world.</summary>
    static Vector3 ScreenPlace(Vector3 world) => Camera.Main is { Alive: true } camera ? camera.WorldToScreen(world) with { Z = 0 } : world;

    public void ApplyPower()
    {
        // The ball may have gone during the flight; the charge is spent either way.
        if (ball is { Alive: true } there && filled == Balls) there.SetPower(powerup);
        filled = 0;
        ShowCharge();
    }
}
