using System.Text;
using System.Xml.Linq;

namespace ContentBuilder.Tables;

/// <summary>
/// Makes data sets of comma-separated sheets (see <see cref="Sheet"/>): the folder <c>tables/gametables/GameScheme</c>
/// becomes the data set "GameScheme.dsr" in the bundle "gametables", with a chunk file for each sheet.
/// </summary>
public sealed class SheetImporter : Generator
{
    public override string SourceFolder => "tables";

    public override void Run(GeneratorOutput output)
    {
        foreach (IGrouping<string, Source> set in output.Sources.GroupBy(
            file => file.FilePath[(SourceFolder.Length + 1)..file.FilePath.LastIndexOf('/')]))
        {
            if (set.Key.Split('/') is not [var bundle, var name])
            {
                output.Problems.Add(new(set.First().FilePath), $"sheets belong into {SourceFolder}/bundle/data set/");
                continue;
            }
            // An asset's name lacks the last extension, and scripts ask for names with the first one.
            foreach ((string file, byte[] bytes) in Import(name, set, output.Problems)) output.Bytes($"{bundle}/{file}.bytes", bytes);
        }
    }

    /// <summary>The files of a data set by the names under which the program opens them; none if something is wrong with a sheet.</summary>
    public static Dictionary<string, byte[]> Import(string name, IEnumerable<Source> files, Problems problems)
    {
        Dictionary<string, byte[]> made = [];
        List<Sheet> sheets = [];
        bool wrong = false;
        foreach (Source file in files)
        {
            try
            {
                Sheet sheet = Sheet.Read(file);
                made.Add(FileName(name, sheet), ChunkWriter.Write(sheet));
                sheets.Add(sheet);
            }
            catch (SheetException e)
            {
                problems.Add(new(file.FilePath, e.Line, 1), e.Message);
                wrong = true;
            }
        }
        if (wrong) return [];

        sheets.Sort((a, b) => a.FileId.CompareTo(b.FileId));
        for (int id = 0; id < sheets.Count; id++)
        {
            if (sheets[id].FileId == id) continue;
            problems.Add(new(sheets[id].File.FilePath),
                $"the file ids of a data set run from 0 without gaps: {sheets[id].FileId} stands where {id} should");
            return [];
        }
        made.Add(name + ".dsr", Describe(name, sheets));
        return made;
    }

    static byte[] Describe(string name, List<Sheet> sheets)
    {
        XElement set = new("DataSet",
            new XElement("FileInfo", sheets.Select(sheet => new XElement("File",
                new XAttribute("FILEID", sheet.FileId),
                new XAttribute("BIN_FILE_NAME", FileName(name, sheet)),
                new XAttribute("INDEX_NUMS", sheet.Indexes.Length),
                new XAttribute("RECORD_LEN", sheet.Columns.Sum(column => column.Width)),
                new XAttribute("STR_ENCODING", sheet.Gbk ? 0 : 1),
                new XAttribute("LITTLE_ENDIAN", sheet.BigEndian ? 0 : 1),
                new XAttribute("STRCUT_NAME", sheet.Name),
                sheet.Indexes.Select((column, i) => new XAttribute("INDEX_NAME_" + i, IndexName(sheet, i)))))),
            new XElement("StructDefine", sheets.SelectMany(sheet => sheet.Indexes
                .Select((column, i) => Struct(IndexName(sheet, i), [column with { Name = "key" }, Column.RecordNumber]))
                .Prepend(Struct(sheet.Name, sheet.Columns)))));
        return Encoding.UTF8.GetBytes(set.ToString());
    }

    /// <summary>With the data set's name: those of several languages may lie in one bundle.</summary>
    static string FileName(string set, Sheet sheet) => $"{set}.{sheet.Name}.bin";

    static string IndexName(Sheet sheet, int index) => $"{sheet.Name}.index{index}"; // no sheet can have this name

    static XElement Struct(string name, Column[] fields) => new(name, fields.Select(field => new XElement("Field",
        new XAttribute("NAME", field.Name),
        new XAttribute("FIELD_TYPE",
        field.Length < 0 ? "T" + char.ToUpperInvariant(field.Type[0]) + field.Type[1..] + "Array" : field.Type),
        new XAttribute("FIELD_COUNT", Math.Max(field.Length, 1)))));
}
