using System.Text.RegularExpressions;

namespace ContentBuilder.Tables;

/// <summary>
/// One table as its author writes it. Lines that begin with a word in braces describe it, the others are its records:
/// <code>
/// {file}0,big,gbk                  the id that scripts ask for; byte order and encoding only where they aren't little and utf8
/// {name}id,name,drops,power
/// {type}int32,string,int32[],int16[3]
/// {index}id                        columns to look records up by, in order
/// 1,Sword,4;7;9,3;0;1              elements of an array stand between semicolons
/// </code>
/// A cell in double quotes may hold commas; a quote inside it is written twice.
/// </summary>
public sealed partial class Sheet
{
    public required Source File { get; init; }
    public string Name => Path.GetFileNameWithoutExtension(File.FilePath);
    public int FileId { get; private set; } = -1;
    public bool BigEndian { get; private set; }
    public bool Gbk { get; private set; }
    public Column[] Columns { get; private set; } = [];
    public Column[] Indexes { get; private set; } = [];
    public List<(int Line, string[] Cells)> Records { get; } = [];

    public static Sheet Read(Source file)
    {
        Sheet sheet = new() { File = file };
        if (!StructName().IsMatch(sheet.Name) || Column.Widths.ContainsKey(sheet.Name))
            throw new SheetException(1, "a sheet's file is named by letters, digits and _, and not like a type");
        string[] names = [], types = [], indexes = [];
        (int number, int typeLine, int indexLine) = (0, 1, 1);
        foreach (string line in System.IO.File.ReadLines(file.File))
        {
            number++;
            if (string.IsNullOrWhiteSpace(line)) continue;
            Match match = HeaderWord().Match(line);
            string[] cells = [.. Cells(line, match.Length, number)];
            switch (match.Groups[1].Value)
            {
                case "file": sheet.ReadSettings(number, cells); break;
                case "name": names = cells; break;
                case "type": (types, typeLine) = (cells, number); break;
                case "index": (indexes, indexLine) = (cells, number); break;
                case "": sheet.Records.Add((number, cells)); break;
                case var word:
                    throw new SheetException(number, $"{{{word}}} is no header; there are {{file}}, {{name}}, {{type}} and {{index}}");
            }
        }

        if (sheet.FileId < 0) throw new SheetException(1, "a line {file} with the table's id is missing");
        if (names.Length == 0 || names.Length != types.Length)
            throw new SheetException(typeLine, $"{names.Length} names in {{name}}, but {types.Length} types in {{type}}");
        sheet.Columns =
            [.. names.Zip(types,
                (name, type) => Column.Parse(name, type)
                ?? throw new SheetException(typeLine,
                $"{type} of column {name} is no type; there are {string.Join(", ", Column.Widths.Keys)}, with [3] for three of them or [] for any number, except string[] and int8[]"))];
        sheet.Indexes = [.. indexes.Select(name => sheet.Columns.FirstOrDefault(column => column.Name == name && column.Length == 0)
            ?? throw new SheetException(indexLine, $"there is no column {name} with single values to look up by"))];
        foreach ((int line, string[] cells) in sheet.Records)
            if (cells.Length != names.Length)
                throw new SheetException(line, $"{cells.Length} cells, but the table has {names.Length} columns");
        return sheet;
    }

    static IEnumerable<string> Cells(string line, int at, int number)
    {
        for (; ; at++)
        {
            int end = line.IndexOf(',', at);
            if (at < line.Length && line[at] == '"')
            {
                for (end = at + 1; end < line.Length && (line[end] != '"' || line.AsSpan(end).StartsWith("\"\"")); end++)
                    if (line[end] == '"') end++;
                if (end >= line.Length || end + 1 < line.Length && line[end + 1] != ',')
                    throw new SheetException(number, "a cell that begins with a quote ends with one, before a comma or the line's end");
                yield return line[(at + 1)..end++].Replace("\"\"", "\"");
            }
            else yield return end < 0 ? line[at..] : line[at..end];
            if (end < 0 || end == line.Length) yield break;
            at = end;
        }
    }

    void ReadSettings(int line, string[] cells)
    {
        if (!int.TryParse(cells[0], out int id) || id < 0) throw new SheetException(line, $"'{cells[0]}' is no file id");
        FileId = id;
        foreach (string word in cells.Skip(1))
            switch (word)
            {
                case "big": BigEndian = true; break;
                case "gbk": Gbk = true; break;
                case "little" or "utf8" or "": break;
                default: throw new SheetException(line, $"'{word}' is none of little, big, utf8, gbk");
            }
    }

    [GeneratedRegex(@"^[\p{L}_][\p{L}\d_]*$")]
    private static partial Regex StructName();

    [GeneratedRegex(@"^(?:\{(\w+)\})?")]
    private static partial Regex HeaderWord();
}

/// <summary>A column's length is 0 for single values, -1 for arrays of any length.</summary>
public sealed record Column(string Name, string Type, int Length)
{
    public static readonly Dictionary<string, int> Widths = new()
    {
        ["int8"] = 1, ["int16"] = 2, ["int32"] = 4, ["int64"] = 8, ["uint8"] = 1, ["uint16"] = 2, ["uint32"] = 4, ["uint64"] = 8,
        ["float"] = 4, ["double"] = 8, ["string"] = 4,
    };

    /// <summary>The second field of every index entry: the record's number, from 1 as in the script's table.</summary>
    public static readonly Column RecordNumber = new("record", "int32", 0);

    /// <summary>Bytes in the record; what has no fixed length lies elsewhere and takes an offset.</summary>
    public int Width => Length < 0 ? 4 : Widths[Type] * Math.Max(Length, 1);

    public static Column? Parse(string name, string text)
    {
        int bracket = text.IndexOf('[');
        string type = bracket < 0 ? text : text[..bracket];
        int length = 0;
        if (bracket >= 0 && text[bracket..] is var suffix && suffix == "[]") length = -1;
        else if (bracket >= 0 && (!text.EndsWith(']') || !int.TryParse(text[(bracket + 1)..^1], out length) || length < 2)) return null;
        // The program reads an int8 array of any length as one of texts, and refuses those.
        if (length < 0 && type is ("string" or "int8")) return null;
        return Widths.ContainsKey(type) ? new(name, type, length) : null;
    }
}

/// <summary>What is wrong in a line of a sheet.</summary>
public sealed class SheetException(int line, string message) : Exception(message)
{
    public int Line => line;
}
