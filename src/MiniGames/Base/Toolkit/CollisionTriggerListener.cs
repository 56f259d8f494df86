/*
 * Turns the engine's contact and trigger callbacks into events that any delegate can subscribe to.
 * Each Register method files its handler under an EventName in mEvents, where a list is made at
 * the first registration. A callback names the 3D event, Raise shifts it to the 2D one if the
 * other collider is a Collider2D, and the list under that name is invoked. Collision events carry
 * a Contact and trigger events a Collider, and the casts rely on that pairing.
 */
namespace ryx.MiniGameBase;

/// <summary>
/// Lists for Contact and for Collider share one dictionary as IListeners and are cast back to this
/// type with the payload that their name implies.
/// </summary>
public class CollisionEvent<T> : SceneEvent<T>;

/// <summary>Passes on what touches an object, to listeners that needn't be components.</summary>
public class CollisionTriggerListener : Component, IContactBegin, IContactEnd, ITriggerBegin, ITriggerStay, ITriggerEnd
{
    /// <summary>
    /// The order matters: in both halves the three 2D names follow the three 3D names in the same
    /// sequence, because Raise gets from one to the other by adding To2D. A name put in between or
    /// moved would send events to the wrong listeners.
    /// </summary>
    public enum EventName
    {
        CollisionEnter, CollisionExit, CollisionStay, CollisionEnter2D, CollisionExit2D, CollisionStay2D,
        TriggerEnter, TriggerExit, TriggerStay, TriggerEnter2D, TriggerExit2D, TriggerStay2D,
    }

    /// <summary>
    /// Works out as 3 and serves triggers as well: TriggerEnter is 6, and 6 + 3 is TriggerEnter2D.
    /// </summary>
    const int To2D = EventName.CollisionEnter2D - EventName.CollisionEnter;

    readonly Dictionary<EventName, IListeners> mEvents = [];

    /// <summary>
    /// Repeated calls for one object share a listener, and so its registrations.
    /// </summary>
    public static CollisionTriggerListener Get(SceneObject sceneObject) => sceneObject.GetOrAdd<CollisionTriggerListener>();

    public void RegisterCollisionEnter(Action<Contact> handler) => Add(EventName.CollisionEnter, handler);
    public void RegisterCollisionExit(Action<Contact> handler) => Add(EventName.CollisionExit, handler);
    public void RegisterCollisionStay(Action<Contact> handler) => Add(EventName.CollisionStay, handler);
    public void RegisterCollisionEnter2D(Action<Contact> handler) => Add(EventName.CollisionEnter2D, handler);
    public void RegisterCollisionExit2D(Action<Contact> handler) => Add(EventName.CollisionExit2D, handler);
    public void RegisterCollisionStay2D(Action<Contact> handler) => Add(EventName.CollisionStay2D, handler);
    public void RegisterTriggerEnter(Action<Collider> handler) => Add(EventName.TriggerEnter, handler);
    public void RegisterTriggerExit(Action<Collider> handler) => Add(EventName.TriggerExit, handler);
    public void RegisterTriggerStay(Action<Collider> handler) => Add(EventName.TriggerStay, handler);
    public void RegisterTriggerEnter2D(Action<Collider> handler) => Add(EventName.TriggerEnter2D, handler);
    public void RegisterTriggerExit2D(Action<Collider> handler) => Add(EventName.TriggerExit2D, handler);
    public void RegisterTriggerStay2D(Action<Collider> handler) => Add(EventName.TriggerStay2D, handler);

    public void UnRegisterCollisionEnter(Action<Contact> handler) => Remove(EventName.CollisionEnter, handler);
    public void UnRegisterCollisionExit(Action<Contact> handler) => Remove(EventName.CollisionExit, handler);
    public void UnRegisterCollisionStay(Action<Contact> handler) => Remove(EventName.CollisionStay, handler);
    public void UnRegisterCollisionEnter2D(Action<Contact> handler) => Remove(EventName.CollisionEnter2D, handler);
    public void UnRegisterCollisionExit2D(Action<Contact> handler) => Remove(EventName.CollisionExit2D, handler);
    public void UnRegisterCollisionStay2D(Action<Contact> handler) => Remove(EventName.CollisionStay2D, handler);
    public void UnRegisterTriggerEnter(Action<Collider> handler) => Remove(EventName.TriggerEnter, handler);
    public void UnRegisterTriggerExit(Action<Collider> handler) => Remove(EventName.TriggerExit, handler);
    public void UnRegisterTriggerStay(Action<Collider> handler) => Remove(EventName.TriggerStay, handler);
    public void UnRegisterTriggerEnter2D(Action<Collider> handler) => Remove(EventName.TriggerEnter2D, handler);
    public void UnRegisterTriggerExit2D(Action<Collider> handler) => Remove(EventName.TriggerExit2D, handler);
    public void UnRegisterTriggerStay2D(Action<Collider> handler) => Remove(EventName.TriggerStay2D, handler);

    void Add<T>(EventName name, Action<T> handler)
    {
        // The first handler fixes the payload type of the list under this name; adding one with
        // another type later would fail in the cast.
        if (!mEvents.TryGetValue(name, out IListeners? made)) mEvents[name] = made = new CollisionEvent<T>();
        ((CollisionEvent<T>)made).Add(handler);
    }

    void Remove<T>(EventName name, Action<T> handler)
    {
        // A name that was never registered is passed over, and a list that becomes empty stays for
        // later handlers.
        if (mEvents.TryGetValue(name, out IListeners? made)) ((CollisionEvent<T>)made).Remove(handler);
    }

    /// <summary>
    /// The other collider alone decides between 3D and 2D. For triggers it is also the value passed
    /// on, for collisions the whole contact is.
    /// </summary>
    void Raise<T>(EventName name, Collider other, T value) => Raise(other is Collider2D ? name + To2D : name, value);

    void Raise<T>(EventName name, T value)
    {
        // Without a registration there is no list, and the event is dropped.
        if (mEvents.TryGetValue(name, out IListeners? made)) ((CollisionEvent<T>)made).Invoke(value);
    }

    void IContactBegin.OnContactBegin(Contact contact) => Raise(EventName.CollisionEnter, contact.Other, contact);
    void IContactEnd.OnContactEnd(Contact contact) => Raise(EventName.CollisionExit, contact.Other, contact);
    void ITriggerBegin.OnTriggerBegin(Collider other) => Raise(EventName.TriggerEnter, other, other);
    void ITriggerStay.OnTriggerStay(Collider other) => Raise(EventName.TriggerStay, other, other);
    void ITriggerEnd.OnTriggerEnd(Collider other) => Raise(EventName.TriggerExit, other, other);

    // The engine doesn't tell these: whoever follows a contact calls them.
    public void CollisionStay(Contact contact) => Raise(EventName.CollisionStay, contact);
    /// <summary>
    /// Unlike the callbacks above, the two stay methods don't look at the collider, so the caller
    /// has to choose the one that fits.
    /// </summary>
    public void CollisionStay2D(Contact contact) => Raise(EventName.CollisionStay2D, contact);

    protected override void OnDestroyed()
    {
        // Empties the lists themselves as well as the dictionary, so that a list still referenced
        // elsewhere holds no handlers.
        foreach (IListeners made in mEvents.Values) made.Clear();
        mEvents.Clear();
    }
}
