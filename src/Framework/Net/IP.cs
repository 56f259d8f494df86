using System.Net;
using System.Net.Sockets;
using System.Text.RegularExpressions;
using Scripting;

namespace Ostra.Base;

/// <summary>Every server address and download address passes through here before use: a place for scripts to change them.</summary>
public static class IP
{
    public static string GetIpV6(string hostOrHostName) => hostOrHostName;
    public static string Url2IPv6(string url) => url;

    /// <summary>The addresses of a game server: one at least.</summary>
    /// <exception cref="SocketException">Nobody knows the host.</exception>
    internal static IPAddress[] Resolve(string host) =>
        Ask(GetIpV6(host)) is { Length: > 0 } addresses
            ? addresses
            : throw new SocketException((int)SocketError.HostNotFound);

    /// <summary>What the network says, which may take its time.</summary>
    internal static IPAddress[] Ask(string host) => Lua.Wait(() => Dns.GetHostAddresses(host));

    public static bool IsIPAdress(string str) => Regex.IsMatch(str, @"\b\d{1,3}\.\d{1,3}\.\d{1,3}\.\d{1,3}\b");

    /// <summary>The host's last address if that is one of IPv6, the name itself if not, an empty text if it has none.</summary>
    public static string? GetIPV6Adress(string hostName)
    {
        if (!Socket.OSSupportsIPv6 || string.IsNullOrEmpty(hostName)) return null;
        try
        {
            string result = Ask(hostName) switch
            {
                [] => "",
                [.., { AddressFamily: AddressFamily.InterNetworkV6 } last] => last.ToString(),
                _ => hostName,
            };
            Log.Info("---connectIP--- " + result);
            return result;
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            Log.Error($"GetIPAddress error: {e.Message}");
            return hostName;
        }
    }
}
