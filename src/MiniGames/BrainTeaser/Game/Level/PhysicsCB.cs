namespace ryxTessolin.Scripts.Level;

/// <summary>Tells others what this object touches: solid things by the first three, what comes into its trigger by the others.</summary>
public class PhysicsCB : Component, IContactBegin, IContactStay, IContactEnd, ITriggerBegin, ITriggerStay, ITriggerEnd
{
    [Runtime] public Action<SceneObject, Contact>? CEnter, CStay, CExit;
    [Runtime] public Action<SceneObject, Collider>? TEnter, TStay, TExit;

    public void OnContactBegin(Contact contact) => CEnter?.Invoke(SceneObject, contact);
    public void OnContactStay(Contact contact) => CStay?.Invoke(SceneObject, contact);
    public void OnContactEnd(Contact contact) => CExit?.Invoke(SceneObject, contact);
    public void OnTriggerBegin(Collider other) => TEnter?.Invoke(SceneObject, other);
    public void OnTriggerStay(Collider other) => TStay?.Invoke(SceneObject, other);
    public void OnTriggerEnd(Collider other) => TExit?.Invoke(SceneObject, other);
}
