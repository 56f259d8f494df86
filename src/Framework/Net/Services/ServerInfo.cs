/*
 * Keeps what is known of the game servers in two lists, one for TCP and one for UDP, behind one
 * shared instance. Adding a server splits its "host:port" texts into a list of hosts and a list of
 * ports, where the same index belongs together. Readers get new arrays of the entries, so a later
 * add or clear doesn't change an array they already hold.
 */
namespace Ostra.Script;

/// <summary>One game server; the second pair of lists is only there for TCP.</summary>
public struct IpPort
{
    public string[] ipList;
    public int[] portList;
    public string[]? realIpList;
    public int[]? realPortList;
    public int serverid;
    public string servername;
    public bool isnew, isrepaired;
    public int regionId;
}

/// <summary>The game servers that the start-up has heard of. Addresses are texts such as "10.0.0.1:7001".</summary>
public class ServerInfo
{
    static ServerInfo? instance;

    readonly List<IpPort> tcpServerInfo = [], udpServerInfo = [];

    public static ServerInfo Instance => instance ??= new();

    public void AddTcpIpPort(IEnumerable<string> ipPortList, IEnumerable<string> realIpPortList, int serverid, string servername,
        bool isnew, bool isrepaired, int regionID)
    {
        IpPort server = Describe(ipPortList, serverid, servername, isnew, isrepaired, regionID);
        (server.realIpList, server.realPortList) = Parse(realIpPortList);
        // The list takes a copy of the struct, so the second pair of lists has to be filled in
        // before this.
        tcpServerInfo.Add(server);
    }

    public void AddUdpIpPort(IEnumerable<string> ipPortList, int serverid, string servername, bool isnew, bool isrepaired, int regionID) =>
        udpServerInfo.Add(Describe(ipPortList, serverid, servername, isnew, isrepaired, regionID));

    public void Clear()
    {
        tcpServerInfo.Clear();
        udpServerInfo.Clear();
    }

    /// <summary>
    /// True as soon as one server of either kind was added, even if none of its addresses could be
    /// read.
    /// </summary>
    public bool IsValid() => tcpServerInfo.Count + udpServerInfo.Count > 0;
    public IpPort[] GetTcpServerInfo() => [.. tcpServerInfo];
    public IpPort[] GetUdpServerInfo() => [.. udpServerInfo];

    /// <summary>False, with a line in the log, for what is no address.</summary>
    public bool ParseIpPort(string? ipPort, out string? ip, out int port)
    {
        (ip, port) = (null, 0);
        // Null or empty text is refused without a line in the log.
        if (string.IsNullOrEmpty(ipPort)) return false;
        if (ipPort.Split(':') is [{ Length: > 0 } host, var number] && int.TryParse(number, out port))
        {
            ip = host;
            return true;
        }
        Log.Error($"Invalid server address: {ipPort}");
        return false;
    }

    IpPort Describe(IEnumerable<string> addresses, int id, string name, bool isNew, bool isRepaired, int region)
    {
        (string[] hosts, int[] ports) = Parse(addresses);
        return new()
        {
            ipList = hosts, portList = ports, serverid = id, servername = name, isnew = isNew, isrepaired = isRepaired, regionId = region,
        };
    }

    (string[], int[]) Parse(IEnumerable<string> addresses)
    {
        List<string> hosts = [];
        List<int> ports = [];
        foreach (string address in addresses)
        {
            // A bad address is left out of both lists, which keeps them in step: "a:1", "x", "b:2"
            // gives hosts a, b and ports 1, 2.
            if (!ParseIpPort(address, out string? host, out int port)) continue;
            hosts.Add(host!);
            ports.Add(port);
        }
        return ([.. hosts], [.. ports]);
    }
}
