/*
 * Sends a byte array in pieces of at most 65536 bytes and counts each one once its write is over,
 * so that Progress can be asked from another thread meanwhile.
 */
using System.Net;

namespace Engine;

/// <summary>A request body that tells how much of it has been sent.</summary>
sealed class BodyContent(byte[] body) : HttpContent
{
    const int PieceSize = 65536;

    int sent;

    public float Progress => body.Length == 0 ? 1 : (float)Volatile.Read(ref sent) / body.Length;

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
        SerializeToStreamAsync(stream, context, default);

    protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context, CancellationToken cancel)
    {
        // Counting begins at zero on each call, so a body that is sent twice shows its progress
        // anew.
        for (sent = 0; sent < body.Length;)
        {
            int count = Math.Min(PieceSize, body.Length - sent);
            await stream.WriteAsync(body.AsMemory(sent, count), cancel);
            Volatile.Write(ref sent, sent + count);
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        length = body.Length;
        return true;
    }
}
