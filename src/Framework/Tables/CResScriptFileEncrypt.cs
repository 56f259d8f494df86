using System.Buffers.Binary;

namespace datatools;

/// <summary>
/// The light container that resource scripts may be stored in: a head of 29 bytes, then the text as 32-bit words that are
/// each mixed with the stored word before them, the first with the container key.
/// </summary>
public class CResScriptFileEncrypt
{
    public string strLastError { get; private set; } = "";

    /// <summary>
    /// True with no output buffer when the input isn't encrypted: it is then to be used as it stands. False when it is
    /// encrypted but damaged.
    /// </summary>
    public bool Decrypt(out bool bNeedDecrypt, out byte[]? arrOutBuffer, byte[] arrInBuffer)
    {
        bNeedDecrypt = false;
        arrOutBuffer = null;
        if (arrInBuffer.Length < TResScriptEncryptHead.GetSizeof()) return true;

        TResScriptEncryptHead head = new();
        if (!head.Serialize(true, arrInBuffer)) return Fail("加密头标记反序列化失败");
        if (head.dwMagic != TResScriptEncryptHead.Magic || head.dwVer != TResScriptEncryptHead.Version) return true;

        bNeedDecrypt = true;
        Span<byte> payload = arrInBuffer.AsSpan(TResScriptEncryptHead.GetSizeof());
        if (payload.Length % 4 != 0) return Fail("数据解码异常.   bit align fail.");
        if (payload.IsEmpty || head.dwDecryptDataLen > payload.Length) return Fail("数据解码异常.   data length fail.");

        byte[] plain = new byte[payload.Length];
        uint previous = Ostra.Common.BuildSettings.ScriptContainerKey;
        for (int i = 0; i < payload.Length; i += 4)
        {
            uint stored = BinaryPrimitives.ReadUInt32LittleEndian(payload[i..]);
            BinaryPrimitives.WriteUInt32LittleEndian(plain.AsSpan(i), stored ^ previous);
            previous = stored;
        }
        arrOutBuffer = plain[..(int)head.dwDecryptDataLen];
        return true;
    }

    bool Fail(string reason)
    {
        strLastError = reason;
        return false;
    }
}

/// <summary>The container's head, little-endian.</summary>
public class TResScriptEncryptHead
{
    public const uint Magic = 0xC9B2F1BA, Version = 1;

    public uint dwMagic = Magic;
    public uint dwVer = Version;
    public sbyte cCharSize = 1;
    public int arrRevert0, arrRevert1, arrRevert2, arrRevert3;
    public uint dwDecryptDataLen;

    public static int GetSizeof() => 29;

    /// <summary>Reads the head from the start of the bytes, or writes it there; false when they are too few.</summary>
    public bool Serialize(bool bLoadData, byte[] arrData)
    {
        if (arrData.Length < GetSizeof()) return false;
        if (bLoadData)
        {
            dwMagic = BinaryPrimitives.ReadUInt32LittleEndian(arrData);
            dwVer = BinaryPrimitives.ReadUInt32LittleEndian(arrData.AsSpan(4));
            cCharSize = (sbyte)arrData[8];
            arrRevert0 = BinaryPrimitives.ReadInt32LittleEndian(arrData.AsSpan(9));
            arrRevert1 = BinaryPrimitives.ReadInt32LittleEndian(arrData.AsSpan(13));
            arrRevert2 = BinaryPrimitives.ReadInt32LittleEndian(arrData.AsSpan(17));
            arrRevert3 = BinaryPrimitives.ReadInt32LittleEndian(arrData.AsSpan(21));
            dwDecryptDataLen = BinaryPrimitives.ReadUInt32LittleEndian(arrData.AsSpan(25));
        }
        else
        {
            BinaryPrimitives.WriteUInt32LittleEndian(arrData, dwMagic);
            BinaryPrimitives.WriteUInt32LittleEndian(arrData.AsSpan(4), dwVer);
            arrData[8] = (byte)cCharSize;
            BinaryPrimitives.WriteInt32LittleEndian(arrData.AsSpan(9), arrRevert0);
            BinaryPrimitives.WriteInt32LittleEndian(arrData.AsSpan(13), arrRevert1);
            BinaryPrimitives.WriteInt32LittleEndian(arrData.AsSpan(17), arrRevert2);
            BinaryPrimitives.WriteInt32LittleEndian(arrData.AsSpan(21), arrRevert3);
            BinaryPrimitives.WriteUInt32LittleEndian(arrData.AsSpan(25), dwDecryptDataLen);
        }
        return true;
    }
}
