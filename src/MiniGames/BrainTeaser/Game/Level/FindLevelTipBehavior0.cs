namespace ryxTessolin.Scripts.Level;

/// <summary>As <see cref="FindLevelTipBehavior"/>, but what blinked is gone then.</summary>
public class FindLevelTipBehavior0 : FindLevelTipBehavior
{
    public override void OnColliderPress()
    {
        base.OnColliderPress();
        if (tip is { Alive: true }) tip.Active = false;
    }
}
