/*
 * Gives the record builder typed reads over two readers: the main one runs forward through entries
 * or records, the variable one jumps to wherever an offset points. Plain numbers come straight
 * from the main reader, while strings and dynamic arrays take an offset from it first. What is
 * fetched from the variable area is charged against a budget that lasts as long as the importer,
 * and running over it throws.
 */
namespace datatools.DataCenterLite;

/// <summary>Reads records from the index or data area, following their offsets into the variable-length area.</summary>
public class CDataChunkImporter(CStreamReaderBase m_pMainData, CStreamReaderBase m_pVarLenData) : IDataChunk
{
    const int ElementSize = 16; // in Lua

    /// <summary>
    /// Bytes that texts and arrays may still take in Lua. Records may share them, but a small file in which all share a large one would
    /// fill the memory.
    /// </summary>
    long room = 64 * 1024 * 1024 + (long)ElementSize * m_pVarLenData.Length;

    public byte ReadUINT8() => m_pMainData.ReadUINT8();
    public ushort ReadUINT16() => m_pMainData.ReadUINT16();
    public uint ReadUINT32() => m_pMainData.ReadUINT32();
    public ulong ReadUINT64() => m_pMainData.ReadUINT64();
    public sbyte ReadINT8() => m_pMainData.ReadINT8();
    public short ReadINT16() => m_pMainData.ReadINT16();
    public int ReadINT32() => m_pMainData.ReadINT32();
    public long ReadINT64() => m_pMainData.ReadINT64();
    public float ReadFLOAT() => m_pMainData.ReadFLOAT();
    public double ReadDOUBLE() => m_pMainData.ReadDOUBLE();

    public string ReadSTRING()
    {
        // The main data holds only a 32-bit offset. The variable reader is positioned anew for
        // every text, so it doesn't matter where the last read left it.
        int start = m_pMainData.ReadINT32();
        m_pVarLenData.SetPosition(start);
        string text = m_pVarLenData.ReadSTRING(0);
        // The charge is the number of bytes the reader moved on, so a text that many records point
        // to is paid for at every read.
        Take(m_pVarLenData.GetPosition() - start);
        return text;
    }

    /// <summary>
    /// Subtracts first and then tests, so using up the room exactly is still allowed.
    /// </summary>
    void Take(long bytes)
    {
        if ((room -= bytes) < 0) throw new InvalidDataException("数据过大, 记录重复引用同一数据");
    }

    public byte[] ReadUINT8_Array(int iLength) => ReadArray(iLength, 1, reader => reader.ReadUINT8());
    public ushort[] ReadUINT16_Array(int iLength) => ReadArray(iLength, 2, reader => reader.ReadUINT16());
    public uint[] ReadUINT32_Array(int iLength) => ReadArray(iLength, 4, reader => reader.ReadUINT32());
    public ulong[] ReadUINT64_Array(int iLength) => ReadArray(iLength, 8, reader => reader.ReadUINT64());
    public sbyte[] ReadINT8_Array(int iLength) => ReadArray(iLength, 1, reader => reader.ReadINT8());
    public short[] ReadINT16_Array(int iLength) => ReadArray(iLength, 2, reader => reader.ReadINT16());
    public int[] ReadINT32_Array(int iLength) => ReadArray(iLength, 4, reader => reader.ReadINT32());
    public long[] ReadINT64_Array(int iLength) => ReadArray(iLength, 8, reader => reader.ReadINT64());
    public float[] ReadFLOAT_Array(int iLength) => ReadArray(iLength, 4, reader => reader.ReadFLOAT());
    public double[] ReadDOUBLE_Array(int iLength) => ReadArray(iLength, 8, reader => reader.ReadDOUBLE());

    public string[] ReadSTRING_Array(int iLength)
    {
        // A negative length asks for a dynamic array, which texts don't have here; only fixed
        // arrays of offsets are read.
        if (iLength < 0) throw new InvalidDataException("动态不支持字符串类型");
        // Each element is a 4-byte offset in the main data. The check precedes the allocation, and
        // 4L keeps the product from overflowing.
        m_pMainData.__AssertRemainBytes(iLength * 4L);
        string[] array = new string[iLength];
        for (int i = 0; i < iLength; i++) array[i] = ReadSTRING();
        return array;
    }

    /// <summary>
    /// With a length of 0 or more the elements lie inline in the main data. A negative length means
    /// that the main data holds an offset, and that a 32-bit count and then the elements stand
    /// there. If the offset is 40 and the count there is 3, an array of 4-byte numbers takes bytes
    /// 44 to 55.
    /// </summary>
    T[] ReadArray<T>(int length, long width, Func<CStreamReaderBase, T> read)
    {
        CStreamReaderBase source = m_pMainData;
        if (length < 0)
        {
            source = m_pVarLenData;
            source.SetPosition(m_pMainData.ReadINT32());
            length = source.ReadINT32();
        }
        source.__AssertRemainBytes(length * width); // before the room is taken: the count comes from the file
        // Inline elements cost nothing, as the main reader passes them once. Others cost 16 each
        // whatever their width, so 100 bytes of UINT8 take 1600.
        if (source == m_pVarLenData) Take((long)length * ElementSize);
        T[] array = new T[length];
        for (int i = 0; i < length; i++) array[i] = read(source);
        return array;
    }
}
