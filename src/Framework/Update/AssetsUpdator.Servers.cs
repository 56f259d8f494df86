/*
 * Fetches the list of game servers and enters it into ServerInfo. WaitUpdateServerInfo repeats
 * UpdateServerInfo until the list is valid; that method clears the old list, requests the document
 * with several attempts and hands it to TakeServers, which may also start a connection test. The
 * small request helpers at the end are used by the patch download too.
 */
using System.Collections;
using System.Net;
using Ostra.Base;
using Ostra.Script;
using WebRequest = Engine.WebRequest;

// The list of game servers, for programs that a store reviews; the others get it from the scripts.
public partial class AssetsUpdator
{
    const int AttemptsPerHost = 6;

    /// <summary>
    /// Has no limit of rounds, so whatever waits for this routine waits until a valid list has
    /// come.
    /// </summary>
    public IEnumerator WaitUpdateServerInfo(string url)
    {
        while (!ServerInfo.Instance.IsValid())
        {
            yield return UpdateServerInfo(url);
            if (!ServerInfo.Instance.IsValid()) yield return Wait.RealSeconds(1);
        }
    }

    /// <summary>Fills <see cref="ServerInfo"/>, which stays empty when nobody answers.</summary>
    public IEnumerator UpdateServerInfo(string url)
    {
        // Cleared before the address is checked, so servers from an earlier call don't outlive a
        // failed one.
        ServerInfo.Instance.Clear();
        if (string.IsNullOrEmpty(url))
        {
            LogError("UpdateServerInfo url is empty");
            yield break;
        }
        Dictionary<string, object?>? document = null;
        // All attempts go to the one address given. With a URL_LENGTH of 2 there are 12, following
        // each other without a pause and each with the timeout that GetTimeout gives for its
        // number.
        int tries = URL_LENGTH * AttemptsPerHost;
        for (int i = 0; i < tries; i++)
        {
            CurrStatus = Status.UpdateServerInfo;
            LogFormat("try get server_info remain:{0},url:{1}!", tries, url);
            TrackEvent("update_server_start", Attempt(), JsonModule.Indented);
            using WebRequest request = WebRequest.Get(url);
            request.Timeout = GetTimeout(i);
            yield return request.Send();
            if (request.Error != null)
            {
                LogErrorFormat("Get server_info remain:{0},url:{1}!error:{2}", tries, url, request.Error);
                continue;
            }
            // Any answer ends the attempts, even one that can't be read. The document is then null
            // and the list stays empty, which WaitUpdateServerInfo takes as a reason to ask again.
            document = ReadTable(Scrambled ? Descramble(request.Data) : request.Text);
            LogFormat("Get server_info finish:{0},url:{1}!", tries, url);
            TrackEvent("update_server_finish", Attempt(), JsonModule.Indented);
            break;

            // Joins round and attempt in one number: round 2, attempt 3 gives 2003.
            Dictionary<string, object?> Attempt() => new() { ["url"] = url, ["times"] = loopTimes * 1000 + i };
        }
        if (document == null) LogErrorFormat("Failed to parse server info [{0}]!", url);
        else TakeServers(document);
    }

    void TakeServers(Dictionary<string, object?> document)
    {
        foreach (Dictionary<string, object?> server in TablesOf(document, "server_list"))
        {
            // A server without TCP addresses is still entered, with an empty list, and real_ip
            // falls back to the same addresses.
            string[] tcp = TextsOf(server, "tcp_ip_port") ?? [];
            int id = (int)NumberOf(server, "server_id"), region = (int)NumberOf(server, "region_id");
            string name = TextOf(server, "server_name") ?? "";
            bool isNew = IsOn(server, "is_new"), isRepaired = IsOn(server, "is_repaired");
            ServerInfo.Instance.AddTcpIpPort(tcp, TextsOf(server, "real_ip") ?? tcp, id, name, isNew, isRepaired, region);
            ServerInfo.Instance.AddUdpIpPort(TextsOf(server, "udp_ip_port") ?? [], id, name, isNew, isRepaired, region);
        }
        Dictionary<string, object?>[] tests =
            [.. TablesOf(document, "connect_test").Where(static test => test.ContainsKey("ip") && test.ContainsKey("domain"))];
        // Takes the first address found over all the tests that have both keys. The connection
        // test needs one of each kind and is left out otherwise.
        string? direct = tests.SelectMany(static test => TextsOf(test, "ip") ?? []).FirstOrDefault();
        string? indirect = tests.SelectMany(static test => TextsOf(test, "domain") ?? []).FirstOrDefault();
        if (direct != null && indirect != null) StartConnectTest(direct, indirect);
        Log("UpdateServerInfo-Finish");

        // A missing key, a value that isn't a list and entries that aren't tables yield nothing
        // instead of an exception.
        static IEnumerable<Dictionary<string, object?>> TablesOf(Dictionary<string, object?> table, string key) =>
            (table.GetValueOrDefault(key) as List<object?> ?? []).OfType<Dictionary<string, object?>>();
    }

    /// <summary>
    /// Does nothing when the scene lacks the object. The object is kept across scenes before the
    /// request, so a scene change doesn't cut the test off.
    /// </summary>
    public void StartConnectTest(string url1, string url2)
    {
        if (SceneObject.Find("/ConnectTest") is not { Alive: true } place) return;
        place.KeepAcrossScenes();
        if (place.Get<ConnectTest>() is { Alive: true } test) test.SendRequest(url1, url2);
    }

    /// <summary>Logs what the address's host resolves to.</summary>
    public static void PrintDns(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out Uri? address))
        {
            LogError($"{url} is no address");
            return;
        }
        Log(address.Host);
        // Resolving blocks, so it runs on a pool thread, and the result goes back through
        // Dispatcher for logging. The exception is turned into text because nobody awaits the task
        // and it would go unnoticed.
        System.Threading.Tasks.Task.Run(() =>
        {
            string found;
            try
            {
                found = string.Join('|', Dns.GetHostAddresses(address.Host).Select(static ip => ip.ToString()));
            }
            catch (Exception e)
            {
                found = e.Message;
            }
            Dispatcher.Post(() => Log($"dns:{url}|{found}"));
        });
    }

    /// <summary>
    /// The request comes back unsent, so the caller can still set limits such as MostBytes; the
    /// caller also sends and disposes it.
    /// </summary>
    public static WebRequest UWRFromServerPure(string path, int tiemout)
    {
        WebRequest request = WebRequest.Get(IP.Url2IPv6(path));
        request.Timeout = tiemout;
        return request;
    }

    public static WWW WWWFromServer(string path) => new(IP.Url2IPv6(path), 0);
    public static string UrlStr(string path) => IP.Url2IPv6(path);
}
