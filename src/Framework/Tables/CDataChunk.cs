/*
 * Opens a binary table file and drives its conversion through an IDataObjectCreator. Init has to
 * succeed first: it settles the path, the byte order and the text decoder, but reads no content.
 * LoadDataArea then reads the whole file, checks the head and the area lengths, and lays windows
 * over the one byte array. It hands these to the creator as CDataChunkImporter objects, first
 * index by index, then once for the records. Exceptions and refusals on that way end as false,
 * with the reason in strLastError.
 */
using System.Text;

namespace datatools.DataCenterLite;

public enum EN_STRING_ENCODING { enStringEncoding_gbk, enStringEncoding_utf8, enStringEncoding_max }

public struct TDataTrunkHead
{
    public const uint Magic = 0xFFEEDDBB;

    public uint dwMagic, dwFileSize;
    public ushort wIndexNums;
    public uint dwRecordLen, dwRecordNums;
    public string szSrcMd5;
}

public struct TDataIndexHead
{
    public uint dwStartByte, dwLen, dwKeyLen;
}

/// <summary>
/// Reads one binary chunk file: a head, heads of the indexes, then back to back the index entries, the records, and the
/// strings and arrays that both point to. Every load reads the file again; nothing of it stays.
/// </summary>
public class CDataChunk
{
    /// <summary>
    /// Serves as a prototype that carries the byte order: Window clones it, so every window has a
    /// position of its own.
    /// </summary>
    CStreamReaderBase m_pStreamReader = new CStreamReader_LittleEndian();
    bool m_bLittleEndian;
    EN_STRING_ENCODING m_enCodePage;
    string m_strDataFile = "";
    Encoding m_pStringEncoding = Encoding.UTF8;
    TDataTrunkHead m_stTrunkHead;
    int m_iFileID;
    IExternalFileSystem m_pFileSystem = new CDefaultFileSystem();

    public string strLastError { get; private set; } = "";

    public bool Init(int iFileID, string strDataFile, IExternalFileSystem pFileSystem, bool bLittleEndian, EN_STRING_ENCODING enCodePage)
    {
        if (!pFileSystem.IsFileExist(strDataFile)) return Fail($"{strDataFile}文件不存在");
        m_iFileID = iFileID;
        m_pFileSystem = pFileSystem;
        m_pStreamReader = bLittleEndian ? new CStreamReader_LittleEndian() : new CStreamReader_BigEndian();

        // A code other than gbk or utf8, enStringEncoding_max included, has no decoder and ends
        // here, before the path is stored.
        if (Decoder(enCodePage) is not { } encoding) return Fail($"遇到了不支持的字符编码  {(int)enCodePage}");
        m_pStringEncoding = encoding;
        m_enCodePage = enCodePage;
        m_strDataFile = strDataFile;
        m_bLittleEndian = bLittleEndian;
        return true;
    }

    /// <summary>Strict: a text that isn't in the declared encoding is an error, not a row of question marks.</summary>
    static Encoding? Decoder(EN_STRING_ENCODING code) => code switch
    {
        EN_STRING_ENCODING.enStringEncoding_gbk =>
            CodePagesEncodingProvider.Instance.GetEncoding("gbk", EncoderFallback.ExceptionFallback, DecoderFallback.ExceptionFallback),
        EN_STRING_ENCODING.enStringEncoding_utf8 => new UTF8Encoding(false, throwOnInvalidBytes: true),
        _ => null,
    };

