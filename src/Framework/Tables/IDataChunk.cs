namespace datatools.DataCenterLite;

/// <summary>
/// The values of a chunk's records, one after the other. An array of length -1 is a dynamic one: its count and elements
/// lie in the chunk's variable-length area.
/// </summary>
public interface IDataChunk
{
    byte ReadUINT8();
    ushort ReadUINT16();
    uint ReadUINT32();
    ulong ReadUINT64();
    sbyte ReadINT8();
    short ReadINT16();
    int ReadINT32();
    long ReadINT64();
    float ReadFLOAT();
    double ReadDOUBLE();
    string ReadSTRING();

    byte[] ReadUINT8_Array(int iLength);
    ushort[] ReadUINT16_Array(int iLength);
    uint[] ReadUINT32_Array(int iLength);
    ulong[] ReadUINT64_Array(int iLength);
    sbyte[] ReadINT8_Array(int iLength);
    short[] ReadINT16_Array(int iLength);
    int[] ReadINT32_Array(int iLength);
    long[] ReadINT64_Array(int iLength);
    float[] ReadFLOAT_Array(int iLength);
    double[] ReadDOUBLE_Array(int iLength);
    /// <summary>There are no dynamic arrays of strings.</summary>
    string[] ReadSTRING_Array(int iLength);
}

/// <summary>Takes what a chunk file holds: index by index, then the records.</summary>
public interface IDataObjectCreator
{
    bool OnCreateDataObject(int iFileID, IDataChunk pDataChunk, int iObjNums);
    bool OnCreateIndexObject(int iFileID, int iIndexID, IDataChunk pDataChunk, int iObjNums);
    string GetLastError();
}

/// <summary>Marks the row types of tables that native code reads.</summary>
public interface IDataObj;
