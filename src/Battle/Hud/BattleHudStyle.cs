namespace Ostra.Battle;

public class BattleHudStyle : DataAsset
{
    public enum Direction { Default, Horizontal, Vertical, Fill }

    public Ostra.UI.SpriteAssets? buffIcons;
    /// <summary>Bar lengths a second.</summary>
    public float animatSpeed = 0.5f;
    /// <summary>Alpha a second.</summary>
    public float fadeSpeed = 0.5f;
    public float bossHpAnimSpeed = 0.5f, bossHpAnimMaxTime = 1, bossMpAnimSpeed = 0.5f, bossMpAnimMaxTime = 1;
    public SceneObject? buffTemplate, mpEffect, hpWarningEffect;
    public Vector3 mpEffectOffset, hpWarningEffectOffset;
    /// <summary>Part of the health below which a hero is in danger.</summary>
    public float hpWarningMinLimit = 0.3f;
    public bool enableHpWarningBlink;
    /// <summary>Bars long; a longer shield is shown full.</summary>
    public float spAnimateMaxLimit = 2;
    public Direction direction = Direction.Horizontal;
}
