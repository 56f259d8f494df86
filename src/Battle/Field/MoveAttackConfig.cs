namespace Ostra.Battle;

/// <summary>
/// How an attack looks in which a hero's picture flies to its target, over the clip's length from 0 to 1. Curves that aren't written
/// change nothing.
/// </summary>
[Authored]
public class MoveAttackConfig
{
    /// <summary>0 is the hero's own place, 1 his target's.</summary>
    public Curve moveCurve = new();
    /// <summary>Of the hero himself, who stays behind, on the layers of <see cref="cardAlphaLayer"/>.</summary>
    public Curve innerAlphaCurve = Always(1);
    public Curve scaleCurve = Always(1), topWidthCurve = Always(1), bottomWidthCurve = Always(1), heightCurve = Always(1);
    /// <summary>1 turns the picture's front to the target.</summary>
    public Curve rotateTargetCurve = new();
    public Curve lightFrameIntensityCurve = new(), blurCurve = new();
    public int cardAlphaLayer = -1;
    public float MaxTime = 1, MinTime;

    static Curve Always(float value) => new(new CurveKey(0, value));
}

/// <summary>The look of such an attack on one position.</summary>
[Authored]
public class BattleActorMoveAttackCfg
{
    public int targetLayoutPos;
    public MoveAttackConfig moveAttackConfig = new();
}
