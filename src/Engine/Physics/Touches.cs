using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Who touches whom, per pair of colliders, and the calls about it. While the solver works, its world only reports touches of pieces
/// of colliders: their begin and end, or each one in each step. After it <see cref="Tell"/> makes one begin, stay or end of them.
/// </summary>
sealed class Touches(PhysicsSpace space)
{
    sealed class Touch
    {
        public Collider A = null!, B = null!;
        public SceneObject BodyA = null!, BodyB = null!; // who was told of the begin
        public int Pieces; // of the two that touch now
        public bool Hit; // touched since the last step, perhaps only for a moment
        public bool Told, Trigger;
        public Vector3 Point, Normal, Velocity; // as a contact tells them to a
        public object? PieceA, PieceB; // that met last
        public int Place; // in the list
    }

    readonly record struct News(TouchCalls Call, Contact Contact, SceneObject BodyA, SceneObject BodyB);

    readonly Dictionary<ulong, Touch> byPair = [];
    readonly List<Touch> all = [];
    readonly Stack<Touch> spare = [];
    readonly List<News> news = [];
    int step;

    internal static ulong KeyOf(Collider a, Collider b) => a.Id < b.Id ? (ulong)a.Id << 32 | (uint)b.Id : (ulong)b.Id << 32 | (uint)a.Id;

    /// <param name="velocity">Of b as seen from a, before the solver lets them act on each other.</param>
    public void Begin(Collider a, Collider b, Vector3 velocity)
    {
        Touch t = Find(a, b);
        if (t.Pieces++ == 0) t.Velocity = ReferenceEquals(t.A, a) ? velocity : -velocity;
        t.Hit = true;
    }

    /// <summary>In each step in which two pieces touch, for solvers that don't tell begin and end.</summary>
    /// <param name="contact">As seen from the first one.</param>
    public void Meet(in Contact contact, object pieceA, object pieceB)
    {
        Touch t = Find(contact.Own, contact.Other);
        bool turned = !ReferenceEquals(t.A, contact.Own);
        if (t.Hit) return; // other pieces of the two met before
        t.Hit = true;
        (_, _, t.Point, t.Normal, t.Velocity) = turned ? contact.Turned : contact;
        (t.PieceA, t.PieceB) = turned ? (pieceB, pieceA) : (pieceA, pieceB);
    }

    Touch Find(Collider a, Collider b)
    {
        ref Touch? t = ref CollectionsMarshal.GetValueRefOrAddDefault(byPair, KeyOf(a, b), out _);
        if (t is not null) return t;
        t = spare.Count > 0 ? spare.Pop() : new();
        (t.A, t.B, t.Place) = (a, b, all.Count);
        all.Add(t);
        return t;
    }

    public void End(Collider a, Collider b)
    {
        if (byPair.TryGetValue(KeyOf(a, b), out Touch? t)) t.Pieces--;
    }

    public void Tell()
    {
        step++;
        for (int i = 0; i < all.Count; i++)
        {
            Touch t = all[i];
            bool now = t.Pieces > 0 || t.Hit || t.Told && space.Lasts(t.A, t.B, t.PieceA, t.PieceB), trigger = t.A.Trigger || t.B.Trigger;
            t.Hit = false;
            // A touch ends and begins anew when it becomes another kind, or one side another body's.
            bool same = now && t.Told && trigger == t.Trigger
                && ReferenceEquals(t.BodyA, t.A.BodyObject) && ReferenceEquals(t.BodyB, t.B.BodyObject);
            if (same)
            {
                Add(t, t.Trigger ? TouchCalls.TriggerStay : TouchCalls.ContactStay);
                continue;
            }
            if (t.Told) Add(t, t.Trigger ? TouchCalls.TriggerEnd : TouchCalls.ContactEnd);
            if (now)
            {
                (t.Told, t.Trigger, t.BodyA, t.BodyB) = (true, trigger, t.A.BodyObject, t.B.BodyObject);
                Add(t, t.Trigger ? TouchCalls.TriggerBegin : TouchCalls.ContactBegin);
                continue;
            }

            byPair.Remove(KeyOf(t.A, t.B));
            all[^1].Place = i;
            all[i--] = all[^1];
            all.RemoveAt(all.Count - 1);
            (t.A, t.B, t.BodyA, t.BodyB, t.PieceA, t.PieceB, t.Pieces, t.Told) = (null!, null!, null!, null!, null, null, 0, false);
            spare.Push(t);
        }
        for (int i = 0; i < news.Count; i++) Deliver(news[i]);
        news.Clear();
    }

