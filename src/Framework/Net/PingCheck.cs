using System.Collections;

namespace Ostra.Script;

public record struct pingData(string? ip, float maxPing, float minPing, float avgPing, int count);

/// <summary>
/// Pings a host once a second and keeps the figures for scripts. A second without a new answer counts the last one again.
/// </summary>
public class PingCheck : Component
{
    public Ping? ping;
    public string? IPAddress;
    public float MaxPing, MinPing, AvgPing; // milliseconds; a smallest of 0 means none yet
    public int countNum;
    public float delayTime;

    public void Active(string ip)
    {
        IPAddress = ip;
        StartRoutine(nameof(CheckPing));
    }

    public pingData GetPingData() => new(IPAddress, MaxPing, MinPing, AvgPing, countNum);

    public void Dispose()
    {
        StopRoutine(nameof(CheckPing));
        ping = null;
        IPAddress = null;
        MaxPing = MinPing = AvgPing = delayTime = 0;
        countNum = 0;
    }

    IEnumerator CheckPing()
    {
        while (true)
        {
            if (ping is { Done: true }) delayTime = ping.Time;
            ping = new(IPAddress!);
            if (delayTime >= 0) Count();
            yield return Wait.Seconds(1);
        }
    }

    void Count()
    {
        MaxPing = Math.Max(MaxPing, delayTime);
        MinPing = MinPing == 0 ? delayTime : Math.Min(MinPing, delayTime);
        countNum++;
        AvgPing = countNum == 1 ? delayTime : (countNum - 1) * AvgPing / countNum + delayTime / countNum;
    }
}
