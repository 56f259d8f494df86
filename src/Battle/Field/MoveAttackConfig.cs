namespace Ostra.Battle;

/// <summary>How an attack looks in which a hero's picture flies to its target.</summary>
[Authored]
public class MoveAttackConfig
{
    public Curve moveCurve = new(), innerAlphaCurve = new(), scaleCurve = new(), lightFrameIntensityCurve = new(),
        rotateTargetCurve = new(), topWidthCurve = new(), bottomWidthCurve = new(), heightCurve = new(), blurCurve = new();
    public int cardAlphaLayer;
    public float MaxTime = 1, MinTime;
}

/// <summary>The look of such an attack on one position.</summary>
[Authored]
public class BattleActorMoveAttackCfg
{
    public int targetLayoutPos;
    public MoveAttackConfig moveAttackConfig = new();
}
