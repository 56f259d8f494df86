using System.Buffers.Binary;
using Ostra.Common;

namespace Ostra.Base;

/// <summary>
/// The TCP stream is a row of segments: a prefix of 2 bytes, little-endian, and a body. The low 15 bits of the prefix are the
/// body's length, the highest says that the server has compressed it (LZO1X).
/// <para>
/// A message ends with the first segment whose plain body is not exactly <see cref="FullSegment"/> bytes long. One that would
/// end with a full segment gets another that holds only <see cref="NetData.COMBIN_SEND_PADDING"/>, which the receiver drops.
/// </para>
/// </summary>
public class TcpPacker : IPacker
{
    public const int CompressFlag = 0x8000;
    /// <summary>The most that a message may grow to; the sender of a longer one is not believed.</summary>
    public const int MaxMessage = 16 << 20;

    internal const int FullSegment = NetData.MAX_NET_PACKAGE_SIZE - 1;
    internal const int BufferSize = NetData.MAX_NET_PACKAGE_SIZE + 1024;

    QueueNode<ByteData>? m_recvBuff; // not consumed yet
    QueueNode<ByteData>? m_packageBuff; // the message that is being put together
    QueueNode<ByteData>? m_decodeBuff;

    public TcpPacker() => RecvQueue.Create();

    public ThreadQueue<ByteData> RecvQueue { get; } = new();

    public int Pack(byte[] inData, int inOffset, int inLen, byte[] outData, int outOffset)
    {
        if (outData.Length < inLen + NetData.MESSAGE_HEAD_LEN) return 0;
        BinaryPrimitives.WriteUInt16LittleEndian(outData.AsSpan(outOffset), (ushort)inLen);
        inData.AsSpan(inOffset, inLen).CopyTo(outData.AsSpan(outOffset + NetData.MESSAGE_LENFIELD_LEN));
        return inLen + NetData.MESSAGE_LENFIELD_LEN;
    }

    /// <summary>Takes the next bytes of the stream, cut anywhere.</summary>
    /// <exception cref="InvalidDataException">The stream can't be what a server sends.</exception>
    public int Unpack(byte[] inData, int inLen, MemPool pool)
    {
        m_decodeBuff ??= pool.Aloc(BufferSize);
        m_recvBuff = Resize(m_recvBuff, inData, inLen, 0, pool);
        ByteData received = m_recvBuff.item!;
        int read = 0;
        while (received.nLen - read >= NetData.MESSAGE_LENFIELD_LEN)
        {
            int prefix = BinaryPrimitives.ReadUInt16LittleEndian(received.data.AsSpan(read));
            int length = prefix & ~CompressFlag, body = read + NetData.MESSAGE_LENFIELD_LEN;
            if (received.nLen - body < length) break;
            read = body + length;

            if ((prefix & CompressFlag) != 0)
            {
                if (!UnpackLZO(received.data!, length, body)) Log.Error("error: Unpack failure ");
                ByteData plain = m_decodeBuff.item!;
                (length, body) = (plain.nLen, 0);
                m_packageBuff = Resize(m_packageBuff, plain.data!, length, body, pool);
            }
            else m_packageBuff = Resize(m_packageBuff, received.data!, length, body, pool);

            ByteData message = m_packageBuff.item!;
            if (message.nLen > MaxMessage) throw new InvalidDataException($"A message has grown beyond {MaxMessage} bytes.");
            if (length == FullSegment) continue;
            if (length == NetData.COMBIN_SEND_PADDING_LEN && message.nLen >= FullSegment
                && BinaryPrimitives.ReadUInt32LittleEndian(message.data.AsSpan(message.nLen - length)) == NetData.COMBIN_SEND_PADDING)
                message.nLen -= length;
            RecvQueue.Push(m_packageBuff);
            m_packageBuff = null;
        }
        received.data.AsSpan(read, received.nLen - read).CopyTo(received.data);
        received.nLen -= read;
        return RecvQueue.Size();
    }

    /// <summary>Appends to a buffer, or to a larger one in its place.</summary>
    static QueueNode<ByteData> Resize(QueueNode<ByteData>? node, byte[] data, int size, int offset, MemPool pool)
    {
        int used = node?.item!.nLen ?? 0;
        if (node is null || node.item!.data!.Length < used + size)
        {
            QueueNode<ByteData> larger = pool.Aloc(2 * (used + size));
            node?.item!.data.AsSpan(0, used).CopyTo(larger.item!.data);
            pool.Recycle(ref node);
            node = larger;
        }
        data.AsSpan(offset, size).CopyTo(node.item!.data.AsSpan(used));
        node.item.nLen = used + size;
        return node;
    }

    /// <summary>False when it came out shorter than it was.</summary>
    bool UnpackLZO(byte[] data, int size, int offset)
    {
        ByteData plain = m_decodeBuff!.item!;
        plain.nLen = Lzo.Decompress(data.AsSpan(offset, size), plain.data);
        if (plain.nLen >= size) return true;
        Log.Error($"error: packet decode size> org size:{plain.nLen}>{size}");
        return false;
    }

    public void Release(MemPool pool)
    {
        pool.Recycle(ref m_recvBuff);
        pool.Recycle(ref m_packageBuff);
        pool.Recycle(ref m_decodeBuff);
        RecvQueue.Release();
    }
}
