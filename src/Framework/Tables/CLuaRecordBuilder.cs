/*
 * Converts binary records to Lua tables in two phases. BuildRule looks at the struct's fields once
 * and picks a reader for each: a single value, an array of fixed length or a dynamic array.
 * BuildRecord then runs those readers in field order, which is also the order of the bytes, and
 * each stores its value under the field's name. The readers find the Lua state, the data source
 * and the record's stack position in fields of the builder, so one builder works on one record at
 * a time.
 */
namespace datatools.DataCenterLite;

/// <summary>
/// Reads one field and stores it in the current record. Only fixed arrays use the length.
/// </summary>
public delegate void TBuildMethod(string strFieldName, int iStatArrLen);

/// <summary>One field of a record, bound to what reads it.</summary>
public struct TBuildEnclosure
{
    public string strFieldName;
    public int iStaticArrayLen;
    public TBuildMethod fnValueBuilder;
}

/// <summary>
/// Turns a struct into a list of field readers, once, and then makes a Lua table of each record by running down the list.
/// </summary>
public class CLuaRecordBuilder
{
    /// <summary>
    /// The order is that of the struct's fields and must stay so, as every step reads on from where
    /// the last one stopped.
    /// </summary>
    readonly List<TBuildEnclosure> m_arrBuildSteps = [];
    ILuaInstance m_pLuaInst = null!; // this and the source are those of the record being built
    /// <summary>
    /// Absolute stack position of the record table, which stays valid while keys and values are
    /// pushed above it.
    /// </summary>
    int m_iRecordPos;
    IDataChunk m_pDataSource = null!;
    string m_strLastError = "";

    /// <summary>How values of one base type are read, and pushed to Lua.</summary>
    abstract record ValueType
    {
        public abstract void Push(CLuaRecordBuilder builder);
        /// <summary>Pushes a table of the elements, from key 0; answers their count.</summary>
        public abstract int PushArray(CLuaRecordBuilder builder, int length);
    }

    sealed record ValueType<T>(Func<IDataChunk, T> Read, Func<IDataChunk, int, T[]> ReadArray, Action<ILuaInstance, T> PushValue)
        : ValueType
    {
        public override void Push(CLuaRecordBuilder builder) => PushValue(builder.m_pLuaInst, Read(builder.m_pDataSource));

        public override int PushArray(CLuaRecordBuilder builder, int length)
        {
            ILuaInstance lua = builder.m_pLuaInst;
            // The values are read before the table is pushed. The length is passed on as it is:
            // negative asks for a dynamic array, whose size is known only from the result.
            T[] values = ReadArray(builder.m_pDataSource, length);
            lua.lua_newtable();
            int table = lua.lua_gettop();
            // Keys start at 0 here, unlike the record numbers, which start at 1.
            for (int i = 0; i < values.Length; i++)
            {
                lua.lua_pushnumber(i);
                PushValue(lua, values[i]);
                lua.lua_settable(table);
            }
            return values.Length;
        }
    }

    /// <summary>By base type code; bytes have no reader, and structs are no base type.</summary>
    static readonly ValueType?[] valueTypes =
    [
        new ValueType<sbyte>(c => c.ReadINT8(), (c, length) => c.ReadINT8_Array(length), (lua, v) => lua.lua_pushinteger(v)),
        new ValueType<short>(c => c.ReadINT16(), (c, length) => c.ReadINT16_Array(length), (lua, v) => lua.lua_pushinteger(v)),
        new ValueType<int>(c => c.ReadINT32(), (c, length) => c.ReadINT32_Array(length), (lua, v) => lua.lua_pushinteger(v)),
        new ValueType<long>(c => c.ReadINT64(), (c, length) => c.ReadINT64_Array(length), (lua, v) => lua.lua_pushinteger(v)),
        new ValueType<byte>(c => c.ReadUINT8(), (c, length) => c.ReadUINT8_Array(length), (lua, v) => lua.lua_pushinteger(v)),
        new ValueType<ushort>(c => c.ReadUINT16(), (c, length) => c.ReadUINT16_Array(length), (lua, v) => lua.lua_pushinteger(v)),
        new ValueType<uint>(c => c.ReadUINT32(), (c, length) => c.ReadUINT32_Array(length), (lua, v) => lua.lua_pushinteger(v)),
        new ValueType<ulong>(c => c.ReadUINT64(), (c, length) => c.ReadUINT64_Array(length), (lua, v) => lua.lua_pushinteger((long)v)),
        new ValueType<float>(c => c.ReadFLOAT(), (c, length) => c.ReadFLOAT_Array(length), (lua, v) => lua.lua_pushnumber((double)v)),
        new ValueType<double>(c => c.ReadDOUBLE(), (c, length) => c.ReadDOUBLE_Array(length), (lua, v) => lua.lua_pushnumber(v)),
        null,
        new ValueType<string>(c => c.ReadSTRING(), (c, length) => c.ReadSTRING_Array(length), (lua, v) => lua.lua_pushstring(v)),
        null,
    ];

