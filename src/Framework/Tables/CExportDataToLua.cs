/*
 * Receives the index entries and records of a chunk file and stores them as Lua tables, with the
 * layouts taken from the struct definitions. Both callbacks look up the file's description, then
 * let BuildObjects prepare a CLuaRecordBuilder, push the destination table and fill it. The
 * destination tables are created on first use and found again later, so the index calls and the
 * record call of one file fill the same chunk table. Failures known beforehand return false with a
 * text for GetLastError, while exceptions from reading pass through to the caller.
 */
namespace datatools.DataCenterLite;

/// <summary>
/// Builds Lua tables of a chunk file inside the target table: <c>target[file][1][index][entry]</c> and
/// <c>target[file][2][record]</c>. Files and indexes count from 0, entries and records from 1. The Lua stack is as before
/// after every call, also one that throws.
/// </summary>
public class CExportDataToLua : IDataObjectCreator
{
    /// <summary>
    /// Keys of the two areas in a chunk table; scripts that read the tables depend on these
    /// numbers.
    /// </summary>
    const int Indexes = 1, Records = 2;

    string m_strLastError = "";
    readonly ILuaInstance m_pLuaInstance;
    readonly int m_iTablePos;
    readonly CStructElementMgr m_pStructMgr;
    readonly CFileManager m_pDataFileMgr;

    public CExportDataToLua(CStructElementMgr pStructMgr, CFileManager pDataFileMgr, ILuaInstance pLuaInstance, int iTablePos)
    {
        (m_pStructMgr, m_pDataFileMgr, m_pLuaInstance) = (pStructMgr, pDataFileMgr, pLuaInstance);
        // A relative position would point elsewhere after the next push, so it is made absolute
        // once: with 5 values on the stack, -1 becomes 5 and -2 becomes 4.
        m_iTablePos = iTablePos < 0 ? iTablePos + pLuaInstance.lua_gettop() + 1 : iTablePos;
    }

    public string GetLastError() => m_strLastError;

    public bool OnCreateIndexObject(int iFileID, int iIndexID, IDataChunk pDataChunk, int iObjNums)
    {
        int top = m_pLuaInstance.lua_gettop();
        try
        {
            if (m_pDataFileMgr.GetFileInfo(iFileID) is not { } file) return Fail($"{iFileID} 号文件对应的配置信息不存在, 请检查文件ID是否正确. ");
            // The data file decides how many indexes it has, the description how many have a
            // struct; an index without a struct can't be decoded.
            if (iIndexID >= file.arrIndexStruct.Length)
                return Fail($"{iFileID} 号文件对应的不存在{iIndexID}号索引, 请检查数据文件的索引项.  file:{file.strBinFileName}");
            return BuildObjects(iFileID, file.arrIndexStruct[iIndexID], pDataChunk, iObjNums, () => __PushIndicesArea(iFileID, iIndexID));
        }
        finally
        {
            // Runs on success, on an early return and on an exception alike, which is why the
            // helpers may leave their tables on the stack.
            m_pLuaInstance.lua_settop(top);
        }
    }

    public bool OnCreateDataObject(int iFileID, IDataChunk pDataChunk, int iObjNums)
    {
        int top = m_pLuaInstance.lua_gettop();
        try
        {
            if (m_pDataFileMgr.GetFileInfo(iFileID) is not { } file) return Fail($"{iFileID} 号文件对应的配置信息不存在, 请检查文件ID是否正确. ");
            if (!PushChunkTable(iFileID)) return false;
            // The description's record length is stored beside the two areas under a text key, so
            // it can't collide with the keys 1 and 2.
            m_pLuaInstance.lua_pushstring("iRecordLen");
            m_pLuaInstance.lua_pushnumber(file.dwRecordLen);
            // Key and value lie on top of the chunk table, which is therefore at -3; the call
            // removes both.
            m_pLuaInstance.lua_settable(-3);
            m_pLuaInstance.lua_pop(1);
            return BuildObjects(iFileID, file.strStructName, pDataChunk, iObjNums, () => __PushDataArea(iFileID));
        }
        finally
        {
            m_pLuaInstance.lua_settop(top);
        }
    }

