using System.Collections;

namespace Ostra.Battle;

/// <summary>Shows one hero outside of battles, gently swaying. Changed layers take effect for the next one who is attached.</summary>
public class UIActorNode : BattleActorNode
{
    public float maxAngleX = 2, maxAngleY = 5, maxAngleZ = 1;
    /// <summary>Radians a second.</summary>
    public float speed = MathF.PI / 2;
    public bool allowRotate = true;
    public List<SceneObject> Backgrounds = [];

    protected override void OnStart() { }

    protected override void OnUpdate()
    {
        if (card == null || !allowRotate) return;
        float s = MathF.Sin(Clock.Now * speed);
        Transform.LocalAngles = new(maxAngleX * s, maxAngleY * s, maxAngleZ * s);
    }

    public void SetBackgroudActive(bool enable) // scripts spell it so
    {
        showLayer = enable ? -1 : LayersNamed("BattleActorModel", "BattleActorEffect");
        maskedLayer = enable ? -1 : 0;
        allowRotate = enable;
        if (!enable) Transform.LocalRotation = Quaternion.Identity;
    }

    public void SetMaskEnable(bool enable) => maskedLayer = enable ? -1 : 0;
    public void SetEffectEnable(bool enable) => showLayer = enable ? -1 : LayersNamed("BattleActorModel", "BattleActorModelBg");
    public void SetMaskScale(float x, float y) { if (Mask != null) Mask.Transform.LocalScale = new(x, y, 1); }

    static int LayersNamed(string one, string other) => World.Current.Drawing.Layers.Mask(one, other);

    /// <param name="index">Also shows this background, or hides all if it is negative.</param>
    public void SetBackgroundActive(int index)
    {
        if (index >= 0) Backgrounds[index].Active = true;
        else foreach (SceneObject background in Backgrounds) background.Active = false;
    }

    /// <summary>The hero enters, in the next frame.</summary>
    public void AttackTrigger(bool play) { if (play) StartRoutine(Enter()); }

    IEnumerator Enter()
    {
        yield return null;
        if (card != null && card.animator != null) card.animator.SetTrigger("chuchang");
    }

    public void RealesTexure() { }
}
