namespace TraxenEnter;

/// <summary>Hears what the boss's blow calls.</summary>
public class AnimCallBack1 : Component
{
    public void OnSmashFloor() => Send.SendMsg(SendType.SmashFloor);
    public void OnSmashFloorOver() => Get<Animator>()!.SetBool("SmashFloor", false);
}
