using System.Buffers.Binary;

namespace Ostra.Base;

/// <summary>
/// One message from or to the game server: 8 bytes of header, all little-endian, and a payload that only scripts understand.
/// <code>
///   0  sender's endpoint     1  receiver's endpoint     2  module, 2 bytes     4  action, 4 bytes
///   8  only from the server and with an action below 400: an id, 4 bytes
/// </code>
/// Records go round between sender and receiver and keep their buffers.
/// </summary>
public class NetData
{
    /// <summary>Actions below this one carry an id when the server sends them.</summary>
    public const uint MAX_ACTION_MODULE_MSG = 400;
    public const int MESSAGE_HEAD_LEN = 8;
    public const int ACTIONMSG_UID_LEN = 4;

    // How the TCP stream frames messages: see TcpPacker.
    public const int MESSAGE_LENFIELD_LEN = 2;
    public const int MAX_NET_PACKAGE_SIZE = 16384;
    public const int FLAG_COMBIN = 1;
    public const uint COMBIN_SEND_PADDING = 0xBADDBADD;
    public const int COMBIN_SEND_PADDING_LEN = 4;

    public byte m_srcEndPoint;
    public byte m_dstEndPoint;
    public ushort m_keyModule;
    public uint m_keyAction;
    public uint m_sid;

    /// <summary>The whole message on its way out, the payload alone on its way in.</summary>
    public QueueNode<ByteData>? Data { get; set; }

    /// <summary>The connection that received the record.</summary>
    public uint m_nClassID;

    public void SetClassID(uint id) => m_nClassID = id;
    public uint GetClassID() => m_nClassID;

    public void BuildMessage(byte srcEndPoint, byte dstEndPoint, ushort keyModule, uint keyAction, ReadOnlySpan<byte> messageBuffer)
    {
        (m_srcEndPoint, m_dstEndPoint, m_keyModule, m_keyAction, m_sid) = (srcEndPoint, dstEndPoint, keyModule, keyAction, 0);
        Data ??= new();
        ByteData buffer = Data.item ??= new();
        buffer.nLen = MESSAGE_HEAD_LEN + messageBuffer.Length;
        if (buffer.data is null || buffer.data.Length < buffer.nLen) buffer.data = new byte[buffer.nLen];
        int index = 0;
        buffer.data[index++] = srcEndPoint;
        buffer.data[index++] = dstEndPoint;
        Push(keyModule, 2, ref index, buffer.data);
        Push(keyAction, 4, ref index, buffer.data);
        messageBuffer.CopyTo(buffer.data.AsSpan(index));
    }

    public static byte[] Push(ushort value, int count, ref int index, byte[] dest) => Push((uint)value, count, ref index, dest);

    /// <summary>Writes the value's lowest bytes, the least one first.</summary>
    public static byte[] Push(uint value, int count, ref int index, byte[] dest)
    {
        for (int i = 0; i < count; i++) dest[index++] = (byte)(value >> (8 * i));
        return dest;
    }

    /// <summary>Reads a received message and copies its payload. One without a whole header raises an error.</summary>
    public void ParseData(byte[] data, int len, int offset, IMemPool pool)
    {
        if (len < MESSAGE_HEAD_LEN) throw new InvalidDataException($"A message of {len} bytes has no whole header.");
        ReadOnlySpan<byte> message = data.AsSpan(offset, len);
        m_srcEndPoint = message[0];
        m_dstEndPoint = message[1];
        m_keyModule = BinaryPrimitives.ReadUInt16LittleEndian(message[2..]);
        m_keyAction = BinaryPrimitives.ReadUInt32LittleEndian(message[4..]);

        ReadOnlySpan<byte> payload = message[MESSAGE_HEAD_LEN..];
        if (m_keyAction < MAX_ACTION_MODULE_MSG)
        {
            if (BinaryPrimitives.TryReadUInt32LittleEndian(payload, out m_sid)) payload = payload[ACTIONMSG_UID_LEN..];
            else
                Log.Warning($"协议进行Action类型解析失败: {payload.Length} bytes in place of an id。将当作普通协议处理。Module={m_keyModule}, ID={m_keyAction}");
        }

        // The record was here before: what it held is free for this message or a later one.
        if (Data is { } last) pool.Recycle(ref last!);
        Data = pool.Aloc(payload.Length);
        payload.CopyTo(Data.item!.data);
        Data.item.nLen = payload.Length;
    }

    /// <summary>Called before the record waits for its next use. It keeps its buffer.</summary>
    public void Release(IMemPool? pool) { }
}