    public bool LoadDataArea(IDataObjectCreator pDataParser)
    {
        // Names the step under way. It is replaced before each new step, so that the single catch
        // below can tell which one failed.
        string stage = "读取文件时发生异常.  File:{0}";
        try
        {
            byte[] bytes = m_pFileSystem.ReadAllBytes(m_strDataFile) ?? throw new InvalidDataException("");
            CStreamReaderBase file = Window(bytes, 0, bytes.Length);

            stage = "加载数据块头结构发生异常.  File:{0}";
            m_stTrunkHead = ReadHead(file);
            // The head is read in the configured byte order, so a wrong setting shows up here too:
            // FFEEDDBB would come out as BBDDEEFF.
            if (m_stTrunkHead.dwMagic != TDataTrunkHead.Magic) throw new InvalidDataException("文件识别标记错误");

            stage = "加载索引头结构发生异常.  File:{0}";
            // An index head is three 32-bit numbers, 12 bytes. The check comes before the array is
            // allocated and filled.
            file.__AssertRemainBytes(m_stTrunkHead.wIndexNums * 12L);
            TDataIndexHead[] indexes = new TDataIndexHead[m_stTrunkHead.wIndexNums];
            foreach (ref TDataIndexHead index in indexes.AsSpan())
                index = new() { dwStartByte = file.ReadUINT32(), dwLen = file.ReadUINT32(), dwKeyLen = file.ReadUINT32() };

            // Lengths come from the file: they are summed in 64 bits and held against what is there.
            long indexLength = indexes.Sum(index => (long)index.dwLen);
            // One factor is widened first, so the product can't wrap: 65536 records of 65536 bytes
            // give 4294967296, where 32 bits would give 0.
            ulong dataLength = (ulong)m_stTrunkHead.dwRecordLen * m_stTrunkHead.dwRecordNums;
            // Windows are measured in int, hence the upper limit. Records of zero length are
            // refused when there are any, since their count would then have no bytes to be held
            // against.
            if (dataLength > int.MaxValue || (dataLength == 0 && m_stTrunkHead.dwRecordNums > 0)) throw new InvalidDataException("已达数据流尾");
            // Has to stay ahead of the casts to int below, which rely on both lengths fitting into
            // the file.
            file.__AssertRemainBytes(indexLength + (long)dataLength);
            // The head takes 51 bytes. With two indexes of 80 and 40 bytes and 10 records of 20
            // bytes, the entries start at 51 + 24 = 75, the records at 195 and the variable area
            // at 395.
            int indexStart = file.GetPosition();
            int dataStart = indexStart + (int)indexLength;
            int variableStart = dataStart + (int)dataLength;
            CStreamReaderBase variable = Window(bytes, variableStart, bytes.Length - variableStart);

            stage = "加载索引数据发生异常.  File:{0}";
            // One importer serves all indexes and its position runs on from one to the next, so
            // the creator must consume exactly the bytes of an index before the following one is
            // read.
            CDataChunkImporter entries = new(Window(bytes, indexStart, (int)indexLength), variable);
            for (int i = 0; i < indexes.Length; i++)
            {
                // A key length of 0 means no entries and avoids a division by zero. Otherwise 120
                // bytes with keys of 12 give 10 entries, and a remainder is dropped.
                uint count = indexes[i].dwKeyLen == 0 ? 0 : indexes[i].dwLen / indexes[i].dwKeyLen;
                if (!pDataParser.OnCreateIndexObject(m_iFileID, i, entries, (int)count))
                    throw new InvalidDataException(pDataParser.GetLastError());
            }

            stage = "加载记录数据发生异常.  File:{0}";
            // Records get a window of their own, so they start at the right place wherever the
            // index reads ended.
            CDataChunkImporter records = new(Window(bytes, dataStart, (int)dataLength), variable);
            if (!pDataParser.OnCreateDataObject(m_iFileID, records, (int)m_stTrunkHead.dwRecordNums))
                throw new InvalidDataException(pDataParser.GetLastError());
            return true;
        }
        catch (Exception e)
        {
            return Fail($"{string.Format(stage, m_strDataFile)}     Reason:{e.Message}");
        }
    }

    static TDataTrunkHead ReadHead(CStreamReaderBase file) => new()
    {
        dwMagic = file.ReadUINT32(),
        dwFileSize = file.ReadUINT32(),
        wIndexNums = file.ReadUINT16(),
        dwRecordLen = file.ReadUINT32(),
        dwRecordNums = file.ReadUINT32(),
        szSrcMd5 = Encoding.Latin1.GetString(file.ReadBytes(33)).TrimEnd('\0'), // nobody checks it, whatever it is
    };

    /// <summary>
    /// Gives a fresh reader over part of the shared bytes, with the byte order and the text
    /// encoding chosen in Init.
    /// </summary>
    CStreamReaderBase Window(byte[] bytes, int start, int length)
    {
        CStreamReaderBase reader = m_pStreamReader.Clone();
        reader.SetStream(bytes, start, length, m_pStringEncoding);
        return reader;
    }

    bool Fail(string reason)
    {
        strLastError = reason;
        return false;
    }
}
