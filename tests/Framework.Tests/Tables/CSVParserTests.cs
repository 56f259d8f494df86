/*
 * Checks that CSV tables survive loading, lookup, saving and clearing, and that bad input is
 * logged while the usable part stays. One test goes through files in a temporary folder, the other
 * parses text directly. Both compare the resulting RecordFile, and the second also reads the
 * captured log.
 */
using Engine;

namespace Framework.Tests;

public sealed class CSVParserTests
{
    const string Table = "{name}id,name,lv\r\n{type}int,string,int\r\n1,Ann,3\r\n2,Bob,5";

    [Fact]
    public void A_table_is_read_searched_and_written_back()
    {
        using TempFolder folder = new();
        CSVParser.RecordFile table = CSVParser.Load(folder.Write("t.csv", Table), "gbk")!;
        Assert.Equal(["id", "name", "lv"], table.colName);
        Assert.Equal((2, 2), (table.bias, table.MaxRecord()));
        Assert.Equal(("1", "Ann", "3", null),
            (table.GetRecord(0)!["id"], table.GetRecord(0)!["name"], table.GetRecord(0)!["lv"], table.GetRecord(0)!["x"]));
        // Bob is record 1 counted from 0, but idx counts lines from 1 and includes the two header
        // lines that bias stands for, so it is 4.
        Assert.Equal(4, Assert.Single(table.GetRecord("name", "Bob")).idx);

        Assert.True(CSVParser.Save(folder["new.csv"], table, "gbk"));
        Assert.Equal(Table, File.ReadAllText(folder["new.csv"]));

        table.ClearRecord(false);
        Assert.Equal((0, 2), (table.MaxRecord(), table.parsedData.Count));
    }

    [Fact]
    public void What_does_not_fit_is_logged_and_the_rest_kept()
    {
        using LogCapture log = new();
        using TempFolder folder = new();
        // The parent of this path is a regular file, so nothing can be created there and saving
        // has to fail.
        string inFile = Path.Combine(folder.Write("file", ""), "none.csv");
        CSVParser.RecordFile table = CSVParser.LoadFileData("{name}a,b\n\n\"x,y\",z\n")!;
        // Quotes don't protect a comma: the line splits into three cells, and z, at column 2
        // counted from 0, has no name to go under. The blank line is no record.
        Assert.Equal(("\"x", "y\""), (table.GetRecord(0)!["a"], table.GetRecord(0)!["b"]));
        Assert.Null(table.GetRecord(1));
        Assert.Null(CSVParser.LoadFileData(""));
        Assert.Null(CSVParser.Load("/none.csv", "gbk"));
        Assert.False(CSVParser.Save(inFile, table, "utf-8"));

        List<string> errors = log.Lines.Where(line => line.Level == LogLevel.Error).Select(line => line.Text).ToList();
        Assert.Contains("添加第2列失败，超出最大列:2", errors);
        Assert.Contains("最大行数:1,行数越界:2", errors);
        Assert.Contains("文件内容为空", errors);
        Assert.Contains("文件不存在:" + Path.GetFullPath("/none.csv"), errors);
        Assert.Contains(errors, error => error.StartsWith($"保存:{inFile}, 失败。"));
    }
}
