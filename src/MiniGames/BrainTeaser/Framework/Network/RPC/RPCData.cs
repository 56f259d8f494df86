using System.Buffers.Binary;
using System.Text;
using System.Threading;
using K4os.Compression.LZ4;

namespace ryxTessolin.Plugins.Corvane.VemCore.Network.RPC;

/// <summary>
/// A message as it goes over the line: a head of seven bytes (number, kind, size of the body, command, the highest byte first), then the
/// body. A long body is packed, behind its plain length.
/// </summary>
public class RPCData
{
    public const int HeadFixSize = 7, LZ4MinSize = 1024;
    const int m_fixLz4RawBodySize = 4;
    const byte Plain = 1, Packed = 5, PackedToo = 6;
    const int MostPlain = 4 << 20; // a few packed bytes could become millions

    static int m_userReqId = 1;

    byte[] m_fullData = [];
    int m_headCopySize, m_bodyCopySize;

    public bool IsHeaderFinished => m_headCopySize == HeadFixSize;
    /// <summary>All of the message is here.</summary>
    public bool IsBodyFinished { get; private set; }
    /// <summary>As it is sent: packed, if it is long.</summary>
    public int BodySize { get; private set; }
    public int HeadSize => HeadFixSize;
    public ushort Cmd { get; set; }
    public ushort ReqId { get; private set; }
    public byte MsgType { get; private set; } = Plain;

    /// <summary>The whole message of one that is sent; of one that came the plain body.</summary>
    public byte[] FullData => m_fullData;

    public static RPCData Create() => new();

    public bool SetData(ushort cmd, string json)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(json);
        return SetData(cmd, bytes, bytes.Length);
    }

    /// <returns>False if that is too long for one message, even packed; then there is nothing to send.</returns>
    public bool SetData(ushort cmd, byte[] bytes, int size)
    {
        Reset();
        if (size > MostPlain) return Refuse(size);
        ReadOnlySpan<byte> payload = bytes.AsSpan(0, size), body = payload;
        Cmd = cmd;
        MsgType = size > LZ4MinSize ? Packed : Plain;
        if (MsgType == Packed)
        {
            byte[] packed = new byte[m_fixLz4RawBodySize + LZ4Codec.MaximumOutputSize(size)];
            BinaryPrimitives.WriteInt32BigEndian(packed, size);
            body = packed.AsSpan(0, m_fixLz4RawBodySize + LZ4Codec.Encode(payload, packed.AsSpan(m_fixLz4RawBodySize)));
        }
        if (body.Length > ushort.MaxValue) return Refuse(size);

        BodySize = body.Length;
        ReqId = (ushort)Interlocked.Increment(ref m_userReqId);
        m_fullData = new byte[HeadFixSize + body.Length];
        BinaryPrimitives.WriteUInt16BigEndian(m_fullData, ReqId);
        m_fullData[2] = MsgType;
        BinaryPrimitives.WriteUInt16BigEndian(m_fullData.AsSpan(3), (ushort)BodySize);
        BinaryPrimitives.WriteUInt16BigEndian(m_fullData.AsSpan(5), cmd);
        body.CopyTo(m_fullData.AsSpan(HeadFixSize));
        return true;
    }

    bool Refuse(int size)
    {
        Log.Error($"NetWorkError: {size} bytes don't fit into one message");
        Reset();
        return false;
    }

    // ---- as it comes, in pieces ----

    /// <returns>How many of the bytes belong to the part that is due, head or body.</returns>
    public int Append(byte[] bytes, int offset, int size) =>
        IsHeaderFinished ? AppendBodyData(bytes, offset, size) : AppendHeaderData(bytes, offset, size);

    /// <returns>How many of the bytes belong to the head.</returns>
    public int AppendHeaderData(byte[] bytes, int offset, int size)
    {
        if (m_headCopySize == 0) m_fullData = new byte[HeadFixSize];
        int count = Copy(bytes, offset, size, m_headCopySize);
        m_headCopySize += count;
        if (!IsHeaderFinished) return count;
        ReqId = BinaryPrimitives.ReadUInt16BigEndian(m_fullData);
        MsgType = m_fullData[2];
        BodySize = BinaryPrimitives.ReadUInt16BigEndian(m_fullData.AsSpan(3));
        Cmd = BinaryPrimitives.ReadUInt16BigEndian(m_fullData.AsSpan(5));
        m_fullData = new byte[BodySize];
        IsBodyFinished = BodySize == 0;
        return count;
    }

    /// <returns>How many of the bytes belong to the body.</returns>
    /// <exception cref="InvalidDataException">It is packed, but not soundly.</exception>
    public int AppendBodyData(byte[] bytes, int offset, int size)
    {
        int count = Copy(bytes, offset, size, m_bodyCopySize);
        m_bodyCopySize += count;
        if (m_bodyCopySize < BodySize) return count;
        if (MsgType is Packed or PackedToo) m_fullData = Unpack(m_fullData);
        IsBodyFinished = true;
        return count;
    }

    int Copy(byte[] bytes, int offset, int size, int at)
    {
        int count = Math.Min(size, m_fullData.Length - at);
        bytes.AsSpan(offset, count).CopyTo(m_fullData.AsSpan(at));
        return count;
    }

    static byte[] Unpack(byte[] body)
    {
        int block = body.Length - m_fixLz4RawBodySize;
        if (block < 0) throw new InvalidDataException("a packed message doesn't tell its length");
        int length = BinaryPrimitives.ReadInt32BigEndian(body);
        if (length is < 0 or > MostPlain) throw new InvalidDataException($"{block} packed bytes can't be {length}");
        byte[] plain = new byte[length];
        if (LZ4Codec.Decode(body.AsSpan(m_fixLz4RawBodySize), plain) != length) throw new InvalidDataException("a packed message is damaged");
        return plain;
    }

    public void Reset()
    {
        (m_fullData, m_headCopySize, m_bodyCopySize, IsBodyFinished) = ([], 0, 0, false);
        (BodySize, Cmd, ReqId, MsgType) = (0, 0, 0, Plain);
    }

    public void Close() => Reset();
}
