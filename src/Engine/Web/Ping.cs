using System.Net.NetworkInformation;

namespace Engine;

/// <summary>One echo request, asked each frame until it is done.</summary>
public sealed class Ping
{
    const int Patience = 5000; // milliseconds

    readonly Task<PingReply> reply;

    public Ping(string address) => reply = Task.Run(async () =>
    {
        using System.Net.NetworkInformation.Ping ping = new();
        return await ping.SendPingAsync(address, Patience);
    });

    public bool Done => reply.IsCompleted;

    /// <summary>Milliseconds to the host and back; -1 while there is no answer and when none came.</summary>
    public int Time => reply is { IsCompletedSuccessfully: true, Result.Status: IPStatus.Success } ? (int)reply.Result.RoundtripTime : -1;
}