    /// <summary>
    /// The area is pushed through a callback only after the struct is found and its rule built, so
    /// a bad definition creates no table for it. The count must match the data, because reading
    /// doesn't stop by itself. With a count of 0 the area table still comes into being, but stays
    /// empty.
    /// </summary>
    bool BuildObjects(int file, string structName, IDataChunk chunk, int count, Func<bool> pushArea)
    {
        if (m_pStructMgr.GetStructByName(structName) is not { } type) return Fail($"{file} 号文件对应的结构定义{structName}不存在. ");
        CLuaRecordBuilder builder = new();
        if (!builder.BuildRule(type)) return Fail(builder.GetLastError());
        if (!pushArea()) return false;

        // The position is kept as an absolute number, since key and record are pushed above it in
        // every round.
        int area = m_pLuaInstance.lua_gettop();
        for (int i = 1; i <= count; i++)
        {
            m_pLuaInstance.lua_pushnumber(i);
            // Has to leave exactly one value, the record table, above the key, or the next line
            // would store the wrong pair.
            builder.BuildRecord(m_pLuaInstance, chunk);
            m_pLuaInstance.lua_settable(area);
        }
        return true;
    }

    /// <summary>
    /// Leaves the chunk table on top of the stack. A missing one is created together with both area
    /// tables, so later steps can expect those. A value of another type under the file's number is
    /// not replaced but reported as a failure.
    /// </summary>
    bool PushChunkTable(int file)
    {
        ILuaInstance lua = m_pLuaInstance;
        lua.lua_pushnumber(file);
        lua.lua_gettable(m_iTablePos);
        if (lua.lua_isnil(-1))
        {
            lua.lua_pop(1);
            PushNewTable(m_iTablePos, file);
            int chunk = lua.lua_gettop();
            PushNewTable(chunk, Indexes);
            PushNewTable(chunk, Records);
            // Drops the two area tables that PushNewTable left behind, so that the chunk table is
            // on top again.
            lua.lua_settop(chunk);
        }
        return lua.lua_istable(-1) || Fail("创建文件时校验失败, 栈顶对象类型不是table");
    }

    bool __PushDataArea(int file)
    {
        if (!PushChunkTable(file)) return false;
        m_pLuaInstance.lua_pushnumber(Records);
        m_pLuaInstance.lua_gettable(-2);
        return m_pLuaInstance.lua_istable(-1) || Fail("__PushDataArea失败, 栈顶对象类型不是table");
    }

    bool __PushIndicesArea(int file, int index)
    {
        ILuaInstance lua = m_pLuaInstance;
        if (!PushChunkTable(file)) return false;
        lua.lua_pushnumber(Indexes);
        lua.lua_gettable(-2);
        if (!lua.lua_istable(-1)) return Fail("__PushIndicesArea失败, 栈顶对象类型不是table");

        int indexes = lua.lua_gettop();
        lua.lua_pushnumber(index);
        lua.lua_gettable(indexes);
        // Index tables are made on demand, as their number isn't known when the chunk table is
        // created.
        if (lua.lua_isnil(-1))
        {
            lua.lua_pop(1);
            PushNewTable(indexes, index);
        }
        return true;
    }

    /// <summary>Stores a new table under a key of another and leaves it on the stack.</summary>
    void PushNewTable(int owner, int key)
    {
        // The owner must be an absolute position, because the pushes here shift relative ones.
        // Storing consumes the new table, so it is fetched again by its key to leave it on the
        // stack.
        m_pLuaInstance.lua_pushnumber(key);
        m_pLuaInstance.lua_newtable();
        m_pLuaInstance.lua_settable(owner);
        m_pLuaInstance.lua_pushnumber(key);
        m_pLuaInstance.lua_gettable(owner);
    }

    bool Fail(string reason)
    {
        m_strLastError = reason;
        return false;
    }
}
