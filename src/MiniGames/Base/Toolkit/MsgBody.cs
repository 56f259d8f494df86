using System.Globalization;

namespace ryx.MiniGameBase;

/// <summary>What a message carries, when that is more than one value: a subclass for each kind, pooled.</summary>
public class MsgBody : IPoolable
{
    Action<MsgBody> release = static body => ObjectPool.Release(body); // to the pool of the class that it came from

    public virtual int EventID { get; set; }
    public bool Processed, ReuseAble;

    /// <summary>A body for that message, an enum's value.</summary>
    public static T Allocate<T>(Enum eventId) where T : MsgBody, new()
    {
        T body = ObjectPool.Acquire<T>();
        body.release = static body => ObjectPool.Release((T)body);
        (body.EventID, body.ReuseAble) = (Convert.ToInt32(eventId, CultureInfo.InvariantCulture), true);
        return body;
    }

    public virtual void Recycle() => release(this);
    public virtual void Init() => Processed = false;
    public virtual void Reset() => Processed = false;
}
