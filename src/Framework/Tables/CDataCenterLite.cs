namespace datatools.DataCenterLite;

public interface IDataCenterLite
{
    string GetLastError();

    /// <summary>
    /// Opens a data set and checks that its chunk files exist. Both are read through the given file system, or the
    /// device's own. Numbers in it that are none throw. A data center serves one data set.
    /// </summary>
    bool OpenDataSet(string strDataSetFile, string strBinDataDirectory, IExternalFileSystem? pFileSystem);

    /// <summary>Copies one chunk file into the Lua table at that stack position; a negative id copies all.</summary>
    bool ExportDataToLua(ILuaInstance pLuaInstance, int iTablePos, int iFileID);
}

public class CDataCenterLite : IDataCenterLite
{
    internal IBaseToolsLib m_pBaseLib = null!; // set by whoever creates it
    string m_strLastError = "";
    readonly CFileManager m_pDataFileMgr = new();
    readonly CStructElementMgr m_pStructMgr = new();

    public bool Init(IBaseToolsLib pBaseLib)
    {
        m_pBaseLib = pBaseLib;
        return true;
    }

    public string GetLastError() => m_strLastError;

    public bool OpenDataSet(string strDataSetFile, string strBinDataDirectory, IExternalFileSystem? pFileSystem)
    {
        pFileSystem ??= new CDefaultFileSystem();
        IResScript2 script = m_pBaseLib.CreateResScript(0);
        if (!script.LoadResScript(strDataSetFile, pFileSystem)) return Fail(script.GetLastError());

        IResObject2 root = script.GetResObjectRoot();
        if (root.GetSubObjectByName("FileInfo") is not { } files) return Fail("数据集文件损坏, 找不到FileInfo结点");
        if (!m_pDataFileMgr.LoadFileList(files, strBinDataDirectory, pFileSystem)) return Fail(m_pDataFileMgr.strLastError);
        if (root.GetSubObjectByName("StructDefine") is not { } structs) return Fail("数据集文件损坏, 找不到StructDefine结点");
        return m_pStructMgr.LoadStruct(structs) || Fail(m_pStructMgr.GetLastError());
    }

    public bool ExportDataToLua(ILuaInstance pLuaInstance, int iTablePos, int iFileID)
    {
        CExportDataToLua exporter = new(m_pStructMgr, m_pDataFileMgr, pLuaInstance, iTablePos);
        if (iFileID >= 0) return __LoadDataToLua(exporter, iFileID);
        for (int id = 0; id < m_pDataFileMgr.GetFileNums(); id++)
            if (!__LoadDataToLua(exporter, id)) return false;
        return true;
    }

    bool __LoadDataToLua(CExportDataToLua consumer, int id)
    {
        if (m_pDataFileMgr.GetFileInfo(id) is not { } file) return Fail($"指定的数据文件不存在, id = {id}");
        if (m_pDataFileMgr.GetDataChunk(id) is not { } chunk) return Fail($"指定的数据文件不存在, iFileID={id}   FileName:{file.strBinFileName}");
        if (chunk.LoadDataArea(consumer)) return true;
        return Fail(consumer.GetLastError() is { Length: > 0 } reason ? reason : chunk.strLastError);
    }

    bool Fail(string reason)
    {
        m_strLastError = reason;
        return false;
    }
}
