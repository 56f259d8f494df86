/*
 * Reads numbers and texts from a window of a byte array while moving a position forward. SetStream
 * must come first, as a new reader has an empty window. Fixed-size reads go through Take, which
 * checks the bounds before it moves; the signed and floating-point reads reinterpret the unsigned
 * ones, so a subclass only supplies the 16, 32 and 64-bit reads. Positions count from the start of
 * the window, not of the array.
 */
using System.Buffers.Binary;
using System.Text;

namespace datatools.DataCenterLite;

/// <summary>
/// A bounded window on a chunk file's bytes with a read position; subclasses give the byte order. A read past the window
/// throws <see cref="InvalidDataException"/> and moves nothing.
/// </summary>
public abstract class CStreamReaderBase
{
    protected byte[] m_arrStream = [];
    protected int m_iStart, m_iLen, m_iCurrentPos;
    Encoding m_pStringEncoding = Encoding.UTF8;

    /// <summary>A new reader of the same byte order, without a window.</summary>
    public abstract CStreamReaderBase Clone();
    public abstract ushort ReadUINT16();
    public abstract uint ReadUINT32();
    public abstract ulong ReadUINT64();

    /// <summary>
    /// The window has to lie inside the array, since later checks compare only with iLen. The
    /// position goes back to 0.
    /// </summary>
    public void SetStream(byte[] arrStream, int iStartPos, int iLen, Encoding pEncoding)
    {
        (m_arrStream, m_iStart, m_iLen, m_iCurrentPos, m_pStringEncoding) = (arrStream, iStartPos, iLen, 0, pEncoding);
    }

    /// <summary>
    /// Accepts any value; one outside the window makes the next read throw.
    /// </summary>
    public void SetPosition(int iPos) => m_iCurrentPos = iPos;
    public int GetPosition() => m_iCurrentPos;

    public byte ReadUINT8() => Take(1)[0];
    public sbyte ReadINT8() => (sbyte)ReadUINT8();
    public short ReadINT16() => (short)ReadUINT16();
    public int ReadINT32() => (int)ReadUINT32();
    public long ReadINT64() => (long)ReadUINT64();
    public float ReadFLOAT() => BitConverter.UInt32BitsToSingle(ReadUINT32());
    public double ReadDOUBLE() => BitConverter.UInt64BitsToDouble(ReadUINT64());

    /// <summary>
    /// A view on the stream's own array, not a copy.
    /// </summary>
    internal ReadOnlySpan<byte> ReadBytes(int count) => Take(count);
    internal int Length => m_iLen;

    /// <summary>A text of a fixed number of bytes, or, with a capacity of 0 or without the closing NUL, up to the next NUL.</summary>
    public string ReadSTRING(int iCapacity)
    {
        // With capacity 3, the bytes a, b, 0 give "ab" and move by 3. The bytes a, 0, b don't end
        // in NUL, so the search below gives "a" and moves by 2.
        if (iCapacity >= 1)
        {
            __AssertRemainBytes(iCapacity);
            if (m_arrStream[m_iStart + m_iCurrentPos + iCapacity - 1] == 0) return Decode(Take(iCapacity)[..^1]);
        }
        Span<byte> rest = m_iCurrentPos >= 0 && m_iCurrentPos < m_iLen
            ? m_arrStream.AsSpan(m_iStart + m_iCurrentPos, m_iLen - m_iCurrentPos)
            : [];
        int length = rest.IndexOf((byte)0);
        if (length < 0) throw new InvalidDataException("字符串读取错误, 流数据中未发现结束符");
        m_iCurrentPos += length + 1;
        return Decode(rest[..length]);
    }

    public void __AssertRemainBytes(long iNums)
    {
        // The long parameter makes the sum a long, so a large count can't overflow and slip past
        // the check.
        if (m_iCurrentPos < 0 || iNums < 0 || m_iLen < iNums + m_iCurrentPos) throw new InvalidDataException("已达数据流尾");
    }

    protected ReadOnlySpan<byte> Take(int count)
    {
        __AssertRemainBytes(count);
        Span<byte> bytes = m_arrStream.AsSpan(m_iStart + m_iCurrentPos, count);
        m_iCurrentPos += count;
        return bytes;
    }

    string Decode(ReadOnlySpan<byte> bytes)
    {
        try
        {
            return m_pStringEncoding.GetString(bytes);
        }
        catch (DecoderFallbackException)
        {
            // Reached only with an encoding that throws on bad bytes; the default UTF-8 puts
            // replacement characters instead. The position has already moved past the text by
            // then.
            throw new InvalidDataException("字符编码转换错误");
        }
    }
}

/// <summary>
/// Lowest byte first: the bytes 01 00 read as 1, where the big-endian reader gives 256.
/// </summary>
public class CStreamReader_LittleEndian : CStreamReaderBase
{
    public override CStreamReaderBase Clone() => new CStreamReader_LittleEndian();
    public override ushort ReadUINT16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));
    public override uint ReadUINT32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));
    public override ulong ReadUINT64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));
}

public class CStreamReader_BigEndian : CStreamReaderBase
{
    public override CStreamReaderBase Clone() => new CStreamReader_BigEndian();
    public override ushort ReadUINT16() => BinaryPrimitives.ReadUInt16BigEndian(Take(2));
    public override uint ReadUINT32() => BinaryPrimitives.ReadUInt32BigEndian(Take(4));
    public override ulong ReadUINT64() => BinaryPrimitives.ReadUInt64BigEndian(Take(8));
}
