/*
 * Turns a parsed sheet into the bytes of one chunk file. Single values and arrays of fixed length
 * land in the record, while texts and open arrays go to a shared tail and leave only their offset
 * in the record. Records are made first, then the indexes, whose text keys find their places
 * already in the tail. The head is written after both, since it holds their lengths, though it
 * stands first in the file.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;

namespace ContentBuilder.Tables;

/// <summary>
/// Writes a sheet as the binary chunk file that the program reads: head, index heads, index entries, records, then texts and arrays.
/// </summary>
sealed class ChunkWriter
{
    const uint Magic = 0xFFEEDDBB;
    /// <summary>
    /// The head is 4 + 4 + 2 + 4 + 4 bytes of numbers and 33 of hash text, 51 in all; an index head
    /// is three numbers of 4 bytes. Write must change along with these, as the indexes' offsets are
    /// counted from them.
    /// </summary>
    const int HeadLength = 51, IndexHeadLength = 12;

    readonly Sheet sheet;
    readonly Encoding encoding;
    /// <summary>
    /// Offsets into this tail count from its own start, so they hold before the other parts'
    /// lengths are known.
    /// </summary>
    readonly MemoryStream variable = new();
    readonly Dictionary<string, int> texts = []; // equal texts share their place

    ChunkWriter(Sheet sheet)
    {
        this.sheet = sheet;
        // Both encodings throw on a character they can't hold instead of replacing it, so that
        // WriteCell can name the cell.
        encoding = sheet.Gbk
            ? CodePagesEncodingProvider.Instance.GetEncoding("gbk", EncoderFallback.ExceptionFallback, DecoderFallback.ExceptionFallback)!
            : new UTF8Encoding(false, throwOnInvalidBytes: true);
    }

    public static byte[] Write(Sheet sheet) => new ChunkWriter(sheet).Write();

    byte[] Write()
    {
        MemoryStream records = new();
        foreach ((int line, string[] cells) in sheet.Records)
            for (int i = 0; i < cells.Length; i++) WriteCell(records, line, sheet.Columns[i], cells[i]);

        List<MemoryStream> indexes = sheet.Indexes.Select(WriteIndex).ToList();
        MemoryStream file = new();
        // With two indexes the first begins at 51 + 24 = 75; if it has ten entries of an int32
        // key, 8 bytes each, the second begins at 155.
        int start = HeadLength + IndexHeadLength * indexes.Count;
        WriteNumber(file, Magic);
        WriteNumber(file, (uint)(start + indexes.Sum(index => index.Length) + records.Length + variable.Length));
        WriteNumber(file, (ushort)indexes.Count);
        WriteNumber(file, (uint)sheet.Columns.Sum(column => column.Width));
        WriteNumber(file, (uint)sheet.Records.Count);
        file.Write(Encoding.ASCII.GetBytes(Convert.ToHexStringLower(MD5.HashData(File.ReadAllBytes(sheet.File.File))) + '\0'));
        foreach ((MemoryStream index, Column column) in indexes.Zip(sheet.Indexes))
        {
            WriteNumber(file, (uint)start);
            WriteNumber(file, (uint)index.Length);
            WriteNumber(file, (uint)(column.Width + Column.RecordNumber.Width));
            start += (int)index.Length;
        }
        foreach (MemoryStream part in (MemoryStream[])[.. indexes, records, variable]) part.WriteTo(file);
        return file.ToArray();
    }

    /// <summary>A key and a record number per record, in the order of the keys.</summary>
    MemoryStream WriteIndex(Column column)
    {
        int position = Array.IndexOf(sheet.Columns, column);
        IEnumerable<(int Line, string Key, int Number)> entries =
            sheet.Records.Select((record, i) => (record.Line, Key: record.Cells[position], Number: i + 1));
        // The sort is stable, so records with equal keys stay in the sheet's order. An empty
        // number sorts as the 0 that WriteValue writes for it.
        IOrderedEnumerable<(int Line, string Key, int Number)> sorted = column.Type == "string"
            ? entries.OrderBy(entry => entry.Key, StringComparer.Ordinal)
            : entries.OrderBy(entry => double.TryParse(entry.Key, CultureInfo.InvariantCulture, out double key) ? key : 0);
        MemoryStream stream = new();
        foreach ((int line, string key, int number) in sorted)
        {
            WriteCell(stream, line, column, key);
            WriteNumber(stream, number);
        }
        return stream;
    }

    /// <summary>
    /// If the first record is 1,Sword,4;7;9,3;0;1 under int32,string,int32[],int16[3], it becomes
    /// 1, offset 0, offset 6 and three numbers, 18 bytes; the tail gets Sword with its zero byte,
    /// then 3, 4, 7, 9.
    /// </summary>
    void WriteCell(MemoryStream stream, int line, Column column, string cell)
    {
        try
        {
            string[] elements = column.Length == 0 ? [cell] : cell == "" ? [] : cell.Split(';');
            if (column.Length < 0)
            {
                WriteNumber(stream, (int)variable.Length);
                WriteNumber(variable, elements.Length);
                // The elements follow their count without a break, because Column.Parse refuses
                // string[], whose texts would be written in between.
                foreach (string element in elements) WriteValue(variable, column.Type, element);
                return;
            }
            if (elements.Length > Math.Max(column.Length, 1)) throw new FormatException();
            foreach (string element in elements) WriteValue(stream, column.Type, element);
            // Filling up keeps all records at one width: 3;0 in an int16[3] becomes 3, 0, 0.
            for (int i = elements.Length; i < column.Length; i++) WriteValue(stream, column.Type, "");
        }
        catch (Exception e) when (e is FormatException or OverflowException or EncoderFallbackException)
        {
            string type = column.Type + (column.Length switch { 0 => "", < 0 => "[]", var length => $"[{length}]" });
            throw new SheetException(line,
                $"'{cell}' in column {column.Name} is no {type}{(e is EncoderFallbackException ? " that the encoding can hold" : "")}");
        }
    }

    /// <summary>An empty cell is 0.</summary>
    void WriteValue(MemoryStream stream, string type, string text)
    {
        if (type == "string")
        {
            WriteNumber(stream, PlaceOf(text));
            return;
        }
        if (string.IsNullOrWhiteSpace(text)) text = "0";
        CultureInfo culture = CultureInfo.InvariantCulture;
        switch (type)
        {
            case "int8": WriteNumber(stream, sbyte.Parse(text, culture)); break;
            case "int16": WriteNumber(stream, short.Parse(text, culture)); break;
            case "int32": WriteNumber(stream, int.Parse(text, culture)); break;
            case "int64": WriteNumber(stream, long.Parse(text, culture)); break;
            case "uint8": WriteNumber(stream, byte.Parse(text, culture)); break;
            case "uint16": WriteNumber(stream, ushort.Parse(text, culture)); break;
            case "uint32": WriteNumber(stream, uint.Parse(text, culture)); break;
            case "uint64": WriteNumber(stream, ulong.Parse(text, culture)); break;
            // WriteNumber takes only integers, so the bits go in as one of the same width.
            case "float": WriteNumber(stream, BitConverter.SingleToUInt32Bits(float.Parse(text, culture))); break;
            case "double": WriteNumber(stream, BitConverter.DoubleToUInt64Bits(double.Parse(text, culture))); break;
        }
    }

    int PlaceOf(string text)
    {
        if (texts.TryGetValue(text, out int place)) return place;
        texts.Add(text, place = (int)variable.Length);
        variable.Write(encoding.GetBytes(text));
        variable.WriteByte(0);
        return place;
    }

    /// <summary>
    /// The value's type decides how many bytes are written, so the casts at the calls are part of
    /// the format.
    /// </summary>
    void WriteNumber<T>(MemoryStream stream, T value) where T : IBinaryInteger<T>
    {
        Span<byte> bytes = stackalloc byte[8];
        int length = sheet.BigEndian ? value.WriteBigEndian(bytes) : value.WriteLittleEndian(bytes);
        stream.Write(bytes[..length]);
    }
}