    void Add(Touch t, TouchCalls call)
    {
        if (((HeardBy(t.A, t.BodyA) | HeardBy(t.B, t.BodyB)) & call) == 0) return;
        Contact contact = new(t.A, t.B, t.Point, t.Normal, t.Velocity);
        if ((call & (TouchCalls.ContactBegin | TouchCalls.ContactStay)) != 0) space.Measure(ref contact);
        news.Add(new(call, contact, t.BodyA, t.BodyB));
    }

    TouchCalls HeardBy(Collider c, SceneObject body)
    {
        if (c.heardAt == step) return c.heard;
        c.heardAt = step;
        c.heard = HeardOn(c.SceneObject);
        if (!ReferenceEquals(body, c.SceneObject)) c.heard |= HeardOn(body);
        return c.heard;
    }

    static TouchCalls HeardOn(SceneObject o)
    {
        TouchCalls heard = 0;
        foreach (Component c in o.Components) heard |= c.model.TouchCalls;
        return heard;
    }

    static void Deliver(in News n)
    {
        Call(n.Contact.Own.SceneObject, n.Call, n.Contact);
        if (!ReferenceEquals(n.BodyA, n.Contact.Own.SceneObject)) Call(n.BodyA, n.Call, n.Contact);
        Contact turned = n.Contact.Turned;
        Call(turned.Own.SceneObject, n.Call, turned);
        if (!ReferenceEquals(n.BodyB, turned.Own.SceneObject)) Call(n.BodyB, n.Call, turned);
    }

    static void Call(SceneObject target, TouchCalls call, in Contact contact)
    {
        Component[] components = target.components;
        int count = target.componentCount;
        for (int i = 1; i < count; i++)
        {
            Component c = components[i];
            if ((c.model.TouchCalls & call) == 0 || c.dead || !target.activeInHierarchy) continue;
            try
            {
                switch (call)
                {
                    case TouchCalls.ContactBegin: ((IContactBegin)c).OnContactBegin(contact); break;
                    case TouchCalls.ContactStay: ((IContactStay)c).OnContactStay(contact); break;
                    case TouchCalls.ContactEnd: ((IContactEnd)c).OnContactEnd(contact); break;
                    case TouchCalls.TriggerBegin: ((ITriggerBegin)c).OnTriggerBegin(contact.Other); break;
                    case TouchCalls.TriggerStay: ((ITriggerStay)c).OnTriggerStay(contact.Other); break;
                    case TouchCalls.TriggerEnd: ((ITriggerEnd)c).OnTriggerEnd(contact.Other); break;
                }
            }
            catch (Exception e) { Log.Exception(e, c); }
        }
    }

    /// <summary>What a type of component wants to be told of.</summary>
    internal static TouchCalls CallsOf(Type type)
    {
        TouchCalls calls = 0;
        if (typeof(IContactBegin).IsAssignableFrom(type)) calls |= TouchCalls.ContactBegin;
        if (typeof(IContactStay).IsAssignableFrom(type)) calls |= TouchCalls.ContactStay;
        if (typeof(IContactEnd).IsAssignableFrom(type)) calls |= TouchCalls.ContactEnd;
        if (typeof(ITriggerBegin).IsAssignableFrom(type)) calls |= TouchCalls.TriggerBegin;
        if (typeof(ITriggerStay).IsAssignableFrom(type)) calls |= TouchCalls.TriggerStay;
        if (typeof(ITriggerEnd).IsAssignableFrom(type)) calls |= TouchCalls.TriggerEnd;
        return calls;
    }
}
