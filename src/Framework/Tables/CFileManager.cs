/*
 * Turns the resource tree that lists the chunk files into descriptions and prepared readers, both
 * held in arrays with the file id as the index. LoadFileList fills the two arrays together and
 * stops at the first bad node. CDataChunk.Init only prepares a reader; the content is read when a
 * caller takes it from GetDataChunk and calls LoadDataArea. CExportDataToLua uses GetFileInfo to
 * find the struct names and the record length.
 */
namespace datatools.DataCenterLite;

/// <summary>What a data set says of one chunk file.</summary>
public struct TDataFileInfo
{
    public int iFileID;
    public string strBinFileName;
    public int iIndexNums;
    public int dwRecordLen;
    public int iStringEncoding;
    public int iIsLittleEndian;
    public string strStructName;
    public string[] arrIndexStruct;
}

/// <summary>The chunk files of a data set by id, each with its reader.</summary>
public class CFileManager
{
    CDataChunk?[] m_arrDataChunk = [];
    TDataFileInfo?[] m_arrFileInfo = [];

    public string strLastError { get; private set; } = "";

    public int GetFileNums() => m_arrFileInfo.Length;
    /// <summary>
    /// Null also stands for a slot that no node has filled.
    /// </summary>
    public TDataFileInfo? GetFileInfo(int iFileID) => iFileID < m_arrFileInfo.Length ? m_arrFileInfo[iFileID] : null;
    public CDataChunk? GetDataChunk(int iFileID) => iFileID >= 0 && iFileID < m_arrDataChunk.Length ? m_arrDataChunk[iFileID] : null;

    public bool LoadFileList(IResObject2? pFileInfoNode, string strBinDataDirectory, IExternalFileSystem pFileSystem)
    {
        if (pFileInfoNode == null) return Fail("pFileInfoNode == null");
        int count = pFileInfoNode.GetSubObjectCount();
        // The old lists are replaced before anything is checked, so after a failure they hold only
        // what was loaded up to then.
        m_arrDataChunk = new CDataChunk?[count];
        m_arrFileInfo = new TDataFileInfo?[count];

        for (int i = 0; i < count; i++)
        {
            TDataFileInfo info = Describe(pFileInfoNode.GetSubObjectByIndex(i)!);
            int id = info.iFileID;
            // Ids must be below the number of nodes. Together with the test for duplicates this
            // leaves no gap after a success: 3 files have exactly the ids 0, 1 and 2.
            if (id < 0 || id >= count) return Fail($"文件ID异常.  iFileID:{id}  > {count}");
            // A node without FILEID counts as id 0, so two such nodes meet here.
            if (m_arrFileInfo[id] != null) return Fail($"存在多个ID相同的数据块.  iFileID:{id}");
            if (info.strBinFileName == "") return Fail("bin文件名为NULL");
            m_arrFileInfo[id] = info;

            // Without a directory the name is used as it is; a joining slash would turn it into a
            // path from the root.
            string path = strBinDataDirectory == "" ? info.strBinFileName : strBinDataDirectory + "/" + info.strBinFileName;
            EN_STRING_ENCODING encoding = info.iStringEncoding != 0
                ? EN_STRING_ENCODING.enStringEncoding_utf8
                : EN_STRING_ENCODING.enStringEncoding_gbk;
            CDataChunk chunk = new();
            // Fails for a missing file, so one absent file ends the whole load.
            if (!chunk.Init(id, path, pFileSystem, info.iIsLittleEndian != 0, encoding))
                return Fail($"加载数据文件发生错误.  FileID:{id}   Reason:{chunk.strLastError}");
            m_arrDataChunk[id] = chunk;
        }
        return true;
    }

    /// <summary>
    /// Absent properties get defaults, among them gbk text (0) and little endian (1).
    /// </summary>
    static TDataFileInfo Describe(IResObject2 node)
    {
        // The count so far is the number of the next name, and the first missing or empty one ends
        // the list: with INDEX_NAME_0, _1 and _3 only two are taken. INDEX_NUMS has no part in
        // this.
        List<string> indexes = [];
        while (node.GetPropertyString("INDEX_NAME_" + indexes.Count, "") is { Length: > 0 } name) indexes.Add(name);
        return new()
        {
            iFileID = node.GetPropertyInt("FILEID", 0),
            strBinFileName = node.GetPropertyString("BIN_FILE_NAME", ""),
            iIndexNums = node.GetPropertyInt("INDEX_NUMS", 0),
            dwRecordLen = node.GetPropertyInt("RECORD_LEN", 0),
            iStringEncoding = node.GetPropertyInt("STR_ENCODING", 0),
            iIsLittleEndian = node.GetPropertyInt("LITTLE_ENDIAN", 1),
            strStructName = node.GetPropertyString("STRCUT_NAME", ""),
            arrIndexStruct = [.. indexes],
        };
    }

    bool Fail(string reason)
    {
        strLastError = reason;
        return false;
    }
}
