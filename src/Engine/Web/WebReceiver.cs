using System.IO.Pipelines;

namespace Engine;

/// <summary>
/// Takes the body of a response piece by piece, on the main thread. The download waits while the pieces aren't taken, so
/// that no more than a megabyte ever lies in between.
/// </summary>
/// <param name="pieceSize">The most bytes that one call of <see cref="Receive"/> gets.</param>
public abstract class WebReceiver(int pieceSize)
{
    internal readonly byte[] Buffer = new byte[pieceSize];

    /// <summary>Before the first piece, if the server announces a length.</summary>
    public virtual void ReceiveLength(long length) { }

    /// <summary>The next bytes, at the front of an array that is used again. False ends the download with an error.</summary>
    public abstract bool Receive(byte[] data, int length);

    /// <summary>After the last piece of a whole body.</summary>
    public virtual void Complete() { }
}

/// <summary>The way of a body from the thread that downloads to the receiver.</summary>
sealed class WebDelivery(WebReceiver receiver, CancellationToken aborted, Action<string?> end)
{
    const int Limit = 1 << 20;

    readonly Pipe pipe = new(new(
        pauseWriterThreshold: Limit, resumeWriterThreshold: Limit / 2, minimumSegmentSize: 65536, useSynchronizationContext: false));
    long announced = -1;
    string? error;
    int posted;
    bool refused;

    public void Announce(long length) => announced = length;
    public Memory<byte> Space(int size) => pipe.Writer.GetMemory(size);

    public async ValueTask Pass(int count, CancellationToken limit)
    {
        pipe.Writer.Advance(count);
        ValueTask<FlushResult> passed = pipe.Writer.FlushAsync(limit);
        Post();
        if ((await passed).IsCompleted) throw new IOException("the receiver took no more");
    }

    public void Complete(string? error)
    {
        this.error = error;
        pipe.Writer.Complete();
        Post();
    }

    void Post()
    {
        if (Interlocked.Exchange(ref posted, 1) == 0) Dispatcher.Post(Deliver);
    }

    void Deliver()
    {
        Volatile.Write(ref posted, 0);
        if (aborted.IsCancellationRequested || refused || !pipe.Reader.TryRead(out ReadResult waiting)) return;
        if (announced >= 0)
        {
            receiver.ReceiveLength(announced);
            announced = -1;
        }
        foreach (ReadOnlyMemory<byte> segment in waiting.Buffer)
            for (ReadOnlySpan<byte> rest = segment.Span; rest.Length > 0;)
            {
                int count = Math.Min(rest.Length, receiver.Buffer.Length);
                rest[..count].CopyTo(receiver.Buffer);
                rest = rest[count..];
                bool more = receiver.Receive(receiver.Buffer, count);
                if (aborted.IsCancellationRequested) return; // the receiver may end the request itself
                if (more) continue;
                refused = true;
                pipe.Reader.Complete();
                end("the receiver took no more");
                return;
            }
        pipe.Reader.AdvanceTo(waiting.Buffer.End);
        if (!waiting.IsCompleted) return;
        if (error is null) receiver.Complete();
        end(error);
    }
}
