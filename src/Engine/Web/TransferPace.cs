namespace Engine;

/// <summary>Ends a transfer that hardly moves: another host may be healthy.</summary>
public sealed class TransferPace
{
    /// <summary>Milliseconds, and the bytes that must arrive in them.</summary>
    internal static int Window = 10_000, Least = 10_000;

    long start = Environment.TickCount64;
    long received;

    /// <exception cref="IOException">Too little has come.</exception>
    public void Count(int bytes)
    {
        received += bytes;
        long now = Environment.TickCount64;
        if (now - start < Window) return;
        if (received < Least) throw new IOException($"only {received} bytes came in {(now - start) / 1000} seconds");
        start = now;
        received = 0;
    }
}
