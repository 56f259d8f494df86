/*
 * Turns CSV text into rows of fields and writes fields back as CSV. ReadAB and Read both go
 * through Parse, which drops empty lines and gives the others to ParseLine.
 */
using System.Text;

namespace ryxTessolin.Scripts.Tables;

/// <summary>Reads tables of comma-separated texts. Lines end in "\r\n"; a lone "\n" is part of a text.</summary>
public class MyReadCSV : Component
{
    public static char _csvSeparator = ',';
    /// <summary>Spaces around a text don't count.</summary>
    public static bool _trimColumns;

    public static List<List<string>> ReadAB(TextAsset asset) => Parse(asset.Text);
    public static List<List<string>> Read(string path, Encoding encoding) => Parse(encoding.GetString(GameFiles.Read(path)));

    static List<List<string>> Parse(string text) =>
        [.. text.Split("\r\n", StringSplitOptions.RemoveEmptyEntries).Select(ParseLine)];

    public static List<string> ParseLine(string line)
    {
        // Parse has removed empty lines already, so this serves direct callers.
        if (line.Length == 0) return ["", ""];
        List<string> fields = [];
        StringBuilder field = new();
        bool quoted = false, started = false;
        for (int i = 0; i < line.Length; i++)
        {
            char c = line[i];
            bool last = i == line.Length - 1;
            if (!quoted)
            {
                // A quote opens a quoted text only as the first character of a field; later in an
                // unquoted field it is an ordinary character. So "a,b",c gives the two fields a,b
                // and c.
                if (c == '"' && !started) quoted = started = true;
                else if (c == _csvSeparator) End();
                else
                {
                    field.Append(c);
                    started = true;
                }
            }
            else if (c != '"') field.Append(c).Append(last ? "\r\n" : ""); // its quote never ends
            else if (last) quoted = false;
            else if (line[i + 1] == _csvSeparator)
            {
                // The field ends at its closing quote, and i++ steps over the separator, which
                // would otherwise add an empty field.
                End();
                i++;
            }
            else if (line[i + 1] == '"')
            {
                field.Append('"');
                i++;
            }
            else throw new FormatException("格式错误，错误的双引号转义");
        }
        End();
        return fields;

        void End()
        {
            fields.Add(_trimColumns ? field.ToString().Trim() : field.ToString());
            field.Clear();
            quoted = started = false;
        }
    }

    /// <summary>
    /// Quotes are doubled only if the text is wrapped: a,"b" becomes "a,""b""", which ParseLine
    /// turns back into a,"b".
    /// </summary>
    public static string GetCSVFormat(string text) => text.Contains(_csvSeparator) ? $"\"{text.Replace("\"", "\"\"")}\"" : text;
    public static string GetCSVFormatLine(List<string> texts) => string.Join(_csvSeparator, texts.Select(GetCSVFormat)) + "\r\n";
}
