namespace datatools.DataCenterLite;

public enum EN_DATATYPE_ID
{
    en_DATATYPE_INT8,
    en_DATATYPE_MIN = en_DATATYPE_INT8,
    en_DATATYPE_INT16,
    en_DATATYPE_INT32,
    en_DATATYPE_INT64,
    en_DATATYPE_UINT8,
    en_DATATYPE_UINT16,
    en_DATATYPE_UINT32,
    en_DATATYPE_UINT64,
    en_DATATYPE_FLOAT,
    en_DATATYPE_DOUBLE,
    en_DATATYPE_DATA,
    en_DATATYPE_STRING,
    /// <summary>A struct, not a base type.</summary>
    en_DATATYPE_MAX,
}

/// <summary>Names and widths of the base types, by their code.</summary>
public static class CBasetype
{
    public static readonly string[] arrCSTypeName =
        ["sbyte", "short", "int", "long", "byte", "ushort", "uint", "ulong", "float", "double", "byte []", "string"];
    public static readonly string[] arrOrmTypeName =
        ["int8", "int16", "int32", "int64", "uint8", "uint16", "uint32", "uint64", "float", "double", "data", "string"];
    public static readonly int[] arrTypeSize = [1, 2, 4, 8, 1, 2, 4, 8, 4, 8, 1, 4];

    /// <summary>The name shown in messages.</summary>
    public static string GetCSTypeName(EN_DATATYPE_ID iID) => arrCSTypeName[(int)iID];
    /// <summary>The name that data sets use.</summary>
    public static string GetOrmTypeName(EN_DATATYPE_ID iID) => arrOrmTypeName[(int)iID];
}
