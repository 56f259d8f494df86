namespace Kestrin;

public class TimeMgr : Singleton<TimeMgr>
{
    public long curTime;

    public void Init() { }
    public void Clear() { }
    public void OnTimeUpdate() { }

    /// <summary>Since 1970 in UTC: whole seconds or milliseconds.</summary>
    public long GetTimeStamp(bool seconds) => StampOf(DateTime.UtcNow, seconds);

    /// <summary>To the nearest whole number, halves to the even one.</summary>
    internal static long StampOf(DateTime time, bool seconds)
    {
        TimeSpan since = time - DateTime.UnixEpoch;
        return (long)Math.Round(seconds ? since.TotalSeconds : since.TotalMilliseconds, MidpointRounding.ToEven);
    }

    public string GetTimeDesc() => DateTime.Now.ToString();
}
