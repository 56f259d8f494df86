using System.Net;
using System.Net.Sockets;

namespace ryxTessolin.Plugins.Corvane.VemCore.Network;

/// <summary>Which family of addresses leads to a server.</summary>
public static class IPV6Util
{
    /// <summary>The address, and behind "&amp;&amp;" its family.</summary>
    public static string GetIPv6(string host, int port) => host + (host.Contains(':') ? "&&ipv6" : "&&ipv4");

    public static void GetIpType(string serverIp, int serverPort, out string newServerIp, out AddressFamily family)
    {
        (newServerIp, family) = (serverIp, AddressFamily.InterNetwork);
        if (GetIPv6(serverIp, serverPort).Split("&&") is [var address, "ipv6", ..])
            (newServerIp, family) = (address, AddressFamily.InterNetworkV6);
    }

    /// <summary>Whether it is an address and no name.</summary>
    public static bool IsIP(string host) => IPAddress.TryParse(host, out IPAddress? address)
        && (address.AddressFamily == AddressFamily.InterNetworkV6 || host.Count(static c => c == '.') == 3);
}