    public string GetLastError() => m_strLastError;

    /// <summary>
    /// Adds to the list without clearing it, so a builder is good for one struct and one call.
    /// After false the list may hold only the first fields and must not be used.
    /// </summary>
    public bool BuildRule(IStructElement pStructElement)
    {
        for (int i = 0; i < pStructElement.GetFieldCount(); i++)
        {
            IStructFieldElement field = pStructElement.GetFieldByIndex(i)!;
            if (__SelectMethod(field) is not { } method) return false;
            m_arrBuildSteps.Add(new()
                { strFieldName = field.GetName(), iStaticArrayLen = field.GetCountProperty(), fnValueBuilder = method });
        }
        return true;
    }

    /// <summary>Pushes a new table with the next record of the chunk.</summary>
    public void BuildRecord(ILuaInstance pLua, IDataChunk pDataChunk)
    {
        // The table comes first, so that the stack top taken next is its position. It stays on the
        // stack for the caller to store.
        pLua.lua_newtable();
        (m_pLuaInst, m_pDataSource, m_iRecordPos) = (pLua, pDataChunk, pLua.lua_gettop());
        foreach (TBuildEnclosure step in m_arrBuildSteps) step.fnValueBuilder(step.strFieldName, step.iStaticArrayLen);
    }

    /// <summary>
    /// Decides by the declared count first: 2 or more is a fixed array, while 0 and 1 both mean a
    /// single field. That field is a plain value if its type is a base type; otherwise the type
    /// must be a struct with a data field, whose type gives the elements of a dynamic array. Null
    /// means that no reader fits, with the reason in m_strLastError.
    /// </summary>
    TBuildMethod? __SelectMethod(IStructFieldElement field)
    {
        IStructElement type = field.GetFieldTypeElement();
        if (field.GetCountProperty() >= 2)
            return ValueTypeOf(type, field.IsPointerType()) is { } element ? FixedArray(element) : Fail("发现非基础类型的静态数组 ");
        if (type.IsBaseType()) return ValueTypeOf(type, field.IsPointerType()) is { } value ? Single(value) : Fail("发现非基础类型的动态数组 ");
        if (type.GetFieldByName("data") is not { } data) return Fail("预期的动态数组类型不带data字段.  ");
        return ValueTypeOf(data.GetFieldTypeElement(), data.IsPointerType()) is { } item ? DynamicArray(item) : Fail("发现非基础类型的动态数组 ");

        TBuildMethod? Fail(string reason)
        {
            m_strLastError = $"__SelectMethod 类型发生未预期情况. {reason}pFieldType={type.GetName()}";
            return null;
        }
    }

    static ValueType? ValueTypeOf(IStructElement type, bool pointer)
    {
        EN_DATATYPE_ID code = type.GetBaseTypeID();
        // A pointer to INT8 is a text. For other types the pointer flag changes nothing, so INT32
        // is read as a number either way.
        if (code == EN_DATATYPE_ID.en_DATATYPE_INT8 && pointer) code = EN_DATATYPE_ID.en_DATATYPE_STRING;
        // The code is the index, so the table must keep the order of the enum. A null entry means
        // that the type can't be read as a value.
        return valueTypes[(int)code];
    }

    /// <summary>
    /// The delegate uses the builder's fields when it runs, not when it is made, so one rule serves
    /// every record. Name and value are pushed in this order because lua_settable takes the key
    /// from below the value.
    /// </summary>
    TBuildMethod Single(ValueType type) => (name, _) =>
    {
        m_pLuaInst.lua_pushstring(name);
        type.Push(this);
        m_pLuaInst.lua_settable(m_iRecordPos);
    };

    TBuildMethod FixedArray(ValueType type) => (name, length) =>
    {
        m_pLuaInst.lua_pushstring(name);
        // The elements lie inline in the record, exactly as many as the field declares.
        type.PushArray(this, length);
        m_pLuaInst.lua_settable(m_iRecordPos);
    };

    /// <summary>
    /// Makes a table with the elements under data and their number under count. The elements 7, 8
    /// and 9 become data = {[0]=7, [1]=8, [2]=9} and count = 3; the count spares scripts the length
    /// operator, which doesn't count key 0.
    /// </summary>
    TBuildMethod DynamicArray(ValueType type) => (name, _) =>
    {
        ILuaInstance lua = m_pLuaInst;
        lua.lua_pushstring(name);
        lua.lua_newtable();
        int array = lua.lua_gettop();
        lua.lua_pushstring("data");
        // The -1 makes the importer follow the offset in the record. For texts it throws instead,
        // so such a field fails at the first record and not in BuildRule.
        int count = type.PushArray(this, -1);
        lua.lua_settable(array);
        lua.lua_pushstring("count");
        lua.lua_pushnumber(count);
        lua.lua_settable(array);
        // The field name pushed at the start still lies below the array table, and the two are
        // stored together.
        lua.lua_settable(m_iRecordPos);
    };
}
