namespace Engine;

// What a component implements to be told of touches, in 2D as in 3D: solid colliders make contacts, a trigger notices whatever
// comes into it. Both sides are told, each on the collider's object and on the object of the body that moves it, after the step;
// so handlers may destroy, hide and move anything. Disabled components are told, hidden objects are not.

public interface IContactBegin { void OnContactBegin(Contact contact); }
/// <summary>After every later step, also while both bodies sleep.</summary>
public interface IContactStay { void OnContactStay(Contact contact); }
/// <summary>Also when the other collider was switched off or destroyed.</summary>
public interface IContactEnd { void OnContactEnd(Contact contact); }

public interface ITriggerBegin { void OnTriggerBegin(Collider other); }
/// <summary>After every later step, also while both bodies sleep.</summary>
public interface ITriggerStay { void OnTriggerStay(Collider other); }
/// <summary>Also when the other collider was switched off or destroyed.</summary>
public interface ITriggerEnd { void OnTriggerEnd(Collider other); }

/// <summary>Two solid colliders that touch, seen from one of them.</summary>
/// <param name="Own">The collider on the side that is told.</param>
/// <param name="Other">Reads as none if it has been destroyed; its object and its name can still be asked.</param>
/// <param name="Normal">Away from the other collider.</param>
/// <param name="Velocity">Of the other body as seen from the own one, before they acted on each other.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 Velocity)
{
    /// <summary>The same, seen from the other side.</summary>
    internal Contact Turned => new(Other, Own, Point, -Normal, -Velocity);
}

[Flags]
enum TouchCalls : byte { ContactBegin = 1, ContactStay = 2, ContactEnd = 4, TriggerBegin = 8, TriggerStay = 16, TriggerEnd = 32 }
