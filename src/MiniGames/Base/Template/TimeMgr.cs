/*
 * Gives Unix time stamps and ties a game's time manager to the shared time message. The singleton
 * outlives an opening of its game, so in the two-parameter class each Init needs a Clear to take
 * the handler off again.
 */
namespace Ulvane;

public abstract class TimeMgr<T> : Singleton<T> where T : new()
{
    public long curTime;

    public virtual void Init() { }
    public virtual void Clear() { }

    /// <summary>Since 1970 in UTC: whole seconds or milliseconds.</summary>
    public static long GetTimeStamp(bool bflag = false) => StampOf(DateTime.UtcNow, bflag);

    /// <summary>To the nearest whole number, halves to the even one.</summary>
    internal static long StampOf(DateTime time, bool seconds)
    {
        // The subtraction ignores the time's Kind, so a local time would shift the stamp by its
        // UTC offset.
        TimeSpan since = time - DateTime.UnixEpoch;
        return (long)Math.Round(seconds ? since.TotalSeconds : since.TotalMilliseconds, MidpointRounding.ToEven);
    }

    public static string GetTimeDesc() => DateTime.Now.ToString();
}

public abstract class TimeMgr<T, TCopy> : TimeMgr<T> where T : new() where TCopy : ICopy
{
    public override void Init() => TCopy.Messages.Hear(SharedMessage.TimeUpdate, OnTimeUpdate);
    public override void Clear() => TCopy.Messages.Forget(SharedMessage.TimeUpdate, OnTimeUpdate);
    public void OnTimeUpdate(object[] _objs) { }
}
