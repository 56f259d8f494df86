using System.Diagnostics;
using System.Globalization;

namespace Ostra.Script;

/// <summary>
/// Times requests to two addresses, the direct and the indirect way to the servers, once in some days. Read a way's times when it is
/// complete.
/// </summary>
public class ConnectTest : Component
{
    public enum CONNECT_TYPE { DIRECTLY = 1, INDIRECTLY }

    /// <summary>The preference that holds when the last test was.</summary>
    public const string LastTimeKey = "ConnectTest_lastTime";
    const int MostRequests = 100, LongestTimeOut = 60_000;
    const string TimeFormat = "yyyy-MM-dd HH:mm:ss";

    static readonly HttpClient Client = new() { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>One way: its times in milliseconds, 0 for a request that failed.</summary>
    sealed class Series(int count)
    {
        public readonly double[] Times = new double[count];
        public volatile bool Complete;
    }

    int m_parallelismNum, m_totalNum, m_validNum, m_timeOut;
    Series direct = new(0), indirect = new(0);

    protected override void OnCreated()
    {
        m_totalNum = Math.Clamp(Preferences.GetInt("ConnectTest_totalNum", 5), 3, MostRequests);
        m_parallelismNum = Math.Clamp(Preferences.GetInt("ConnectTest_ParallelismNum", 1), 1, m_totalNum);
        m_validNum = Math.Clamp(Preferences.GetInt("ConnectTest_validNum", 3), 1, m_totalNum - 2);
        m_timeOut = Math.Clamp(Preferences.GetInt("ConnectTest_timeOut", 10000), 1, LongestTimeOut);
        direct = new(m_totalNum);
        indirect = new(m_totalNum);
    }

    /// <summary>Destroys its object when the test is switched off or was done lately.</summary>
    public void SendRequest(string url1, string url2)
    {
        DateTime now = DateTime.Now;
        // What can't be read counts as never.
        DateTime.TryParseExact(Preferences.GetText(LastTimeKey), TimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None,
            out DateTime last);
        if (Preferences.GetInt("ConnectTest_switch", 1) == 0
            || (now - last).TotalSeconds < Preferences.GetInt("ConnectTest_coolDown", 259200))
        {
            Destroy(SceneObject);
            return;
        }
        Preferences.SetText(LastTimeKey, now.ToString(TimeFormat, CultureInfo.InvariantCulture));
        direct = Start(url1, "directly");
        indirect = Start(url2, "indirectly");
    }

    Series Start(string url, string name)
    {
        Series series = new(m_totalNum);
        string address = AppendTime(url);
        int each = m_totalNum / m_parallelismNum;
        IEnumerable<Task> workers =
            Enumerable.Range(0, m_parallelismNum).Select(index => Task.Run(() => Measure(series, index * each, each, address)));
        Task.WhenAll(workers).ContinueWith(_ =>
        {
            Log.Info($"All {name} complete , average cost : {Average(series)}");
            series.Complete = true;
        });
        return series;
    }

    async Task Measure(Series series, int first, int count, string url)
    {
        for (int i = first; i < first + count; i++)
        {
            long start = Stopwatch.GetTimestamp();
            try
            {
                using CancellationTokenSource limit = new(m_timeOut);
                using HttpResponseMessage answer = await Client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, limit.Token);
                answer.EnsureSuccessStatusCode();
                series.Times[i] = Math.Max(1, Stopwatch.GetElapsedTime(start).TotalMilliseconds); // less would count as failed
            }
            catch (Exception e)
            {
                Log.Warning($"{e.Message} url:{url}");
            }
        }
    }

    /// <summary>An address that no cache on the way knows.</summary>
    public string AppendTime(string path) =>
        $"{path}?t={DateTime.UtcNow.Ticks / TimeSpan.TicksPerMinute}{System.Random.Shared.Next(10_000_000)}";

    /// <summary>Without the slowest and the fastest; sorts the times.</summary>
    double Average(Series series)
    {
        Array.Sort(series.Times);
        return Middle(series).Sum(time => time < 1 ? m_timeOut : time) / m_validNum;
    }

    double[] Middle(Series series) => series.Times.AsSpan((m_totalNum - m_validNum) / 2, m_validNum).ToArray();

    public bool GetDirectlyConnectComplete() => direct.Complete;
    public bool GetIndirectlyConnectComplete() => indirect.Complete;
    public double GetDirectlyAverageConnectTime() => Average(direct);
    public double GetIndirectlyAverageConnectTime() => Average(indirect);
    public double[] GetValidDirectlyConnectTime() => Middle(direct);
    public double[] GetValidIndirectlyConnectTime() => Middle(indirect);
    public double[] GetDirectlyConnectTime() => [.. direct.Times];
    public double[] GetIndirectlyConnectTime() => [.. indirect.Times];
}
