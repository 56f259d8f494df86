/*
 * Holds a comma-separated table in memory and converts it from and to text. Load and LoadFileData
 * pass each line to RecordFile.Add, which recognises headers, takes column names from them and
 * stores the line's fields in a RecordData by column name. Header lines stay in parsedData in
 * front of the data, and bias tells how many lines to skip to reach the first data row. The line
 * with the column names has to come first, as fields can only be stored under names already known.
 */
using System.Text;
using System.Text.RegularExpressions;
using Ostra.Common;
using Scripting.Replacement;

/// <summary>
/// Comma-separated tables, without quoting. Lines that hold a word in braces are headers: <c>{name}id,name,lv</c> gives the
/// columns their names, others such as <c>{type}...</c> are only kept. Lines, headers included, count from 1.
/// </summary>
[Replaceable(false)]
public static class CSVParser
{
    public const string semanticFlagPattern = @"\{.+\}[^,]*";
    static readonly Regex header = new(semanticFlagPattern, RegexOptions.CultureInvariant);

    // Sheets are often GBK, which .NET knows only after this.
    static CSVParser() => Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);

    /// <summary>
    /// Null only for a missing file; an unknown encoding name or a read error throws. Empty lines
    /// become records too, so idx equals the line number in the file.
    /// </summary>
    public static RecordFile? Load(string filePath, string encodingName)
    {
        filePath = Path.GetFullPath(filePath);
        if (!GameFiles.Exists(filePath))
        {
            Log.Error("文件不存在:" + filePath);
            return null;
        }
        using FileStream file = GameFiles.Open(filePath);
        using StreamReader reader = new(file, Encoding.GetEncoding(encodingName));
        RecordFile table = new();
        while (reader.ReadLine() is { } line) table.Add(line);
        return table;
    }

    /// <summary>Unlike <see cref="Load"/>, skips empty lines.</summary>
    public static RecordFile? LoadFileData(string? strFileData)
    {
        if (string.IsNullOrEmpty(strFileData))
        {
            Log.Error("文件内容为空");
            return null;
        }
        RecordFile table = new();
        // As empty lines are dropped before counting, idx numbers only the kept lines: three lines
        // with an empty one in the middle give records 1 and 2, where Load gives 1 to 3.
        foreach (string line in strFileData.Replace("\r", "").Split('\n', StringSplitOptions.RemoveEmptyEntries)) table.Add(line);
        return table;
    }

    public static bool Save(string filePath, RecordFile recordFile, string encodingName)
    {
        try
        {
            // Header lines are written back like the others, since their fields were stored by
            // column too. The lines are joined by line breaks, with none after the last.
            string text = string.Join("\r\n", recordFile.parsedData.Select(record => record.ToString(recordFile.colName)));
            Encoding encoding = Encoding.GetEncoding(encodingName);
            WholeFile.Write(filePath, [.. encoding.GetPreamble(), .. encoding.GetBytes(text)]);
            Log.Warning($"保存:{filePath}, 成功。");
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"保存:{filePath}, 失败。{e}");
            return false;
        }
    }

    public class RecordFile
    {
        /// <summary>The number of the last header line, 0 without one.</summary>
        public int bias;
        public List<string> colName = [];
        /// <summary>One record per line, header lines included.</summary>
        public List<RecordData> parsedData = [];

        internal void Add(string line)
        {
            RecordData record = new() { idx = parsedData.Count + 1 };
            if (header.Match(line) is { Success: true } match)
            {
                bias = record.idx;
                // Must run before the fields are added, so that the name line is stored under its
                // own names: {name}id,name,lv becomes id={name}id, name=name, lv=lv, which Save
                // can write out again.
                ParseColName(line, match);
            }
            string[] fields = line.Split(',');
            for (int i = 0; i < fields.Length; i++) record.AddColValue(i, fields[i], colName);
            parsedData.Add(record);
        }

        /// <summary>A data row, counted from 0 after the headers.</summary>
        public RecordData? GetRecord(int rowIdx)
        {
            // With a bias of 2 and 5 records, row 0 is parsedData[2] and row 2 the last. The sum
            // is a long so that a huge row number can't wrap around.
            long index = (long)rowIdx + bias;
            if (index >= 0 && index < parsedData.Count) return parsedData[(int)index];
            Log.Error($"最大行数:{MaxRecord()},行数越界:{rowIdx + 1}");
            return null;
        }

        /// <summary>
        /// Searches header lines as well as data. A null colValue finds the records that have no
        /// such column.
        /// </summary>
        public List<RecordData> GetRecord(string colName, string? colValue) => parsedData.FindAll(record => record[colName] == colValue);

        public int MaxRecord() => parsedData.Count - bias;

        public void ClearRecord(bool bClearHeader)
        {
            if (bClearHeader) parsedData.Clear();
            else parsedData.RemoveRange(bias, parsedData.Count - bias);
        }

        /// <summary>False for a header of another kind than names.</summary>
        public bool ParseColName(string recoredLine, Match matches)
        {
            if (!matches.Value.Contains("{name}")) return false;
            // The match begins at the brace and runs to a comma, so {name}id gives id, and the
            // remaining names come from the split line. Names are appended to those already there.
            colName.Add(matches.Value.Replace("{name}", ""));
            colName.AddRange(recoredLine.Split(',').Skip(1));
            return true;
        }
    }

    public class RecordData
    {
        public int idx;
        public Dictionary<string, string> data = [];

        public string? this[string key] => data.GetValueOrDefault(key);

        public bool AddColValue(int colIdx, string value, List<string> colName)
        {
            if (colIdx < colName.Count)
            {
                // When two columns share a name, the later one overwrites the earlier.
                data[colName[colIdx]] = value;
                return true;
            }
            Log.Error($"添加第{colIdx}列失败，超出最大列:{colName.Count}");
            return false;
        }

        /// <summary>
        /// Writes the values in the order of colNameSet; a column that the record lacks becomes an
        /// empty field.
        /// </summary>
        public string ToString(List<string> colNameSet) => string.Join(",", colNameSet.Select(name => this[name]));
    }
}
