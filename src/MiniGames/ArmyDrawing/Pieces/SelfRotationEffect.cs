namespace Kestrin;

public class SelfRotationEffect : Component
{
    public bool playToogle = true;
    /// <summary>Degrees in a 60th of a second.</summary>
    public float rotationpeed = 2;

    protected override void OnUpdate()
    {
        if (playToogle) Transform.LocalAngles += new Vector3(0, 0, rotationpeed * 60 * Clock.Delta);
    }
}
