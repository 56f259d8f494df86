namespace BrylloEnter;

public enum BoostType { ExtraSwitchBallsBoost, ColorBallBoost, AimBoost }

/// <summary>The boosts that last to the end of the level.</summary>
public static class BoostVariables
{
    public static bool AimBoost, ExtraSwitchBallsBoost;

    public static void ResetBoosts() => AimBoost = ExtraSwitchBallsBoost = false;
}

/// <summary>A button that switches on a boost: a third ball to choose from, a ball of all colours, the whole aim line.</summary>
public sealed class Boost : Component
{
    public BoostType boostType;
    /// <summary>Shown while the boost is on.</summary>
    public SceneObject? check;
    /// <summary>In gems.</summary>
    public int price = 1;

    protected override void OnEnabled() => CheckBoost();
    protected override void OnDisabled() => Ball.OnThrew -= ColorBallIsShot;

    public void CheckBoost()
    {
        if (boostType == BoostType.AimBoost) check!.Active = BoostVariables.AimBoost;
        else if (boostType == BoostType.ExtraSwitchBallsBoost) check!.Active = BoostVariables.ExtraSwitchBallsBoost;
    }

    static Ball? InFront => mainscript.Instance is { Alive: true } main ? main.boxCatapult!.Busy : null;

    bool CanBeSet => GameEvent.Instance is { GameStatus: GameState.Playing or GameState.PlayMenu } && !check!.Active
        && InFront is { PowerUp: Powerups.NONE };

    public void OnClickBoost() => SetBoost(boostType);

    public void SetBoost(BoostType type)
    {
        if (!CanBeSet) return;
        SoundBase.Play(s => s.click);
        SpendBoost(type);
    }

    /// <summary>For gems; with too few of them the button only shakes.</summary>
    public void BuyBoost()
    {
        if (!CanBeSet) return;
        if (InitScript.Gems < price)
        {
            SoundBase.Play(s => s.alert);
            Tween.KillAll(SceneObject);
            Tween.Shake(SceneObject, new(10, 0, 0), 0.3f);
            return;
        }
        InitScript.Gems -= price;
        OnClickBoost();
    }

    public void SpendBoost(BoostType type)
    {
        InitScript.BoostActivated = true;
        check!.Active = true;
        switch (type)
        {
            case BoostType.ExtraSwitchBallsBoost:
                BoostVariables.ExtraSwitchBallsBoost = true;
                break;
            case BoostType.ColorBallBoost:
                Ball.OnThrew += ColorBallIsShot;
                InFront!.SetBoost(type);
                break;
            case BoostType.AimBoost:
                BoostVariables.AimBoost = true;
                if (mainscript.Instance!.boxCatapult!.aim_boost_effect is { Alive: true } effect) effect.Active = true;
                break;
        }
    }

    void ColorBallIsShot()
    {
        Ball.OnThrew -= ColorBallIsShot;
        check!.Active = false;
    }
}
