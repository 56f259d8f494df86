using System.Text;
using System.Xml.Linq;

namespace ContentBuilder.Tables;

/// <summary>
/// Makes a data set of a folder of comma-separated sheets: one chunk file per sheet and one file that lists them. The
/// running program finds them by asset name, so a bundle must hold each under exactly the name given here.
/// </summary>
public static class SheetImporter
{
    /// <summary>Asset names with contents: <c>Item.bin</c> for each sheet, and <c>{folder}.dsr</c> for the whole.</summary>
    public static Dictionary<string, byte[]> Import(string folder)
    {
        var sheets = Directory.GetFiles(folder, "*.csv").Order(StringComparer.Ordinal).Select(Sheet.Read).OrderBy(sheet => sheet.FileId).ToList();
        for (var id = 0; id < sheets.Count; id++)
            if (sheets[id].FileId != id)
                throw new SheetException(sheets[id].Path, 1, $"file ids must run from 0 without gaps; {sheets[id].FileId} stands where {id} should");

        var files = sheets.ToDictionary(sheet => sheet.Name + ".bin", ChunkWriter.Write);
        files.Add(Path.GetFileName(Path.TrimEndingDirectorySeparator(folder)) + ".dsr", Describe(sheets));
        return files;
    }

    static byte[] Describe(List<Sheet> sheets)
    {
        var set = new XElement("DataSet",
            new XElement("FileInfo", sheets.Select(sheet => new XElement("File",
                new XAttribute("FILEID", sheet.FileId),
                new XAttribute("BIN_FILE_NAME", sheet.Name + ".bin"),
                new XAttribute("INDEX_NUMS", sheet.Indexes.Length),
                new XAttribute("RECORD_LEN", sheet.Columns.Sum(column => column.Width)),
                new XAttribute("STR_ENCODING", sheet.Gbk ? 0 : 1),
                new XAttribute("LITTLE_ENDIAN", sheet.BigEndian ? 0 : 1),
                new XAttribute("STRCUT_NAME", sheet.Name),
                sheet.Indexes.Select((column, i) => new XAttribute("INDEX_NAME_" + i, IndexName(sheet, column)))))),
            new XElement("StructDefine", sheets.SelectMany(sheet => sheet.Indexes
                .Select(column => Struct(IndexName(sheet, column), [column with { Name = "key" }, Column.RecordNumber]))
                .Prepend(Struct(sheet.Name, sheet.Columns)))));
        return Encoding.UTF8.GetBytes(set.ToString());
    }

    static string IndexName(Sheet sheet, Column column) => $"{sheet.Name}By{column.Name}";

    static XElement Struct(string name, Column[] fields) => new(name, fields.Select(field => new XElement("Field",
        new XAttribute("NAME", field.Name),
        new XAttribute("FIELD_TYPE", field.Length < 0 ? "T" + char.ToUpperInvariant(field.Type[0]) + field.Type[1..] + "Array" : field.Type),
        new XAttribute("FIELD_COUNT", Math.Max(field.Length, 1)))));
}
