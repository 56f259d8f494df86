/*
 * Passes the object's trigger events on to delegates that others set. An event whose delegate is
 * null is dropped; several listeners have to add themselves with +=, as = replaces the rest.
 */
namespace TraxenEnter;

/// <summary>Tells others what comes into the object's trigger.</summary>
public class TriggerProxy : Component, ITriggerBegin, ITriggerStay, ITriggerEnd
{
    [Runtime] public Action<Collider>? triggerEnter, triggerStay, triggerExit;

    public void OnTriggerBegin(Collider other) => triggerEnter?.Invoke(other);
    public void OnTriggerStay(Collider other) => triggerStay?.Invoke(other);
    public void OnTriggerEnd(Collider other) => triggerExit?.Invoke(other);
}
